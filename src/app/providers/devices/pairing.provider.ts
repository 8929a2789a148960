import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';

import {
  ConnectionUrl,
  HttpMethod,
  HttpProvider,
  type RawAnswer,
  Stream,
} from '../transport/http.provider';
import { path } from '../transport/request-path';

/** Sets the mode of the home's device controller. Only the home network leads to it. */
@Injectable()
export class PairingProvider {
  private readonly http = inject(HttpProvider);

  pairing(modeUri: string): Observable<RawAnswer> {
    return this.http.execute({
      relativeUrl: path`odm/smartcontroller/${modeUri}`,
      method: HttpMethod.POST,
      stream: Stream.RG,
      connectionUrl: ConnectionUrl.IOT,
    });
  }
}
