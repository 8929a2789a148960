import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { Constants } from '../../providers/constants';
import { LoginDataProvider } from '../../providers/login-data.provider';
import { LoginProvider } from '../../providers/sign-in/login.provider';
import { NotificationProvider } from '../../providers/live-events/notification.provider';
import { SETTINGS } from '../../settings';

/** Signs in with the accounts of the local settings file; a delivered build has none. */
@Injectable()
export class DeveloperSignIn {
  private readonly settings = inject(SETTINGS);
  private readonly loginData = inject(LoginDataProvider);
  private readonly login = inject(LoginProvider);
  private readonly notifications = inject(NotificationProvider);

  /** Whether the developer is signed in. */
  async signIn(): Promise<boolean> {
    const accounts = this.settings.mode === 'dev' ? this.settings.developer : undefined;
    const { gatewayHost, username, password, usernameIOT } = accounts ?? {};
    const withGateway = this.settings.userType === Constants.IOT_ADMIN;
    const passwordIOT = withGateway ? accounts?.passwordIOT : accounts?.passwordIOTAlone;
    if (!gatewayHost || !username || !password || !usernameIOT || !passwordIOT) {
      console.error('The local settings name no developer accounts.');
      return false;
    }
    Object.assign(this.loginData, {
      remoteMode: false,
      username,
      password,
      usernameIOT,
      passwordIOT,
      ontIP: gatewayHost,
      userType: Constants.IOT_ADMIN,
    });
    await firstValueFrom(this.login.loginToIOT()).catch(() => undefined);
    if (withGateway) {
      try {
        await firstValueFrom(this.login.loginApiRG(username, password));
      } catch {
        console.error('The developer account was refused by the gateway.');
        return false;
      }
    }
    this.notifications.initializeWebSocket(this.loginData.getWebSocketUrl());
    return true;
  }
}
