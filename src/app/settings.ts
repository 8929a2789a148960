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

/** The outside app that measures the connection. */
export interface SpeedTestApp {
  iosScheme: string;
  iosStorePage: string;
  androidPackage: string;
  /** The store's page of one app; the app's package is its query. */
  androidStorePage: string;
}

/** The public time servers that the gateway's time page offers. */
export interface TimeServers {
  host: string;
  address: string;
}

/** A service that keeps a domain name pointed at the home. */
export interface DynamicDnsService {
  label: string;
  /** What the gateway calls it. */
  value: string;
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
  speedTest: SpeedTestApp;
  timeServers: TimeServers;
  /** The first is the default. */
  dynamicDnsServices: readonly DynamicDnsService[];
}

export const SETTINGS = new InjectionToken<Settings>('settings', {
  factory: () => ({
    env: 'live',
    mode: 'live',
    userType: 3,
    dslUrl: 'gateway.home',
    speedTest: {
      iosScheme: 'speedtest',
      iosStorePage: 'https://apps.apple.com/app/id300704847',
      androidPackage: 'org.zwanoo.android.speedtest',
      androidStorePage: 'https://play.google.com/store/apps/details',
    },
    timeServers: { host: 'time.nist.gov', address: '129.6.15.28' },
    dynamicDnsServices: [
      { label: 'dyndns.org', value: 'default@dyndns.org' },
      { label: 'no-ip.com', value: 'default@no-ip.com' },
      { label: 'GNUDIP', value: 'default@gnudip2.sourceforge.net' },
      { label: 'easydns.com', value: 'default@easydns.com' },
      { label: 'ODS', value: 'default@ods.org' },
      { label: 'zoneedit.com', value: 'default@zoneedit.com' },
    ],
    ...buildSettings,
  }),
});
