import { Component, inject } from '@angular/core';
import { concat, last, map, tap } from 'rxjs';

import { ChoiceRow } from '../../../components/form-field/choice-row.component';
import { FormField } from '../../../components/form-field/form-field.component';
import { SwitchRow } from '../../../components/form-field/switch-row.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { SaveButton } from '../../../components/page-frame/save-button.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import {
  type GatewayDevice,
  type ObjectId,
  type WanConnection,
  carriesInternet,
  connectedClients,
  readDevices,
  readWanConnections,
} from '../../../providers/gateway/gateway-records';
import { GatewaySwitch } from '../../../providers/gateway/gateway-switch';
import { RGValidationProvider } from '../../../providers/gateway/rg-validation.provider';
import { RGProvider } from '../../../providers/gateway/rg.provider';
import { pageStack } from '../../../providers/navigation/page-stack';
import {
  Refusal,
  asRecord,
  readList,
  readRecord,
  readText,
} from '../../../providers/transport/answer';
import { type AddressPool, isIpAddressWithinDhcpRange, isValidIPAddress } from './dmz-address';
import type { DmzChoice, DmzDetails } from './dmz-details';

/** An entry of `dmz_status_app.cgi`, one for each WAN connection. */
interface DmzStatus {
  oid: ObjectId;
  /** 1 while the connection has an internal client. */
  Enable?: unknown;
  /** The address of that client; empty for none. */
  InternalClient?: string;
}

interface WanDmz {
  wanName: string;
  wanEnable: unknown;
  wanOid: ObjectId;
  wanIP: string;
}

const CUSTOM = 0;

/** What the gateway says of a setting that it does not take. */
const ADDRESS_REFUSED = 2;
const SILENTLY_REFUSED = 1;

/** The one client that gets all traffic from the internet that nothing else asks for. */
@Component({
  selector: 'page-rg-dmz',
  templateUrl: './dmz.page.html',
  imports: [ChoiceRow, FormField, PageFrame, SaveButton, SwitchRow],
  providers: [ScreenTasks],
})
export class RGDmzPage {
  DMZDetails: DmzDetails = emptyDetails();

  private wanObjList: WanDmz[] = [];
  private devicesListData: GatewayDevice[] = [];
  private pool: AddressPool = { first: '', last: '' };
  /** The stored address that belongs to no client: "Custom" brings it back. */
  private customerIP = '';

  private readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();
  private readonly rg = inject(RGProvider);
  private readonly validation = inject(RGValidationProvider);

  ionViewDidEnter(): void {
    this.populateDhcpDetails();
  }

  ionViewDidLeave(): void {
    this.tasks.leave();
  }

  populateDhcpDetails(): void {
    const pool = this.rg.read('getDhcpv4ServerStatus').pipe(map(readRecord));
    this.tasks.loadPage(pool, ({ dhcp_status }) => {
      const { MinAddress, MaxAddress } = asRecord(dhcp_status);
      this.pool = { first: readText(MinAddress) ?? '', last: readText(MaxAddress) ?? '' };
      this.initialize();
    });
  }

  initialize(): void {
    let connections: WanConnection[] = [];
    let message = 'Failed to get WAN List';
    const reads = concat(
      this.rg.read('getWanList').pipe(
        tap((answer) => {
          connections = readWanConnections(answer).filter(carriesInternet);
          message = 'Failed to get DMZ status';
        }),
      ),
      this.rg.read('getDmzStatus').pipe(
        tap((answer) => {
          this.wanObjList = offeredConnections(readList(answer, 'dmz'), connections);
          message = 'Failed to get the device list.';
        }),
      ),
      this.rg.read('indexCgi').pipe(tap((answer) => (this.devicesListData = readDevices(answer)))),
    );
    this.tasks.load(
      reads.pipe(last()),
      () => this.showFirst(),
      () => message,
    );
  }

  /** What was typed for the connection before is dropped. */
  changeWan(oid: ObjectId): void {
    const connection = this.wanObjList.find(({ wanOid }) => wanOid === oid);
    if (!connection) return;
    this.DMZDetails.wan = oid;
    this.DMZDetails.enableDMZ = new GatewaySwitch(connection.wanEnable);
    this.setSelectedDeviceAndIP(connection.wanIP);
  }

  changeDeviceName(oid: ObjectId): void {
    const details = this.DMZDetails;
    const client = this.devicesListData.find((each) => each.oid === oid);
    if (oid === CUSTOM) {
      details.ipAddress = this.customerIP || details.ipAddress;
    } else if (client) {
      details.ipAddress = client.IPAddress ?? '';
    } else {
      return;
    }
    details.device = oid;
    details.isIPDisabled = oid !== CUSTOM;
  }

  setSelectedDeviceAndIP(address: string): void {
    const client = address
      ? this.devicesListData.find(({ IPAddress }) => IPAddress === address)
      : undefined;
    if (address && !client) this.customerIP = address;
    this.DMZDetails.ipAddress = address;
    this.DMZDetails.device = client?.oid ?? CUSTOM;
    this.DMZDetails.isIPDisabled = client !== undefined;
  }

  saveDMZDetails(): void {
    const { wan, wanList, ipAddress, enableDMZ } = this.DMZDetails;
    if (!wanList.length) {
      this.tasks.showErrorDialog('Failed to save DMZ details');
      return;
    }
    if (enableDMZ.checked && !this.isUsable(ipAddress)) return;

    const form = {
      act: 'Config',
      wanif: `ip,${wan},1`,
      dmzEnable: enableDMZ.word,
      servername: ipAddress,
      dmzAddr: ipAddress,
    };
    this.tasks.save(
      this.rg.change('postDmzDetails', form, 'zero'),
      () => this.initialize(),
      (failure) => this.explain(failure),
    );
  }

  popPage(): void {
    void this.stack.pop();
  }

  goToDmzWanListPage(): void {
    void this.stack.push(() => import('./dmz-pickers').then((m) => m.RGDmzWanListPage), {
      dmzDetails: this.DMZDetails,
      callback: this._pagePopCallback,
    });
  }

  goToDeviceListPage(): void {
    void this.stack.push(() => import('./dmz-pickers').then((m) => m.RGDmzDeviceListPage), {
      dmzDetails: this.DMZDetails,
      callback: this._pagePopCallback,
    });
  }

  /** What a picker calls before it goes. */
  readonly _pagePopCallback = (choice: DmzChoice | undefined): Promise<void> => {
    if (choice?.page === 'wanList') this.changeWan(choice.data.value);
    if (choice?.page === 'deviceList') this.changeDeviceName(choice.data.value);
    return Promise.resolve();
  };

  private showFirst(): void {
    this.DMZDetails = emptyDetails();
    this.customerIP = '';
    this.DMZDetails.deviceList = [
      { label: 'Custom', value: CUSTOM },
      ...connectedClients(this.devicesListData),
    ];
    const [first] = this.wanObjList;
    if (first) this.changeWan(first.wanOid);
    this.DMZDetails.wanList = this.wanObjList.map(({ wanName, wanOid }) => ({
      label: wanName,
      value: wanOid,
    }));
  }

  private isUsable(address: string): boolean {
    const fault = !isValidIPAddress(address)
      ? 'Please input valid IP address'
      : !isIpAddressWithinDhcpRange(address, this.pool, this.validation)
        ? 'Please input IP address within configured DHCP ranges'
        : undefined;
    if (fault) this.tasks.showErrorDialog(fault, 'ip');
    return !fault;
  }

  private explain(failure: unknown): string | undefined {
    if (!(failure instanceof Refusal)) return 'Failed to save DMZ details';
    switch (failure.result) {
      case ADDRESS_REFUSED:
        this.tasks.showErrorDialog('Please input available ip address!', 'ip');
        return undefined;
      case SILENTLY_REFUSED:
        return undefined;
      default:
        return 'DMZ Settings Failed.Error in network call,Please try again later';
    }
  }
}

function emptyDetails(): DmzDetails {
  return {
    wan: 1,
    enableDMZ: new GatewaySwitch(),
    device: CUSTOM,
    wanList: [],
    ipAddress: '',
    isIPDisabled: false,
  };
}

/** Offered are the connections that both lists hold. */
function offeredConnections(
  entries: readonly DmzStatus[],
  connections: readonly WanConnection[],
): WanDmz[] {
  return entries.flatMap(({ oid, Enable, InternalClient }) => {
    const connection = connections.find((each) => each.oid === oid);
    if (!connection) return [];
    const wanName = connection.Name ?? '';
    return [{ wanName, wanEnable: Enable, wanOid: oid, wanIP: readText(InternalClient) ?? '' }];
  });
}
