/*
 * Checks how clients, stored rules and new rules are turned from one shape into another, using one
 * shared pair of clients and the real protocol list. The order of the clients matters, since a
 * client is chosen by its index.
 */
import { CUSTOM, clientOptions, toAddForm, toRow } from './ip-filter-records';
import { getProtocolList } from './ip-filter-rules';

const PROTOCOLS = getProtocolList();
const CLIENTS = [
  { oid: 1, HostName: 'radio', Active: 0, IPAddress: '192.168.1.9', MACAddress: 'A' },
  { oid: 2, HostName: '', Active: 1, IPAddress: '192.168.1.20', MACAddress: 'B' },
];

// The second client is offered as 1, its index in CLIENTS, not its oid 2, because toAddForm looks
// it up by that index.
it('offers the clients that are connected by their places among all', () => {
  expect(clientOptions(CLIENTS).map(({ value }) => value)).toEqual([CUSTOM, 1]);
});

// No protocol has code 3, so the name is null and the ports undefined. An empty deviceName means a
// client was found; undefined would mean none was.
it('shows a rule of an unknown protocol, and a client without a name', () => {
  const entry = { oid: 3, ClassInterface: 'WAN', SourceIPAddress: '192.168.1.20', AppName: 3 };
  const row = toRow(entry, CLIENTS, PROTOCOLS);
  expect(row).toMatchObject({ name: '192.168.1.20', deviceName: '', id: 3 });
  expect(row.items[0]).toMatchObject({
    protocol: null,
    localIP: '192.168.1.20',
    remoteIP: '',
    WANPortRange: undefined,
  });
});

it('says of a new rule only what holds for its direction', () => {
  const now = new Date(2024, 2, 5, 7, 8, 9);
  const texts = {
    localIP: '192.168.1.9',
    subnet: '255.255.255.255',
    remoteIP: '203.0.113.7',
    maskIP: '255.255.255.255',
  };
  const send = (mode: 'WAN' | 'LAN', device: string | number, filter: 'on' | 'off' = 'on') =>
    toAddForm(filter, { mode, device, protocol: '4' }, texts, CLIENTS, PROTOCOLS, now);

  expect(send('LAN', CUSTOM, 'off')).toMatchObject({
    ip_filter_enable: 'off',
    servername: 0,
    serverIp: 0,
    filter_name: 'd_2024_2_5_t_7_8_9',
    source_ip_address: '',
    Source_NetMask: '255.255.255.255',
    Dest_NetMask: '',
    destination_ip_address: '203.0.113.7',
    app_value: '',
  });
  // Index 1 supplies the MAC address B, while the source address stays the typed one.
  expect(send('WAN', 1)).toMatchObject({
    ip_filter_enable: 'on',
    servername: 'B',
    source_ip_address: '192.168.1.9',
  });
});
