import { Component, EventEmitter, Input, Output } from '@angular/core';

/** A row that is chosen by a tap anywhere on it: `<label tickRow [name]="…" [(checked)]="…">` */
@Component({
  selector: 'label[tickRow]',
  template: `
    <img [src]="icon" alt="" />
    <span class="name">
      {{ name }}
      @if (note) {
        <span class="list-item-label">{{ note }}</span>
      }
    </span>
    <input
      #box
      type="checkbox"
      [checked]="checked"
      (click)="(!locked)"
      (change)="checkedChange.emit(box.checked)"
    />
  `,
  host: { class: 'list-item' },
})
export class TickRow {
  @Input() icon: string | undefined;
  @Input() name: string | undefined;
  @Input() note: string | undefined;
  @Input() checked: boolean | undefined;
  /** A tap changes nothing. */
  @Input() locked = false;
  /** Only what the user ticks. */
  @Output() readonly checkedChange = new EventEmitter<boolean>();
}
