import { Component } from '@angular/core';

import { PageFrame } from '../../components/page-frame/page-frame.component';
import { pageStack } from '../../providers/navigation/page-stack';

@Component({
  selector: 'page-notification-settings',
  template: `<page-frame heading="Notification Settings" (back)="popPage()" />`,
  imports: [PageFrame],
})
export class NotificationSettingsPage {
  endPointClientName = '';
  /** Whether it is a rule that notifies, and not a device. */
  page: 'automation' | undefined;

  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
