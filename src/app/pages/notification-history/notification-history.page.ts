import { Component } from '@angular/core';

import { PageFrame } from '../../components/page-frame/page-frame.component';
import { pageStack } from '../../providers/navigation/page-stack';

/** The notifications of the home or, opened from a device, those of that device alone. */
@Component({
  selector: 'page-notification-history',
  template: `
    <page-frame heading="Notifications" [root]="!endPointClientName" (back)="popPage()" />
  `,
  imports: [PageFrame],
})
export class NotificationHistoryPage {
  endPointClientName = '';

  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
