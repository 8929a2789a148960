import { type ErrorHandler, Injectable } from '@angular/core';

import { TransportFailure } from './providers/transport/http.provider';

/** What nobody caught goes to the console; the user goes on. */
@Injectable()
export class DVErrorHandler implements ErrorHandler {
  handleError(error: unknown): void {
    console.error('global error');
    // The zone wraps what a promise was rejected with.
    const reason = error instanceof Error && 'rejection' in error ? error.rejection : error;
    // A transport failure holds addresses and bodies.
    if (reason instanceof TransportFailure) console.error(reason.kind, reason.status ?? '');
    else console.error(reason);
  }
}
