import { Component, inject } from '@angular/core';
import { type Observable, map, tap } from 'rxjs';

import { AddRow } from '../../../components/add-row/add-row.component';
import { EntryList } from '../../../components/entry-list/entry-list.component';
import { FormField } from '../../../components/form-field/form-field.component';
import { SwitchRow } from '../../../components/form-field/switch-row.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { SaveButton } from '../../../components/page-frame/save-button.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import {
  type DhcpServer,
  type ListRow,
  type ObjectId,
  type StaticLease,
  readDhcpServer,
} from '../../../providers/gateway/gateway-records';
import { GatewaySwitch } from '../../../providers/gateway/gateway-switch';
import { type FormRecord, RGProvider } from '../../../providers/gateway/rg.provider';
import { DeletionSheet } from '../../../providers/navigation/deletion-sheet';
import { pageStack } from '../../../providers/navigation/page-stack';
import { RestartAlert } from '../../../providers/navigation/restart-alert';
import { RootNavigation } from '../../../providers/navigation/root-navigation.provider';
import { type LanForm, findLanFault } from '../../../providers/gateway/lan-rules';

type LeaseRow = ListRow<{ macAddress: string; macIP: string }>;

const SAVE_ERROR = 'Error in saving LAN details.Please try again.';
/** How long the gateway takes to answer at a new address. */
const MOVING_TIME = 7000;

/** The gateway's own address in the home, and the addresses that it gives to the devices there. */
@Component({
  selector: 'page-rg-lan',
  templateUrl: './lan.page.html',
  imports: [AddRow, EntryList, FormField, PageFrame, SaveButton, SwitchRow],
  providers: [ScreenTasks],
})
export class RgLANPage {
  readonly DHCPDetails = {
    enableDHCP: new GatewaySwitch(),
    ipAddress: '',
    subnetmask: '',
    startip: '',
    endip: '',
    /** Minutes */
    LeaseTime: '0',
    groups: [] as readonly LeaseRow[],
  };

  /** As last read; undefined until then. */
  private dhcpServerStatusData: DhcpServer['dhcp_status'] | undefined;
  private dhcpBindMacData: readonly StaticLease[] | undefined;

  private readonly stack = pageStack();
  private readonly tasks = inject(ScreenTasks);
  private readonly rg = inject(RGProvider);
  private readonly restartAlert = inject(RestartAlert);
  private readonly deletionSheet = inject(DeletionSheet);
  private readonly root = inject(RootNavigation);

  ionViewWillEnter(): void {
    this.initialize();
  }

  ionViewDidLeave(): void {
    this.tasks.leave();
  }

  /** What was typed and not saved gives way to what the gateway says. */
  initialize(): void {
    this.tasks.loadPage(this.getDHCPStatus(), ({ dhcp_status, bind_mac }) => {
      this.dhcpServerStatusData = dhcp_status;
      this.dhcpBindMacData = bind_mac;
      Object.assign(this.DHCPDetails, {
        enableDHCP: new GatewaySwitch(dhcp_status.DHCPServerEnable),
        ipAddress: dhcp_status.IPInterfaceIPAddress,
        subnetmask: dhcp_status.IPInterfaceSubnetMask,
        startip: dhcp_status.MinAddress,
        endip: dhcp_status.MaxAddress,
        LeaseTime: String(dhcp_status.DHCPLeaseTime / 60),
        groups: toRows(bind_mac),
      });
    });
  }

  getDHCPStatus(): Observable<DhcpServer> {
    return this.rg.read('getDhcpv4ServerStatus').pipe(map(readDhcpServer));
  }

  async saveDHCPDetails(): Promise<void> {
    const form = this.form();
    const fault = findLanFault(form, this.dhcpBindMacData);
    if (fault) {
      this.tasks.showErrorDialog(...fault);
      return;
    }
    const isMoving = form.ethIpAddress !== this.dhcpServerStatusData?.IPInterfaceIPAddress;
    const subHeader = 'This Operation need to restart your app,Are you sure?';
    if (isMoving && !(await this.restartAlert.confirm({ subHeader }))) return;
    this.postDHCPDetails(form, isMoving);
  }

  /** At its new address the gateway knows no session: the app starts over. */
  postDHCPDetails(form: LanForm, isMoving: boolean): void {
    let change = this.post({ ...form });
    if (isMoving) {
      const { shown } = this.root;
      const restart = setTimeout(() => {
        if (shown === this.root.shown) void this.root.showLogin();
      }, MOVING_TIME);
      change = change.pipe(tap({ error: () => clearTimeout(restart) }));
    }
    this.tasks.save(change, () => this.initialize(), SAVE_ERROR);
  }

  async delDHCPEntry(id: ObjectId): Promise<void> {
    if (await this.deletionSheet.confirm()) this.postDeleteDHCP(id);
  }

  postDeleteDHCP(id: ObjectId): void {
    this.tasks.send(
      this.post({ act: 'Del', oid: id }),
      () => this.initialize(),
      'Error in deleting the static DHCP.Please try again.',
    );
  }

  addDHCPEntry(): void {
    const { ipAddress, subnetmask, startip, endip } = this.DHCPDetails;
    void this.stack.push(
      () => import('./add-dhcp-lan/add-dhcp-lan.page').then((m) => m.RgAddDhcpLanPage),
      {
        dhcpBindMacData: this.dhcpBindMacData,
        ipAddress,
        subnetMask: subnetmask,
        startIP: startip,
        endIp: endip,
      },
    );
  }

  goToDhcpInfoPage({ items: [lease] }: LeaseRow): void {
    void this.stack.push(
      () => import('./info-dhcp-lan/info-dhcp-lan.page').then((m) => m.RgInfoDhcpLanPage),
      { bindmac: lease.macAddress, bindip: lease.macIP },
    );
  }

  popPage(): void {
    void this.stack.pop();
  }

  private form(): LanForm {
    const { enableDHCP, ipAddress, subnetmask, startip, endip, LeaseTime } = this.DHCPDetails;
    const dhcpEnable = enableDHCP.word;
    const isOn = dhcpEnable === 'on';
    return {
      act: 'Config',
      ethIpAddress: ipAddress,
      ethSubnetMask: subnetmask,
      dhcpEnable,
      dhcpEthStart: isOn ? startip : '',
      dhcpEthEnd: isOn ? endip : '',
      dhcpLeasedTime: LeaseTime,
    };
  }

  private post(form: FormRecord): Observable<unknown> {
    return this.rg.change('postLanDetails', form, 'zero');
  }
}

/** Free slots give no row. */
function toRows(leases: readonly StaticLease[]): LeaseRow[] {
  return leases.flatMap(({ Chaddr: name, Yiaddr = '', oid: id }) =>
    name && id !== undefined ? [{ name, id, items: [{ macAddress: name, macIP: Yiaddr }] }] : [],
  );
}
