import { Component } from '@angular/core';

import { PageFrame } from '../../components/page-frame/page-frame.component';
import type { Device } from '../../providers/devices/device';
import { pageStack } from '../../providers/navigation/page-stack';

@Component({
  selector: 'page-change-password',
  template: `<page-frame heading="Change Password" (back)="popPage()" />`,
  imports: [PageFrame],
})
export class ChangePasswordPage {
  deviceData: Device | undefined;

  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
