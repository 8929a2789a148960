import { Component } from '@angular/core';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import type { CommandEntry } from '../../../providers/automations/rule';
import type { Device } from '../../../providers/devices/device';
import { pageStack } from '../../../providers/navigation/page-stack';

@Component({
  selector: 'page-device-detail-automation',
  template: `<page-frame heading="" (back)="popPage()" />`,
  imports: [PageFrame],
})
export class AutomationDeviceDetailPage {
  deviceData!: Device;
  /** What the rule or scene has stored for the device: a list of one. */
  commandData: CommandEntry[] | undefined;
  fromScenes = false;

  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
