/*
 * Decides whether the LAN settings or a new static lease can be saved, and returns the first fault
 * as a message paired with the field it belongs to. Both checks test the form of an address before
 * doing arithmetic on it, because the conversion to a number gives unusable values for malformed
 * text. Subnets are compared by masking, and pool limits by plain numeric order with both ends
 * included. Nothing is stored or changed, so the order of the checks alone decides which message
 * appears.
 */
import {
  IPToInt,
  isCheckpool,
  isDeviceIP,
  isSameIP,
  isSameMac,
  isSpecialIP,
  isValidIP,
  isValidMacAddress,
  isValidMaskString,
} from './gateway-validators';
import type { FormFault, StaticLease } from './gateway-records';

/** What the LAN form posts, in the order of its fields. */
export interface LanForm {
  act: 'Config';
  ethIpAddress: string;
  ethSubnetMask: string;
  dhcpEnable: 'on' | 'off';
  dhcpEthStart: string;
  dhcpEthEnd: string;
  /** Minutes. */
  dhcpLeasedTime: string;
}

export interface LanAddresses {
  ipAddress: string;
  subnetMask: string;
  startIP: string;
  endIp: string;
}

const RESERVED = 'Network 192.168.2.x is reserved and cannot be used,Please select a different one';
/** 90 days */
const MAX_LEASE_TIME = 129_600;

/** Why the form cannot be saved; undefined when it can. The first reason is the one that shows. */
export function findLanFault(
  form: LanForm,
  leases: readonly StaticLease[] | undefined,
): FormFault | undefined {
  const { ethIpAddress, ethSubnetMask, dhcpEnable, dhcpLeasedTime } = form;
  if (!isValidIP(ethIpAddress)) return ['Error Lan IP Address', 'ipAddress'];
  if (isSpecialIP(ethIpAddress)) return [RESERVED, 'ipAddress'];
  if (!isValidIP(ethSubnetMask)) return ['Error Lan Mask', 'subnetmask'];
  // With DHCP off the pool fields may hold anything, even nothing.
  const poolFault = dhcpEnable === 'on' ? findPoolFault(form, leases) : undefined;
  if (poolFault) return poolFault;

  // parseInt drops a fraction, so "2.9" is 2, and gives NaN for empty text, which fails the
  // comparison with 0. Accepted are 0 and 2 up to 129600.
  const minutes = Number.parseInt(dhcpLeasedTime.trim(), 10);
  const isValidTime = minutes >= 0 && minutes !== 1 && minutes <= MAX_LEASE_TIME;
  return isValidTime ? undefined : ['Invalid lease time value', 'LeaseTime'];
}

/**
 * Expects a LAN address and mask that findLanFault has already found well formed. Later steps lean
 * on earlier ones, so keep the order.
 */
function findPoolFault(
  { ethIpAddress: lan, ethSubnetMask: mask, dhcpEthStart: start, dhcpEthEnd: end }: LanForm,
  leases: readonly StaticLease[] | undefined,
): FormFault | undefined {
  for (const [address, field] of [
    [start, 'startip'],
    [end, 'endip'],
  ] as const) {
    if (!isDeviceIP(address)) return ['Please input valid IP', field];
  }
  if (isSpecialIP(start) || isSpecialIP(end)) return [RESERVED, 'startip'];
  if (!isValidMaskString(mask)) return ['Please input valid mask!', 'subnetmask'];
  if (networkOf(start, mask) !== networkOf(lan, mask)) {
    return ['LAN address and DHCP should be in the same subnet', 'startip'];
  }
  if (isWithin(lan, start, end)) {
    return ['LAN IP address should not be in the range of the DHCP', 'startip'];
  }
  // The start already shares the LAN's network, so this ties the end to it as well.
  if (networkOf(start, mask) !== networkOf(end, mask)) {
    return ['The dhcp address and IP address should be in the same subnet', 'endip'];
  }
  // Equal ends pass and make a pool of one address.
  if (IPToInt(start) > IPToInt(end)) {
    return ['end IP address must be greater than start IP address', 'endip'];
  }
  // Absent leases count as an empty list and raise no fault.
  return isCheckpool(start, end, leases)
    ? ['The bind IP address should be in the range of DHCP', 'startip']
    : undefined;
}

/** Why these two cannot be bound to each other; undefined when they can. */
export function findLeaseFault(
  bindMAC: string,
  bindIP: string,
  lan: LanAddresses,
  leases: readonly StaticLease[] | undefined,
): FormFault | undefined {
  const [mac, ip] = [bindMAC.trim(), bindIP.trim()];
  if (!isValidMacAddress(mac)) return ['Please input available mac address', 'mac'];
  if (isSameMac(mac, leases)) return ['The bind mac address has existed yet', 'mac'];
  if (!isValidIP(ip) || ip === '0.0.0.0') return ['Please input available bind IP Address', 'ip'];
  if (isSameIP(ip, leases)) return ['The bind IP address has existed yet', 'ip'];

  const { ipAddress, subnetMask, startIP, endIp } = lan;
  // Malformed text must not reach networkOf, where the bitwise AND would still yield a number that
  // looks like a network.
  const isLanKnown = isValidIP(ipAddress) && isValidIP(subnetMask);
  if (!isLanKnown || networkOf(ip, subnetMask) !== networkOf(ipAddress, subnetMask)) {
    return ['The bind IP address and lan IP address should be in the same subnet!', 'ip'];
  }
  // Blank limits pass here and reach isWithin as -11: a blank start admits any address from below,
  // a blank end admits none.
  const isPoolKnown = [startIP, endIp].every((address) => !address.trim() || isValidIP(address));
  return isPoolKnown && isWithin(ip, startIP, endIp)
    ? undefined
    : ['The bind IP address should be in the range of the DHCP!', 'ip'];
}

/** Bits above the 31st would count as a sign. */
function networkOf(address: string, mask: string): number {
  return (IPToInt(address) & IPToInt(mask)) >>> 0;
}

/**
 * Both ends belong to the range, and one that runs backwards contains nothing.
 */
function isWithin(address: string, start: string, end: string): boolean {
  return IPToInt(address) >= IPToInt(start) && IPToInt(address) <= IPToInt(end);
}
