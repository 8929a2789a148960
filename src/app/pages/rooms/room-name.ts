import type { ScreenTasks } from '../../components/page-frame/screen-tasks';
import { Constants } from '../../providers/constants';
import type { Room } from '../../providers/rooms/room';
import { isLimitReached } from '../../providers/transport/limit-reached';
import { hasNameLength, nameError } from '../../providers/name-rule';

/** The default room takes in every device that has no other; no other room can have its name. */
export function isDefaultRoomName(name: string): boolean {
  return name.toUpperCase() === Constants.DEFAULT_ROOM.toUpperCase();
}

/** Elsewhere a room "Lobby " can have been made beside it. */
export function findDefaultRoom(rooms: readonly Room[]): Room | undefined {
  return (
    rooms.find(({ name }) => isDefaultRoomName(name)) ??
    rooms.find(({ name }) => isDefaultRoomName(name.trim()))
  );
}

/** What the screen says about a typed name; short and reserved ones are refused in silence. */
export function roomNameError(name: string): string {
  return nameError(name, 'Room Name cannot be more than 16 characters.');
}

/**
 * Whether a confirmed name has no forbidden characters. It can have changed since the last key, by
 * pasting or dictation, so the banner speaks of them once more.
 */
export function confirmName(name: string, tasks: ScreenTasks): boolean {
  const error = roomNameError(name);
  if ([error, tasks._errorMsg].includes(Constants.INVALID_CHAR_ERROR_MSG)) {
    tasks.showErrorDialog(error, 'name');
  }
  return error !== Constants.INVALID_CHAR_ERROR_MSG;
}

export function isRoomName(name: string): boolean {
  return hasNameLength(name) && roomNameError(name) === '' && !isDefaultRoomName(name.trim());
}

export function creationError(failure: unknown): string {
  return isLimitReached(failure)
    ? Constants.MAX_LIMIT_REACHED
    : 'Error in creating the room.Try again.';
}
