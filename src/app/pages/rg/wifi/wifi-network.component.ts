import { Component, Input, inject } from '@angular/core';
import { map } from 'rxjs';

import { ChoiceRow } from '../../../components/form-field/choice-row.component';
import { FormField } from '../../../components/form-field/form-field.component';
import { SecretField } from '../../../components/form-field/secret-field.component';
import { SwitchRow } from '../../../components/form-field/switch-row.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { SaveButton } from '../../../components/page-frame/save-button.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import type { ObjectId, Option } from '../../../providers/gateway/gateway-records';
import { GatewaySwitch, isOn } from '../../../providers/gateway/gateway-switch';
import { RGProvider } from '../../../providers/gateway/rg.provider';
import { type Choice, type WifiStatus, readWifiStatus } from '../../../providers/gateway/wifi';
import { pageStack } from '../../../providers/navigation/page-stack';
import type { NetworkBand, NetworkDetails, Section } from './network-band';

const VERSIONS: readonly Option[] = [
  { label: 'WPA2', value: '11i' },
  { label: 'WPA/WPA2', value: 'WPAand11i' },
];
const CIPHERS: readonly Option[] = [
  { label: 'AES', value: 'AESEncryption' },
  { label: 'TKIP/AES', value: 'TKIPandAESEncryption' },
];
const WEP_MODES: readonly Option[] = [
  { label: 'Open System', value: 'None' },
  { label: 'Share Key', value: 'SharedAuthentication' },
];
const WEP_LEVELS: readonly Option[] = [
  { label: '64bit', value: '40-bit' },
  { label: '128bit', value: '104-bit' },
];

/** One wireless network: its name, its security and who sees it: the whole page of either band. */
@Component({
  selector: 'wifi-network',
  templateUrl: './wifi-network.component.html',
  styleUrl: './wifi-network.component.scss',
  imports: [ChoiceRow, FormField, PageFrame, SaveButton, SecretField, SwitchRow],
})
export class WifiNetworkSettings {
  @Input({ required: true }) band!: NetworkBand;
  @Input({ required: true }) oid!: ObjectId;

  WifiDetails = toDetails({
    BasicAuthenticationMode: 'None',
    BeaconType: '11i',
    WEPEncryptionLevel: '40-bit',
    WPAEncryptionModes: 'AESEncryption',
  });
  section: Section = 'none';
  /** The advanced settings are put away. */
  _hide = true;

  readonly wpaVersionList = VERSIONS;
  readonly wpaEncryptionModeList = CIPHERS;
  readonly wepEncryptionModeList = WEP_MODES;
  readonly wepEncryptionLevelList = WEP_LEVELS;

  private readonly tasks = inject(ScreenTasks);
  private readonly rg = inject(RGProvider);
  private readonly stack = pageStack();

  /** What the gateway last said. */
  private status: WifiStatus = {};

  /** What is being typed outlasts a look at another tab. */
  enter(): void {
    if (this.tasks.outdated) this.initialize();
  }

  leave(): void {
    this.tasks.leave();
  }

  initialize(): void {
    const status = this.rg.read('getWifiStatus', this.oid).pipe(map(readWifiStatus));
    this.tasks.loadPage(
      status,
      (details) => {
        this.status = details;
        this.WifiDetails = toDetails(details);
        this.changeEncyrptionMode(this.band.securityOf(details));
      },
      'Error in getting the Wi-Fi Details.Try again.',
    );
  }

  /** A security that the band does not offer leaves the fields as they are. */
  changeEncyrptionMode(mode: Choice): void {
    this.WifiDetails.encryptionMode = mode;
    const section = this.band.sections[mode];
    if (!section) return;
    this.section = section;
    if (section === 'none' || section === 'wep') {
      this.WifiDetails.wpaVersion = this.status.BeaconType ?? this.WifiDetails.wpaVersion;
    } else if (['None', 'Basic'].includes(String(this.WifiDetails.wpaVersion))) {
      this.WifiDetails.wpaVersion = '11i';
    }
  }

  save(): void {
    const { band, status, WifiDetails: details } = this;
    for (const check of band.checks(details)) {
      const fault = check(details);
      if (!fault) continue;
      this.tasks.showErrorDialog(fault.message, fault.field);
      return;
    }
    this.tasks.save(
      this.rg.change('postWifiDetails', band.form(status, details), 'zero'),
      () => this.initialize(),
      band.notSaved,
    );
  }

  popPage(): void {
    void this.stack.pop();
  }
}

function toDetails(status: WifiStatus): NetworkDetails {
  const text = (value: Choice | undefined) => String(value ?? '');
  const { X_CT_COM_SSIDHide: hidden } = status;
  return {
    SSIDName: text(status.SSID),
    enableSSID: new GatewaySwitch(status.Enable),
    enableSSIDBroadcast: new GatewaySwitch(hidden, !isOn(hidden, true)),
    encryptionMode: 'None',
    wpaKey: text(status.PreSharedKey),
    wpaVersion: status.BeaconType ?? '',
    wpaEncryptionMode: status.WPAEncryptionModes ?? '',
    wepKey: text(status.WEPKey),
    wepEncryptionMode: status.BasicAuthenticationMode ?? '',
    wepEncryptionLevel: status.WEPEncryptionLevel ?? '',
    radiusServer: text(status.radiusServerIp),
    radiusPort: text(status.radiusPort),
    radiusPassword: text(status.radiusPassword),
    radiusServer2: text(status.X_QEL_COM_radiusServerIp2),
    radiusPort2: text(status.X_QEL_COM_radiusPort2),
    radiusPassword2: text(status.X_QEL_COM_radiusPassword2),
  };
}
