import { Component } from '@angular/core';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import type { SelectedCondition } from '../../../providers/automations/rule';
import type { Device } from '../../../providers/devices/device';
import { pageStack } from '../../../providers/navigation/page-stack';

@Component({
  selector: 'page-automation-device-value',
  template: `<page-frame heading="" (back)="popPage()" />`,
  imports: [PageFrame],
})
export class AutomationDeviceValuePage {
  /** Reduced to the one instance that the condition watches. */
  deviceData!: Device;
  conditionData: SelectedCondition | undefined;

  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
