import { Component } from '@angular/core';

import { FactGroup } from '../../../../components/fact-group/fact-group.component';
import { PageFrame } from '../../../../components/page-frame/page-frame.component';
import { pageStack } from '../../../../providers/navigation/page-stack';

@Component({
  selector: 'page-rg-info-dhcp-lan',
  template: `
    <page-frame heading="STATIC DHCP" (back)="popPage()">
      <fact-group
        stacked
        [facts]="[
          ['BIND MAC ADDRESS', bindmac],
          ['BIND IP ADDRESS', bindip],
        ]"
      />
    </page-frame>
  `,
  imports: [FactGroup, PageFrame],
})
export class RgInfoDhcpLanPage {
  bindmac = '';
  bindip = '';

  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
