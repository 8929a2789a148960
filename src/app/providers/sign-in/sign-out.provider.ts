import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { PHONE } from '../../phone/phone';
import { AppEvents } from '../app-events.provider';
import { Constants } from '../constants';
import { DataBaseProvider } from './data-base.provider';
import { TransportFailure } from '../transport/http.provider';
import { LoginDataProvider } from '../login-data.provider';
import { LoginProvider } from './login.provider';
import { PushNotificationProvider } from '../live-events/push-notification.provider';
import { RootNavigation } from '../navigation/root-navigation.provider';

/** Ends the signed-in state and returns to the login screen. */
@Injectable()
export class SignOutProvider {
  private readonly loginData = inject(LoginDataProvider);
  private readonly login = inject(LoginProvider);
  private readonly database = inject(DataBaseProvider);
  private readonly push = inject(PushNotificationProvider);
  private readonly events = inject(AppEvents);
  private readonly root = inject(RootNavigation);
  private readonly store = inject(PHONE).store;

  private running: Promise<void> | undefined;

  /**
   * Locally the gateway has to agree first: without its answer the user stays signed in. Whoever
   * asks while a sign-out runs waits for that one.
   */
  logout(options: { forgetRecordings?: boolean } = {}): Promise<void> {
    this.running ??= this.signOut(options).finally(() => (this.running = undefined));
    return this.running;
  }

  private async signOut(options: { forgetRecordings?: boolean }): Promise<void> {
    this.loginData.loggedout = true;
    this.loginData.signingOut = true;
    this.loginData.signOuts++;
    try {
      if (options.forgetRecordings) {
        this.store.remove('RemoteSubscription').catch(() => {
          console.error('The recording subscription could not be removed.');
        });
      }
      if (this.loginData.remoteMode || (await this.logoutLocally())) await this.logoutCore();
    } finally {
      this.loginData.signingOut = false;
    }
  }

  private async logoutLocally(): Promise<boolean> {
    const gateway = firstValueFrom(this.login.logoutRG());
    this.login.logoutIOT().subscribe({ error: () => undefined });
    try {
      await gateway;
      return true;
    } catch (error) {
      // A session that the gateway no longer knows is a session that has ended.
      const status = error instanceof TransportFailure ? error.status : undefined;
      return status === 401 || status === 403;
    }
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
