import { TransportFailure } from './http.provider';

/** Names the request and how it failed; the failure itself may hold secrets and stays unsaid. */
export function logFailure(request: string, failure: unknown): void {
  console.error(request, failure instanceof TransportFailure ? failure.message : 'failed');
}
