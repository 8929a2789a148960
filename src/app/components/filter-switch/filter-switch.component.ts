import { Component, input, output } from '@angular/core';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonToggle } from '@ionic/angular/ion-toggle';

import type { Option } from '../../providers/gateway/gateway-records';

/**
 * Turns one of the gateway's filters on and off, and chooses its mode where it has any. Both
 * outputs tell of the user's hand only, never of what a read shows.
 */
@Component({
  selector: 'filter-switch',
  template: `
    <div class="rgDetailsDiv">
      <ion-toggle
        color="otext"
        justify="space-between"
        [checked]="on()"
        (ionChange)="switched.emit($event.detail.checked)"
      >
        <span class="rgMenulabel">{{ label() }}</span>
      </ion-toggle>
    </div>
    @if (on() && modes(); as options) {
      <div class="rgDetailsDiv">
        <ion-select
          label="Mode"
          toggleIcon="chevron-down"
          [value]="mode()"
          (ionChange)="chosen.emit($event.detail.value)"
        >
          @for (option of options; track option.value) {
            <ion-select-option [value]="option.value">{{ option.label }}</ion-select-option>
          }
        </ion-select>
      </div>
    }
  `,
  host: { class: 'ov-group' },
  styles: `
    :host {
      display: block;
    }
  `,
  imports: [IonSelect, IonSelectOption, IonToggle],
})
export class FilterSwitch<Mode extends string> {
  readonly label = input('Enable');
  readonly on = input.required<boolean>();
  readonly modes = input<readonly Option<Mode>[]>();
  readonly mode = input<Mode>();
  readonly switched = output<boolean>();
  readonly chosen = output<Mode>();
}
