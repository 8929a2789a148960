import { Component, booleanAttribute, inject, input, model } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';

import { ScreenTasks } from '../page-frame/screen-tasks';
import { WrongField } from '../page-frame/wrong-field.directive';

/**
 * One line of text in a form, which nothing corrects or turns into capitals: it goes out as it was
 * typed. `<form-field label="Port" inputmode="numeric" field="port" [(value)]="_port" />` is
 * outlined in red while `ScreenTasks` shows a message about the field of that name.
 */
@Component({
  selector: 'form-field',
  template: `
    <ion-input
      class="ov-field"
      [label]="label()"
      [labelPlacement]="placeholder() ? 'stacked' : 'floating'"
      [placeholder]="placeholder()"
      [inputmode]="inputmode()"
      [maxlength]="maxlength()"
      [type]="masked() ? 'password' : 'text'"
      [clearInput]="clear()"
      [clearOnEdit]="false"
      [disabled]="disabled() || tasks?.unread === true"
      autocomplete="off"
      autocapitalize="off"
      enterkeyhint="done"
      [wrong]="field() && tasks?._errorField === field()"
      [value]="tasks?.unread ? '' : value()"
      (ionInput)="value.set($event.detail.value ?? '')"
    />
  `,
  host: { '[inert]': 'tasks?.isHeld' },
  styles: `
    :host {
      display: block;
    }
  `,
  imports: [IonInput, WrongField],
})
export class FormField {
  readonly label = input.required<string>();
  readonly value = model.required<string>();
  readonly placeholder = input<string>();
  readonly inputmode = input<'text' | 'numeric' | 'tel' | 'url'>('text');
  readonly maxlength = input<number>();
  /** Offers a mark that empties the field. */
  readonly clear = input(false, { transform: booleanAttribute });
  /** For a password that never shows; `secret-field` lets the user see it. */
  readonly masked = input(false, { transform: booleanAttribute });
  readonly disabled = input(false);
  readonly field = input<string>();

  readonly tasks = inject(ScreenTasks, { optional: true });
}
