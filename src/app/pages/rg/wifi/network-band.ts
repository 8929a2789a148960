import type { Option } from '../../../providers/gateway/gateway-records';
import type { GatewaySwitch } from '../../../providers/gateway/gateway-switch';
import type { FormRecord } from '../../../providers/gateway/rg.provider';
import {
  type Choice,
  type WifiStatus,
  isWpa,
  securityMode,
  wifiForm,
} from '../../../providers/gateway/wifi';

/** What a screen edits of a network; the rest goes back as it was read. */
export interface NetworkDetails {
  SSIDName: string;
  enableSSID: GatewaySwitch<WifiStatus['Enable']>;
  enableSSIDBroadcast: GatewaySwitch<WifiStatus['X_CT_COM_SSIDHide']>;
  encryptionMode: Choice;
  wpaKey: string;
  wpaVersion: Choice;
  wpaEncryptionMode: Choice;
  wepKey: string;
  wepEncryptionMode: Choice;
  wepEncryptionLevel: Choice;
  radiusServer: string;
  radiusPort: string;
  radiusPassword: string;
  radiusServer2: string;
  radiusPort2: string;
  radiusPassword2: string;
}

/** The settings that come with a kind of security. */
export type Section = 'none' | 'wep' | 'key' | 'radius';

type Check = (details: NetworkDetails) => Fault | undefined;

interface Fault {
  field: 'name' | 'wepKey' | 'wpaKey';
  message: string;
}

/** What the networks of each band have of their own. */
export interface NetworkBand {
  readonly securities: readonly Option[];
  readonly sections: Readonly<Record<string, Section>>;
  securityOf(status: WifiStatus): Choice;
  /** WPA version and cipher can be chosen, and there are two RADIUS servers. */
  readonly isFull: boolean;
  /** The first one that fails is spoken of. */
  checks(details: NetworkDetails): readonly Check[];
  form(status: WifiStatus, details: NetworkDetails): FormRecord;
  readonly notSaved: string;
}

export const NETWORK_24: NetworkBand = {
  securities: [
    { label: 'OPEN', value: 'None' },
    { label: 'WEP', value: 'WEPEncryption' },
    { label: 'WPA/WPA2 Personal', value: 'Private' },
    { label: 'WPA/WPA2 Enterprise', value: 'Enterprise' },
  ],
  sections: { None: 'none', WEPEncryption: 'wep', Private: 'key', Enterprise: 'radius' },
  securityOf: (status) => securityMode(status) ?? '',
  isFull: true,
  checks: ({ encryptionMode }) => {
    if (encryptionMode === 'WEPEncryption') return [checkName, checkWepKey];
    const hasKey = encryptionMode === 'Private' || encryptionMode === 'Enterprise';
    return hasKey ? [checkName, checkWpaKey] : [checkName];
  },
  form: (status, details) => ({
    ...editedForm(status, details),
    wl_encryptmode: details.encryptionMode,
    wl_weptype: details.wepEncryptionMode,
    wepKeyBit: details.wepEncryptionLevel,
    wepKey1: details.wepKey,
    wl_wpaver: details.wpaVersion,
    wpaenc: details.wpaEncryptionMode,
    radius_ser2: details.radiusServer2,
    radius_port2: details.radiusPort2,
    radius_pwd2: details.radiusPassword2,
  }),
  notSaved: 'Error in posting the Wi-Fi Details.Try again.',
};

export const NETWORK_5: NetworkBand = {
  securities: [
    { label: 'NONE-OPEN', value: 'None' },
    { label: 'WPA2-AES', value: 'Private1' },
    { label: 'WPA2+WPA', value: 'Private2' },
    { label: 'WPA/WPA2 Enterprise', value: 'Enterprise' },
  ],
  sections: { None: 'none', Private1: 'key', Private2: 'key', Enterprise: 'radius' },
  securityOf: (status) => {
    const mode = securityMode(status) ?? '';
    if (!isWpa(status) || mode !== 'Private') return mode;
    return status.BeaconType === '11i' ? 'Private1' : 'Private2';
  },
  isFull: false,
  checks: ({ encryptionMode }) => [encryptionMode === 'None' ? checkName : checkWpaKey],
  form: (status, details) => {
    const form = { ...editedForm(status, details), ...SECURITY_5[details.encryptionMode] };
    // Of a security that this screen does not know, nothing is said.
    const isKnown = details.encryptionMode in SECURITY_5;
    const names = ORDER_5.filter((name) => isKnown || !SECURITY_FIELDS.includes(name));
    return Object.fromEntries(names.map((name) => [name, form[name]]));
  },
  notSaved: 'Error in saving the Wi-Fi Details.Try again.',
};

const security = (wl_encryptmode: string, wl_wpaver: string): FormRecord => ({
  wl_encryptmode,
  wl_wpaver,
  wpaenc: 'AESEncryption',
});

const SECURITY_5: Readonly<Record<string, FormRecord>> = {
  None: security('None', '11i'),
  Private1: security('Private', '11i'),
  Private2: security('Private', 'WPAand11i'),
  Enterprise: security('Enterprise', 'WPAand11i'),
};

const SECURITY_FIELDS = ['wl_encryptmode', 'wl_wpaver', 'wpaenc'];

/** The networks of 5 GHz send no mode, and go by an order of their own. */
const ORDER_5 = [
  ...['act', 'wl_id', 'wl_enable', 'wl_channel', 'wl_power', 'wl_ssid', 'wl_en', 'wl_broad'],
  ...SECURITY_FIELDS,
  ...['wl_weptype', 'wepKeyBit', 'wepKey1', 'wl_wps', 'wl_wpsmode'],
  ...['radius_ser', 'radius_port', 'radius_pwd', 'radius_ser2', 'radius_port2', 'radius_pwd2'],
  ...['wpaKey', 'wl_NChannelwidth', 'port_mode', 'total_max_user', 'max_user', 'isReboot'],
];

/** What both bands edit, over what is. */
function editedForm(status: WifiStatus, details: NetworkDetails): FormRecord {
  return {
    ...wifiForm(status),
    wl_ssid: details.SSIDName,
    wl_en: details.enableSSID.value(),
    wl_broad: details.enableSSIDBroadcast.value(0, 1),
    radius_ser: details.radiusServer,
    radius_port: details.radiusPort,
    radius_pwd: details.radiusPassword,
    wpaKey: details.wpaKey,
  };
}

const checkName: Check = ({ SSIDName }) => {
  if (!SSIDName) return { field: 'name', message: 'SSID Name is not valid.' };
  if (isClean(SSIDName)) return undefined;
  return { field: 'name', message: 'SSID Name contains invalid character.' };
};

const checkWpaKey: Check = ({ wpaKey }) => {
  if (wpaKey.length < 8 || wpaKey.length > 63) {
    return { field: 'wpaKey', message: 'WPA preshared key must be 8-64 length.' };
  }
  if (isClean(wpaKey)) return undefined;
  return { field: 'wpaKey', message: 'WPA key have invalid character.' };
};

const WEP_LENGTHS: Readonly<Record<string, { hex: number; characters: number }>> = {
  '40-bit': { hex: 10, characters: 5 },
  '104-bit': { hex: 26, characters: 13 },
};

const checkWepKey: Check = ({ wepKey, wepEncryptionLevel }) => {
  const lengths = WEP_LENGTHS[wepEncryptionLevel];
  if (!lengths) return undefined;
  const { hex, characters } = lengths;
  const fault = (message: string): Fault => ({ field: 'wepKey', message });
  switch (wepKey.length) {
    case hex:
      return /^[\da-f]*$/i.test(wepKey) ? undefined : fault('WEP key have invalid hex.');
    case characters:
      return isClean(wepKey) ? undefined : fault('WEP key have invalid character.');
    default:
      return fault(`WEP key must be ${hex} hex or ${characters} characters.`);
  }
};

function isClean(text: string): boolean {
  return !/[/:*?<>|"\n\t]/.test(text);
}
