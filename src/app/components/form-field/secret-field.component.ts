import { Component, booleanAttribute, inject, input, model } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';

import { ScreenTasks } from '../page-frame/screen-tasks';
import { WrongField } from '../page-frame/wrong-field.directive';

/** A key or a password, legible once the user wants it: `<secret-field label="Password" [(value)]="…" />` */
@Component({
  selector: 'secret-field',
  template: `
    <ion-input
      class="ov-field"
      labelPlacement="floating"
      autocomplete="off"
      autocapitalize="off"
      enterkeyhint="done"
      [label]="label()"
      [type]="isShown ? 'text' : 'password'"
      [clearOnEdit]="false"
      [maxlength]="maxlength()"
      [disabled]="tasks?.unread === true"
      [wrong]="field() && tasks?._errorField === field()"
      [value]="tasks?.unread ? '' : value()"
      (ionInput)="value.set($event.detail.value ?? '')"
      (keyup)="isOffered = (blanksCount() ? value() : value().trim()) !== ''"
    >
      @if (!revealOnKey() || isOffered) {
        <button
          slot="end"
          type="button"
          class="ov-text-button ovshowHideinput-btn"
          (click)="isShown = !isShown"
        >
          {{ words()[isShown ? 1 : 0] }}
        </button>
      }
    </ion-input>
  `,
  host: { '[inert]': 'tasks?.isHeld' },
  styles: `
    :host {
      display: block;
    }
  `,
  imports: [IonInput, WrongField],
})
export class SecretField {
  readonly label = input.required<string>();
  readonly value = model.required<string>();
  /** As in `form-field`. */
  readonly field = input<string>();
  /** Offers SHOW only once a key has left something in the field. */
  readonly revealOnKey = input(false, { transform: booleanAttribute });
  /** Blanks alone are something too. */
  readonly blanksCount = input(false, { transform: booleanAttribute });
  readonly maxlength = input<number>();
  /** What the button says while the text is masked, and while it is legible. */
  readonly words = input<readonly [string, string]>(['SHOW', 'HIDE']);
  isOffered = false;
  isShown = false;

  readonly tasks = inject(ScreenTasks, { optional: true });
}
