/*
 * Hosts the settings of a single 2.4GHz network and passes the page's enter and leave events on to
 * them, since the component has no page hooks of its own here.
 */
import { Component, ViewChild } from '@angular/core';

import { ScreenTasks } from '../../../../components/page-frame/screen-tasks';
import type { ObjectId } from '../../../../providers/gateway/gateway-records';
import { NETWORK_24 } from '../../wifi/network-band';
import { WifiNetworkSettings } from '../../wifi/wifi-network.component';

@Component({
  selector: 'page-rg-wifi24-ssid-details',
  template: '<wifi-network [band]="band" [oid]="oid" />',
  imports: [WifiNetworkSettings],
  providers: [ScreenTasks],
})
export class RgWifi24SSIDDetails {
  /**
   * Filled from the parameters of the radio page's push.
   */
  oid!: ObjectId;

  readonly band = NETWORK_24;
  @ViewChild(WifiNetworkSettings, { static: true }) readonly network!: WifiNetworkSettings;

  ionViewWillEnter(): void {
    this.network.enter();
  }

  ionViewDidLeave(): void {
    this.network.leave();
  }
}
