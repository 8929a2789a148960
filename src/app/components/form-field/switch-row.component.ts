import { Component, input, model } from '@angular/core';
import { IonToggle } from '@ionic/angular/ion-toggle';

/**
 * A switch that answers on its whole row: `<switch-row label="Enable" [(value)]="EnableMapping" />`.
 * It tells of the user's hand only, never of a state that it was given.
 */
@Component({
  selector: 'switch-row',
  template: `
    <ion-toggle
      color="otext"
      justify="space-between"
      [checked]="value()"
      [disabled]="disabled()"
      (ionChange)="value.set($event.detail.checked)"
    >
      <span class="rgMenulabel">{{ label() }}</span>
    </ion-toggle>
  `,
  host: { class: 'rgDetailsDiv' },
  imports: [IonToggle],
})
export class SwitchRow {
  readonly label = input.required<string>();
  readonly value = model.required<boolean>();
  readonly disabled = input(false);
}
