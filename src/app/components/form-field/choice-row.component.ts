import { Component, booleanAttribute, inject, input, output } from '@angular/core';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';

import type { Option } from '../../providers/gateway/gateway-records';
import { ScreenTasks } from '../page-frame/screen-tasks';

/**
 * One of several, as a row among switches or, `filled`, as a field among fields:
 * `<choice-row label="Protocol" [options]="ProtocolList" [(value)]="Protocol" />`. It tells of the
 * user's choice only, never of a value that it was given.
 */
@Component({
  selector: 'choice-row',
  template: `
    <ion-select
      toggleIcon="chevron-down"
      [class.ov-field]="filled()"
      [label]="label()"
      [labelPlacement]="filled() ? 'floating' : 'start'"
      [compareWith]="isSame"
      [disabled]="tasks?.unread === true"
      [value]="tasks?.unread ? undefined : value()"
      (ionChange)="valueChange.emit($event.detail.value)"
    >
      @for (option of options(); track $index) {
        <ion-select-option [value]="option.value">{{ option.label }}</ion-select-option>
      }
    </ion-select>
  `,
  host: {
    '[class.rgDetailsDiv]': '!filled()',
    '[class.filled]': 'filled()',
    '[inert]': 'tasks?.isHeld',
  },
  styles: `
    .filled {
      display: block;
    }
  `,
  imports: [IonSelect, IonSelectOption],
})
export class ChoiceRow<Value extends string | number> {
  readonly label = input.required<string>();
  readonly options = input.required<readonly Option<Value>[]>();
  readonly value = input.required<Value | undefined>();
  readonly valueChange = output<Value>();
  readonly filled = input(false, { transform: booleanAttribute });

  readonly tasks = inject(ScreenTasks, { optional: true });

  /** The gateway gives some numbers as texts. */
  readonly isSame = (one: unknown, other: unknown) => String(one) === String(other);
}
