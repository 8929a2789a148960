import { Constants } from '../../constants';
import { type DeviceKind, NOT_TOLD, deviceIcon, eitherTile } from './device-kind';

/** The lock reports true while it is locked and takes the words as commands. */
export function isLocked(value: unknown): boolean {
  return String(value) === Constants.TRUE || String(value) === Constants.LOCK;
}

export function lockText(value: unknown) {
  if (value === undefined) return NOT_TOLD;
  return isLocked(value) ? Constants.LOCKED : Constants.UNLOCKED;
}

const lock: DeviceKind = {
  icon: deviceIcon('doorlock', 'ios-lock-outline', 'Lock', 'doorlock'),
  ...eitherTile(isLocked, lockText),
  label: 'Lock',
  command: (value) => value,
};

export const LOCKS = { doorlock: lock };
