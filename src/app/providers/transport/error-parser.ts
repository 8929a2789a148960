import { Injectable } from '@angular/core';

import { Constants } from '../constants';
import { TransportFailure } from './http.provider';

const MESSAGES: Readonly<Record<number, string>> = {
  401: Constants.UNAUTHORIZED_MESSAGE,
  403: Constants.TOO_MANY_CONNECTIONS_MESSAGE,
  503: Constants.TIMEOUT_MESSAGE,
};

/** Turns a failed request into the one line that a screen shows. */
@Injectable({ providedIn: 'root' })
export class ErrorParser {
  parse(error: unknown): string {
    const status = error instanceof TransportFailure ? error.status : undefined;
    return MESSAGES[status ?? 0] ?? Constants.GENERIC_MESSAGE;
  }
}
