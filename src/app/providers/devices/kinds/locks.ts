import { Constants } from '../../constants';
import type { DeviceKind } from './device-kind';

/** The lock reports true while it is locked and takes the words as commands. */
export function isLocked(value: unknown): boolean {
  return String(value) === Constants.TRUE || String(value) === Constants.LOCK;
}

export function lockText(value: unknown) {
  return isLocked(value) ? Constants.LOCKED : Constants.UNLOCKED;
}

const lock: DeviceKind = {
  tile: 'switch',
  label: 'Lock',
  command: (value) => value,
};

export const LOCKS = { doorlock: lock };
