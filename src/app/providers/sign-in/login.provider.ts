import { Injectable, inject } from '@angular/core';
import { type Observable, defer, firstValueFrom, from, map } from 'rxjs';

import { asRecord, isRecord, parseJson } from '../transport/answer';
import { Constants } from '../constants';
import { DataBaseProvider, type LoginRow } from './data-base.provider';
import {
  ConnectionUrl,
  HttpMethod,
  HttpProvider,
  type RawAnswer,
  Stream,
  TransportFailure,
  timeLimit,
} from '../transport/http.provider';
import { iotSignInRequest } from '../live-events/iot-sign-in';
import { LoginDataProvider, type UserType } from '../login-data.provider';
import { NetworkProvider } from '../transport/network.provider';
import { NotificationProvider } from '../live-events/notification.provider';
import { PushNotificationProvider } from '../live-events/push-notification.provider';
import { path } from '../transport/request-path';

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

interface GatewayAnswer {
  prio?: unknown;
  IoTAppServerURL?: unknown;
  IoTmodLogin?: unknown;
  IoTmodPswd?: unknown;
}

interface Account {
  username: string;
  password: string;
  ontIP: string;
}

const SIGN_IN_LIMIT = 30_000;
const SIGN_OUT_LIMIT = 5_000;

const USER_TYPES = new Map<unknown, UserType>([
  [0, Constants.RG_USER],
  [1, Constants.RG_ADMIN],
  [10, Constants.IOT_ADMIN],
  [11, Constants.IOT_USER],
]);

/** Ends an attempt early with its result. */
class Delivery {
  constructor(readonly result: SignInResult) {}
}

function deliver(errorMessage?: string): never {
  throw new Delivery(errorMessage ? { errorMessage } : {});
}

@Injectable()
export class LoginProvider {
  /** True while no read of this instance has found a stored row. */
  firstTimeUser = false;
  _loginResult: SignInResult = {};

  private readonly http = inject(HttpProvider);
  private readonly loginData = inject(LoginDataProvider);
  private readonly database = inject(DataBaseProvider);
  private readonly network = inject(NetworkProvider);
  private readonly notifications = inject(NotificationProvider);
  private readonly push = inject(PushNotificationProvider);

  private _userInfo: LoginRow | undefined;
  private running: { signOuts: number; result: Promise<SignInResult> } | undefined;

  /**
   * One sign-in, with the form's values or, without them, from the stored row. Delivers exactly one
   * result and never fails. Silent attempts that overlap share one.
   */
  trySilentLogin(loginParams?: LoginParams): Observable<SignInResult> {
    return defer(() => {
      const result = loginParams ? this.attempt({ ...loginParams }) : this.joinSilent();
      return from(result).pipe(map((shared) => (this._loginResult = { ...shared })));
    });
  }

  loginApiRG(username: string, password: string): Observable<RawAnswer> {
    return this.http
      .execute({
        method: HttpMethod.POST,
        stream: Stream.RG,
        connectionUrl: ConnectionUrl.RG,
        relativeUrl: 'login_app.cgi',
        body: `name=${encodeURIComponent(username)}&pswd=${encodeURIComponent(password)}`,
      })
      .pipe(timeLimit(SIGN_IN_LIMIT));
  }

  loginToIOT(): Observable<RawAnswer> {
    return this.http.execute(iotSignInRequest(this.loginData));
  }

  loginApiHIS(): Observable<unknown> {
    return this.getFromIOT('odm/users/self');
  }

  logoutRG(): Observable<RawAnswer> {
    return this.http
      .execute({
        method: HttpMethod.GETWITHOUTMAP,
        stream: Stream.RG,
        connectionUrl: ConnectionUrl.RG,
        relativeUrl: 'login_app.cgi?out',
      })
      .pipe(timeLimit(SIGN_OUT_LIMIT));
  }

  logoutIOT(): Observable<unknown> {
    return this.getFromIOT('system/console/logout').pipe(timeLimit(SIGN_OUT_LIMIT));
  }

  changePasswordForCamera(
    credentials: { username: string; password: string },
    endpointclientname: string,
  ): Observable<RawAnswer> {
    return this.http.execute({
      method: HttpMethod.PUT,
      stream: Stream.IOT,
      relativeUrl: path`odm/smartdevices/${endpointclientname}/Camera/0`,
      body: JSON.stringify(credentials),
    });
  }

  getONTInfo(): Observable<unknown> {
    return this.getFromIOT('odm/gw/status');
  }

  private getFromIOT(relativeUrl: string): Observable<unknown> {
    return this.http.execute({
      method: HttpMethod.GET,
      stream: Stream.IOT,
      connectionUrl: ConnectionUrl.IOT,
      relativeUrl,
    });
  }

  private joinSilent(): Promise<SignInResult> {
    const { signOuts, signingOut } = this.loginData;
    if (signingOut) return Promise.resolve({});
    if (this.running?.signOuts === signOuts) return this.running.result;
    const running = { signOuts, result: this.attempt(undefined) };
    this.running = running;
    void running.result.then(() => {
      if (this.running === running) this.running = undefined;
    });
    return running.result;
  }

  private async attempt(params: LoginParams | undefined): Promise<SignInResult> {
    try {
      await this.signIn(params);
      return {};
    } catch (reason) {
      if (reason instanceof Delivery) return reason.result;
      console.error('sign-in ended early', reason instanceof Error ? reason.name : '');
      return { errorMessage: Constants.GENERIC_MESSAGE };
    }
  }

  /** Returns when signed in; every other end is a Delivery. */
  private async signIn(params: LoginParams | undefined): Promise<void> {
    const { signOuts } = this.loginData;
    /** After every wait: a sign-out that has begun meanwhile wins over a silent sign-in. */
    const goOn = () => {
      if (!params && this.loginData.signOuts !== signOuts) deliver();
    };

    const networkType = this.network.getNetworkType();
    if (!networkType) {
      // The message comes at once; the sign-in state is still filled from the row.
      void this.getAndSetUserInfo(params, goOn).catch(() => undefined);
      deliver(Constants.NO_CONNECTION_ERROR);
    }
    await this.getAndSetUserInfo(params, goOn);
    if (!params && (this.loginData.loggedout || this.firstTimeUser)) deliver();

    const { username, password, ontIP } = this.loginData;
    const account: Account = { username, password, ontIP };
    switch (networkType) {
      case Constants.WIFI_CONNECTION:
        if (!params && !username) deliver(Constants.GENERIC_MESSAGE);
        return this.loginToRG(params, account, goOn);
      case Constants.MOBILE_CONNECTION:
        if (this.firstTimeUser) deliver(Constants.FIRST_TIME_MESSAGE);
        return this.loginAsRemoteMode(account, goOn);
      default:
        deliver(Constants.UNKNOWN_CONNECTION);
    }
  }

  private async getAndSetUserInfo(
    params: LoginParams | undefined,
    goOn: () => void,
  ): Promise<void> {
    const { rows } = await firstValueFrom(this.database.getAll());
    goOn();
    this._userInfo = rows?.[0] ?? this._userInfo;
    this.firstTimeUser = !this._userInfo;

    const row = this._userInfo;
    const state = this.loginData;
    state.username = params?.username ?? row?.username ?? state.username;
    state.password = params?.password ?? row?.password ?? state.password;
    state.ontIP = params?.ontIp ?? row?.ont_ip ?? state.ontIP;
    if (!row) return;
    state.usernameIOT = row.iotUsername;
    state.passwordIOT = row.iotPassword;
    state.remoteUrl = row.remoteUrl;
    state.userType = row.userType ? (Number(row.userType) as UserType) : undefined;
    state.loggedout = row.loggedout === Constants.TRUE;
  }

  private async loginToRG(
    params: LoginParams | undefined,
    account: Account,
    goOn: () => void,
  ): Promise<void> {
    let answer: RawAnswer;
    try {
      answer = await firstValueFrom(this.loginApiRG(account.username, account.password));
    } catch (error) {
      goOn();
      if (!(error instanceof TransportFailure)) throw error;
      const unreachable = error.kind === 'timeout' || error.status === 0 || error.status === 409;
      if (unreachable) return this.loginAsRemoteMode(account, goOn);
      throw new Delivery({ error, errorMessage: error.statusText });
    }
    goOn();
    return this.loginAsLocalMode(params, account, readGatewayAnswer(answer), goOn);
  }

  private async loginAsLocalMode(
    params: LoginParams | undefined,
    account: Account,
    answer: GatewayAnswer,
    goOn: () => void,
  ): Promise<void> {
    const state = this.loginData;
    const userType = USER_TYPES.get(answer.prio);
    const isIotUser = userType === Constants.IOT_ADMIN || userType === Constants.IOT_USER;
    const firstTime = this.firstTimeUser;

    const stored = this._userInfo;
    const keepsRemoteUrl = !firstTime && userType === Constants.IOT_USER;
    const record = {
      ...account,
      remoteUrl: text(keepsRemoteUrl ? undefined : answer.IoTAppServerURL, stored?.remoteUrl),
      iotUsername: text(answer.IoTmodLogin, stored?.iotUsername),
      iotPassword: text(answer.IoTmodPswd, stored?.iotPassword),
      userType,
      loggedout: false,
    };
    await firstValueFrom(
      firstTime
        ? this.database.insertLoginData(record)
        : isIotUser
          ? this.database.updateLoginData(record)
          : this.database.updateLoginDataWithoutRemoteUrl(record),
    );
    goOn();
    await this.getAndSetUserInfo(params, goOn);

    // Whatever became of the write, the rights are those that the gateway has just given.
    state.userType = userType;
    state.loggedout = false;
    state.remoteMode = false;
    if (isIotUser) {
      if (this.firstTimeUser) deliver(Constants.GENERIC_MESSAGE);
      state.usernameIOT = record.iotUsername;
      state.passwordIOT = record.iotPassword;
      state.remoteUrl = record.remoteUrl;
    }
    if (!firstTime && userType !== Constants.IOT_ADMIN) this.push.unSubscribePushNotification();
    if (!isIotUser) return;

    const signedIn = this.loginInToIOTAndSubcribeToWebsocket(goOn);
    if (userType === Constants.IOT_ADMIN) this.push.registerForPushNotifService();
    await signedIn;
  }

  private async loginInToIOTAndSubcribeToWebsocket(goOn: () => void): Promise<void> {
    // The module's answer matters to nobody: the socket shows whether it lets the app in.
    await firstValueFrom(this.loginToIOT().pipe(timeLimit(SIGN_IN_LIMIT))).catch(() => undefined);
    goOn();
    this.notifications.initializeWebSocket(this.loginData.getWebSocketUrl());
  }

  private async loginAsRemoteMode(account: Account, goOn: () => void): Promise<void> {
    const state = this.loginData;
    const { userType } = state;
    const allowed =
      userType === Constants.IOT_ADMIN || (userType === undefined && Boolean(state.remoteUrl));
    if (!allowed) {
      deliver(this.firstTimeUser ? Constants.FIRST_TIME_MESSAGE : Constants.GENERIC_MESSAGE);
    }
    state.remoteMode = true;
    if (!this._userInfo) deliver(Constants.FIRST_TIME_MESSAGE);

    let self: unknown;
    try {
      self = await firstValueFrom(this.loginApiHIS());
    } catch (error) {
      goOn();
      if (!(error instanceof TransportFailure)) throw error;
      throw new Delivery({ error, errorMessage: Constants.GENERIC_MESSAGE });
    }
    goOn();
    if (self === null) deliver(Constants.UNAUTHORIZED_MESSAGE);

    state.loggedout = false;
    this.push.registerForPushNotifService();
    const { username, password } = account;
    await firstValueFrom(
      this.database.updateLoginDataRemoteMode({
        username,
        password,
        userType: Constants.IOT_ADMIN,
        loggedout: false,
      }),
    );
  }
}

function readGatewayAnswer(answer: RawAnswer): GatewayAnswer {
  const response = asRecord(parseJson(answer.body))['ont_response'];
  if (!isRecord(response)) deliver(Constants.GENERIC_MESSAGE);
  if (response['result'] !== 0) deliver(Constants.UNAUTHORIZED_MESSAGE);
  return response;
}

function text(value: unknown, otherwise = ''): string {
  return typeof value === 'string' ? value : otherwise;
}
