import { Constants } from '../../constants';
import { type CapabilityInstance, type Device, readMember } from '../device';
import { isLocked } from './locks';
import { isOn } from './switches';

/** What a switch or a lock is worked by. */
export function stateCapability({ deviceType }: Device) {
  return deviceType === Constants.DOOR_LOCK ? 'DoorLockKeyPad' : 'IPSOActuation';
}

/** The command value that turns a switch or a lock over, from what it last reported. */
export function oppositeState(device: Device, instance: CapabilityInstance) {
  const current = readMember(instance, instance.ipsoMember?.property ?? '');
  if (device.deviceType !== Constants.DOOR_LOCK) return !isOn(current);
  return isLocked(current) ? Constants.UNLOCK : Constants.LOCK;
}
