import { Component, booleanAttribute, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

import { ScreenTasks } from './screen-tasks';

/**
 * The pill in a page's header that saves:
 * `<button headerButton save-button (save)="postData()">SAVE</button>`. It is quiet while the page
 * reads or saves, and its word gives way to a check mark for a moment once that went well.
 */
@Component({
  selector: 'button[save-button]',
  template: `
    <span [class.said]="tasks?._saved"><ng-content /></span>
    @if (tasks?._saved) {
      <ion-icon name="checkmark" aria-hidden="true" />
    }
  `,
  host: {
    type: 'button',
    class: 'right-header-btn-inner',
    '[disabled]': 'tasks?.unread',
    '(click)': 'tap()',
  },
  styles: `
    .said {
      opacity: 0;
    }

    ion-icon {
      position: absolute;
      inset: 0;
      margin: auto;
      color: var(--ov-on-enabled);
      font-size: 1.375rem;
    }
  `,
  imports: [IonIcon],
})
export class SaveButton {
  /** Also while the page is busy. */
  readonly everyTap = input(false, { transform: booleanAttribute });
  readonly save = output();
  readonly tasks = inject(ScreenTasks, { optional: true });

  constructor() {
    if (this.tasks) this.tasks.isForm = true;
  }

  tap(): void {
    if (this.everyTap() || !this.tasks?._showLoader) this.save.emit();
  }
}
