import { Component } from '@angular/core';

import { FactGroup } from '../../../../components/fact-group/fact-group.component';
import { PageFrame } from '../../../../components/page-frame/page-frame.component';
import type { IpFilterRow } from '../../../../providers/gateway/ip-filter-records';
import { pageStack } from '../../../../providers/navigation/page-stack';

@Component({
  selector: 'page-rg-view-ip',
  template: `
    @let rule = group?.items?.[0];
    <page-frame heading="IP Filter Details" (back)="popPage()">
      <fact-group
        [facts]="[
          ['Device', rule?.deviceName ?? rule?.device],
          ['Protocol', rule?.protocol],
          ['Direction', rule?.ClassInterface],
        ]"
      />
      <fact-group
        [facts]="[
          ['Local IP Address', rule?.localIP],
          ['Source Subnet Mask', rule?.SourceNetMask],
          ['Remote IP Address', rule?.remoteIP],
          ['Destination Subnet Mask', rule?.DestinationNetMask],
        ]"
      />
      <fact-group
        stacked
        [facts]="[
          ['WAN Port Range', rule?.WANPortRange],
          ['LAN Port Range', rule?.LANPortRange],
        ]"
      />
    </page-frame>
  `,
  imports: [PageFrame, FactGroup],
})
export class RGViewIPPage {
  group: IpFilterRow | undefined;

  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
