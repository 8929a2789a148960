import { Component, DestroyRef, type OnInit, ViewChild, inject } from '@angular/core';
import { AlertController } from '@ionic/angular/alert-controller';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { firstValueFrom, map, switchMap, tap } from 'rxjs';

import { NameField } from '../../../components/name-field/name-field.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { SaveButton } from '../../../components/page-frame/save-button.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { PHONE } from '../../../phone/phone';
import { ChangeQueue } from '../../../providers/change-queue.provider';
import { ErrorParser } from '../../../providers/transport/error-parser';
import {
  type GatewayDevice,
  type MacFilter,
  isConnected,
  displayName,
  readMacFilter,
} from '../../../providers/gateway/gateway-records';
import { ownClient } from '../../../providers/gateway/own-client';
import { pageStack } from '../../../providers/navigation/page-stack';
import { RGProvider } from '../../../providers/gateway/rg.provider';
import { accessForm, hasAccess, isAllowMode } from './client-access';

const FOCUS_DELAY = 100;
/** All clients share the filter's list. */
const ACCESS = 'internet access';

const INTERFACES: Readonly<Record<string, string>> = {
  '802.11': 'Wireless (2.4GHz)',
  '802.11ac': 'Wireless (5GHz)',
  Ethernet: 'Ethernet',
};

/** One client of the home network: its name and its way to the internet can be changed. */
@Component({
  selector: 'page-rg-device-detail',
  templateUrl: './dashboard-device-detail.page.html',
  imports: [PageFrame, SaveButton, IonToggle, NameField],
  providers: [ScreenTasks],
})
export class RGDeviceDetailPage implements OnInit {
  /** The list's own entry: a page that is opened again meanwhile hears of a name that was taken. */
  device!: GatewayDevice;
  typedName: string | undefined;

  /** While true, the name is locked and can be opened for typing. */
  enableEdit = true;
  readonly internetAccess = { checked: false };
  /** Whether this phone is the client itself, which must not cut itself off. */
  readonly mac_enable = { enabled: false };
  facts: { label: string; value: string | undefined }[] = [];

  @ViewChild(NameField) private aliasField!: NameField;
  @ViewChild(IonToggle) private accessToggle: IonToggle | undefined;

  private readonly stack = pageStack();
  private readonly tasks = inject(ScreenTasks);
  private readonly rg = inject(RGProvider);
  private readonly changes = inject(ChangeQueue);
  private readonly errorParser = inject(ErrorParser);
  private readonly phone = inject(PHONE);
  private readonly alerts = inject(AlertController);
  private readonly page = inject(DestroyRef);

  /** The filter as last read; undefined until then. */
  filter: MacFilter | undefined;
  /** Whether the filter's list may have changed since. */
  private filterChanged = false;
  private lastChange: Promise<void> | undefined;
  private access = false;

  ngOnInit(): void {
    this.initialize();
  }

  initialize(): void {
    const { device } = this;
    this.facts = [
      { label: 'Status', value: isConnected(device) ? 'UP' : 'DOWN' },
      { label: 'IP address', value: device.IPAddress },
      { label: 'MAC address', value: device.MACAddress },
      { label: 'Address source', value: device.AddressSource },
      { label: 'Interface', value: INTERFACES[device.InterfaceType ?? ''] ?? device.InterfaceType },
    ];
    void ownClient(this.phone, [device]).then((own) => (this.mac_enable.enabled = own === device));
    this.loadAccess();
  }

  loadAccess(): void {
    const filter = this.changes.ended(ACCESS).pipe(switchMap(() => this.readFilter()));
    this.tasks.load(filter, (filter) => {
      this.filter = filter;
      this.showAccess(hasAccess(filter, this.device.MACAddress));
    });
  }

  enableEditFunc(): void {
    this.enableEdit = false;
    setTimeout(() => this.aliasField.focus(), FOCUS_DELAY);
  }

  hideKeyboard(): void {
    this.enableEdit = true;
    this.phone.shell.hideKeyboard();
  }

  get name(): string {
    return this.typedName ?? displayName(this.device);
  }

  postdeviceinfo(alias: string): void {
    const form = {
      act: 'Config',
      oid: this.device.oid,
      hostname: this.device.MACAddress,
      hostalias: alias,
    };
    this.tasks.save(
      this.rg.change('postDeviceName', form, 'json').pipe(tap(() => (this.device.Alias = alias))),
      undefined,
      'Failed to update the device alias name',
    );
  }

  /** The user has moved the switch. It ends where the gateway stands, not where it was put. */
  async enableInternetAccessChange(on: boolean): Promise<void> {
    const filterIsOnOrOff = this.filter?.Enable === 1 || this.filter?.Enable === 0;
    // Without an address, the form would switch the whole filter and leave the client as it is.
    if (!this.filter || !this.device.MACAddress || !(on || filterIsOnOrOff)) {
      this.showAccess(this.access);
      return;
    }
    this.internetAccess.checked = on;
    this.tasks._showLoader = true;
    const change = this.changes.run(ACCESS, () => this.changeAccess(on));
    this.lastChange = change;
    await change;
    if (change !== this.lastChange) return;
    this.tasks._showLoader = false;
    this.showAccess(this.access);
  }

  /** false for a refusal and for an alert that was closed without an answer. */
  async confirmMacFilter(): Promise<boolean> {
    if (this.page.destroyed) return false;
    const alert = await this.alerts.create({
      header: 'MAC Filter',
      message: 'Need to enable MAC filter, are you sure?',
      buttons: [
        { text: 'Cancel', role: 'cancel' },
        { text: 'OK', role: 'confirm' },
      ],
    });
    await alert.present();
    return (await alert.onDidDismiss()).role === 'confirm';
  }

  popPage(): void {
    this.phone.shell.hideKeyboard();
    void this.stack.pop();
  }

  private async changeAccess(on: boolean): Promise<void> {
    let { filter } = this;
    if (!filter) return;
    const allowMode = isAllowMode(filter);
    try {
      // Entries are removed by an identifier that only a fresh list has.
      if (this.filterChanged && (on || allowMode)) {
        filter = this.filter = await firstValueFrom(this.readFilter());
      }
      const filterIsOff = filter.Enable === 0;
      if (!on && !allowMode && filterIsOff && !(await this.confirmMacFilter())) return;

      const form = accessForm(filter, this.device.MACAddress, on);
      if (form) {
        this.filterChanged = true;
        await firstValueFrom(this.rg.change('macFilter', form, 'json'));
      }
      if (!on && allowMode && filterIsOff) {
        this.tasks.showErrorDialog('The MAC filter is off, so this device stays online.');
        return;
      }
      this.access = on;
      this.tasks.messageDone();
    } catch (failure) {
      this.tasks.showErrorDialog(this.errorParser.parse(failure));
      this.loadAccess();
    }
  }

  private readFilter() {
    return this.rg.read('macFilterStatus').pipe(map(readMacFilter));
  }

  private showAccess(access: boolean): void {
    this.access = access;
    this.internetAccess.checked = access;
    // A binding that did not change would leave the switch where the user has just put it.
    if (this.accessToggle) this.accessToggle.checked = access;
  }
}
