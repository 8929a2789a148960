/*
 * Lists the wireless networks, shows one of them and takes changes to its settings. Two tables
 * translate form fields into members of a network: one for what a whole band shares, one for what
 * belongs to a single network. A change goes through take with the first table for each network of
 * the band, then with the second for the named network, and secure finally sets the encryption
 * members.
 */
import type { WirelessNetwork } from '../model.ts';
import { REFUSED, route, TAKEN } from '../route.ts';

/** Which fields of the form belong to the radio, and so to every network of its band. */
const RADIO: Record<string, string> = {
  wl_mode: 'Standard',
  wl_power: 'X_CT_COM_Powerlevel',
  wl_NChannelwidth: 'X_CT_COM_ChannelWidth',
};

/**
 * Fields of the one network that wl_id names; its neighbours in the band keep theirs.
 */
const NETWORK: Record<string, string> = {
  wl_ssid: 'SSID',
  wl_en: 'Enable',
  wl_broad: 'X_CT_COM_SSIDHide',
  wl_weptype: 'BasicAuthenticationMode',
  wepKeyBit: 'WEPEncryptionLevel',
  wepKey1: 'WEPKey',
  wpaenc: 'WPAEncryptionModes',
  wl_wps: 'WPSEnable',
  wl_wpsmode: 'WPSMode',
  radius_ser: 'radiusServerIp',
  radius_port: 'radiusPort',
  radius_pwd: 'radiusPassword',
  radius_ser2: 'X_QEL_COM_radiusServerIp2',
  radius_port2: 'X_QEL_COM_radiusPort2',
  radius_pwd2: 'X_QEL_COM_radiusPassword2',
  wpaKey: 'PreSharedKey',
  port_mode: 'Port_mode',
  total_max_user: 'Total_max_user',
  max_user: 'Max_user',
};

export const wifiRoutes = [
  route('G', 'GET', 'wlan_list_app.cgi', ({ model }) => ({
    wlan_list: model.wifi.map(({ oid, Type, SSID, PossibleChannels }) => ({
      oid,
      Type,
      SSID,
      PossibleChannels,
    })),
  })),
  route('G', 'GET', 'wlan_status_app.cgi', ({ model }, { query }) => {
    const network = model.wifi.find(({ oid }) => String(oid) === query.get('oid'));
    if (!network) return REFUSED;
    // Everything but these two members is the status; both come with wlan_list_app.cgi.
    const { Type: _type, PossibleChannels: _channels, ...status } = network;
    return status;
  }),
  route('G', 'POST', 'wlan_config_app.cgi', ({ model }, { form }) => {
    const network = model.wifi.find(({ oid }) => String(oid) === form.get('wl_id'));
    if (form.get('act') !== 'Config' || !network) return REFUSED;
    // The named network is among these, as it shares its own Type.
    for (const other of model.wifi.filter(({ Type }) => Type === network.Type)) {
      take(other, RADIO, form);
      other['X_CT_COM_APModuleEnable'] = form.get('wl_enable') === 'on' ? 1 : 0;
      // "6" sets channel 6 and turns the automatic choice off. A missing field, "0" or text that
      // is no number gives 0, which turns it on and leaves the last Channel standing.
      const channel = Number(form.get('wl_channel')) || 0;
      other['AutoChannelEnable'] = channel ? 0 : 1;
      if (channel) other['Channel'] = channel;
    }
    take(network, NETWORK, form);
    secure(network, form.get('wl_encryptmode'), form.get('wl_wpaver'));
    return TAKEN;
  }),
];

/** The mode decides; without one the network stays as it is. */
function secure(network: WirelessNetwork, mode: string | null, version: string | null): void {
  if (mode === 'None') {
    Object.assign(network, { BeaconType: 'None', BasicEncryptionModes: 'None' });
  } else if (mode === 'WEPEncryption') {
    Object.assign(network, { BeaconType: 'Basic', BasicEncryptionModes: mode });
  } else if (mode !== null) {
    // Any other mode counts as WPA: the version becomes the BeaconType, and only "Enterprise"
    // selects EAP instead of a pre-shared key.
    const how = mode === 'Enterprise' ? 'EAPAuthentication' : 'PSKAuthentication';
    Object.assign(network, { BeaconType: version, WPAAuthenticationMode: how });
  }
}

function take(network: WirelessNetwork, members: Record<string, string>, form: URLSearchParams) {
  for (const [field, member] of Object.entries(members)) {
    const value = form.get(field);
    // Only an absent field leaves the member alone; an empty one overwrites it.
    if (value === null) continue;
    // A member keeps its type: where 1 is stored, the field "0" becomes the number 0, but where
    // "1" is stored it stays text.
    network[member] = typeof network[member] === 'number' ? Number(value) : value;
  }
}
