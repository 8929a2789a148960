import { readFailure } from './answer';
import { Constants } from '../constants';

/** What a screen says of a failed request: the IoT module's own words, if it has any. */
export function moduleMessage(failure: unknown): string {
  const text = readFailure(failure)['errorString'];
  return typeof text === 'string' && text ? text : Constants.GENERIC_MESSAGE;
}
