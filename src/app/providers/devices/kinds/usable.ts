import { Constants } from '../../constants';
import type { Device } from '../device';
import { isFaultless } from './fault';

/** A device that rules and scenes can count on: certified, of a known type, there and in order. */
function isUsable(device: Device): boolean {
  return (
    device.nonPreferred === false &&
    device.deviceType !== Constants.UNKNOWN &&
    device.status === Constants.DEVICE_ONLINE &&
    isFaultless(device)
  );
}

/** What a rule or a scene can tell something. */
export function takesCommands(device: Device): boolean {
  return isUsable(device) && device.settable === true && device.deviceType !== Constants.DOOR_BELL;
}

/** What a rule can wait for. */
export function hasReadings(device: Device): boolean {
  const { deviceType, settable } = device;
  if (deviceType === Constants.REPEATER || deviceType === Constants.CAMERA) return false;
  const reports = settable === false || deviceType === Constants.DOOR_BELL;
  return isUsable(device) && (reports || deviceType === Constants.THERMOSTAT);
}
