import { Component, type OnInit, inject } from '@angular/core';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { map } from 'rxjs';

import { PageFrame } from '../../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../../components/page-frame/screen-tasks';
import {
  type LinkStatus,
  type Option,
  readLinkStatus,
} from '../../../../providers/gateway/gateway-records';
import { RGProvider } from '../../../../providers/gateway/rg.provider';
import { pageStack } from '../../../../providers/navigation/page-stack';

type LinkState = 'UP' | 'DOWN';

/** Which of the gateway's links are up: glass fibre, Wi-Fi and LAN ports. */
@Component({
  selector: 'page-rg-overview',
  templateUrl: './rg-overview.page.html',
  styleUrl: './rg-overview.page.scss',
  imports: [IonSelect, IonSelectOption, PageFrame],
  providers: [ScreenTasks],
})
export class RgOverviewPage implements OnInit {
  isGponOnt = false;

  ponStatus: LinkState | undefined;
  _wifiList: (Option & { status: LinkState })[] = [];
  _currentWifi: string | undefined;
  wifiStatus: LinkState | undefined;
  onuLanStatus: LinkStatus['lan_status'] = [];

  readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();
  private readonly rg = inject(RGProvider);

  ngOnInit(): void {
    this.initialize();
  }

  initialize(): void {
    const links = this.rg.read('indexCgi').pipe(map(readLinkStatus));
    this.tasks.load(links, ({ gpon_status, lan_status, wireless_status }) => {
      this.ponStatus = gpon_status && stateOf(gpon_status);
      this.onuLanStatus = lan_status;
      this.getWifiList(wireless_status);
      const [first] = this._wifiList;
      if (first) this.changeWifi(first.value);
    });
  }

  getWifiList(networks: LinkStatus['wireless_status']): void {
    this._wifiList = networks.map((network) => {
      const name = String(network.SSID ?? '');
      return { label: name, value: name, status: stateOf(network) };
    });
  }

  /** Networks of one name count as the first of them. */
  changeWifi(ssid: string): void {
    this._currentWifi = ssid;
    this.wifiStatus = this._wifiList.find(({ value }) => value === ssid)?.status;
  }

  popPage(): void {
    void this.stack.pop();
  }
}

function stateOf({ Enable }: { Enable?: unknown }): LinkState {
  return Number(Enable) === 1 ? 'UP' : 'DOWN';
}
