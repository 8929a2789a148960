import { Constants } from '../constants';
import { readFailure } from './answer';
import { TransportFailure } from './http.provider';

/** How a request failed, for screens that choose no words of their own: "404 Not Found". */
export function failureText(failure: unknown): string {
  if (!(failure instanceof TransportFailure)) return Constants.GENERIC_MESSAGE;
  const { kind, status, statusText } = failure;
  if (kind === 'timeout') return 'Timeout has occurred';
  if (status === 0) return 'No connection';
  return status === undefined ? Constants.GENERIC_MESSAGE : `${status} ${statusText}`;
}

/** The same with what the IoT module gives as its reason: "Scene update failed,Busy. Please try later". */
export function failedWriteText(lead: string, failure: unknown): string {
  const { status } = readFailure(failure);
  const reason = typeof status === 'string' || typeof status === 'number' ? status : '';
  return `${lead}${reason}. Please try later`;
}
