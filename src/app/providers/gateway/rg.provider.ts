import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, throwError } from 'rxjs';

import { SETTINGS } from '../../settings';
import { ApiCandy } from '../api-candy';
import {
  ConnectionUrl,
  HttpMethod,
  HttpProvider,
  type RawAnswer,
  Stream,
  TransportFailure,
} from '../transport/http.provider';
import { LoginProvider } from '../sign-in/login.provider';

/** Form fields in the order in which they were first set, which is the order they are sent in. */
export type FormRecord = Record<string, string | number | null | undefined>;

const GATEWAY = { connectionUrl: ConnectionUrl.RG, stream: Stream.RG } as const;

/**
 * The one road to the gateway's settings. Every request is sent when subscribed to, delivers once
 * and completes. The transport judges only the HTTP status: whether a change was carried out says
 * the answer's `result`, which `failWhenRefused` reads.
 */
@Injectable({ providedIn: 'root' })
export class RGProvider {
  private readonly http = inject(HttpProvider);
  private readonly login = inject(LoginProvider);
  private readonly apiCandy = inject(ApiCandy);
  private readonly settings = inject(SETTINGS);

  get(url: string | undefined): Observable<unknown> {
    return this.guard(this.http.execute({ ...GATEWAY, method: HttpMethod.GET, relativeUrl: url }));
  }

  /** For the answers that are not valid JSON as they come. */
  getWithoutMap(url: string | undefined): Observable<RawAnswer> {
    return this.guard(
      this.http.execute({ ...GATEWAY, method: HttpMethod.GETWITHOUTMAP, relativeUrl: url }),
    );
  }

  operate(url: string | undefined, body: FormRecord = {}): Observable<RawAnswer> {
    return this.guard(
      this.http.execute({
        ...GATEWAY,
        method: HttpMethod.POST,
        relativeUrl: url,
        body: this.transformRequest(body),
      }),
    );
  }

  transformRequest(fields: FormRecord): string {
    return Object.entries(fields)
      .map(([name, value]) => `${encode(name)}=${encode(String(value ?? ''))}`)
      .join('&');
  }

  /**
   * A 403 says that the gateway's sign-in has lapsed. It is renewed for the next request; this one
   * fails at once and is not repeated.
   */
  private guard<Answer>(request: Observable<Answer>): Observable<Answer> {
    return request.pipe(
      catchError((failure: unknown) => {
        if (failure instanceof TransportFailure && failure.status === 403) this.signInAgain();
        return throwError(() => failure);
      }),
    );
  }

  private signInAgain(): void {
    if (this.apiCandy.mode !== 'dev') {
      this.login.trySilentLogin().subscribe(ignored);
      return;
    }
    const { username, password } = this.settings.developer ?? {};
    if (username && password) this.login.loginApiRG(username, password).subscribe(ignored);
  }
}

/** Half a character, as a length limit can leave it, has no encoding and would throw. */
function encode(text: string): string {
  return encodeURIComponent(text.replace(/\p{Surrogate}/gu, '\ufffd'));
}

const ignored = { error: () => undefined };
