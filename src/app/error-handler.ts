import { type ErrorHandler, Injectable } from '@angular/core';

import { TransportFailure } from './providers/http.provider';

/** What nobody caught goes to the console; the user goes on. */
@Injectable()
export class DVErrorHandler implements ErrorHandler {
  handleError(error: unknown): void {
    console.error('global error');
    // A transport failure holds addresses and bodies.
    const failure =
      error instanceof Error && error.cause instanceof TransportFailure ? error.cause : error;
    if (failure instanceof TransportFailure) console.error(failure.kind, failure.status ?? '');
    else console.error(error);
  }
}
