import { Injectable, Injector, inject } from '@angular/core';
import { BehaviorSubject, type Observable, merge } from 'rxjs';

import { PHONE, type PhoneSocket } from '../../phone/phone';
import { parseJson } from '../transport/answer';
import { AppEvents } from '../app-events.provider';
import { Constants } from '../constants';
import type { RawAnswer } from '../transport/http.provider';
import {
  type AutomationEvent,
  type DeviceEvent,
  type LiveEvent,
  type NoEvent,
  asDeviceEvent,
  firstEvent,
  isAutomationEvent,
  readEvent,
} from './live-event';
import { logFailure } from '../transport/log-failure';
import { LoginDataProvider } from '../login-data.provider';
import { ModuleSession } from '../transport/module-session';
import { NetworkProvider } from '../transport/network.provider';

export const SOCKET_OPTIONS = { origin: 'http://localhost', connectLimit: 10_000 };

/** One that ends sooner has not been worth much, and the next one is no fresh start. */
const SOUND_TIME = 10_000;
const QUICK_RETRIES = 2;
const FIRST_WAIT = 1_000;
/** With the time that a reconnection takes, the home is back within a minute. */
const LONGEST_WAIT = 45_000;

/** Keeps the live socket to the home open and hands its events on. */
@Injectable({ providedIn: 'root' })
export class NotificationProvider {
  private readonly injector = inject(Injector);
  private readonly events = inject(AppEvents);
  private readonly loginData = inject(LoginDataProvider);
  private readonly network = inject(NetworkProvider);
  private readonly phone = inject(PHONE);
  private readonly session = inject(ModuleSession);

  private readonly deviceEvents = new BehaviorSubject<DeviceEvent | NoEvent>({});
  private readonly automationEvents = new BehaviorSubject<AutomationEvent | NoEvent>({});
  /** Every device event is followed by an empty one, so that late subscribers get no old news. */
  readonly deviceNotification = this.deviceEvents.asObservable();
  readonly automationNotification = this.automationEvents.asObservable();

  private webSocket: PhoneSocket | undefined;
  private _webSocketUrl = '';
  /** Whose session the socket belongs to. */
  private account = '';
  /** Reconnections since a socket last held or somebody signed in. */
  private _retryCounter = 0;
  /** The last socket was let in and thrown out again: a renewed session has not helped it. */
  private isUnwanted = false;
  private nextRetry: ReturnType<typeof setTimeout> | undefined;
  /** Nothing has come through the socket since the phone slept or changed its network. */
  private isDoubtful = false;

  constructor() {
    this.events.subscribe('dologout', () => this.closeWebSocket());
    const { platform, network } = this.phone;
    merge(platform.resume, network.connect).subscribe(() => (this.isDoubtful = true));
    this.session.renewed.subscribe(() => {
      if (this.webSocket?.state !== 'closed' || this.isUnwanted) return;
      this.initializeWebSocket(this._webSocketUrl);
    });
  }

  /** Opens the socket unless one is open, or already on its way to the same address. */
  initializeWebSocket(webSocketUrl: string, retryConnection = false): void {
    this._retryCounter = retryConnection ? this._retryCounter + 1 : 0;
    const sameAddress = webSocketUrl === this._webSocketUrl;
    const sameAccount = this.loginData.usernameIOT === this.account;
    this._webSocketUrl = webSocketUrl;
    this.account = this.loginData.usernameIOT;

    const before = this.webSocket;
    if (sameAccount) {
      const isTrusted = !this.isDoubtful || this.phone.sockets.noticeSilence;
      if (before?.state === 'open' && isTrusted) return;
      if (before?.state === 'connecting' && sameAddress) return;
    }
    this.closeWebSocket();
    this.isDoubtful = false;

    // A socket that has been closed or replaced may still report.
    const isCurrent = () => this.webSocket === socket;
    let opened = Infinity;
    const socket = this.phone.sockets.open(webSocketUrl, SOCKET_OPTIONS, {
      open: () => {
        if (!isCurrent()) return;
        opened = Date.now();
        // What happened in between, nobody has told.
        if (before) this.events.publish(Constants.EVENT_PAGE_REFRESH_SUBSCRIBE);
      },
      message: (text) => {
        if (!isCurrent()) return;
        this.isDoubtful = false;
        this.parseNotification(parseJson(text));
      },
      error: () => console.error('Live socket error'),
      close: () => {
        if (!isCurrent()) return;
        const lasted = Date.now() - opened;
        this.isUnwanted = lasted >= 0 && lasted < SOUND_TIME;
        if (lasted >= SOUND_TIME) this._retryCounter = 0;
        this.retry();
      },
    });
    this.webSocket = socket;
  }

  /** For a user who has no live events, or gets them by push messages. */
  closeWebSocket(): void {
    clearTimeout(this.nextRetry);
    const socket = this.webSocket;
    this.webSocket = undefined;
    socket?.close();
  }

  /** Signs in to the IoT module, which gives the session that the live socket needs. */
  loginToIOT(): Observable<RawAnswer> {
    return this.session.signIn();
  }

  /** For a user who stays although the module has ended the session. */
  renewSession(): void {
    if (!this.webSocket) return;
    this._retryCounter = 0;
    this.reconnect();
  }

  /** Takes a parsed frame of the live socket. */
  parseNotification(message: unknown): void {
    const event = firstEvent(message);
    if (!event) return;
    this.dispatch(event);

    if (!this.loginData.isForeground) return;
    if (event.name === undefined || event.message === undefined) return;
    this.handleOfflineCamera(event.name, event.message);
    this.alertInForeground(event);
  }

  /** Gives the event of a push message; undefined when its device data cannot be read. */
  parsePushNotification(payload: Readonly<Record<string, unknown>>): LiveEvent | undefined {
    const data = parseJson(payload['data']);
    const event = readEvent({ ...payload, data });
    if (data === undefined && asDeviceEvent(event)) return undefined;
    this.dispatch(event);
    return event;
  }

  /** A camera that has gone offline takes its open video window with it. */
  handleOfflineCamera(title: string, body: string): void {
    if (title.includes('camera') && body.includes('offline')) {
      this.events.publish('closeInAppBrowswer');
    }
  }

  alertInForeground({ name, message, eventSeverity }: LiveEvent): void {
    const urgent =
      eventSeverity === Constants.EVENT_INFO || eventSeverity === Constants.EVENT_EMERGENCY;
    if (urgent && this.loginData.isForeground) void this.showAlert(name, message);
  }

  private async showAlert(header?: string, subHeader?: string): Promise<void> {
    // The first screen comes sooner without it.
    const { AlertController } = await import('@ionic/angular/alert-controller');
    const alerts = this.injector.get(AlertController);
    const alert = await alerts.create({ header, subHeader, buttons: ['OK'] });
    await alert.present();
  }

  private dispatch(event: LiveEvent): void {
    if (isAutomationEvent(event)) this.automationEvents.next(event);
    const deviceEvent = asDeviceEvent(event);
    if (!deviceEvent) return;
    this.deviceEvents.next(deviceEvent);
    this.deviceEvents.next({});
  }

  /** Twice at once, then at growing intervals for as long as somebody looks at the app. */
  private retry(): void {
    const waits = this._retryCounter - QUICK_RETRIES;
    if (waits < 0) {
      this.reconnect();
      return;
    }
    const wait = Math.min(FIRST_WAIT * 2 ** waits, LONGEST_WAIT);
    this.nextRetry = setTimeout(() => {
      if (this.loginData.isForeground) this.reconnect();
      else this.retry();
    }, wait);
  }

  private reconnect(): void {
    if (!this.loginData.isSignedInAtHome) return;
    if (this.network.getNetworkType() !== Constants.WIFI_CONNECTION) return;

    // The answer may take long: by then the user may have signed out, or in again.
    const dropped = this.webSocket;
    const reopen = () => {
      if (this.webSocket === dropped && this.loginData.isSignedInAtHome) {
        this.initializeWebSocket(this._webSocketUrl, true);
      }
    };
    this.loginToIOT().subscribe({
      complete: reopen,
      error: (failure: unknown) => {
        logFailure('POST system/http/login', failure);
        reopen();
      },
    });
  }
}
