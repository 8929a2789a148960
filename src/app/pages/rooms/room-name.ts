import { Constants } from '../../providers/constants';
import { isLimitReached } from '../../providers/transport/limit-reached';
import { hasNameLength, nameError } from '../../providers/name-rule';

/** The default room takes in every device that has no other; no other room can have its name. */
export function isDefaultRoomName(name: string): boolean {
  return name.trim().toUpperCase() === Constants.DEFAULT_ROOM.toUpperCase();
}

/** What the screen says about a typed name; short and reserved ones are refused in silence. */
export function roomNameError(name: string): string {
  return nameError(name, 'Room Name cannot be more than 16 characters.');
}

/**
 * What the banner says once a name is confirmed. The name can have changed since the last key, by
 * pasting or dictation; only its characters are spoken of then.
 */
export function confirmedNameError(name: string, shown: string): string {
  const error = roomNameError(name);
  return [error, shown].includes(Constants.INVALID_CHAR_ERROR_MSG) ? error : shown;
}

export function isRoomName(name: string): boolean {
  return hasNameLength(name) && roomNameError(name) === '' && !isDefaultRoomName(name);
}

export function creationError(failure: unknown): string {
  return isLimitReached(failure)
    ? Constants.MAX_LIMIT_REACHED
    : 'Error in creating the room.Try again.';
}
