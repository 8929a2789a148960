import { Component } from '@angular/core';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import type { Device } from '../../../providers/device';
import { pageStack } from '../../../providers/page-stack';

@Component({
  selector: 'page-unpairing',
  template: `<page-frame heading="Unpair" (back)="popPage()" />`,
  imports: [PageFrame],
})
export class UnpairingPage {
  deviceData: Device | undefined;

  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
