import { NgTemplateOutlet } from '@angular/common';
import { Component, EventEmitter, Input, Output } from '@angular/core';

import { CloseMark } from '../close-mark/close-mark.component';

/**
 * What one device, scene or rule does, in up to three lines: the name as `<strong>`, the room as
 * `<span>`, what happens as `<b>`. With `removes` the lines open it and a mark takes it out:
 * `<div sentenceRow [icon]="…" removes="Lamp" (open)="…" (remove)="…"><strong>Lamp</strong>…</div>`
 */
@Component({
  selector: '[sentenceRow]',
  template: `
    <img [src]="icon" alt="" />
    @if (removes === undefined) {
      <span class="ov-sentence"><ng-container [ngTemplateOutlet]="lines" /></span>
    } @else {
      <button type="button" class="ov-sentence" (click)="open.emit()">
        <ng-container [ngTemplateOutlet]="lines" />
      </button>
      <button closeMark [attr.aria-label]="'Remove ' + removes" (click)="remove.emit()"></button>
    }
    <ng-template #lines><ng-content /></ng-template>
  `,
  host: { class: 'list-item' },
  styles: `
    button.ov-sentence {
      border: 0;
      background: none;
      text-align: start;

      /* The picture opens the row too. */
      &::after {
        content: '';
        position: absolute;
        inset: 0;
      }
    }

    .list-item-close-icon {
      position: relative;
      z-index: 1;
    }
  `,
  imports: [CloseMark, NgTemplateOutlet],
})
export class SentenceRow {
  @Input({ required: true }) icon: string | undefined;
  /** Names what the mark removes. */
  @Input() removes: string | undefined;
  @Output() readonly open = new EventEmitter<void>();
  @Output() readonly remove = new EventEmitter<void>();
}
