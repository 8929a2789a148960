import { isRecord } from './answer';
import { TransportFailure } from './http.provider';
import { parseJson } from './live-event';

const LIMIT_REACHED = 10003;

/** Whether the IoT module refused to create something because it holds as many as it can. */
export function isLimitReached(failure: unknown): boolean {
  const body = failure instanceof TransportFailure ? parseJson(failure.body) : undefined;
  return isRecord(body) && body['errorCode'] === LIMIT_REACHED;
}
