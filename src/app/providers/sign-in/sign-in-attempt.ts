import { Injectable, inject } from '@angular/core';
import {
  NEVER,
  type Observable,
  ReplaySubject,
  concat,
  firstValueFrom,
  merge,
  takeUntil,
} from 'rxjs';

import { PHONE } from '../../phone/phone';
import type { TransportFailure } from '../transport/http.provider';
import type { LoginRow } from './data-base.provider';

/** What the login form gives. */
export interface LoginParams {
  username: string;
  password: string;
  ontIp: string;
}

/** Without a member: signed in, or nothing to do. */
export interface SignInResult {
  error?: TransportFailure;
  errorMessage?: string;
}

/** One sign-in: what it knows, and the one result that all its callers get. */
export class SignInAttempt {
  readonly result: Promise<SignInResult>;
  /** The first result counts. */
  deliver!: (result: SignInResult | Promise<SignInResult>) => void;

  /** What the app knows of the last sign-in. */
  _userInfo: LoginRow | undefined;
  /** Nobody has signed in on this phone yet. */
  firstTimeUser = false;
  account = { username: '', password: '', ontIP: '' };

  private readonly overtaken = new ReplaySubject<void>(1);

  /** Without the form's values it is a silent attempt. */
  constructor(readonly _loginParams?: LoginParams) {
    this.result = new Promise((resolve) => (this.deliver = resolve));
  }

  /** Something newer has begun, and its result is this one's too. */
  giveWay(result: SignInResult | Promise<SignInResult>): void {
    this.deliver(result);
    this.overtaken.next();
  }

  /**
   * Every wait of an attempt goes through here. Once it has given way the wait never ends: the
   * request is dropped and nothing that would follow it happens.
   */
  waitFor<T>(answer: Observable<T>): Promise<T> {
    return firstValueFrom(concat(answer.pipe(takeUntil(this.overtaken)), NEVER));
  }
}

/** Lets one sign-in or sign-out at a time change the sign-in state: the one that began last. */
@Injectable()
export class SignInTurn {
  signingOut = false;
  /** The sign-in under way, unless the network has changed since it began. */
  joinable: SignInAttempt | undefined;
  private attempt: SignInAttempt | undefined;

  constructor() {
    const { connect, disconnect } = inject(PHONE).network;
    merge(connect, disconnect).subscribe(() => (this.joinable = undefined));
  }

  beginSignIn(attempt: SignInAttempt): void {
    this.attempt?.giveWay(attempt.result);
    this.attempt = this.joinable = attempt;
    void attempt.result.then(() => {
      if (this.attempt === attempt) this.attempt = this.joinable = undefined;
    });
  }

  beginSignOut(): void {
    this.signingOut = true;
    this.attempt?.giveWay({});
  }
}
