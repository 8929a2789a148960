import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { PHONE } from '../../phone/phone';
import { AppEvents } from '../app-events.provider';
import { Constants } from '../constants';
import { NotificationProvider } from '../live-events/notification.provider';
import { PushNotificationProvider } from '../live-events/push-notification.provider';
import { LoginDataProvider } from '../login-data.provider';
import { RootNavigation } from '../navigation/root-navigation.provider';
import { TransportFailure } from '../transport/http.provider';
import { DataBaseProvider } from './data-base.provider';
import { LoginProvider } from './login.provider';
import { SignInTurn } from './sign-in-attempt';

/** Ends the signed-in state and returns to the login screen. */
@Injectable({ providedIn: 'root' })
export class SignOutProvider {
  private readonly loginData = inject(LoginDataProvider);
  private readonly login = inject(LoginProvider);
  private readonly turn = inject(SignInTurn);
  private readonly database = inject(DataBaseProvider);
  private readonly notifications = inject(NotificationProvider);
  private readonly push = inject(PushNotificationProvider);
  private readonly events = inject(AppEvents);
  private readonly root = inject(RootNavigation);
  private readonly store = inject(PHONE).store;

  private running: Promise<void> | undefined;
  /** The stored sign-in opens nothing any more. */
  private passwordChanged = false;

  /**
   * Locally the gateway has to agree first: without its answer the user stays signed in. Whoever
   * asks while a sign-out runs waits for that one.
   */
  logout({ forgetRecordings = false } = {}): Promise<void> {
    if (forgetRecordings) {
      this.store.remove('RemoteSubscription').catch(() => {
        console.error('The recording subscription could not be removed.');
      });
    }
    this.running ??= this.signOut().finally(() => (this.running = undefined));
    return this.running;
  }

  /**
   * For the moment in which the gateway has taken a new password for this account: the session ends
   * here, whatever the gateway makes of the sign-out.
   */
  logoutAfterPasswordChange(newPassword: string): Promise<void> {
    this.passwordChanged = true;
    // The phone's push registration is withdrawn in the account's name.
    this.loginData.password = newPassword;
    return this.logout();
  }

  private async signOut(): Promise<void> {
    this.loginData.loggedout = true;
    this.turn.beginSignOut();
    try {
      const ended = this.loginData.remoteMode === true || (await this.logoutLocally());
      if (ended || this.passwordChanged) await this.logoutCore();
      else this.staySignedIn();
    } finally {
      this.turn.signingOut = this.passwordChanged = false;
    }
  }

  private async logoutLocally(): Promise<boolean> {
    const gateway = firstValueFrom(this.login.logoutRG());
    if (!this.passwordChanged) {
      this.login.logoutIOT().subscribe({ error: () => undefined });
    }
    try {
      await gateway;
      return true;
    } catch (error) {
      // A session that the gateway no longer knows is a session that has ended.
      const status = error instanceof TransportFailure ? error.status : undefined;
      return status === 401 || status === 403;
    }
  }

  /** The IoT module, which has been asked at the same time, may have ended its session already. */
  private staySignedIn(): void {
    this.loginData.loggedout = false;
    this.notifications.renewSession();
  }

  private async logoutCore(): Promise<void> {
    this.events.publish('hideTabBar');
    this.events.publish(Constants.EVENT_NETWORK_UNSUBSCRIBE);
    this.events.publish('dologout');
    this.push.unSubscribePushNotification();
    await firstValueFrom(this.database.updateUserLoggedOut());
    await this.root.showLogin({ fromLogout: true });
  }
}
