import { Refusal } from './answer';
import { TransportFailure } from './http.provider';

/**
 * Names the request and how it failed; an answer may hold secrets and stays unsaid. What no answer
 * can have caused is a fault of the app, and said whole. It returns what leaves a banner out.
 */
export function logFailure(request: string, failure: unknown): undefined {
  const isAnswered = failure instanceof TransportFailure || failure instanceof Refusal;
  console.error(request, isAnswered ? failure.message : 'failed');
  if (!isAnswered) console.error(failure);
}
