import { Constants } from '../../constants';
import { type DeviceKind, deviceIcon } from './device-kind';

/** The lock reports true while it is locked and takes the words as commands. */
export function isLocked(value: unknown): boolean {
  return String(value) === Constants.TRUE || String(value) === Constants.LOCK;
}

export function lockText(value: unknown) {
  return isLocked(value) ? Constants.LOCKED : Constants.UNLOCKED;
}

const lock: DeviceKind = {
  icon: deviceIcon('doorlock', 'ios-lock-outline', 'Lock', 'doorlock'),
  tile: 'switch',
  display: (_, value) => ({
    text: lockText(value),
    cssClass: isLocked(value) ? Constants.BINARY_ON_CLASS : Constants.BINARY_OFF_CLASS,
  }),
  label: 'Lock',
  command: (value) => value,
};

export const LOCKS = { doorlock: lock };
