import type { Device } from '../device';

export type Fault = 'offline' | 'SLEEPING' | 'ERROR';

const ASLEEP = 10009;

/** Why a device cannot be worked: offline outranks asleep, asleep any other fault. */
export function faultOf(device: Pick<Device, 'status' | 'errorCode'>): Fault | undefined {
  if (device.status === 'offline') return 'offline';
  if (device.errorCode === ASLEEP) return 'SLEEPING';
  return (device.errorCode ?? 0) > 0 ? 'ERROR' : undefined;
}
