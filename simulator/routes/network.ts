/*
 * Reads and writes the DHCP settings, the fixed address bindings and the time settings in the
 * shared model. The bindings live in slots that are filled and emptied but never added or removed
 * here, so the number of slots limits them.
 */
import { REFUSED, route, TAKEN } from '../route.ts';

/** The gateway's place in the home network, the addresses that it gives out, and its clock. */
export const networkRoutes = [
  route('G', 'GET', 'dhcpv4_server_status_app.cgi', ({ model }) => model.dhcp),
  route('G', 'POST', 'lan_ipv4_app.cgi', ({ model }, { form }) => {
    const { bind_mac: slots } = model.dhcp;
    const field = (name: string) => form.get(name) ?? '';
    switch (field('act')) {
      case 'Config':
        // Replaces the settings as a whole, so a field missing from the form ends up empty. The
        // lease time is multiplied by 60: "120" is stored as 7200.
        model.dhcp.dhcp_status = {
          IPInterfaceIPAddress: field('ethIpAddress'),
          IPInterfaceSubnetMask: field('ethSubnetMask'),
          MinAddress: field('dhcpEthStart'),
          MaxAddress: field('dhcpEthEnd'),
          DHCPLeaseTime: Number.parseInt(field('dhcpLeasedTime'), 10) * 60,
          DHCPServerEnable: field('dhcpEnable') === 'on' ? 1 : 0,
        };
        return TAKEN;
      case 'Add': {
        // An empty `Chaddr` marks a free slot; when none is left the form is refused.
        const slot = slots.find(({ Chaddr }) => Chaddr === '');
        if (!slot) return REFUSED;
        Object.assign(slot, { Chaddr: field('bindmac'), Yiaddr: field('bindip') });
        return TAKEN;
      }
      case 'Del': {
        const slot = slots.find(({ oid }) => String(oid) === field('oid'));
        if (!slot) return REFUSED;
        // The slot stays with its `oid` and is free for the next "Add".
        Object.assign(slot, { Chaddr: '', Yiaddr: '' });
        return TAKEN;
      }
      default:
        return REFUSED;
    }
  }),

  route('G', 'GET', 'sntp_status_app.cgi', ({ model }) => ({ ...timeOfDay(), ...model.time })),
  route('G', 'POST', 'sntp_app.cgi', ({ model }, { form }) => {
    const field = (name: string) => form.get(name) ?? '';
    if (field('act') !== 'Config') return REFUSED;
    // The second field counts only when the first is empty or missing.
    const server = (number: 1 | 2 | 3) =>
      field(`ntpServer${number}`) || field(`ntpServerOther${number}`);
    // Only the first space separates zone and name: "+01:00 Berlin, Rome" gives "+01:00" and
    // "Berlin, Rome".
    const [LocalTimeZone = '', ...names] = field('timezone').split(' ');
    Object.assign(model.time, {
      Enable: field('ntpEnabled') === 'on' ? 1 : 0,
      NTPServer1: server(1),
      NTPServer2: server(2),
      NTPServer3: server(3),
      X_CT_COM_NTPSyncInterval: Number(field('interval')),
      LocalTimeZone,
      LocalTimeZoneName: names.join(' '),
    });
    return TAKEN;
  }),
];

/**
 * Read anew for each request from the clock of the machine that runs this, in its own time zone.
 * `getMonth` counts from 0, so January needs the 1 added.
 */
function timeOfDay() {
  const now = new Date();
  return {
    day: now.getDate(),
    month: now.getMonth() + 1,
    year: now.getFullYear(),
    hour: now.getHours(),
    min: now.getMinutes(),
    sec: now.getSeconds(),
  };
}
