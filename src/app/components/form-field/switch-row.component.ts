import { Component, inject, input, model } from '@angular/core';
import { IonToggle } from '@ionic/angular/ion-toggle';

import { ScreenTasks } from '../page-frame/screen-tasks';

/**
 * A switch that answers on its whole row: `<switch-row label="Enable" [(value)]="EnableMapping" />`.
 * It tells of the user's hand only, never of a state that it was given. Until the page has read that
 * state, there is nothing but the label.
 */
@Component({
  selector: 'switch-row',
  template: `
    @if (tasks?.unread) {
      <span class="rgMenulabel">{{ label() }}</span>
    } @else {
      <ion-toggle
        color="otext"
        justify="space-between"
        [checked]="value()"
        [disabled]="disabled()"
        (ionChange)="value.set($event.detail.checked)"
      >
        <span class="rgMenulabel">{{ label() }}</span>
      </ion-toggle>
    }
  `,
  host: { class: 'rgDetailsDiv', '[inert]': 'tasks?.isHeld' },
  imports: [IonToggle],
})
export class SwitchRow {
  readonly label = input.required<string>();
  readonly value = model.required<boolean>();
  readonly disabled = input(false);

  readonly tasks = inject(ScreenTasks, { optional: true });
}
