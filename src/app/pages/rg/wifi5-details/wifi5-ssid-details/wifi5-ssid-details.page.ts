import { Component, ViewChild } from '@angular/core';

import { PageFrame } from '../../../../components/page-frame/page-frame.component';
import { SaveButton } from '../../../../components/page-frame/save-button.component';
import { ScreenTasks } from '../../../../components/page-frame/screen-tasks';
import type { ObjectId } from '../../../../providers/gateway/gateway-records';
import { pageStack } from '../../../../providers/navigation/page-stack';
import { NETWORK_5 } from '../../wifi/network-band';
import { WifiNetworkSettings } from '../../wifi/wifi-network.component';

@Component({
  selector: 'page-rg-wifi5-ssid-details',
  template: `
    <page-frame heading="Wi-Fi Settings" (back)="popPage()">
      <button headerButton save-button (save)="network.save()">SAVE</button>
      <wifi-network [band]="band" [oid]="oid" />
    </page-frame>
  `,
  imports: [PageFrame, SaveButton, WifiNetworkSettings],
  providers: [ScreenTasks],
})
export class RgWifi5SSIDDetails {
  oid!: ObjectId;

  readonly band = NETWORK_5;
  @ViewChild(WifiNetworkSettings, { static: true }) readonly network!: WifiNetworkSettings;

  private readonly stack = pageStack();

  ionViewWillEnter(): void {
    this.network.enter();
  }

  ionViewDidLeave(): void {
    this.network.leave();
  }

  popPage(): void {
    void this.stack.pop();
  }
}
