import { RGValidationProvider } from '../../../providers/gateway/rg-validation.provider';
import { isIpAddressWithinDhcpRange, isValidIPAddress } from './dmz-address';

it.each([
  ['192.168.1.20', true],
  ['010.1.2. 3', true],
  ['0.1.2.3', false],
  ['192.168.1.255', false],
  ['1.2.3', false],
  ['1..2.3', false],
  ['1. .2.3', false],
  ['0x14.1.1.1', false],
  ['1e1.1.1.1', false],
])('takes %s for the address of a client: %s', (text, valid) => {
  expect(isValidIPAddress(text)).toBe(valid);
});

it.each([
  ['192.168.1.100', '192.168.1.200', '192.168.1.150', true],
  ['192.168.1.100', '192.168.1.200', '192.168.1.20', false],
  ['192.168.1.100', '192.168.2.50', '192.168.1.200', true],
  ['192.168.1.100', '192.168.2.50', '192.168.2.51', false],
  ['', '192.168.1.200', '10.0.0.1', true],
  ['192.168.1', '192.168.1.200', '192.168.1.20', false],
])('in the pool %s to %s finds %s: %s', (first, last, address, inside) => {
  const pool = { first, last };
  expect(isIpAddressWithinDhcpRange(address, pool, new RGValidationProvider())).toBe(inside);
});
