import { checkDomain, isValidInterval, isValidIpAddress } from './time-server-rules';

describe('time servers', () => {
  it.each([
    ['10.0.0.1', true],
    ['10.0.0.1/24', true],
    ['10.0.0.1/33', false],
    ['10.0.0.1/', false],
    ['10.0.0.1/24/8', false],
    ['10.0.0.255', false],
    ['0.1.2.3', false],
    ['1.2.3', false],
    ['', false],
  ])('takes %s as an address: %s', (text, valid) => expect(isValidIpAddress(text)).toBe(valid));

  it.each([
    ['time.nist.gov', true],
    ['a.io', true],
    ['localhost', false],
    ['time.example', false],
    ['time_1.org', false],
    [`${'a.'.repeat(5000)}!`, false],
  ])('takes %s as a name: %s', (text, valid) => expect(checkDomain(text)).toBe(valid));

  it.each([
    ['0', true],
    ['259200', true],
    ['259201', false],
    [' ', false],
    ['1.5', false],
  ])('are asked every %s seconds: %s', (text, valid) => expect(isValidInterval(text)).toBe(valid));
});
