/*
 * Hosts the settings of a single 5GHz network: the band and the object id go down through the
 * template, and the page's enter and leave events are forwarded by direct calls.
 */
import { Component, ViewChild } from '@angular/core';

import { ScreenTasks } from '../../../../components/page-frame/screen-tasks';
import type { ObjectId } from '../../../../providers/gateway/gateway-records';
import { NETWORK_5 } from '../../wifi/network-band';
import { WifiNetworkSettings } from '../../wifi/wifi-network.component';

@Component({
  selector: 'page-rg-wifi5-ssid-details',
  template: '<wifi-network [band]="band" [oid]="oid" />',
  imports: [WifiNetworkSettings],
  providers: [ScreenTasks],
})
export class RgWifi5SSIDDetails {
  /**
   * Set from the push parameters of the radio page, not by this class.
   */
  oid!: ObjectId;

  readonly band = NETWORK_5;
  @ViewChild(WifiNetworkSettings, { static: true }) readonly network!: WifiNetworkSettings;

  ionViewWillEnter(): void {
    this.network.enter();
  }

  ionViewDidLeave(): void {
    this.network.leave();
  }
}
