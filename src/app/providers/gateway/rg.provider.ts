import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, map, switchMap, throwError } from 'rxjs';

import { SETTINGS } from '../../settings';
import { ApiCandy, type ApiKey } from '../api-candy';
import { ChangeQueue } from '../change-queue.provider';
import { type SuccessRule, failWhenRefused } from '../transport/answer';
import {
  ConnectionUrl,
  HttpMethod,
  HttpProvider,
  REQUEST_TIME_LIMIT,
  type RawAnswer,
  Stream,
  TransportFailure,
  timeLimit,
} from '../transport/http.provider';
import { fillPath } from '../transport/request-path';
import { LoginProvider } from '../sign-in/login.provider';
import type { ObjectId } from './gateway-records';

/** Form fields in the order in which they were first set, which is the order they are sent in. */
export type FormRecord = Record<string, string | number | boolean | null | undefined>;

const GATEWAY = { connectionUrl: ConnectionUrl.RG, stream: Stream.RG } as const;

/**
 * The one road to the gateway's settings. Every request is sent when subscribed to, delivers once
 * and completes. Pages `read` and `change` what stands under a key of `ApiCandy`.
 */
@Injectable({ providedIn: 'root' })
export class RGProvider {
  private readonly http = inject(HttpProvider);
  private readonly login = inject(LoginProvider);
  private readonly apiCandy = inject(ApiCandy);
  private readonly settings = inject(SETTINGS);
  private readonly queue = inject(ChangeQueue);

  /** The object fills the key's placeholder, where it has one. */
  read(key: ApiKey, object?: ObjectId): Observable<unknown> {
    const url = this.apiCandy.getApiUrl(key);
    return this.get(object === undefined ? url : fillPath(url, '<replacewithendpoint>', object));
  }

  /** The same for an answer that is not valid JSON as it comes. */
  readText(key: ApiKey): Observable<string> {
    return this.getWithoutMap(this.apiCandy.getApiUrl(key)).pipe(map(({ body }) => body));
  }

  /** Fails when the gateway does not carry the change out. */
  change(key: ApiKey, form: FormRecord, rule?: SuccessRule): Observable<RawAnswer> {
    return this.operate(this.apiCandy.getApiUrl(key), form).pipe(failWhenRefused(rule));
  }

  get(url: string | undefined): Observable<unknown> {
    return this.afterChanges(
      this.http.execute({ ...GATEWAY, method: HttpMethod.GET, relativeUrl: url }),
    );
  }

  getWithoutMap(url: string | undefined): Observable<RawAnswer> {
    return this.afterChanges(
      this.http.execute({ ...GATEWAY, method: HttpMethod.GETWITHOUTMAP, relativeUrl: url }),
    );
  }

  /** Judges only the HTTP status: whether the change was carried out says the answer's `result`. */
  operate(url: string | undefined, body: FormRecord = {}): Observable<RawAnswer> {
    const post = this.http.execute({
      ...GATEWAY,
      method: HttpMethod.POST,
      relativeUrl: url,
      body: this.transformRequest(body),
    });
    // Side by side, an earlier change could come last and win.
    return this.queue.send('gateway', this.guard(post));
  }

  transformRequest(fields: FormRecord): string {
    return Object.entries(fields)
      .map(([name, value]) => `${encode(name)}=${encode(String(value ?? ''))}`)
      .join('&');
  }

  private afterChanges<Answer>(read: Observable<Answer>): Observable<Answer> {
    return this.queue.ended('gateway').pipe(switchMap(() => this.guard(read)));
  }

  /**
   * A 403 says that the gateway's sign-in has lapsed. It is renewed for the next request; this one
   * fails at once and is not repeated.
   */
  private guard<Answer>(request: Observable<Answer>): Observable<Answer> {
    return request.pipe(
      timeLimit(REQUEST_TIME_LIMIT),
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
