import { Injectable, inject } from '@angular/core';
import {
  EMPTY,
  type Observable,
  Subject,
  type Subscription,
  catchError,
  concatMap,
  finalize,
} from 'rxjs';

import { PHONE } from '../../phone/phone';
import { Constants } from '../constants';
import { type Account, HttpMethod, HttpProvider } from '../transport/http.provider';
import { logFailure } from '../transport/log-failure';
import { LoginDataProvider } from '../login-data.provider';
import { NotificationProvider } from './notification.provider';
import { appendPath } from '../transport/request-path';

const REGISTRATION = 'odm/notifications/device/';

/** Registers the phone for push messages and takes them while the user is away from home. */
@Injectable({ providedIn: 'root' })
export class PushNotificationProvider {
  private readonly http = inject(HttpProvider);
  private readonly loginData = inject(LoginDataProvider);
  private readonly notifications = inject(NotificationProvider);
  private readonly phone = inject(PHONE);

  deviceUUID = '';
  deviceToken: string | undefined;
  appStatus: 'foreground' | 'background' = 'foreground';
  /** In a plain browser there is nothing to register. */
  htmlMode = false;

  private messages: Subscription | undefined;
  private withdrawals = 0;
  /** One after another: a registration that came in after its withdrawal would stand for good. */
  private readonly reports = new Subject<Observable<unknown>>();

  constructor() {
    const { platform, push } = this.phone;
    this.reports.pipe(concatMap((report) => report)).subscribe();
    platform.pause.subscribe(() => {
      this.appStatus = 'background';
      push.backgroundExecution?.enable();
      this.updateTokenToServer();
    });
    platform.resume.subscribe(() => {
      this.appStatus = 'foreground';
      this.updateTokenToServer();
    });
    void this.identifyPhone();
  }

  registerForPushNotifService(): void {
    if (!this.htmlMode) void this.updateToken();
  }

  async updateToken(): Promise<void> {
    const { withdrawals } = this;
    const token = await this.phone.push.token().catch(() => undefined);
    // Whoever asked for the token may have signed out since.
    if (withdrawals !== this.withdrawals) return;
    if (!token) {
      console.error('No push token');
      return;
    }
    this.deviceToken = token;
    this.updateTokenToServer();
    this.registerForPushNotification();
  }

  updateTokenToServer(): void {
    const stayAwakeNoLonger = () => this.phone.push.backgroundExecution?.disable();
    if (!this.isDeviceTokenAvailable() || !this.isDeviceUUIDAvailable()) {
      stayAwakeNoLonger();
      return;
    }
    this.sendToken({ whenDone: stayAwakeNoLonger });
  }

  /** In the name of the account that registered the phone, which may be an earlier user's. */
  unSubscribePushNotification(account?: Account): void {
    this.withdrawals++;
    this.resetToken();
    if (this.isDeviceUUIDAvailable()) this.sendToken({ account });
  }

  registerForPushNotification(): void {
    this.messages?.unsubscribe();
    this.messages = this.phone.push.messages.subscribe((payload) => this.receive(payload));
  }

  resetToken(): void {
    this.deviceToken = '';
  }

  isDeviceUUIDAvailable(): boolean {
    return this.deviceUUID !== '';
  }

  isDeviceTokenAvailable(): boolean {
    return !!this.deviceToken;
  }

  private async identifyPhone(): Promise<void> {
    const { platform, push } = this.phone;
    await platform.ready();
    if (!platform.isNative) {
      this.htmlMode = true;
      return;
    }
    this.deviceUUID = await push.deviceIdentifier().catch(() => '');
    // A quick sign-in may have brought the token first.
    this.updateTokenToServer();
  }

  /** The request is built at once: when its turn comes, the user may be another. */
  private sendToken({ account, whenDone }: { account?: Account; whenDone?: () => void }): void {
    const report = this.http.execute({
      relativeUrl: appendPath(REGISTRATION, this.deviceUUID),
      method: HttpMethod.POST,
      callingMode: Constants.CALL_REMOTE,
      body: { notificationToken: this.deviceToken, appStatus: this.appStatus },
      account,
    });
    this.reports.next(
      report.pipe(
        catchError((failure: unknown) => {
          logFailure(`POST ${REGISTRATION}`, failure);
          return EMPTY;
        }),
        finalize(() => whenDone?.()),
      ),
    );
  }

  /** At home the live socket tells the same events. */
  private receive(payload: Readonly<Record<string, unknown>>): void {
    const { loggedout, remoteMode } = this.loginData;
    if (payload['wasTapped'] === true || loggedout || !remoteMode) return;
    const event = this.notifications.parsePushNotification(payload);
    if (event) this.notifications.alertInForeground(event);
  }
}
