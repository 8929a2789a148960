import { readFailure } from './answer';

const LIMIT_REACHED = 10003;

/** Whether the IoT module refused to create something because it holds as many as it can. */
export function isLimitReached(failure: unknown): boolean {
  return readFailure(failure)['errorCode'] === LIMIT_REACHED;
}
