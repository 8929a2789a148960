import { Component, input, model } from '@angular/core';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';

/**
 * A box to tick that answers on its whole row: `<check-row label="Auto Record" [(value)]="…" />`.
 * Like `switch-row`, it tells of the user's hand only.
 */
@Component({
  selector: 'check-row',
  template: `
    <ion-checkbox
      justify="space-between"
      [checked]="value()"
      (ionChange)="value.set($event.detail.checked)"
    >
      <span class="rgMenulabel">{{ label() }}</span>
    </ion-checkbox>
  `,
  host: { class: 'rgDetailsDiv' },
  imports: [IonCheckbox],
})
export class CheckRow {
  readonly label = input.required<string>();
  readonly value = model.required<boolean>();
}
