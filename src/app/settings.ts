import { InjectionToken } from '@angular/core';

import { buildSettings } from './build-settings';

export interface DeveloperAccounts {
  gatewayHost: string;
  username: string;
  password: string;
  usernameIOT: string;
  /** For a sign-in to the IoT module followed by the gateway. */
  passwordIOT: string;
  /** For a sign-in to the IoT module alone. */
  passwordIOTAlone: string;
}

export interface Settings {
  /** Which set of request paths is used. */
  env: 'live' | 'dev';
  /** "dev" signs in with the developer accounts. */
  mode: 'live' | 'dev';
  /** Read by the developer sign-in only. */
  userType: number;
  /** The address under which the gateway answers on the home network. */
  dslUrl: string;
  developer?: Partial<DeveloperAccounts>;
}

export const SETTINGS = new InjectionToken<Settings>('settings', {
  factory: () => ({
    env: 'live',
    mode: 'live',
    userType: 3,
    dslUrl: 'gateway.home',
    ...buildSettings,
  }),
});
