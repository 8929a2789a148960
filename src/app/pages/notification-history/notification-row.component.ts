import { ChangeDetectionStrategy, Component, Input } from '@angular/core';

import { CustomDate } from '../../pipes/custom-date.pipe';
import { getIconType } from '../../providers/devices/icon.provider';
import type { NotificationRecord } from './notification-record';

/** Who speaks, small, over what happened; the time stands over the day. */
@Component({
  selector: '[notificationRow]',
  template: `
    <img [src]="icon" alt="" />
    <span class="text"
      ><span class="list-item-label">{{ notification.name }}</span
      >{{ notification.message || 'No message' }}</span
    >
    <time
      class="list-item-label list-item-label--right-msg list-item-label--right-msg-notifications notificaion-timealignment"
      >{{ notification.timestamp | customDate: notification.timeZone : 'short' }}</time
    >
  `,
  styles: `
    :host {
      min-height: 72px;
      flex-wrap: wrap;
      align-items: flex-start;
      padding-block: 14px;
    }

    /* Where large text leaves it less, the time goes below. */
    .text {
      flex: 1 1 4.5rem;
      min-width: 0;
      overflow-wrap: anywhere;

      .list-item-label {
        margin: 1px 0 2px;
        font: 700 0.75rem/1.4 var(--ov-font);
        letter-spacing: 0.04em;
        text-transform: uppercase;
      }
    }

    time {
      flex: none;
      width: 4.25rem;
      margin-inline-start: auto;
      margin-top: 1px;
      font-variant-numeric: tabular-nums;
      text-align: end;
    }
  `,
  host: { class: 'list-item' },
  imports: [CustomDate],
  // Records never change: thousands of rows cost no redraw.
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NotificationRow {
  @Input({ required: true }) notification!: NotificationRecord;

  get icon(): string {
    return getIconType(this.notification.deviceType).iconGrey;
  }
}
