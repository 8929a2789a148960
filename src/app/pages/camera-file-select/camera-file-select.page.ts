import { Component } from '@angular/core';

import { PageFrame } from '../../components/page-frame/page-frame.component';
import type { Device } from '../../providers/devices/device';
import { pageStack } from '../../providers/navigation/page-stack';

@Component({
  selector: 'page-camera-file-select',
  template: `<page-frame heading="Videos and Photos" (back)="popPage()" />`,
  imports: [PageFrame],
})
export class CameraFileSelectPage {
  endPointClientName = '';
  deviceData: Device | undefined;

  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
