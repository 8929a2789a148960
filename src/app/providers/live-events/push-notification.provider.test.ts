import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';

import { notificationsOn } from '../../testing/notifications';
import { PushNotificationProvider } from './push-notification.provider';

/** Lets every promise that is under way end. */
const settle = () => vi.dynamicImportSettled();

async function setUp({ isNative = true } = {}) {
  const pause = new Subject<void>();
  const resume = new Subject<void>();
  const messages = new Subject<Record<string, unknown>>();
  const tokens: ((token: string | undefined) => void)[] = [];
  let awake = false;
  const phone = {
    network: { connect: new Subject<void>() },
    platform: { isNative, kind: 'ios', ready: async () => undefined, pause, resume },
    push: {
      token: () => new Promise((resolve) => tokens.push(resolve)),
      deviceIdentifier: async () => 'phone-1',
      messages,
      backgroundExecution: { enable: () => (awake = true), disable: () => (awake = false) },
    },
  };
  const { requests: posts, ...rest } = notificationsOn(phone, true);
  const provider = TestBed.inject(PushNotificationProvider);
  await settle();

  const register = async (token: string) => {
    provider.registerForPushNotifService();
    tokens.at(-1)?.(token);
    await settle();
  };
  const sent = () => posts.splice(0).map(({ request }) => request.body);
  const isAwake = () => awake;
  return { ...rest, provider, pause, resume, messages, tokens, posts, register, sent, isAwake };
}

describe('push messages', () => {
  beforeEach(() => vi.spyOn(console, 'error').mockImplementation(() => undefined));
  afterEach(() => vi.restoreAllMocks());

  it('are asked for from sign-in to sign-out, with the state of the app', async () => {
    const { provider, pause, resume, posts, register, sent, isAwake } = await setUp();
    pause.next();
    expect(isAwake()).toBe(false);
    resume.next();
    expect(posts).toEqual([]);

    await register('t1');
    expect(posts[0]!.request).toMatchObject({
      relativeUrl: 'odm/notifications/device/phone-1',
      callingMode: 'CALL_REMOTE',
    });
    posts[0]!.answer.complete();
    pause.next();
    expect(isAwake()).toBe(true);
    posts[1]!.answer.error(new Error('refused'));
    expect(isAwake()).toBe(false);
    resume.next();
    provider.unSubscribePushNotification();
    pause.next();
    resume.next();
    expect(sent()).toEqual([
      { notificationToken: 't1', appStatus: 'foreground' },
      { notificationToken: 't1', appStatus: 'background' },
      { notificationToken: 't1', appStatus: 'foreground' },
      { notificationToken: '', appStatus: 'foreground' },
    ]);
  });

  it('are not asked for again by a token that arrives after the withdrawal', async () => {
    const { provider, tokens, register, sent } = await setUp();
    provider.registerForPushNotifService();
    provider.unSubscribePushNotification();
    tokens[0]!('late');
    await settle();
    expect(sent()).toEqual([{ notificationToken: '', appStatus: 'foreground' }]);

    await register('t2');
    expect(sent()).toEqual([{ notificationToken: 't2', appStatus: 'foreground' }]);
  });

  it('are withdrawn only once a registration under way has been answered', async () => {
    const { provider, posts, register } = await setUp();
    await register('t1');
    // Built at once, with the account of this moment.
    const account = { username: 'anna', password: 'p' };
    provider.unSubscribePushNotification(account);
    expect(posts.map(({ answer }) => answer.observed)).toEqual([true, false]);
    posts[0]!.answer.error(new Error('refused'));
    expect(posts[1]!.answer.observed).toBe(true);
    expect(posts[1]!.request).toMatchObject({ account, body: { notificationToken: '' } });
  });

  it('are nothing a plain browser asks for', async () => {
    const { provider, tokens, posts, pause } = await setUp({ isNative: false });
    provider.registerForPushNotifService();
    pause.next();
    provider.unSubscribePushNotification();
    expect([tokens, posts]).toEqual([[], []]);
  });

  it('take the place of the live socket away from home', async () => {
    const { loginData, messages, alerts, device, register } = await setUp();
    await register('t1');
    await register('t1');
    const event = {
      eventType: 'DEVICE_STATUS_CHANGE',
      endpointclientname: 'd1',
      name: 'Smoke camera',
      message: 'Smoke!',
      eventSeverity: 'Emergency',
    };
    const payload = { ...event, data: '{"SensorAlarm":[{"sensorValue":1}]}', wasTapped: false };
    const alert = { header: 'Smoke camera', subHeader: 'Smoke!', buttons: ['OK'] };
    const received = { ...event, data: { SensorAlarm: [{ sensorValue: 1 }] } };

    messages.next(payload);
    await settle();
    expect(device.splice(0)).toEqual([{}, received, {}]);
    expect(alerts.splice(0)).toEqual([alert]);

    loginData.isForeground = false;
    messages.next(payload);
    await settle();
    expect(device.splice(0)).toEqual([received, {}]);
    loginData.isForeground = true;

    messages.next({ ...payload, wasTapped: true });
    messages.next({ ...payload, data: undefined });
    messages.next({ ...payload, data: '{' });
    loginData.loggedout = true;
    messages.next(payload);
    Object.assign(loginData, { loggedout: false, remoteMode: false });
    messages.next(payload);
    await settle();
    expect([device, alerts]).toEqual([[], []]);
  });
});
