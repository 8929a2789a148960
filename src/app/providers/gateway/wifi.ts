import { readList, readNumber, readRecord } from '../transport/answer';
import { TransportFailure } from '../transport/http.provider';
import type { ObjectId } from './gateway-records';
import { GatewaySwitch } from './gateway-switch';
import type { FormRecord } from './rg.provider';

export type Band = '2.4G' | '5G';

/** An entry of `wlan_list_app.cgi`: a network of either band. */
export interface WifiNetwork {
  oid: ObjectId;
  Type?: Band;
  SSID?: string;
  /** A list for each channel width: "36,40,44,48;36,44;36". */
  PossibleChannels?: string;
}

type SwitchMember =
  'X_CT_COM_APModuleEnable' | 'AutoChannelEnable' | 'Enable' | 'X_CT_COM_SSIDHide' | 'WPSEnable';

type ValueMember =
  | 'oid'
  | 'Standard'
  | 'Channel'
  | 'X_CT_COM_Powerlevel'
  | 'X_CT_COM_ChannelWidth'
  | 'SSID'
  | 'BeaconType'
  | 'WPAAuthenticationMode'
  | 'BasicEncryptionModes'
  | 'BasicAuthenticationMode'
  | 'WEPEncryptionLevel'
  | 'WEPKey'
  | 'WPAEncryptionModes'
  | 'PreSharedKey'
  | 'WPSMode'
  | 'radiusServerIp'
  | 'radiusPort'
  | 'radiusPassword'
  | 'X_QEL_COM_radiusServerIp2'
  | 'X_QEL_COM_radiusPort2'
  | 'X_QEL_COM_radiusPassword2'
  | 'Port_mode'
  | 'Total_max_user'
  | 'Max_user';

/**
 * The answer of `wlan_status_app.cgi`: a network's settings with those of its radio, keys and
 * passwords among them. It all goes back to the gateway as it came.
 */
export type WifiStatus = Readonly<
  Partial<Record<ValueMember, Choice> & Record<SwitchMember, Choice | boolean>>
>;

/** A choice keeps the form in which the gateway gave it: 6 or "6". */
export type Choice = string | number;

export const AUTO = 'Auto';

export function readNetworks(answer: unknown): WifiNetwork[] {
  return readList<WifiNetwork>(answer, 'wlan_list');
}

/** Fails for an answer about no network, which is how the gateway refuses. */
export function readWifiStatus(answer: unknown): WifiStatus {
  const members = Object.entries(readRecord(answer)).filter(([, value]) =>
    ['string', 'number', 'boolean'].includes(typeof value),
  );
  const status: WifiStatus = Object.fromEntries(members);
  if (status.oid === undefined) throw new TransportFailure('decoding');
  return status;
}

export function isWpa({ BeaconType }: WifiStatus): boolean {
  return BeaconType === 'WPA' || BeaconType === '11i' || BeaconType === 'WPAand11i';
}

/** The word that the form has for a network's security. */
export function securityMode(status: WifiStatus): Choice | undefined {
  if (isWpa(status) && status.WPAAuthenticationMode === 'PSKAuthentication') return 'Private';
  if (isWpa(status) && status.WPAAuthenticationMode === 'EAPAuthentication') return 'Enterprise';
  return status.BasicEncryptionModes;
}

export function channelOf({ AutoChannelEnable, Channel }: WifiStatus): Choice {
  const isAuto = new GatewaySwitch(AutoChannelEnable).word === 'on' || readNumber(Channel) === 0;
  return isAuto ? AUTO : (Channel ?? '');
}

/**
 * The form that leaves everything as it is, in the order that the gateway wants. A screen lays the
 * values that it edits over it: `{ ...wifiForm(status), wl_ssid: name }`.
 */
export function wifiForm(status: WifiStatus): FormRecord {
  return {
    act: 'Config',
    wl_id: status.oid,
    wl_enable: new GatewaySwitch(status.X_CT_COM_APModuleEnable).word,
    wl_mode: status.Standard,
    wl_channel: channelOf(status),
    wl_power: status.X_CT_COM_Powerlevel,
    wl_ssid: status.SSID,
    wl_en: status.Enable,
    wl_broad: status.X_CT_COM_SSIDHide,
    wl_encryptmode: securityMode(status),
    wl_weptype: status.BasicAuthenticationMode,
    wepKeyBit: status.WEPEncryptionLevel,
    wepKey1: status.WEPKey,
    wl_wpaver: status.BeaconType,
    wpaenc: status.WPAEncryptionModes,
    wl_wps: status.WPSEnable,
    wl_wpsmode: status.WPSMode,
    radius_ser: status.radiusServerIp,
    radius_port: status.radiusPort,
    radius_ser2: status.X_QEL_COM_radiusServerIp2,
    radius_port2: status.X_QEL_COM_radiusPort2,
    radius_pwd: status.radiusPassword,
    radius_pwd2: status.X_QEL_COM_radiusPassword2,
    wpaKey: status.PreSharedKey,
    wl_NChannelwidth: status.X_CT_COM_ChannelWidth,
    port_mode: status.Port_mode,
    total_max_user: status.Total_max_user,
    max_user: status.Max_user,
    isReboot: 0,
  };
}
