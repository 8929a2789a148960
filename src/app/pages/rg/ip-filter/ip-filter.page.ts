import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { type Observable, map, switchMap, tap } from 'rxjs';

import { EntryList } from '../../../components/entry-list/entry-list.component';
import { SwitchRow } from '../../../components/form-field/switch-row.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { ApiCandy } from '../../../providers/api-candy';
import {
  type GatewayDevice,
  type ObjectId,
  readDevices,
} from '../../../providers/gateway/gateway-records';
import {
  type IpFilterRow,
  readIpFilter,
  toRow,
} from '../../../providers/gateway/ip-filter-records';
import { RGValidationProvider } from '../../../providers/gateway/rg-validation.provider';
import { type FormRecord, RGProvider } from '../../../providers/gateway/rg.provider';
import { DeletionSheet } from '../../../providers/navigation/deletion-sheet';
import { pageStack } from '../../../providers/navigation/page-stack';
import {
  asRecord,
  failWhenRefused,
  readRecord,
  readText,
} from '../../../providers/transport/answer';
import type { RGAddIPAddressPage } from './add-ip-address/add-ip-address.page';

/** Traffic that the gateway drops, by the address that it comes from or goes to. */
@Component({
  selector: 'page-rg-ip-filter',
  templateUrl: './ip-filter.page.html',
  imports: [EntryList, PageFrame, SwitchRow, IonButton, IonIcon],
  providers: [ScreenTasks],
})
export class RGIPFilterPage {
  _enableInternetAccess = false;
  /** Undefined while nobody knows the clients that name the rules. */
  blackIPList: readonly IpFilterRow[] | undefined;
  readonly labelOf = ({ deviceName, name }: IpFilterRow) => deviceName ?? name;

  /** The switch starts at off, and says something only once it was read whole or moved. */
  private isSwitchSet = false;
  /** What the gateway said meanwhile. */
  private isEnabled: boolean | undefined;
  private devicesList: readonly GatewayDevice[] | undefined;
  private dhcpPool: Partial<RGAddIPAddressPage> = {};

  private readonly stack = pageStack();
  private readonly tasks = inject(ScreenTasks);
  private readonly rg = inject(RGProvider);
  private readonly apiCandy = inject(ApiCandy);
  private readonly deletionSheet = inject(DeletionSheet);
  private readonly _ipProtocol = inject(RGValidationProvider).getProtocolList();

  ionViewDidEnter(): void {
    this.initialize();
  }

  ionViewDidLeave(): void {
    this.tasks.endReads();
  }

  initialize(): void {
    const read = (key: 'getIPFilterStatus' | 'indexCgi' | 'getDhcpv4ServerStatus') =>
      this.rg.get(this.apiCandy.getApiUrl(key));
    const rules = read('getIPFilterStatus').pipe(
      map(readIpFilter),
      tap(({ isEnabled }) => (this.isEnabled = isEnabled)),
      switchMap((filter) =>
        read('indexCgi').pipe(
          map((index) => ({ ...filter, devicesList: readDevices(index) })),
          tap({ error: () => this.forgetClients() }),
        ),
      ),
    );
    this.tasks.load(rules, ({ isEnabled, devicesList, ip_black_filter_list: entries }) => {
      this.devicesList = devicesList;
      this.blackIPList = entries.map((entry) => toRow(entry, devicesList, this._ipProtocol));
      this.setSwitch(isEnabled);
      this.tasks.load(
        read('getDhcpv4ServerStatus').pipe(map(readRecord)),
        ({ dhcp_status }) => {
          const { MinAddress, MaxAddress } = asRecord(dhcp_status);
          this.dhcpPool = {
            dhcpIPMinRange: readText(MinAddress)?.split('.'),
            dhcpIPMaxRange: readText(MaxAddress)?.split('.'),
          };
        },
        undefined,
        { quiet: true },
      );
    });
  }

  enableInternetAccessChange(on: boolean): void {
    this.setSwitch(on);
    this.tasks.send(
      this.post({ act: 'Config', Enable: on ? 1 : 0 }),
      undefined,
      'Unable to Enable/Disable mode. Please try again later',
    );
  }

  async delIP(id: ObjectId): Promise<void> {
    if (!(await this.deletionSheet.confirm())) return;
    this.tasks.send(
      this.post({ act: 'Del', oid: id }),
      () => this.initialize(),
      'Unable to delete IP. Please try again.',
    );
  }

  goToAddIpAddressPage(): void {
    void this.stack.push(
      () => import('./add-ip-address/add-ip-address.page').then((m) => m.RGAddIPAddressPage),
      {
        enableAccessMode: this.isSwitchSet ? this._enableInternetAccess : this.isEnabled,
        deviceList: this.devicesList ?? [],
        blackList: this.blackIPList ?? [],
        ipProtocol: this._ipProtocol,
        ...this.dhcpPool,
      },
    );
  }

  goToViewIPPage(group: IpFilterRow): void {
    void this.stack.push(() => import('./view-ip/view-ip.page').then((m) => m.RGViewIPPage), {
      group,
    });
  }

  popPage(): void {
    void this.stack.pop();
  }

  private forgetClients(): void {
    this.devicesList = undefined;
    // An empty list goes on saying so.
    if (this.blackIPList?.length) this.blackIPList = undefined;
  }

  private setSwitch(on: boolean): void {
    this._enableInternetAccess = on;
    this.isSwitchSet = true;
  }

  private post(form: FormRecord): Observable<unknown> {
    return this.rg
      .operate(this.apiCandy.getApiUrl('postIPFilterData'), form)
      .pipe(failWhenRefused());
  }
}
