import { Component, type OnInit, inject } from '@angular/core';

import { ChoiceRow } from '../../../../components/form-field/choice-row.component';
import { FormField } from '../../../../components/form-field/form-field.component';
import { PageFrame } from '../../../../components/page-frame/page-frame.component';
import { SaveButton } from '../../../../components/page-frame/save-button.component';
import { ScreenTasks } from '../../../../components/page-frame/screen-tasks';
import type {
  GatewayDevice,
  ObjectId,
  Option,
} from '../../../../providers/gateway/gateway-records';
import {
  CUSTOM,
  DIRECTIONS,
  type IpFilterChoices,
  type IpFilterRow,
  clientOptions,
  toAddForm,
} from '../../../../providers/gateway/ip-filter-records';
import type { FilterDirection, IpFilterForm } from '../../../../providers/gateway/ip-filter-rules';
import { RGValidationProvider } from '../../../../providers/gateway/rg-validation.provider';
import { RGProvider } from '../../../../providers/gateway/rg.provider';
import { pageStack } from '../../../../providers/navigation/page-stack';

interface Field {
  name: keyof IpFilterForm;
  label: string;
}

const SOURCE: readonly Field[] = [
  { name: 'localIP', label: 'Local IP Address' },
  { name: 'subnet', label: 'Source Subnet Mask' },
];
const DESTINATION: readonly Field[] = [
  { name: 'remoteIP', label: 'Remote IP Address' },
  { name: 'maskIP', label: 'Destination Subnet Mask' },
];
const PORTS: readonly Field[] = [
  { name: 'ssport', label: 'Source Start Port' },
  { name: 'seport', label: 'Source End Port' },
  { name: 'dsport', label: 'Destination Start Port' },
  { name: 'deport', label: 'Destination End Port' },
];

/** Which field a message speaks of; the first that fits counts. */
const SUBJECTS: readonly [RegExp, string][] = [
  [/local/i, 'localIP'],
  [/subnet/, 'subnet'],
  [/remote/i, 'remoteIP'],
  [/mask/, 'maskIP'],
  [/port/, 'ports'],
];

@Component({
  selector: 'page-rg-add-ip-address',
  templateUrl: './add-ip-address.page.html',
  imports: [ChoiceRow, FormField, PageFrame, SaveButton],
  providers: [ScreenTasks],
})
export class RGAddIPAddressPage implements OnInit {
  /** Whether the filter acts, which a new rule says too. */
  enableAccessMode: 'on' | 'off' = 'on';
  deviceList: readonly GatewayDevice[] = [];
  /** What the filter holds already. */
  blackList: readonly IpFilterRow[] = [];
  ipProtocol: readonly Option[] = [];
  dhcpIPMaxRange: readonly string[] | undefined;
  dhcpIPMinRange: readonly string[] | undefined;

  readonly SOURCE = SOURCE;
  readonly DESTINATION = DESTINATION;
  readonly PORTS = PORTS;
  readonly _enableMode = DIRECTIONS;
  _onlineDeviceList: readonly Option<ObjectId>[] = [];
  readonly _ipFilter: IpFilterChoices = { mode: 'WAN', device: CUSTOM, protocol: '0' };
  /** A field that was never typed into is absent: the checks tell it from an emptied one. */
  _data: IpFilterForm = {};

  private readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();
  private readonly rg = inject(RGProvider);
  private readonly validation = inject(RGValidationProvider);

  ngOnInit(): void {
    this._onlineDeviceList = clientOptions(this.deviceList);
  }

  get _upStream(): boolean {
    return this._ipFilter.mode === 'WAN';
  }

  /** A client is chosen, in place of addresses. */
  get _onlineDevice(): boolean {
    return this._ipFilter.device !== CUSTOM;
  }

  /** Only these two protocols come with ports. */
  get _protocolList(): boolean {
    return ['1', '2'].includes(this._ipFilter.protocol);
  }

  /** What comes into the home is told apart by where it comes from, never by a client. */
  changeMode(mode: FilterDirection): void {
    if (mode === 'LAN' && this._onlineDevice) this.changeMode1(CUSTOM);
    this._ipFilter.mode = mode;
  }

  changeMode1(device: ObjectId): void {
    this._ipFilter.device = device;
    this._data.localIP = this._onlineDevice ? this.deviceList[Number(device)]?.IPAddress : '';
  }

  isValidPort(): boolean {
    const { ssport = '', seport = '', dsport = '', deport = '' } = this._data;
    const { isCustomValidPortNum: isRange } = this.validation;
    return isRange(ssport, seport) && isRange(dsport, deport);
  }

  addIPAddress(): void {
    const { mode, protocol, device } = this._ipFilter;
    const verdict = this.validation.isValidAddIP(
      this._data,
      mode,
      protocol,
      device,
      this.blackList,
      this.dhcpIPMaxRange,
      this.dhcpIPMinRange,
    );
    if (verdict !== true) {
      const subject = SUBJECTS.find(([words]) => words.test(verdict))?.[1];
      this.tasks.showErrorDialog(verdict, subject ?? (this._upStream ? 'localIP' : 'remoteIP'));
      return;
    }
    if (!this.isValidPort()) {
      this.tasks.showErrorDialog('Start port must be smaller than end port!', 'ports');
      return;
    }
    this._data = { ssport: '', seport: '', dsport: '', deport: '', ...this._data };
    this.postIPAddress();
  }

  popPage(): void {
    void this.stack.pop();
  }

  private postIPAddress(): void {
    const { enableAccessMode, _ipFilter, _data, deviceList, ipProtocol } = this;
    const form = toAddForm(enableAccessMode, _ipFilter, _data, deviceList, ipProtocol, new Date());
    this.tasks.save(
      this.rg.change('postIPFilterData', form),
      () => this.stack.pop(),
      'Unable to add IP address. Please try again later',
    );
  }
}
