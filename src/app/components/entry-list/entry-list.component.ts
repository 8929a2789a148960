import { Component, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

import { CloseMark } from '../close-mark/close-mark.component';
import { ScreenTasks } from '../page-frame/screen-tasks';

/**
 * The entries of one of the gateway's lists in a card. A tap opens an entry, its close mark asks
 * for its deletion. What stands between the tags follows as further rows, such as the one that
 * adds: `<entry-list [rows]="rows" none="No MAC Address" (open)="…" (remove)="…" />`
 */
@Component({
  selector: 'entry-list',
  template: `
    @for (row of rows(); track $index) {
      <div class="list-item entry">
        @if (caption(); as text) {
          <span class="list-item-label">{{ text }}</span>
        }
        <button type="button" class="name" (click)="open.emit(row)">{{ label()(row) }}</button>
        <button
          closeMark
          [attr.aria-label]="'Delete ' + label()(row)"
          (click)="remove.emit(row)"
        ></button>
      </div>
    }
    @if (none() && rows().length === 0 && !tasks?.unread) {
      <div class="list-none">
        <span class="ov-lead"><ion-icon [name]="icon()" aria-hidden="true" /></span>
        {{ none() }}
      </div>
    }
    <ng-content />
  `,
  styleUrl: './entry-list.component.scss',
  host: { class: 'list-overlay' },
  imports: [CloseMark, IonIcon],
})
export class EntryList<Row extends object> {
  readonly rows = input.required<readonly Row[]>();
  /** What stands in place of rows, once the page has read that there are none. */
  readonly none = input<string>();
  readonly icon = input('devices');
  /** What a row shows. */
  readonly label = input((row: Row) => ('name' in row ? String(row.name) : ''));
  /** A word above each row. */
  readonly caption = input<string>();
  readonly open = output<Row>();
  readonly remove = output<Row>();

  readonly tasks = inject(ScreenTasks, { optional: true });
}
