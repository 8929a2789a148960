import { Component } from '@angular/core';

import { FactGroup } from '../../../../components/fact-group/fact-group.component';
import { PageFrame } from '../../../../components/page-frame/page-frame.component';
import { pageStack } from '../../../../providers/navigation/page-stack';
import type { PortForwardRow } from '../port-forwarding';

@Component({
  selector: 'page-rg-portforwarding-info',
  template: `
    <page-frame heading="PORT FORWARDING" (back)="popPage()">
      <fact-group
        [facts]="[
          ['Application', portforwardData?.applicationName],
          ['WAN Connection', portforwardData?.wanConnection],
          ['WAN Port', portforwardData?.wanPort],
          ['LAN Port', portforwardData?.lanPort],
        ]"
      />
      <fact-group
        [facts]="[
          ['Device Name', portforwardData?.deviceName],
          ['Device', portforwardData?.device],
        ]"
      />
      <fact-group
        [facts]="[
          ['Protocol', portforwardData?.protocol],
          ['Status', portforwardData?.status],
        ]"
      />
    </page-frame>
  `,
  imports: [PageFrame, FactGroup],
})
export class RgPortforwardingInfoPage {
  portforwardData: PortForwardRow | undefined;

  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
