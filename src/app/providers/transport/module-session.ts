import { HttpErrorResponse, type HttpInterceptorFn } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import {
  type Observable,
  Subject,
  catchError,
  defer,
  filter,
  merge,
  of,
  retry,
  share,
  skipWhile,
  switchMap,
  take,
  takeUntil,
  tap,
  throwError,
  throwIfEmpty,
  timer,
} from 'rxjs';

import { LoginDataProvider } from '../login-data.provider';
import {
  ConnectionUrl,
  HttpMethod,
  HttpProvider,
  type RawAnswer,
  Stream,
  TransportFailure,
  timeLimit,
} from './http.provider';
import { UnderWay } from './under-way';

/** What the gateway and the IoT module have for an answer. */
export const SIGN_IN_LIMIT = 30_000;
export const SIGN_OUT_LIMIT = 5_000;

/** The session at the IoT module, which its requests and the live socket need. */
@Injectable({ providedIn: 'root' })
export class ModuleSession {
  private readonly http = inject(HttpProvider);
  private readonly loginData = inject(LoginDataProvider);

  private readonly underWay = new UnderWay();
  /** Goes out with each sign-in. */
  private readonly begun = new Subject<void>();
  /** Tells the sessions apart. */
  private count = 0;
  private readonly renewals = new Subject<void>();
  /** A request has found the session lapsed, and there is a new one. */
  readonly renewed = this.renewals.asObservable();
  /** One for all requests that are waiting for it. */
  private readonly renewal = defer(() => this.signIn()).pipe(
    tap(() => this.renewals.next()),
    share(),
  );

  /**
   * Waits a moment for an earlier sign-in or sign-out: its late answer would put another cookie in
   * the place of the new session's.
   */
  signIn(): Observable<RawAnswer> {
    return merge(this.underWay.ended(), timer(SIGN_OUT_LIMIT)).pipe(
      take(1),
      switchMap(() => this.underWay.during(this.requestSession())),
      tap(() => (this.count += 1)),
    );
  }

  signOut(): Observable<unknown> {
    return defer(() => {
      const request = this.http.execute({
        method: HttpMethod.GET,
        stream: Stream.IOT,
        connectionUrl: ConnectionUrl.IOT,
        relativeUrl: 'system/console/logout',
      });
      return this.underWay.during(request.pipe(timeLimit(SIGN_OUT_LIMIT)));
    });
  }

  /** Sends a request once more, in a new session, when the module no longer knows the old one. */
  keep<Answer>(request: Observable<Answer>): Observable<Answer> {
    return defer(() => {
      const { count } = this;
      const isStillTheirs = this.ownership();
      const renew = (failure: unknown) => {
        const giveUp = throwError(() => failure);
        const hasLapsed = failure instanceof HttpErrorResponse && failure.status === 401;
        if (!hasLapsed || !isStillTheirs()) return giveUp;
        const session: Observable<unknown> = count === this.count ? this.renewal : of(undefined);
        return session.pipe(
          switchMap((answer) => (isStillTheirs() ? of(answer) : giveUp)),
          catchError(() => giveUp),
        );
      };
      return request.pipe(retry({ count: 1, delay: renew }));
    });
  }

  /** Tells whether the user of this moment is still the one who is signed in. */
  private ownership(): () => boolean {
    const { usernameIOT } = this.loginData;
    return () => this.loginData.isSignedInAtHome && this.loginData.usernameIOT === usernameIOT;
  }

  /** What comes for somebody who has left counts for nothing. */
  private requestSession(): Observable<RawAnswer> {
    const isStillTheirs = this.ownership();
    this.begun.next();
    const name = encodeURIComponent(this.loginData.usernameIOT);
    const password = encodeURIComponent(this.loginData.passwordIOT);
    return this.http
      .execute({
        relativeUrl: 'system/http/login',
        method: HttpMethod.POST,
        stream: Stream.RG,
        body: `u=${name}&p=${password}&referer=/`,
      })
      .pipe(
        timeLimit(SIGN_IN_LIMIT),
        takeUntil(this.begun.pipe(skipWhile(isStillTheirs))),
        filter(isStillTheirs),
        throwIfEmpty(() => new TransportFailure('timeout')),
      );
  }
}

/** Every request to the module but those that begin and end the session itself. */
export const inModuleSession: HttpInterceptorFn = (request, next) => {
  const module = inject(LoginDataProvider).getIotLocalUrl();
  const needsSession =
    request.url.startsWith(module) && !request.url.startsWith(`${module}system/`);
  return needsSession ? inject(ModuleSession).keep(next(request)) : next(request);
};
