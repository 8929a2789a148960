import type { RGValidationProvider } from '../../../providers/gateway/rg-validation.provider';

export interface AddressPool {
  first: string;
  last: string;
}

/** Whether a client can have this address; no part of it may be 255. */
export function isValidIPAddress(text: string): boolean {
  const parts = text.split('.');
  return (
    text !== '0.0.0.0' &&
    parts.length === 4 &&
    parts[0] !== '0' &&
    parts.every((part) => /^\s*\d+\s*$/.test(part) && Number(part) < 255)
  );
}

/** A gateway that gives out no addresses sets no bounds. */
export function isIpAddressWithinDhcpRange(
  text: string,
  { first, last }: AddressPool,
  { isValidIP, IPToInt }: RGValidationProvider,
): boolean {
  if (!first || !last) return true;
  const address = IPToInt(text);
  return (
    isValidIP(first) && isValidIP(last) && address >= IPToInt(first) && address <= IPToInt(last)
  );
}
