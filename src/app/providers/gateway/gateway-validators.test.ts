import type { ListRow } from './gateway-records';
import * as check from './gateway-validators';

/** Each check with the texts that it accepts and those that it refuses. */
const texts: [(text: string) => boolean, accepted: string[], refused: string[]][] = [
  [
    check.isValidIP,
    [' 192.168.1.1\t', '192.168.001.010', '0.0.0.0', '255.255.255.255'],
    ['', '256.1.1.1', '1.2.3', '1.2.3.4.5', '1..2.3', '1.2.3.0255', '1.2.3.a', '1.2 .3.4'],
  ],
  [
    check.isSpecialIP,
    ['192.168.2.1', ' 192.168.2.300 '],
    ['192.168.02.1', '192.168.2', '192.168.1.2', '192.168.2.1.1'],
  ],
  [
    check.isValidMaskString,
    ['255.255.255.0', '0.0.0.0', '255.255.255.255', ' 255.240.0.0 '],
    ['255.0.255.0', '255.255.254.1', '0.0.0.255'],
  ],
  [
    check.isValidMacAddress,
    ['aA:Bb-cC:01-23:45', ' 00:00:00:00:00:00 '],
    ['', 'AABBCC012345', 'AA:BB:CC:01:23', 'AA:BB:CC:01:23:4G', 'AA.BB.CC.01.23.45'],
  ],
  [check.isValidPortNum, ['0', '00080', '65535'], ['', '65536', ' 80', '80a', '000080', '-1', '٣']],
  [
    check.isValidDomain,
    ['a', ' a..b_c-1. ', 'a'.repeat(63), `${'a'.repeat(61)}-`],
    ['', '1a', `${'a'.repeat(62)}-`, 'a'.repeat(64), 'a b', 'é'],
  ],
];

describe.each(texts.map(([test, ...cases]) => [test.name, test, ...cases] as const))(
  '%s',
  (_, test, accepted, refused) => {
    it.each(accepted)('accepts "%s"', (text) => expect(test(text)).toBe(true));
    it.each(refused)('refuses "%s"', (text) => expect(test(text)).toBe(false));
  },
);

it('turns addresses into unsigned numbers', () => {
  expect(check.IPToInt('192.168.1.1')).toBe(192 * 2 ** 24 + 168 * 2 ** 16 + 256 + 1);
  expect(check.IPToInt(' 255.255.255.255 ')).toBe(2 ** 32 - 1);
  expect(check.IPToInt('010.0.0.0')).toBe(10 * 2 ** 24);
  expect(check.IPToInt('')).toBe(-11);
  expect(check.IPToInt('10.0.0')).toBe(-11);
});

describe('static leases', () => {
  const leases = [
    { Chaddr: '', Yiaddr: '' },
    { Chaddr: 'aa:bb:cc:00:00:01', Yiaddr: '200.0.0.9' },
  ];

  it.each([
    ['100.0.0.1', '200.0.0.9', false],
    ['200.0.0.10', '200.0.0.20', true],
    ['100.0.0.1', '200.0.0.8', true],
  ])('pool %s to %s leaves one out: %s', (start, end, outside) => {
    expect(check.isCheckpool(start, end, leases)).toBe(outside);
    expect(check.isCheckpool(start, end, undefined)).toBe(false);
  });

  it('finds only the very same text', () => {
    expect(check.isSameMac('aa:bb:cc:00:00:01', leases)).toBe(true);
    expect(check.isSameMac('AA:BB:CC:00:00:01', leases)).toBe(false);
    expect(check.isSameMac('', leases)).toBe(false);
    expect(check.isSameIP('200.0.0.9', leases)).toBe(true);
    expect(check.isSameIP('', leases)).toBe(false);
    expect(check.isSameIP('200.0.0.9', undefined)).toBe(false);
  });
});

it.each([
  ['100', '99', false],
  ['80', '80', true],
  ['', '80', true],
  ['90x', ' 80', false],
])('port range %s to %s', (start, end, valid) => {
  expect(check.isCustomValidPortNum(start, end)).toBe(valid);
});

const row = <Detail>(name: string, detail: Detail): ListRow<Detail> => ({
  name,
  id: 1,
  items: [detail],
});

it.each([
  [undefined, 'MAC Address is not valid'],
  ['', 'MAC Address is not valid'],
  ['aa:bb:cc:00:00:01', 'MAC address has been in filter list!'],
  [' AA:BB:CC:00:00:01', true],
])('MAC filter entry %s', (mac, verdict) => {
  expect(check.isValidMacFilter(mac, [row('AA:BB:CC:00:00:01', {})])).toBe(verdict);
});

it.each([
  [check.isValidAddDomain, undefined, 'b', 'Please input available origin domain!'],
  [check.isValidAddDomain, '1a', 'b', 'Please input available origin domain!'],
  [check.isValidAddDomain, 'a', '  ', 'Please input available new domain'],
  [check.isValidAddDomain, 'a', '!', true],
  [check.isValidAddDomainIp, ' ', '1.2.3.4', 'Please input available domain name!'],
  [check.isValidAddDomainIp, 'a', '1.2.3', 'Please input available ip'],
  [check.isValidAddDomainIp, 'a', undefined, 'Please input available ip'],
  [check.isValidAddDomainIp, 'a', '1.2.3.4', true],
])('$0.name of "%s" and "%s"', (test, domain, target, verdict) => {
  expect(test(domain, target)).toBe(verdict);
});

describe('URL filter entry', () => {
  it.each([
    '//a.bc',
    'HTTP://Shop.Example.COM:8080/path?x=1',
    'ftp://me:secret@a-b--c.example',
    '//user@1.2.3.4',
    '//223.09.255.254:80/',
    '//a.bc!',
    '//a.bc:',
    '//münchen.de/é',
    '  //a.bc  ',
  ])('accepts %s', (url) => {
    expect(check.isValidURLEntry(url, '80', [])).toBe(true);
  });

  it.each([
    '',
    '//',
    'a.bc',
    'gopher://a.bc',
    '//a',
    '//a.b',
    '//a.b1',
    '//-a.bc',
    '//a-.bc',
    '//1.2.3.0',
    '//1.2.3.255',
    '//224.1.1.1',
    '//01.1.1.1',
    '//a.bc:8',
    '//a.bc/x+y',
    '//a.bc/#x',
    '//a.bc/x y',
    '//a.bc/\tx',
  ])('refuses %s', (url) => {
    expect(check.isValidURLEntry(url, '80', [])).toBe('Please input valid URL address!');
  });

  it('refuses a long text at once', () => {
    const start = performance.now();
    for (const part of ['a', 'a-', 'a.', '@', 'a@', 'aa.']) {
      check.isValidURLEntry(`//${part.repeat(20_000)}\t!`, '80', []);
    }
    expect(performance.now() - start).toBeLessThan(1000);
  });

  const taken = [row('//a.bc', { URLAddress: '//a.bc:80' })];
  const full = Array.from({ length: 100 }, () => taken[0]!);
  it.each([
    ['//a.bc', 'x', taken, 'The portNum is not correct!'],
    ['//a.bc', ' ', taken, 'The portNum is not correct!'],
    ['//a.bc', '65536', taken, 'The port number is not correct!'],
    ['//a.bc', '80', full, 'The number of url filter rules has been up to 100!'],
    ['//a.bc', '80', taken, 'This url has been added!'],
    ['//a.bc ', '80', taken, true],
    ['//a.bc', '81', taken, true],
  ])('%s with port "%s"', (url, port, rows, verdict) => {
    expect(check.isValidURLEntry(url, port, rows)).toBe(verdict);
  });

  it.each([
    ['', '80', 'URL is empty'],
    ['a', '', 'The port number is not correct!'],
    ['//a.bc', undefined, 'This url has been added!'],
    ['anything', undefined, true],
  ])('the lighter check of "%s" with port "%s"', (url, port, verdict) => {
    expect(check.isValidAddURL(url, port, taken)).toBe(verdict);
  });
});
