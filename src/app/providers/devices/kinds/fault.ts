import type { Device } from '../device';

export type Fault = 'offline' | 'SLEEPING' | 'ERROR';

const ASLEEP = 10009;

/** Why a device cannot be worked: offline outranks asleep, asleep any other fault. */
export function faultOf(device: Pick<Device, 'status' | 'errorCode'>): Fault | undefined {
  if (device.status === 'offline') return 'offline';
  if (device.errorCode === ASLEEP) return 'SLEEPING';
  return (device.errorCode ?? 0) > 0 ? 'ERROR' : undefined;
}

/** Some records carry the code as text; none at all counts as a fault. */
export function isFaultless({ errorCode }: Pick<Device, 'errorCode'>): boolean {
  return String(errorCode) === '0';
}

/** The same in words, for cameras and the detail screen. */
export function troubleOf(device: Pick<Device, 'status' | 'errorCode'>) {
  if (device.status === 'offline') return 'Offline';
  if (isFaultless(device)) return undefined;
  return device.errorCode === ASLEEP ? 'Sleeping' : 'Error';
}
