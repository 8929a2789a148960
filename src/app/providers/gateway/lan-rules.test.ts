/*
 * Runs both LAN checks against a valid base in which each row changes a few fields, so the
 * expected message belongs to that change. Only the message is compared, not the field it is
 * attached to. Because the first fault wins, the rows also fix the order of the checks.
 */
import { type LanForm, findLanFault, findLeaseFault } from './lan-rules';

const FORM: LanForm = {
  act: 'Config',
  ethIpAddress: '192.168.1.1',
  ethSubnetMask: '255.255.255.0',
  dhcpEnable: 'on',
  dhcpEthStart: '192.168.1.10',
  dhcpEthEnd: '192.168.1.200',
  dhcpLeasedTime: '1440',
};
/**
 * The first lease lies inside the base pool, at .20. The empty one must be skipped by the pool
 * check, or the unchanged form would fail.
 */
const LEASES = [
  { oid: 1, Chaddr: 'AA:BB:CC:00:00:02', Yiaddr: '192.168.1.20' },
  { oid: 2, Chaddr: '', Yiaddr: '' },
];
const RESERVED = 'Network 192.168.2.x is reserved and cannot be used,Please select a different one';

describe('the LAN form', () => {
  it.each<[Partial<LanForm>, string | undefined]>([
    [{}, undefined],
    [{ dhcpEthStart: '192.168.1.20', dhcpEthEnd: '192.168.1.20' }, undefined],
    [{ dhcpLeasedTime: '2.9' }, undefined],
    [{ dhcpEnable: 'off', ethSubnetMask: '255.0.255.0', dhcpEthStart: '' }, undefined],
    // An address above 127.x must not count as negative.
    [
      {
        ethIpAddress: '10.0.0.1',
        ethSubnetMask: '0.0.0.0',
        dhcpEthStart: '10.0.0.2',
        dhcpEthEnd: '200.0.0.1',
      },
      undefined,
    ],
    [{ ethIpAddress: '' }, 'Error Lan IP Address'],
    [{ ethIpAddress: '192.168.2.9' }, RESERVED],
    [{ ethSubnetMask: '255.255.255' }, 'Error Lan Mask'],
    [{ dhcpEthEnd: '' }, 'Please input valid IP'],
    [{ dhcpEthStart: '192.168.1.0' }, 'Please input valid IP'],
    [{ dhcpEthEnd: '192.168.2.9' }, RESERVED],
    [{ ethSubnetMask: '255.0.255.0' }, 'Please input valid mask!'],
    [{ dhcpEthStart: '192.168.3.10' }, 'LAN address and DHCP should be in the same subnet'],
    [{ dhcpEthStart: '192.168.1.1' }, 'LAN IP address should not be in the range of the DHCP'],
    [
      { dhcpEthEnd: '192.168.3.200' },
      'The dhcp address and IP address should be in the same subnet',
    ],
    [{ dhcpEthEnd: '192.168.1.9' }, 'end IP address must be greater than start IP address'],
    [{ dhcpEthStart: '192.168.1.21' }, 'The bind IP address should be in the range of DHCP'],
    ...['', 'abc', '1', '1.5', '-5', '129601'].map((dhcpLeasedTime): [Partial<LanForm>, string] => [
      { dhcpLeasedTime, dhcpEnable: 'off' },
      'Invalid lease time value',
    ]),
  ])('with %o says %s', (change, message) => {
    expect(findLanFault({ ...FORM, ...change }, LEASES)?.[0]).toBe(message);
  });
});

describe('a static lease', () => {
  const lan = {
    ipAddress: '192.168.1.1',
    subnetMask: '255.255.255.0',
    startIP: '192.168.1.10',
    endIp: '192.168.1.200',
  };
  const OUTSIDE = 'The bind IP address should be in the range of the DHCP!';

  // Blanks around the MAC and mixed separators pass, and .200 shows that the pool's end is
  // included. An empty start becomes -11 and so sets no lower limit, while an empty end becomes
  // -11 too and puts every address outside. The text "soon" is refused before any comparison.
  it.each([
    [' aa-bb:cc-00:00-03 ', '192.168.1.200', {}, undefined],
    ['aa:bb:cc:00:00:02', '192.168.1.020', {}, undefined],
    ['aa:bb:cc:00:00:03', '192.168.1.9', { startIP: '' }, undefined],
    ['', '', {}, 'Please input available mac address'],
    ['AA:BB:CC:00:00:02', '192.168.1.30', {}, 'The bind mac address has existed yet'],
    ['aa:bb:cc:00:00:03', '0.0.0.0', {}, 'Please input available bind IP Address'],
    ['aa:bb:cc:00:00:03', '192.168.1.20', {}, 'The bind IP address has existed yet'],
    [
      'aa:bb:cc:00:00:03',
      '192.168.3.20',
      {},
      'The bind IP address and lan IP address should be in the same subnet!',
    ],
    ['aa:bb:cc:00:00:03', '192.168.1.9', {}, OUTSIDE],
    ['aa:bb:cc:00:00:03', '192.168.1.30', { endIp: '' }, OUTSIDE],
    ['aa:bb:cc:00:00:03', '192.168.1.30', { endIp: 'soon' }, OUTSIDE],
  ])('of %s at %s within %o says %s', (mac, ip, change, message) => {
    expect(findLeaseFault(mac, ip, { ...lan, ...change }, LEASES)?.[0]).toBe(message);
  });
});
