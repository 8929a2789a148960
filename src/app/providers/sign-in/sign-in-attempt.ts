import { Injectable, inject } from '@angular/core';
import {
  BehaviorSubject,
  NEVER,
  type Observable,
  ReplaySubject,
  concat,
  delay,
  filter,
  firstValueFrom,
  merge,
  takeUntil,
} from 'rxjs';

import { PHONE } from '../../phone/phone';
import { LoginDataProvider } from '../login-data.provider';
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

/** A network that has just come needs a moment before it carries anything. */
const SETTLING_TIME = 3000;

/** Lets one sign-in or sign-out at a time change the sign-in state: the one that began last. */
@Injectable({ providedIn: 'root' })
export class SignInTurn {
  signingOut = false;
  /** The sign-in under way, unless the network has changed since it began. */
  joinable: SignInAttempt | undefined;
  private attempt: SignInAttempt | undefined;
  /** A sign-in has gone well since the network last changed. */
  readonly settled = new BehaviorSubject(false);
  private readonly network = inject(PHONE).network;
  private readonly loginData = inject(LoginDataProvider);

  /** The network is back, and nobody has signed in by it yet. */
  readonly due = this.network.connect.pipe(
    delay(SETTLING_TIME),
    filter(() => !this.settled.value),
  );

  constructor() {
    merge(this.network.connect, this.network.disconnect).subscribe(() => {
      this.joinable = undefined;
      this.settled.next(false);
    });
  }

  beginSignIn(attempt: SignInAttempt): void {
    this.attempt?.giveWay(attempt.result);
    this.attempt = this.joinable = attempt;
    void attempt.result.then(({ error, errorMessage }) => {
      // By the home's own Wi-Fi too, one lost request leads through the remote server.
      const mayBeHome = this.loginData.remoteMode && this.network.kind === 'wifi';
      const isGood = !error && !errorMessage && !mayBeHome;
      if (this.joinable === attempt) this.settled.next(isGood);
      if (this.attempt === attempt) this.attempt = this.joinable = undefined;
    });
  }

  beginSignOut(): void {
    this.signingOut = true;
    this.attempt?.giveWay({});
  }
}
