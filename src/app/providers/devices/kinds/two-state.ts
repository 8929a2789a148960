import { Constants } from '../../constants';
import {
  type Device,
  type DeviceCommand,
  type IpsoMember,
  type MemberValue,
  instanceOf,
} from '../device';
import { isLocked } from './locks';
import { isOn } from './switches';

/** What a device is worked by, which is also the one place of its state: it may list others first. */
export function stateCapability({ deviceType }: Device) {
  return deviceType === 'doorlock' ? 'DoorLockKeyPad' : 'IPSOActuation';
}

/** undefined for devices that only report, and for thermostats. */
export function stateMember(device: Device): IpsoMember | undefined {
  return instanceOf(device, stateCapability(device))?.ipsoMember;
}

/** What a device that is worked last reported. */
export function reportedState(device: Device): MemberValue | undefined {
  return stateMember(device)?.value;
}

/** The command value that turns a switch or a lock over, from what it last reported. */
export function oppositeState(device: Device) {
  const current = reportedState(device);
  if (device.deviceType !== 'doorlock') return !isOn(current);
  return isLocked(current) ? Constants.UNLOCK : Constants.LOCK;
}

/** undefined for a device that lacks its switch or its lock. */
export function turnOver(device: Device, value = oppositeState(device)): DeviceCommand | undefined {
  const member = stateMember(device)?.settingField;
  return member ? { capability: stateCapability(device), member, value } : undefined;
}

/** Switches it to what a switch on the screen says. */
export function turnTo(device: Device, on: boolean): DeviceCommand | undefined {
  if (device.deviceType !== 'doorlock') return turnOver(device, on);
  return turnOver(device, on ? Constants.LOCK : Constants.UNLOCK);
}
