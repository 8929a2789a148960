import type { Device } from '../device';
import { kindOf } from '.';
import { isFaultless } from './fault';

/** A device that rules and scenes can count on: certified, of a known type, there and in order. */
function isUsable(device: Device): boolean {
  return (
    device.nonPreferred === false &&
    device.deviceType !== 'unknown' &&
    device.status === 'online' &&
    isFaultless(device)
  );
}

/** What a rule or a scene can tell something. */
export function takesCommands(device: Device): boolean {
  return isUsable(device) && device.settable === true && device.deviceType !== 'doorbell';
}

/** What a rule can wait for. */
export function hasReadings(device: Device): boolean {
  const { deviceType, settable } = device;
  if (deviceType === 'repeater' || deviceType === 'camera') return false;
  const reports = settable === false || deviceType === 'doorbell';
  return isUsable(device) && (reports || deviceType === 'thermostat');
}

/** What can have a tile among the favourites. */
export function canBeFavourite(device: Device): boolean {
  const isWell = device.status !== 'offline' && isFaultless(device);
  return isWell && !kindOf(device.deviceType).onlyReports && device.nonPreferred !== true;
}
