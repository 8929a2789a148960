import { Injectable, inject } from '@angular/core';
import { type Observable, defer } from 'rxjs';

import { Constants } from '../constants';
import { NotificationProvider } from '../live-events/notification.provider';
import { PushNotificationProvider } from '../live-events/push-notification.provider';
import { LoginDataProvider, type UserType } from '../login-data.provider';
import { asRecord, isRecord, parseJson } from '../transport/answer';
import {
  ConnectionUrl,
  HttpMethod,
  HttpProvider,
  type RawAnswer,
  Stream,
  TransportFailure,
  timeLimit,
} from '../transport/http.provider';
import { ModuleSession, SIGN_IN_LIMIT, SIGN_OUT_LIMIT } from '../transport/module-session';
import { NetworkProvider } from '../transport/network.provider';
import { path } from '../transport/request-path';
import { DataBaseProvider, type LoginRow } from './data-base.provider';
import { type LoginParams, SignInAttempt, type SignInResult, SignInTurn } from './sign-in-attempt';

export type { LoginParams, SignInResult };

const USER_TYPES = new Map<unknown, UserType>([
  [0, Constants.RG_USER],
  [1, Constants.RG_ADMIN],
  [10, Constants.IOT_ADMIN],
  [11, Constants.IOT_USER],
]);

/**
 * Signs in: at the gateway and then at the IoT module or, where the gateway cannot be reached,
 * through the remote server. The single requests stand below.
 */
@Injectable({ providedIn: 'root' })
export class LoginProvider {
  /** After a result: nobody has signed in on this phone yet. */
  firstTimeUser = false;
  _loginResult: SignInResult = {};

  private readonly http = inject(HttpProvider);
  private readonly loginData = inject(LoginDataProvider);
  private readonly database = inject(DataBaseProvider);
  private readonly session = inject(ModuleSession);
  private readonly network = inject(NetworkProvider);
  private readonly notifications = inject(NotificationProvider);
  private readonly push = inject(PushNotificationProvider);
  private readonly turn = inject(SignInTurn);

  /**
   * One sign-in, with the form's values or, without them, from the stored sign-in. Delivers exactly
   * one result and never fails. A silent attempt joins one that is under way.
   */
  trySilentLogin(loginParams?: LoginParams): Observable<SignInResult> {
    return defer(async () => {
      if (!loginParams && this.turn.signingOut) return {};
      const underWay = loginParams ? undefined : this.turn.joinable;
      const attempt = underWay ?? this.begin(loginParams);
      const result = await attempt.result;
      this.firstTimeUser = attempt.firstTimeUser;
      return (this._loginResult = { ...result });
    });
  }

  private begin(loginParams: LoginParams | undefined): SignInAttempt {
    const attempt = new SignInAttempt(loginParams && { ...loginParams });
    this.turn.beginSignIn(attempt);
    this.signIn(attempt).then(attempt.deliver, (reason: unknown) => {
      console.error('sign-in ended early', reason instanceof Error ? reason.name : '');
      attempt.deliver(failed(Constants.GENERIC_MESSAGE));
    });
    return attempt;
  }

  private async signIn(attempt: SignInAttempt): Promise<SignInResult> {
    const networkType = this.network.getNetworkType();
    // This message comes at once; the sign-in state takes the stored account all the same.
    if (!networkType) attempt.deliver(failed(Constants.NO_CONNECTION_ERROR));

    const hasAccount = await this.getAndSetUserInfo(attempt);
    if (!hasAccount || !networkType) return {};
    switch (networkType) {
      case Constants.WIFI_CONNECTION:
        if (!attempt.account.username) return failed(Constants.GENERIC_MESSAGE);
        return this.loginToRG(attempt);
      case Constants.MOBILE_CONNECTION:
        return this.loginAsRemoteMode(attempt);
      default:
        return failed(Constants.UNKNOWN_CONNECTION);
    }
  }

  /** Finds the account to sign in with; a silent attempt may have none. */
  private async getAndSetUserInfo(attempt: SignInAttempt): Promise<boolean> {
    const { rows } = await attempt.waitFor(this.database.getAll());
    const { _loginParams: form } = attempt;
    const stored = rows?.[0];
    if (!form && stored?.loggedout === Constants.TRUE) this.loginData.loggedout = true;
    if (!form && this.loginData.loggedout) return false;

    const row = (attempt._userInfo = form ? stored : this.ownRow(stored));
    attempt.firstTimeUser = !row;
    if (form) {
      attempt.account = { username: form.username, password: form.password, ontIP: form.ontIp };
    } else if (row) {
      attempt.account = { username: row.username, password: row.password, ontIP: row.ont_ip };
    } else {
      return false;
    }
    // Requests take their addresses and the account from the shared state.
    this.setLoginData(attempt.account);
    return true;
  }

  /**
   * While somebody is signed in, the stored sign-in can be unreadable for a moment, or another's
   * because it could not be written. Then the one in memory counts.
   */
  private ownRow(stored: LoginRow | undefined): LoginRow | undefined {
    const state = this.loginData;
    if (state.loggedout !== false || stored?.username === state.username) return stored;
    return {
      ont_ip: state.ontIP,
      username: state.username,
      password: state.password,
      remoteUrl: state.remoteUrl ?? '',
      iotUsername: state.usernameIOT,
      iotPassword: state.passwordIOT,
      userType: String(state.userType ?? ''),
      loggedout: '',
    };
  }

  private async loginToRG(attempt: SignInAttempt): Promise<SignInResult> {
    const { username, password } = attempt.account;
    let answer: RawAnswer;
    try {
      answer = await attempt.waitFor(this.loginApiRG(username, password));
    } catch (error) {
      if (!(error instanceof TransportFailure)) throw error;
      const unreachable = error.kind === 'timeout' || error.status === 0 || error.status === 409;
      return unreachable
        ? this.loginAsRemoteMode(attempt)
        : { error, errorMessage: error.statusText };
    }
    const response = asRecord(parseJson(answer.body))['ont_response'];
    if (!isRecord(response)) return failed(Constants.GENERIC_MESSAGE);
    if (response['result'] !== 0) return failed(Constants.UNAUTHORIZED_MESSAGE);
    return this.loginAsLocalMode(attempt, response);
  }

  /** The gateway has accepted the account and says what it may do. */
  private async loginAsLocalMode(
    attempt: SignInAttempt,
    answer: Record<string, unknown>,
  ): Promise<SignInResult> {
    const { account, _userInfo: stored, firstTimeUser } = attempt;
    const userType = USER_TYPES.get(answer['prio']);
    const isIotAdmin = userType === Constants.IOT_ADMIN;
    const isIotUser = isIotAdmin || userType === Constants.IOT_USER;

    // What the answer lacks, or gives to others only, stays as it was.
    const newer = (given: boolean, name: string, before = '') => {
      const value = answer[name];
      return (firstTimeUser || given) && typeof value === 'string' ? value : before;
    };
    const remoteUrl = newer(isIotAdmin, 'IoTAppServerURL', stored?.remoteUrl);
    const iotUsername = newer(isIotUser, 'IoTmodLogin', stored?.iotUsername);
    const iotPassword = newer(isIotUser, 'IoTmodPswd', stored?.iotPassword);

    const record = { ...account, remoteUrl, iotUsername, iotPassword, userType, loggedout: false };
    const { failure } = await attempt.waitFor(
      firstTimeUser
        ? this.database.insertLoginData(record)
        : isIotUser
          ? this.database.updateLoginData(record)
          : this.database.updateLoginDataWithoutRemoteUrl(record),
    );
    attempt.firstTimeUser = firstTimeUser && failure !== undefined;
    if (attempt.firstTimeUser && isIotUser) return failed(Constants.GENERIC_MESSAGE);

    this.setLoginData({
      remoteUrl,
      usernameIOT: iotUsername,
      passwordIOT: iotPassword,
      userType,
      loggedout: false,
      remoteMode: false,
    });
    if (!firstTimeUser && !isIotAdmin) this.push.unSubscribePushNotification(stored);
    if (!isIotUser) {
      this.notifications.closeWebSocket();
      return {};
    }

    const signedIn = this.loginInToIOTAndSubcribeToWebsocket(attempt);
    if (isIotAdmin) this.push.registerForPushNotifService();
    await signedIn;
    return {};
  }

  private async loginInToIOTAndSubcribeToWebsocket(attempt: SignInAttempt): Promise<void> {
    // The module's answer matters to nobody: the socket shows whether it lets the app in.
    await attempt.waitFor(this.loginToIOT()).catch(() => undefined);
    this.notifications.initializeWebSocket(this.loginData.getWebSocketUrl());
  }

  /** Away from home the smart home's administrator comes in through the remote server. */
  private async loginAsRemoteMode(attempt: SignInAttempt): Promise<SignInResult> {
    const { account, _userInfo: stored } = attempt;
    if (!stored) return failed(Constants.FIRST_TIME_MESSAGE);
    const userType = stored.userType ? (Number(stored.userType) as UserType) : undefined;
    const isAllowed = userType ? userType === Constants.IOT_ADMIN : Boolean(stored.remoteUrl);
    if (!isAllowed) return failed(Constants.GENERIC_MESSAGE);

    // It stays so after a failure: there is no home to talk to either way.
    this.setLoginData({ remoteUrl: stored.remoteUrl, remoteMode: true });
    let self: unknown;
    try {
      self = await attempt.waitFor(this.loginApiHIS());
    } catch (error) {
      if (!(error instanceof TransportFailure)) throw error;
      return { error, errorMessage: Constants.GENERIC_MESSAGE };
    }
    if (self === null) return failed(Constants.UNAUTHORIZED_MESSAGE);

    this.setLoginData({
      usernameIOT: stored.iotUsername,
      passwordIOT: stored.iotPassword,
      userType,
      loggedout: false,
    });
    // From here on push messages tell the same events.
    this.notifications.closeWebSocket();
    this.push.registerForPushNotifService();
    await attempt.waitFor(
      this.database.updateLoginDataRemoteMode({
        username: account.username,
        password: account.password,
        userType: Constants.IOT_ADMIN,
        loggedout: false,
      }),
    );
    return {};
  }

  private setLoginData(values: Partial<LoginDataProvider>): void {
    Object.assign(this.loginData, values);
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
    return this.session.signIn();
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
    return this.session.signOut();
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
}

function failed(errorMessage: string): SignInResult {
  return { errorMessage };
}
