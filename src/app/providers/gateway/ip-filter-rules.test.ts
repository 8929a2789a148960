/*
 * Pins down the protocol table, the two ways its ports are written (for a row and for the
 * gateway), and the order in which a new rule's faults are reported. The expected texts are exact,
 * so a change to a port list or to a separator shows up here.
 */
import {
  type FilterDirection,
  type IpFilterForm,
  appValueFormatShowInfo,
  getProtocolList,
  getProtocolName,
  isValidAddIP,
  showInfo,
} from './ip-filter-rules';

// Codes 0 to 2 sit at their own index, and from index 3 on the code is the index plus one, as 3 is
// skipped. Names are found by comparing codes as strings, so the number 27 matches the value "27".
it('lists the protocols in the order that the add screen counts on', () => {
  const list = getProtocolList();
  expect(list).toHaveLength(30);
  expect(list.slice(0, 5).map(({ value }) => value)).toEqual(['0', '1', '2', '4', '5']);
  for (const [place, { value }] of list.entries()) {
    if (place >= 3) expect(Number(value)).toBe(place + 1);
  }
  expect(getProtocolName(list, 27)).toBe('MESSENGER WINDOWS LIVE');
  expect(getProtocolName(list, '3')).toBeNull();
});

// Only TCP and UDP show the rule's own 80 and 90. An application shows its fixed ports, with 0 for
// a transport that has none, and a plain protocol gives a single space.
it.each([
  ['TCP', 'TCP:80-90'],
  ['ICMP', ' '],
  ['ALL', ' '],
  ['FTP', 'TCP:21,UDP:0'],
  ['HTTP', 'TCP:80, 8080,UDP:0'],
  ['H323', 'TCP:1023, 1502, 1504, 1730, 1732, 65534,UDP:1024, 65535'],
  [null, undefined],
])('%s shows the ports "%s"', (label, text) => {
  expect(showInfo(label, 80, 90, 'WAN')).toBe(text);
  expect(showInfo(label, 80, 90, 'LAN')).toBe(text);
});

// Every port becomes its own entry, ending in 1 for TCP or 2 for UDP. FTP has no UDP ports and so
// adds nothing for them.
it.each([
  ['FTP', '6|21|21|21|21|1~'],
  ['IMAP3', '11|220|220|220|220|1~11|220|220|220|220|2~'],
  ['HTTP', '8|80|80|80|80|1~8|8080|8080|8080|8080|1~'],
])('%s is sent as %s', (label, text) => {
  expect(appValueFormatShowInfo(label)).toBe(text);
});

// A range such as 6891-6901 is split at its dash into from and to; a single port fills both.
it('sends port ranges as ranges', () => {
  const text = appValueFormatShowInfo('MESSENGER WINDOWS LIVE');
  expect(text).toContain('~27|6891|6901|6891|6901|1~');
  expect(text).toMatch(/~27\|30000\|65535\|30000\|65535\|2~$/);
});

describe('a new rule', () => {
  const rows = [{ name: '192.168.1.9' }];
  const ports = { ssport: '', seport: '', dsport: '', deport: '' };

  // Rows with two faults fix the order: a bad subnet is told before a bad remote address, and a
  // bad net mask before absent ports. LAN compares the remote address with the existing rules and
  // ignores localIP. Ports may be empty strings but not undefined.
  it.each<[FilterDirection, IpFilterForm, string | number, true | string]>([
    ['WAN', { localIP: '192.168.1.9' }, '0', 'The rule has existed yet!'],
    ['WAN', {}, '0', 'Please input LOCAL IP!'],
    ['WAN', { localIP: '1.2.3' }, '0', 'Please input valid LOCAL IP!'],
    ['WAN', { localIP: '010.1.1.1', subnet: '', remoteIP: '', maskIP: '' }, '0', true],
    [
      'WAN',
      { localIP: '1.1.1.1', subnet: 'x', remoteIP: 'x' },
      '0',
      'Please input valid subnet mask',
    ],
    [
      'WAN',
      { localIP: '1.1.1.1', remoteIP: 'x', maskIP: 'x' },
      '0',
      'Please input valid Remote IP!',
    ],
    ['WAN', { localIP: '1.1.1.1', maskIP: '1.2' }, '1', 'Please input valid net mask'],
    ['LAN', { localIP: 'x', remoteIP: '192.168.1.9' }, '0', 'The rule has existed yet!'],
    ['LAN', { remoteIP: '' }, '0', 'Please input Remote IP!'],
    ['LAN', { remoteIP: '1.2.3.256' }, '0', 'Please input valid Remote IP!'],
    ['LAN', { remoteIP: '1.2.3.4' }, '0', true],
    ['LAN', { remoteIP: '1.2.3.4' }, 2, 'Please input right port: 0 - 65535!'],
    ['LAN', { remoteIP: '1.2.3.4', ...ports }, '1', true],
  ])('%s %o, protocol %s: %s', (direction, form, protocol, verdict) => {
    expect(isValidAddIP(form, direction, protocol, 'defaultdevice', rows)).toBe(verdict);
  });

  // The address is a duplicate and TCP has no ports here, yet device 0 returns before either is
  // looked at.
  it('passes for a device from the list, whatever its address', () => {
    expect(isValidAddIP({ localIP: '192.168.1.9' }, 'WAN', 1, 0, rows)).toBe(true);
  });
});
