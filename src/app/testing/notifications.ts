import { TestBed } from '@angular/core/testing';
import { AlertController } from '@ionic/angular/alert-controller';
import { Subject } from 'rxjs';

import { PHONE } from '../phone/phone';
import { ApiCandy } from '../providers/api-candy';
import { HttpProvider, type RequestRecord } from '../providers/transport/http.provider';
import { LoginDataProvider } from '../providers/login-data.provider';
import { NotificationProvider } from '../providers/live-events/notification.provider';

/**
 * For tests: the notification services on this phone, signed in and in the foreground. Gives the
 * requests, which the test answers, and the alerts and device events.
 */
export function notificationsOn(phone: object, remoteMode: boolean) {
  const requests: { request: RequestRecord; answer: Subject<unknown> }[] = [];
  const alerts: unknown[] = [];
  const device: object[] = [];
  const http = {
    execute: (request: RequestRecord) => {
      const answer = new Subject<unknown>();
      requests.push({ request, answer });
      return answer;
    },
  };
  const alertController = {
    create: async (options: unknown) => ({ present: async () => alerts.push(options) }),
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiCandy, useValue: { env: 'live' } },
      { provide: PHONE, useValue: phone },
      { provide: HttpProvider, useValue: http },
      { provide: AlertController, useValue: alertController },
    ],
  });
  const loginData = TestBed.inject(LoginDataProvider);
  Object.assign(loginData, { loggedout: false, remoteMode, isForeground: true });
  TestBed.inject(NotificationProvider).deviceNotification.subscribe((event) => device.push(event));
  return { requests, alerts, device, loginData };
}
