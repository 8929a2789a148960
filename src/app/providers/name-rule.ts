import { Constants } from './constants';

export const NAME_LENGTH = { min: 2, max: 16 };

/** What a screen says about a typed name; an empty one has no valid characters either. */
export function nameError(name: string, tooLong: string): string {
  const text = name.trim();
  if (!Constants.NAME_CREATION_REGEX.test(text)) return Constants.INVALID_CHAR_ERROR_MSG;
  return text.length > NAME_LENGTH.max ? tooLong : '';
}

export function hasNameLength(name: string): boolean {
  const { length } = name.trim();
  return length >= NAME_LENGTH.min && length <= NAME_LENGTH.max;
}
