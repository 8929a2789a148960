import { Component, inject, input, model } from '@angular/core';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';

import { ScreenTasks } from '../page-frame/screen-tasks';

/**
 * A box to tick that answers on its whole row: `<check-row label="Auto Record" [(value)]="…" />`.
 * Like `switch-row`, it tells of the user's hand only, and shows no box before there is a state.
 */
@Component({
  selector: 'check-row',
  template: `
    @if (tasks?.unread) {
      <span class="rgMenulabel">{{ label() }}</span>
    } @else {
      <ion-checkbox
        justify="space-between"
        [checked]="value()"
        (ionChange)="value.set($event.detail.checked)"
      >
        <span class="rgMenulabel">{{ label() }}</span>
      </ion-checkbox>
    }
  `,
  host: { class: 'rgDetailsDiv', '[inert]': 'tasks?.isHeld' },
  imports: [IonCheckbox],
})
export class CheckRow {
  readonly label = input.required<string>();
  readonly value = model.required<boolean>();

  readonly tasks = inject(ScreenTasks, { optional: true });
}
