import {
  Component,
  ElementRef,
  EventEmitter,
  Input,
  NgZone,
  type OnChanges,
  type OnDestroy,
  Output,
  type SimpleChanges,
  inject,
} from '@angular/core';

import { CustomSpinner } from '../custom-spinner/custom-spinner.component';
import { InSight } from './in-sight';

/** How far ahead of the finger the next entries are asked for. */
const AHEAD = 400;

/**
 * The end of a list that has more to show: `<list-end [shown]="rows.length" (reached)="more()" />`.
 * It asks again after each change of what is shown, as long as it is in sight, and after a read that
 * brought nothing as soon as the finger goes on.
 */
@Component({
  selector: 'list-end',
  template: `<custom-spinner [style.visibility]="loading ? 'visible' : 'hidden'" />`,
  styles: `
    :host {
      display: grid;
      place-items: center;
      height: 64px;
      color: var(--ov-link);
    }
  `,
  imports: [CustomSpinner],
})
export class ListEnd implements OnChanges, OnDestroy {
  @Input({ required: true }) shown = 0;
  @Input() loading = false;
  @Output() readonly reached = new EventEmitter<void>();

  private readonly zone = inject(NgZone);
  private readonly sight = new InSight(
    inject<ElementRef<HTMLElement>>(ElementRef).nativeElement,
    AHEAD,
    (isInSight) => {
      if (isInSight) this.zone.run(() => this.reached.emit());
    },
  );

  ngOnChanges({ shown, loading }: SimpleChanges): void {
    if (shown) void this.sight.watch();
    else if (loading && !this.loading) void this.sight.watchOnScroll();
  }

  ngOnDestroy(): void {
    this.sight.end();
  }
}
