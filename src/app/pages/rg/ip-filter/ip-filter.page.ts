import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { type Observable, catchError, map, of, switchMap } from 'rxjs';

import { EntryList } from '../../../components/entry-list/entry-list.component';
import { SwitchRow } from '../../../components/form-field/switch-row.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import {
  type GatewayDevice,
  type ObjectId,
  readDevices,
} from '../../../providers/gateway/gateway-records';
import { GatewaySwitch } from '../../../providers/gateway/gateway-switch';
import {
  type IpFilterRow,
  readIpFilter,
  toRow,
} from '../../../providers/gateway/ip-filter-records';
import { RGValidationProvider } from '../../../providers/gateway/rg-validation.provider';
import { type FormRecord, RGProvider } from '../../../providers/gateway/rg.provider';
import { DeletionSheet } from '../../../providers/navigation/deletion-sheet';
import { pageStack } from '../../../providers/navigation/page-stack';
import { asRecord, readRecord, readText } from '../../../providers/transport/answer';
import { ErrorParser } from '../../../providers/transport/error-parser';
import type { RGAddIPAddressPage } from './add-ip-address/add-ip-address.page';

/** Traffic that the gateway drops, by the address that it comes from or goes to. */
@Component({
  selector: 'page-rg-ip-filter',
  templateUrl: './ip-filter.page.html',
  imports: [EntryList, PageFrame, SwitchRow, IonButton, IonIcon],
  providers: [ScreenTasks],
})
export class RGIPFilterPage {
  _enableInternetAccess = new GatewaySwitch();
  blackIPList: readonly IpFilterRow[] = [];
  readonly labelOf = ({ deviceName, name }: IpFilterRow) => deviceName ?? name;

  private devicesList: readonly GatewayDevice[] = [];
  private dhcpPool: Partial<RGAddIPAddressPage> = {};

  readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();
  private readonly rg = inject(RGProvider);
  private readonly errorParser = inject(ErrorParser);
  private readonly deletionSheet = inject(DeletionSheet);
  private readonly _ipProtocol = inject(RGValidationProvider).getProtocolList();

  ionViewDidEnter(): void {
    this.initialize();
  }

  ionViewDidLeave(): void {
    this.tasks.leave();
  }

  initialize(): void {
    const rules = this.rg.read('getIPFilterStatus').pipe(
      map(readIpFilter),
      switchMap((filter) =>
        this.rg.read('indexCgi').pipe(
          map(readDevices),
          // The clients only name the rules.
          catchError((failure: unknown) => {
            this.tasks.showErrorDialog(this.errorParser.parse(failure));
            return of(this.devicesList);
          }),
          map((devicesList) => ({ ...filter, devicesList })),
        ),
      ),
    );
    this.tasks.loadPage(rules, ({ isEnabled, devicesList, ip_black_filter_list: entries }) => {
      this.devicesList = devicesList;
      this.blackIPList = entries.map((entry) => toRow(entry, devicesList, this._ipProtocol));
      this._enableInternetAccess = isEnabled;
      this.tasks.load(
        this.rg.read('getDhcpv4ServerStatus').pipe(map(readRecord)),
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
    this._enableInternetAccess.checked = on;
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
        // A new rule takes the state of the whole filter with it.
        enableAccessMode: this._enableInternetAccess.word,
        deviceList: this.devicesList,
        blackList: this.blackIPList,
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

  private post(form: FormRecord): Observable<unknown> {
    return this.rg.change('postIPFilterData', form);
  }
}
