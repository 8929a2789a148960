import { Constants } from '../../constants';
import { type Device, type DeviceCommand, instanceOf, readMember } from '../device';
import { isLocked } from './locks';
import { isOn } from './switches';

/** What a switch or a lock is worked by. */
export function stateCapability({ deviceType }: Device) {
  return deviceType === 'doorlock' ? 'DoorLockKeyPad' : 'IPSOActuation';
}

/** What a switch or a lock last reported. */
export function reportedState(device: Device) {
  const instance = instanceOf(device, stateCapability(device));
  return instance?.ipsoMember && readMember(instance, instance.ipsoMember.property);
}

/** The command value that turns a switch or a lock over, from what it last reported. */
export function oppositeState(device: Device) {
  const current = reportedState(device);
  if (device.deviceType !== 'doorlock') return !isOn(current);
  return isLocked(current) ? Constants.UNLOCK : Constants.LOCK;
}

/** undefined for a device that lacks its switch or its lock. */
export function turnOver(device: Device, value = oppositeState(device)): DeviceCommand | undefined {
  const capability = stateCapability(device);
  const member = instanceOf(device, capability)?.ipsoMember?.settingField;
  return member ? { capability, member, value } : undefined;
}

/** Switches it to what a switch on the screen says. */
export function turnTo(device: Device, on: boolean): DeviceCommand | undefined {
  if (device.deviceType !== 'doorlock') return turnOver(device, on);
  return turnOver(device, on ? Constants.LOCK : Constants.UNLOCK);
}
