import { provideHttpClient, withInterceptors } from '@angular/common/http';
import {
  type ApplicationConfig,
  ErrorHandler,
  NgZone,
  inject,
  provideAppInitializer,
  provideZoneChangeDetection,
} from '@angular/core';
import { provideIonicAngular } from '@ionic/angular/provide';

import { DVErrorHandler } from './error-handler';
import { choosePhone } from './phone/choose-phone';
import { PHONE } from './phone/phone';
import { inModuleSession } from './providers/transport/module-session';
import { PushNotificationProvider } from './providers/live-events/push-notification.provider';

export const appConfig: ApplicationConfig = {
  providers: [
    // Every tap is drawn before the next one comes: what it disables takes no second one.
    provideZoneChangeDetection(),
    provideHttpClient(withInterceptors([inModuleSession])),
    provideIonicAngular({ mode: 'ios', swipeBackEnabled: false, hardwareBackButton: true }),
    { provide: ErrorHandler, useClass: DVErrorHandler },
    { provide: PHONE, useFactory: () => choosePhone(inject(NgZone)) },

    // It listens to pause and resume before everything else does.
    provideAppInitializer(() => void inject(PushNotificationProvider)),
  ],
};
