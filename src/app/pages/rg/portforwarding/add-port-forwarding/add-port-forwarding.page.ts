import { Component, type OnInit, inject } from '@angular/core';

import { ChoiceRow } from '../../../../components/form-field/choice-row.component';
import { FormField } from '../../../../components/form-field/form-field.component';
import { SwitchRow } from '../../../../components/form-field/switch-row.component';
import { PageFrame } from '../../../../components/page-frame/page-frame.component';
import { SaveButton } from '../../../../components/page-frame/save-button.component';
import { ScreenTasks } from '../../../../components/page-frame/screen-tasks';
import { Constants } from '../../../../providers/constants';
import type { ClientOption, ObjectId, Option } from '../../../../providers/gateway/gateway-records';
import { RGValidationProvider } from '../../../../providers/gateway/rg-validation.provider';
import { RGProvider } from '../../../../providers/gateway/rg.provider';
import { pageStack } from '../../../../providers/navigation/page-stack';
import { Refusal } from '../../../../providers/transport/answer';
import {
  CUSTOM,
  type PortMappingGroup,
  hasPortConflict,
  ruleCount,
  ruleExists,
} from '../port-forwarding';

const MAX_RULES = 32;
/** What the gateway says of a rule that it will not take. */
const REFUSED = 2;

const PROTOCOLS: readonly Option[] = [
  { label: 'TCP', value: 'TCP' },
  { label: 'UDP', value: 'UDP' },
  { label: 'TCP/UDP', value: 'TCPorUDP' },
];

@Component({
  selector: 'page-rg-add-port-forwarding',
  templateUrl: './add-port-forwarding.page.html',
  imports: [ChoiceRow, FormField, PageFrame, SaveButton, SwitchRow],
  providers: [ScreenTasks],
})
export class RgAddPortforwardingPage implements OnInit {
  deviceList: readonly ClientOption[] = [];
  wanList: readonly Option<ObjectId>[] = [];
  PortMappingsList: readonly PortMappingGroup[] = [];

  readonly portForwardList = Constants.PORTFORWARDLISTCONSTANT;
  readonly ProtocolList = PROTOCOLS;
  appValue = CUSTOM;
  WanStart = '';
  WanEnd = '';
  LanStart = '';
  LanEnd = '';
  Protocol = 'TCP';
  EnableMapping = false;
  deviceName: ObjectId = CUSTOM;
  _IPAddress = '';
  disableClientIp = false;
  wanName: ObjectId | undefined;

  private readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();
  private readonly rg = inject(RGProvider);
  private readonly validation = inject(RGValidationProvider);

  ngOnInit(): void {
    this.changeDevice(CUSTOM);
    const first = this.wanList.find(({ value }) => String(value) === '1') ?? this.wanList[0];
    this.wanName = first?.value;
  }

  /** Ports, protocol and switch are the user's own matter only without an application. */
  get showAllfields(): boolean {
    return this.appValue === CUSTOM;
  }

  setAppAndNatValue(value: number): void {
    this.appValue = value;
    if (this.showAllfields) return;
    this.Protocol = this.WanStart = this.WanEnd = this.LanStart = this.LanEnd = '';
    this.EnableMapping = true;
  }

  changeDevice(value: ObjectId): void {
    this.deviceName = value;
    this._IPAddress = this.deviceList.find((option) => option.value === value)?.clientIP ?? '';
    this.disableClientIp = value !== CUSTOM;
  }

  validateAllFields(): boolean {
    const fault = this.findFault();
    if (fault) this.tasks.showErrorDialog(...fault);
    return !fault;
  }

  postPortForwardDetails(): void {
    if (!this.validateAllFields()) return;
    const form = {
      act: 'Add',
      appname: this.appValue,
      nat_value: this.portForwardList[this.appValue]?.natValue,
      etPortStart: this.WanStart,
      etPortEnd: this.WanEnd,
      inPortStart: this.LanStart,
      inPortEnd: this.LanEnd,
      servername: this._IPAddress,
      serverIp: this._IPAddress,
      proto: this.Protocol,
      en_map: this.EnableMapping ? 'on' : 'off',
      wanif: `ip,${this.wanName},1`,
    };
    this.tasks.save(
      this.rg.change('postPortMaps', form, 'zero or nothing'),
      () => this.stack.pop(),
      (failure) => {
        if (!(failure instanceof Refusal)) return 'Error in adding the port forwarding entry.';
        return failure.result === REFUSED ? 'Error adding port forwarding rule' : undefined;
      },
    );
  }

  popPage(): void {
    void this.stack.pop();
  }

  /** The first thing that speaks against the rule, with the field that it is about. */
  private findFault(): [message: string, field?: string] | undefined {
    const { appValue, validation } = this;
    const isRange = (start: string, end: string) =>
      validation.isValidPortNum(start) &&
      validation.isValidPortNum(end) &&
      validation.isCustomValidPortNum(start, end);

    if (this.showAllfields) {
      if (!isRange(this.WanStart, this.WanEnd)) return ['Invalid WAN Port Range', 'wan'];
      if (!isRange(this.LanStart, this.LanEnd)) return ['Invalid LAN Port Range', 'lan'];
    }
    if (!validation.isDeviceIP(this._IPAddress)) return ['invalid serverip address!', 'ip'];
    if (!this.wanList.length) return ['wanlist could not be null'];

    const group = this.PortMappingsList.find(({ oid }) => oid === this.wanName);
    const rules = group?.portmaps ?? [];
    if (ruleExists(rules, appValue)) return ['The App rule exists already!'];
    if (ruleCount(this.PortMappingsList, appValue) > MAX_RULES) {
      return ['The number of portforwarding rules has up to 32!'];
    }
    if (hasPortConflict(rules, appValue)) return ['The App rule has port conflict!'];
    return undefined;
  }
}
