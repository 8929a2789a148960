import { Component, EventEmitter, Input, Output, booleanAttribute, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';

import { ScreenTasks } from '../page-frame/screen-tasks';
import { WrongField } from '../page-frame/wrong-field.directive';

/**
 * The card with the name of a room, a scene or a rule, which the page judges after each key:
 * `<name-input label="Scene Name" [(name)]="_sceneName" (typed)="onKey()" />`
 */
@Component({
  selector: 'name-input',
  template: `
    <section class="ov-group">
      <ion-input
        class="ov-field"
        autocomplete="off"
        autocapitalize="words"
        enterkeyhint="done"
        [disabled]="tasks?.unread === true"
        [label]="label"
        [labelPlacement]="placeholder ? 'stacked' : 'floating'"
        [placeholder]="placeholder"
        [maxlength]="maxlength"
        [wrong]="wrong"
        [value]="name"
        (ionInput)="nameChange.emit($event.detail.value ?? '')"
        (keyup)="typed.emit()"
      >
        @if (starts) {
          <ion-icon slot="start" name="ios-add" aria-hidden="true" />
        }
      </ion-input>
    </section>
  `,
  imports: [IonIcon, IonInput, WrongField],
})
export class NameInput {
  @Input({ required: true }) label = '';
  @Input({ required: true }) name: string | undefined;
  @Input() placeholder: string | undefined;
  @Input() maxlength: number | undefined;
  /** While the page's banner is about the name. */
  @Input() wrong: unknown;
  /** Something new begins with this name. */
  @Input({ transform: booleanAttribute }) starts = false;
  @Output() readonly nameChange = new EventEmitter<string>();
  @Output() readonly typed = new EventEmitter<void>();

  readonly tasks = inject(ScreenTasks, { optional: true });
}
