import { readFailure } from './answer';

/** Whether the IoT module refused a new room because it holds as many as it can. */
export function isLimitReached(failure: unknown): boolean {
  return readFailure(failure)['errorCode'] === 10003;
}

/** The same of a new scene or rule, which it says in other words. */
export function isAutomationLimitReached(failure: unknown): boolean {
  return readFailure(failure)['code'] === 2076;
}
