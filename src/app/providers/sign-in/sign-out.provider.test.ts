import { TestBed } from '@angular/core/testing';
import { EMPTY, NEVER, type Observable, Subject, of } from 'rxjs';

import { PHONE } from '../../phone/phone';
import { AppEvents } from '../app-events.provider';
import { NotificationProvider } from '../live-events/notification.provider';
import { PushNotificationProvider } from '../live-events/push-notification.provider';
import { LoginDataProvider } from '../login-data.provider';
import { RootNavigation } from '../navigation/root-navigation.provider';
import { TransportFailure } from '../transport/http.provider';
import { DataBaseProvider } from './data-base.provider';
import { LoginProvider } from './login.provider';
import { SignInTurn } from './sign-in-attempt';
import { SignOutProvider } from './sign-out.provider';

function setUp() {
  const gateway = new Subject<unknown>();
  const done: string[] = [];
  const does = (name: string, result?: unknown) => () => {
    done.push(name);
    return result;
  };
  const sends = (name: string, answer: Observable<unknown>) => does(`ask ${name}`, answer);
  TestBed.configureTestingModule({
    providers: [
      {
        provide: PHONE,
        useValue: {
          network: { connect: EMPTY, disconnect: EMPTY },
          store: { remove: async (key: string) => void done.push(`forget ${key}`) },
        },
      },
      {
        provide: LoginProvider,
        useValue: { logoutRG: sends('gateway', gateway), logoutIOT: sends('module', NEVER) },
      },
      {
        provide: NotificationProvider,
        useValue: { renewSession: does('renew the session at the module') },
      },
      {
        provide: PushNotificationProvider,
        useValue: {
          unSubscribePushNotification: () => done.push(`withdraw push as ${loginData.password}`),
        },
      },
      {
        provide: DataBaseProvider,
        useValue: { updateUserLoggedOut: does('mark the row', of({ rows: [] })) },
      },
      { provide: RootNavigation, useValue: { showLogin: does('show the login') } },
    ],
  });
  const loginData = TestBed.inject(LoginDataProvider);
  Object.assign(loginData, { loggedout: false, remoteMode: false, password: 'old' });
  TestBed.inject(AppEvents).subscribe('dologout', does('close the socket'));
  return { signOut: TestBed.inject(SignOutProvider), loginData, gateway, done };
}

const END = ['close the socket', 'withdraw push as old', 'mark the row', 'show the login'];

describe('SignOutProvider', () => {
  it('keeps the user signed in at the module too when the gateway refuses', async () => {
    const { signOut, loginData, gateway, done } = setUp();
    const ended = signOut.logout();
    expect(loginData.loggedout).toBe(true);
    gateway.error(new TransportFailure('http', 500));
    await ended;
    expect(loginData.loggedout).toBe(false);
    expect(done).toEqual(['ask gateway', 'ask module', 'renew the session at the module']);
  });

  it('forgets the recordings even while another sign-out runs', async () => {
    const { signOut, gateway, done } = setUp();
    const lapsed = signOut.logout();
    const asked = signOut.logout({ forgetRecordings: true });
    gateway.next({});
    await Promise.all([lapsed, asked]);
    expect(done).toEqual(['ask gateway', 'ask module', 'forget RemoteSubscription', ...END]);
  });

  it.each<[string, (gateway: Subject<unknown>) => void]>([
    ['agrees', (gateway) => gateway.next({})],
    ['refuses', (gateway) => gateway.error(new TransportFailure('http', 500))],
    ['says nothing', (gateway) => gateway.error(new TransportFailure('timeout'))],
  ])('ends the session after a password change when the gateway %s', async (_, answer) => {
    const { signOut, loginData, gateway, done } = setUp();
    const ended = signOut.logoutAfterPasswordChange('new');
    expect(loginData.loggedout).toBe(true);
    expect(TestBed.inject(SignInTurn).signingOut).toBe(true);
    answer(gateway);
    await ended;
    expect(done).toEqual(['ask gateway', ...END.map((step) => step.replace('old', 'new'))]);
    expect(loginData.loggedout).toBe(true);
  });

  it('ends the session after a password change although a sign-out before it fails', async () => {
    const { signOut, gateway, done } = setUp();
    void signOut.logout();
    const ended = signOut.logoutAfterPasswordChange('new');
    gateway.error(new TransportFailure('http', 500));
    await ended;
    expect(done).toContain('show the login');
    expect(done).not.toContain('renew the session at the module');
  });
});
