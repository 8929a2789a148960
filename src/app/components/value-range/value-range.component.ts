import { Component, EventEmitter, Input, Output, booleanAttribute, inject } from '@angular/core';
import { IonRange } from '@ionic/angular/ion-range';

import { Constants } from '../../providers/constants';
import type { MemberValue } from '../../providers/devices/device';
import { ScreenTasks } from '../page-frame/screen-tasks';
import { UserRange } from '../user-range/user-range.directive';

/**
 * A value in large type with the range that sets it. With `[(value)]` the text can follow the knob,
 * with `(settled)` it waits for its rest:
 * `<value-range label="Brightness" sign="%" [text]="levelText(level)" [(value)]="level" />`
 */
@Component({
  selector: 'value-range',
  template: `
    <span [class.word]="text === off">
      @if (!tasks?.unread) {
        {{ text }}<sup>{{ text === off ? '' : sign }}</sup>
      }
    </span>
    <ion-range
      [attr.aria-label]="label"
      [min]="min"
      [max]="max"
      [step]="step"
      [disabled]="disabled || tasks?.unread === true"
      [setting]="value"
      (passed)="valueChange.emit($event)"
      (settled)="settled.emit($event)"
    />
  `,
  styleUrl: './value-range.component.scss',
  host: {
    class: 'ov-setpoint',
    '[class.wide]': 'min < 0 || max >= 100',
    '[inert]': 'tasks?.isHeld',
  },
  imports: [IonRange, UserRange],
})
export class ValueRange {
  @Input({ required: true }) label = '';
  @Input() text: MemberValue | undefined;
  @Input() sign = '';
  @Input() value: number | undefined;
  @Input() min = 0;
  @Input() max = 100;
  @Input() step = 1;
  @Input({ transform: booleanAttribute }) disabled = false;
  @Output() readonly valueChange = new EventEmitter<number>();
  /** Once the knob has rested. */
  @Output() readonly settled = new EventEmitter<number>();

  readonly off = Constants.OFF;
  readonly tasks = inject(ScreenTasks, { optional: true });
}
