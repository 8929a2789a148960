/*
 * Turns Capacitor's push events into one stream of messages and fetches the token of this device.
 * `nativePush` listens from the moment it is called; received messages and tapped notifications
 * both go through `deliver`, which marks them with `wasTapped` and enters the Angular zone.
 * `token` asks for permission and then lets `register` make one promise out of the plug-in's two
 * registration events.
 */
import type { NgZone } from '@angular/core';
import { Device } from '@capacitor/device';
import {
  PushNotifications,
  type PushNotificationSchema,
  type RegistrationError,
  type Token,
} from '@capacitor/push-notifications';
import { Subject } from 'rxjs';

import type { NativeKind, PushMessaging } from '../phone';
import { PhoneExtras } from './phone-extras';

export function nativePush(zone: NgZone, kind: NativeKind): PushMessaging {
  const messages = new Subject<Record<string, unknown>>();
  const deliver = (message: PushNotificationSchema, wasTapped: boolean) => {
    const members = message.data as Record<string, unknown> | undefined;
    // Standing last, `wasTapped` wins over a member of that name in the message; missing data
    // spreads to nothing.
    zone.run(() => messages.next({ ...members, wasTapped }));
  };
  void PushNotifications.addListener('pushNotificationReceived', (message) =>
    deliver(message, false),
  );
  void PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
    deliver(notification, true),
  );

  return {
    messages,
    deviceIdentifier: async () => (await Device.getId()).identifier,
    token: async () => {
      if (kind === 'android' && !(await PhoneExtras.pushAvailable()).available) return undefined;
      // Messages reach the open app even when the user wants no notifications.
      await PushNotifications.requestPermissions();
      return register();
    },
    backgroundExecution:
      kind === 'ios'
        ? {
            enable: () => void PhoneExtras.enableBackgroundExecution(),
            disable: () => void PhoneExtras.disableBackgroundExecution(),
          }
        : undefined,
  };
}

async function register(): Promise<string> {
  let succeed: (token: Token) => void = () => undefined;
  let fail: (reason: RegistrationError) => void = () => undefined;
  // The executor runs at once, so both placeholders are replaced before they are handed over as
  // listeners.
  const token = new Promise<string>((resolve, reject) => {
    succeed = ({ value }) => resolve(value);
    fail = ({ error }) => reject(new Error(error));
  });
  // Both listeners must be in place before registering, or a quick answer would be missed.
  const listeners = await Promise.all([
    PushNotifications.addListener('registration', succeed),
    PushNotifications.addListener('registrationError', fail),
  ]);
  try {
    await PushNotifications.register();
    return await token;
  } finally {
    // Runs after failure too, so repeated calls don't pile up listeners.
    for (const listener of listeners) void listener.remove();
  }
}
