import { Component, ElementRef, EventEmitter, Input, Output, ViewChild } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

/**
 * The name under a picture, locked until the pencil beside it opens it for typing:
 * `<name-field [(name)]="name" [locked]="enableEdit" (edit)="…" (leave)="…" />`
 */
@Component({
  selector: 'name-field',
  template: `
    <div class="name" [class.name--open]="!locked" [class.name--wrong]="wrong">
      <input
        #field
        aria-label="Name"
        maxlength="16"
        autocomplete="off"
        enterkeyhint="done"
        [value]="name"
        [disabled]="locked"
        [attr.aria-invalid]="wrong"
        (input)="nameChange.emit(field.value)"
        (keydown.enter)="field.blur()"
        (blur)="leave.emit()"
      />
      @if (locked && editable) {
        <button type="button" aria-label="Edit name" (click)="edit.emit()">
          <ion-icon name="pencil" aria-hidden="true" />
        </button>
      }
    </div>
  `,
  styleUrl: './name-field.component.scss',
  imports: [IonIcon],
})
export class NameField {
  @Input() name = '';
  @Input() locked = true;
  /** While the page's banner is about the name. */
  @Input() wrong = false;
  /** Whether the pencil is offered at all. */
  @Input() editable = true;
  @Output() readonly nameChange = new EventEmitter<string>();
  @Output() readonly edit = new EventEmitter<void>();
  @Output() readonly leave = new EventEmitter<void>();

  @ViewChild('field') private field!: ElementRef<HTMLInputElement>;

  focus(): void {
    this.field.nativeElement.focus();
  }
}
