import { Component } from '@angular/core';

import { PageFrame } from '../../../../components/page-frame/page-frame.component';
import { pageStack } from '../../../../providers/navigation/page-stack';

@Component({
  selector: 'page-rg-info-dhcp-lan',
  template: `
    <page-frame heading="STATIC DHCP" (back)="popPage()">
      <section class="ov-group">
        <div class="rgDetailsDiv fact"><small>BIND MAC ADDRESS</small>{{ bindmac }}</div>
        <div class="rgDetailsDiv fact"><small>BIND IP ADDRESS</small>{{ bindip }}</div>
      </section>
    </page-frame>
  `,
  imports: [PageFrame],
})
export class RgInfoDhcpLanPage {
  bindmac = '';
  bindip = '';

  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
