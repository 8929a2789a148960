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
import { provideTranslateService } from '@ngx-translate/core';
import { provideTranslateHttpLoader } from '@ngx-translate/http-loader';

import { DVErrorHandler } from './error-handler';
import { choosePhone } from './phone/choose-phone';
import { PHONE } from './phone/phone';
import { ApiCandy } from './providers/api-candy';
import { AppEvents } from './providers/app-events.provider';
import { AutomationDescriptionProvider } from './providers/automations/automation-description.provider';
import { AutomationProvider } from './providers/automations/automation.provider';
import { DataBaseProvider } from './providers/sign-in/data-base.provider';
import { DeletionSheet } from './providers/navigation/deletion-sheet';
import { QuestionSheet } from './providers/navigation/question-sheet';
import { DeviceNews } from './providers/devices/device-news';
import { DeviceProvider } from './providers/devices/device.provider';
import { ErrorParser } from './providers/transport/error-parser';
import { HttpProvider } from './providers/transport/http.provider';
import { IPSOProvider } from './providers/devices/ipso.provider';
import { LoginDataProvider } from './providers/login-data.provider';
import { LoginProvider } from './providers/sign-in/login.provider';
import { ModuleSession, inModuleSession } from './providers/transport/module-session';
import { NetworkProvider } from './providers/transport/network.provider';
import { NotificationProvider } from './providers/live-events/notification.provider';
import { PasswordCipher } from './providers/sign-in/password-cipher';
import { PushNotificationProvider } from './providers/live-events/push-notification.provider';
import { RGValidationProvider } from './providers/gateway/rg-validation.provider';
import { RGProvider } from './providers/gateway/rg.provider';
import { RoomProvider } from './providers/rooms/room.provider';
import { RestartAlert } from './providers/navigation/restart-alert';
import { RootNavigation } from './providers/navigation/root-navigation.provider';
import { SceneProvider } from './providers/scenes/scene.provider';
import { SignInTurn } from './providers/sign-in/sign-in-attempt';
import { SignOutProvider } from './providers/sign-in/sign-out.provider';

export const appConfig: ApplicationConfig = {
  providers: [
    // Every tap is drawn before the next one comes: what it disables takes no second one.
    provideZoneChangeDetection(),
    provideHttpClient(withInterceptors([inModuleSession])),
    provideIonicAngular({ mode: 'ios', swipeBackEnabled: false, hardwareBackButton: true }),
    provideTranslateService({ loader: provideTranslateHttpLoader({ prefix: 'assets/i18n/' }) }),
    { provide: ErrorHandler, useClass: DVErrorHandler },
    { provide: PHONE, useFactory: () => choosePhone(inject(NgZone)) },

    AppEvents,
    RootNavigation,
    ApiCandy,
    LoginDataProvider,
    HttpProvider,
    ModuleSession,
    NetworkProvider,
    PasswordCipher,
    DataBaseProvider,
    NotificationProvider,
    PushNotificationProvider,
    LoginProvider,
    SignInTurn,
    SignOutProvider,
    ErrorParser,
    IPSOProvider,
    DeviceNews,
    DeviceProvider,
    RoomProvider,
    SceneProvider,
    AutomationProvider,
    AutomationDescriptionProvider,
    RGProvider,
    RGValidationProvider,
    QuestionSheet,
    RestartAlert,
    DeletionSheet,

    // It listens to pause and resume before everything else does.
    provideAppInitializer(() => void inject(PushNotificationProvider)),
  ],
};
