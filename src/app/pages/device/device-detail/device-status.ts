import type { Device } from '../../../providers/devices/device';

export enum BatterySource {
  Internal = 1,
  External = 6,
}

/** Which ways out of the home a device has: a Z-Wave device is to be unpaired while it answers. */
export function waysOut({ status, networkType, errorCode }: Device) {
  if (status === 'offline') return { unpair: false, delete: true };
  if (status !== 'online') return { unpair: false, delete: false };
  const staysUntilUnpaired = networkType === 'zwave' || networkType === 'wifi';
  return {
    unpair: networkType === 'zwave',
    delete: errorCode !== 0 || !staysUntilUnpaired,
  };
}
