/*
 * Answers the gateway's status pages from the shared model and takes the forms for the password,
 * the firewall and the names of clients. Several pages show the same state in different shapes, so
 * a change made through one form appears on each page that reads it. A form is checked in full
 * before anything is written.
 */
import { REFUSED, route, TAKEN } from '../route.ts';

const LEVELS = ['high', 'medium', 'low'] as const;

export const gatewayRoutes = [
  route('G', 'GET', 'dashboard_status_app.cgi', ({ model }) => ({
    device_status: [{ WanInternetStatus: model.gateway.WanInternetStatus }],
    firewall_status: [model.firewall],
  })),
  route('G', 'GET', 'syscap_app.cgi', ({ model }) => ({
    Capabilities: model.gateway.Capabilities,
  })),
  route('G', 'GET', 'device_status_app.cgi', ({ model }) => model.gateway.device),
  route('G', 'GET', 'eth_status_app.cgi', ({ model }) => {
    // The address is kept with the DHCP settings alone, so a change made there shows here too.
    // Spread last, it wins over members of the same name in `ethernet`.
    const { IPInterfaceIPAddress, IPInterfaceSubnetMask } = model.dhcp.dhcp_status;
    return { ...model.gateway.ethernet, IPInterfaceIPAddress, IPInterfaceSubnetMask };
  }),
  route('G', 'GET', 'pon_status_app.cgi', ({ model }) => model.gateway.opticalModule),
  route('G', 'POST', 'pswd_app.cgi', (_home, { account, form }) => {
    const password = form.get('pswdNew');
    if (form.get('act') !== 'Config' || !account || !password) return REFUSED;
    // The old password must match exactly, and an empty new one has been refused above.
    if (form.get('pswdOld') !== account.password) return REFUSED;
    account.password = password;
    return TAKEN;
  }),
  route('G', 'GET', 'firewall_status_app.cgi', ({ model }) => model.firewall),
  route('G', 'POST', 'firewall_app.cgi', ({ model }, { form }) => {
    // Finding the level in the list both checks it and narrows its type: "off" finds nothing and
    // is refused.
    const level = LEVELS.find((known) => known === form.get('firewall_level'));
    if (form.get('act') !== 'Config' || !level) return REFUSED;
    // Here the switch is on with "1", not with "on" as in other forms.
    model.firewall = { Enable: form.get('dos_protection_enable') === '1' ? 1 : 0, Level: level };
    return TAKEN;
  }),
  route('G', 'GET', 'wan_list_app.cgi', ({ model }) => ({ wan_list: model.wan })),
  route('G', 'GET', 'iotnw_refresh_status_app.cgi', () => TAKEN),

  route('G', 'GET', 'index_app.cgi', ({ model }) => ({
    devices_list: model.clients,
    link_status: {
      gpon_status: { Enable: model.gateway.WanInternetStatus },
      wireless_status: model.wifi.map(({ SSID, Enable }) => ({ SSID, Enable })),
      lan_status: model.lan,
    },
  })),
  route('G', 'POST', 'device_name_app.cgi', ({ model }, { form }) => {
    const client = model.clients.find(({ oid }) => String(oid) === form.get('oid'));
    const alias = form.get('hostalias');
    // An empty alias is accepted and clears the name; only a form without the field is refused.
    if (form.get('act') !== 'Config' || !client || alias === null) return REFUSED;
    client.Alias = alias;
    return TAKEN;
  }),
];
