import {
  type AfterContentChecked,
  Component,
  ElementRef,
  NgZone,
  type OnDestroy,
  type OnInit,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import { GestureController } from '@ionic/angular/gesture-controller';

/** How fast a finger has to be, in pixels a millisecond, to open or close a row by a flick. */
const FLICK = 0.3;
/** How much of the way beyond its button a row still gives. */
const GIVE = 0.3;

interface OpenRow {
  row: HTMLElement;
  item: HTMLElement;
  /** How far the item stands to the right of its place. */
  offset: number;
}

/**
 * A list whose rows slide sideways from the buttons under them. One gesture serves all rows, so
 * that hundreds cost no more than a few. What is no button itself has a `tabindex`, so that keys find
 * the button after it:
 *
 *     <div class="list-overlay" slidingRows #rows="slidingRows">
 *       <div class="sliding-row">
 *         <button class="list-item">…</button>
 *         <button data-side="end" (click)="run(); rows.close()">run</button>
 *       </div>
 *     </div>
 */
@Component({
  selector: '[slidingRows]',
  exportAs: 'slidingRows',
  template: '<ng-content />',
  styleUrl: './sliding-rows.component.scss',
  encapsulation: ViewEncapsulation.None,
})
export class SlidingRows implements OnInit, AfterContentChecked, OnDestroy {
  private readonly list = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly zone = inject(NgZone);
  private readonly gesture = inject(GestureController).create({
    el: this.list,
    gestureName: 'sliding-rows',
    gesturePriority: 100,
    threshold: 5,
    canStart: ({ event }) => this.take(event.target),
    onStart: () => this.start(),
    onMove: ({ deltaX }) => this.move(deltaX),
    onEnd: ({ velocityX }) => this.settle(velocityX),
  });

  private open: OpenRow | undefined;
  private startOffset = 0;
  private hasSlid = false;

  ngOnInit(): void {
    // A sliding row needs no redraw.
    this.zone.runOutsideAngular(() => {
      this.gesture.enable();
      this.list.addEventListener('click', (event) => this.guardTap(event), { capture: true });
      this.list.addEventListener('focusin', ({ target }) => this.uncover(target));
      this.list.addEventListener('focusout', ({ target }) => {
        if (isButton(target) && this.open?.offset) this.close();
      });
    });
  }

  /** A row does not stay open beside a button that has gone. */
  ngAfterContentChecked(): void {
    if (this.open?.offset && !this.buttonBeside(this.open.offset)) this.close();
  }

  ngOnDestroy(): void {
    this.gesture.destroy();
  }

  close(): void {
    if (!this.open) return;
    this.open.item.style.transition = '';
    this.place(0);
    delete this.open.row.dataset['open'];
    this.open = undefined;
  }

  private take(target: EventTarget | null): boolean {
    this.hasSlid = false;
    const row = target instanceof Element ? target.closest<HTMLElement>('.sliding-row') : null;
    if (row !== this.open?.row) this.close();
    const item = row?.querySelector<HTMLElement>('.list-item');
    if (!row || !item) return false;
    this.open ??= { row, item, offset: 0 };
    return true;
  }

  /** A button that has got the focus by a key. */
  private uncover(target: EventTarget | null): void {
    if (!isButton(target) || !target.matches(':focus-visible') || !this.take(target)) return;
    this.place(target.dataset['side'] === 'end' ? -target.offsetWidth : target.offsetWidth);
  }

  private start(): void {
    if (!this.open) return;
    this.startOffset = this.open.offset;
    this.hasSlid = true;
    this.open.item.style.transition = 'none';
  }

  private move(deltaX: number): void {
    const offset = this.startOffset + deltaX;
    const width = this.widthBeside(offset);
    const beyond = Math.max(0, Math.abs(offset) - width);
    const reach = width && Math.abs(offset) - beyond * (1 - GIVE);
    this.place(Math.sign(offset) * reach);
  }

  private settle(velocityX: number): void {
    if (!this.open) return;
    const { offset, item } = this.open;
    item.style.transition = '';
    const width = this.widthBeside(offset);
    const opens =
      Math.abs(velocityX) > FLICK ? velocityX * offset > 0 : Math.abs(offset) > width / 2;
    if (opens && width) this.place(Math.sign(offset) * width);
    else this.close();
  }

  private place(offset: number): void {
    if (!this.open) return;
    const { row, item } = this.open;
    this.open.offset = offset;
    item.style.transform = offset ? `translateX(${offset}px)` : '';
    if (offset) row.dataset['open'] = sideOf(offset);
  }

  private widthBeside(offset: number): number {
    return this.buttonBeside(offset)?.offsetWidth ?? 0;
  }

  private buttonBeside(offset: number): HTMLElement | null | undefined {
    return this.open?.row.querySelector<HTMLElement>(`[data-side=${sideOf(offset)}]`);
  }

  /**
   * A tap on an open row only closes it. The tap that ends a slide does nothing, nor does the second
   * one of a double tap on a button: the row has come back under the finger.
   */
  private guardTap(event: MouseEvent): void {
    const item = event.target instanceof Element && event.target.closest('.list-item');
    const isOpen = item === this.open?.item && this.open.offset !== 0;
    if (!this.hasSlid && !(item && (isOpen || event.detail > 1))) return;
    if (!this.hasSlid) this.close();
    this.hasSlid = false;
    event.stopPropagation();
    event.preventDefault();
  }
}

function isButton(target: EventTarget | null): target is HTMLElement {
  return target instanceof HTMLElement && target.matches('[data-side]');
}

function sideOf(offset: number): 'start' | 'end' {
  return offset > 0 ? 'start' : 'end';
}
