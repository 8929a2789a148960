import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Subject, throwError } from 'rxjs';

import type { NetworkKind, PhoneSocket, SocketHandlers } from '../../phone/phone';
import { notificationsOn } from '../../testing/notifications';
import { AppEvents } from '../app-events.provider';
import { ModuleSession } from '../transport/module-session';
import { NotificationProvider } from './notification.provider';

const HOME = 'ws://home:7580/events';

class FakeSocket implements PhoneSocket {
  state: PhoneSocket['state'] = 'connecting';
  closed = 0;

  constructor(
    readonly address: string,
    private readonly handlers: SocketHandlers,
  ) {}

  connect(): void {
    this.state = 'open';
    this.handlers.open?.();
  }

  send(text: string): void {
    this.handlers.message?.(text);
  }

  drop(): void {
    this.state = 'closed';
    this.handlers.close?.();
  }

  close(): void {
    this.state = 'closed';
    this.closed++;
  }
}

function setUp() {
  const sockets: FakeSocket[] = [];
  const network = { kind: 'wifi' as NetworkKind, connect: new Subject<void>() };
  const platform = { resume: new Subject<void>() };
  const phone = {
    network,
    platform,
    sockets: {
      noticeSilence: false,
      open: (address: string, _options: unknown, handlers: SocketHandlers) => {
        const socket = new FakeSocket(address, handlers);
        sockets.push(socket);
        return socket;
      },
    },
  };
  const { requests: signIns, ...rest } = notificationsOn(phone, false);
  const events = TestBed.inject(AppEvents);
  const provider = TestBed.inject(NotificationProvider);
  const automation: object[] = [];
  provider.automationNotification.subscribe((event) => automation.push(event));
  return { ...rest, phone, provider, events, network, sockets, signIns, automation };
}

function frame(...notify: unknown[]): string {
  return JSON.stringify({ properties: { notify } });
}

describe('the live socket', () => {
  beforeEach(() => vi.spyOn(console, 'error').mockImplementation(() => undefined));
  afterEach(() => {
    vi.useRealTimers();
    vi.restoreAllMocks();
  });

  it('signs in and reconnects after a drop, twice at once and then ever more seldom', () => {
    vi.useFakeTimers();
    const { provider, events, loginData, sockets, signIns } = setUp();
    Object.assign(loginData, { usernameIOT: 'io+t', passwordIOT: 'p&w=1' });
    provider.initializeWebSocket(HOME);
    sockets[0]!.connect();

    sockets[0]!.drop();
    expect(signIns[0]!.request).toMatchObject({
      relativeUrl: 'system/http/login',
      body: 'u=io%2Bt&p=p%26w%3D1&referer=/',
    });
    expect(sockets).toHaveLength(1);
    signIns[0]!.answer.error(new Error('refused'));
    expect(sockets).toHaveLength(2);

    sockets[1]!.drop();
    vi.advanceTimersByTime(30_000); // the module accepts the sign-in and never answers
    expect(sockets).toHaveLength(3);

    const refuse = () => {
      sockets.at(-1)!.drop();
      const { length } = signIns;
      let seconds = 0;
      for (; signIns.length === length; seconds++) vi.advanceTimersByTime(1_000);
      signIns.at(-1)!.answer.complete();
      return seconds;
    };
    const waits = Array.from({ length: 8 }, refuse);
    expect(waits).toEqual([1, 2, 4, 8, 16, 32, 45, 45]);

    // Nobody looks: the next attempt comes when somebody does.
    loginData.isForeground = false;
    sockets.at(-1)!.drop();
    const before = signIns.length;
    vi.advanceTimersByTime(600_000);
    expect(signIns).toHaveLength(before);
    loginData.isForeground = true;
    vi.advanceTimersByTime(45_000);
    expect(signIns).toHaveLength(before + 1);

    signIns.at(-1)!.answer.complete();
    sockets.at(-1)!.connect();
    sockets.at(-1)!.drop();
    expect(signIns).toHaveLength(before + 1);
    vi.advanceTimersByTime(45_000);
    signIns.at(-1)!.answer.complete();
    sockets.at(-1)!.connect();
    vi.advanceTimersByTime(10_000); // a socket that holds earns new attempts at once
    sockets.at(-1)!.drop();
    expect(signIns).toHaveLength(before + 3);
    events.publish('dologout');
    vi.advanceTimersByTime(600_000);
    expect(signIns).toHaveLength(before + 3);
  });

  it('is left to its waits by renewed sessions that the module does not honour', () => {
    vi.useFakeTimers();
    const { provider, sockets, signIns } = setUp();
    const renew = () => {
      const lapsed = throwError(() => new HttpErrorResponse({ status: 401 }));
      const request = TestBed.inject(ModuleSession).keep(lapsed);
      request.subscribe({ error: () => undefined });
      signIns.at(-1)!.answer.next({});
    };
    provider.initializeWebSocket(HOME);
    for (let drops = 0; drops < 3; drops++) {
      sockets.at(-1)!.connect();
      sockets.at(-1)!.drop();
      signIns.at(-1)!.answer.complete();
    }
    const { length } = sockets;
    renew();
    expect(sockets).toHaveLength(length);

    // One that was not even let in has lacked nothing but the session.
    vi.advanceTimersByTime(1_000);
    signIns.at(-1)!.answer.complete();
    sockets.at(-1)!.drop();
    renew();
    expect(sockets).toHaveLength(length + 2);
  });

  it('lets the home be read again when it comes back', () => {
    const { provider, events, loginData, sockets, signIns } = setUp();
    let reads = 0;
    events.subscribe('refreshHomePage', () => reads++);
    provider.initializeWebSocket(HOME);
    sockets[0]!.connect();
    expect(reads).toBe(0);
    sockets[0]!.drop();
    signIns[0]!.answer.complete();
    sockets[1]!.connect();
    expect(reads).toBe(1);

    // Another user's socket is another session's, and follows no earlier one.
    loginData.usernameIOT = 'bo';
    provider.initializeWebSocket(HOME);
    expect([sockets.length, sockets[1]!.closed]).toEqual([3, 1]);
    provider.closeWebSocket();
    provider.initializeWebSocket(HOME);
    sockets[3]!.connect();
    expect(reads).toBe(1);
  });

  it.each<[string, (given: ReturnType<typeof setUp>) => void]>([
    ['after a sign-out', ({ loginData }) => (loginData.loggedout = true)],
    ['in remote mode', ({ loginData }) => (loginData.remoteMode = true)],
    ['on mobile data', ({ network }) => (network.kind = 'mobile')],
    ['on Ethernet', ({ network }) => (network.kind = 'ethernet')],
  ])('stays closed when it drops %s', (_when, change) => {
    const given = setUp();
    given.provider.initializeWebSocket(HOME);
    given.sockets[0]!.connect();
    change(given);
    given.sockets[0]!.drop();
    expect(given.signIns).toHaveLength(0);
  });

  it('does not come back when the user signs out while the sign-in is pending', () => {
    const { provider, events, loginData, sockets, signIns } = setUp();
    provider.initializeWebSocket(HOME);
    sockets[0]!.drop();
    loginData.loggedout = true;
    signIns[0]!.answer.complete();
    expect(sockets).toHaveLength(1);

    // Signed out and in again before the answer: only the new sign-in's socket counts.
    loginData.loggedout = false;
    provider.initializeWebSocket(HOME);
    sockets[1]!.drop();
    events.publish('dologout');
    provider.initializeWebSocket(HOME);
    sockets[2]!.drop();
    signIns[1]!.answer.complete();
    expect(sockets).toHaveLength(3);
    signIns[2]!.answer.complete();
    expect(sockets).toHaveLength(4);
  });

  it('is replaced by the sign-in after a resume, unless something tells that it lives', () => {
    const { provider, phone, sockets } = setUp();
    provider.initializeWebSocket(HOME);
    sockets[0]!.connect();
    phone.platform.resume.next();
    provider.initializeWebSocket(HOME);
    expect([sockets.length, sockets[0]!.closed]).toEqual([2, 1]);

    sockets[1]!.connect();
    provider.initializeWebSocket(HOME);
    phone.platform.resume.next();
    sockets[1]!.send(frame());
    provider.initializeWebSocket(HOME);
    phone.sockets.noticeSilence = true;
    phone.platform.resume.next();
    provider.initializeWebSocket(HOME);
    expect(sockets).toHaveLength(2);
  });

  it('is one at a time, and only the current one is heard', () => {
    const { provider, events, sockets, signIns, device } = setUp();
    const news = frame({ eventType: 'DEVICE_STATUS_CHANGE', endpointclientname: 'd1' });

    provider.initializeWebSocket(HOME);
    provider.initializeWebSocket(HOME);
    expect(sockets).toHaveLength(1);

    provider.initializeWebSocket('ws://other:7580/events');
    expect(sockets.map(({ address, closed }) => [address, closed])).toEqual([
      [HOME, 1],
      ['ws://other:7580/events', 0],
    ]);
    sockets[0]!.send(news);
    sockets[0]!.drop();
    sockets[1]!.connect();
    provider.initializeWebSocket(HOME);
    expect(sockets).toHaveLength(2);
    expect(device).toEqual([{}]);

    events.publish('dologout');
    events.publish('dologout');
    expect(sockets[1]!.closed).toBe(1);
    sockets[1]!.send(news);
    sockets[1]!.drop();
    expect(device).toEqual([{}]);
    expect(signIns).toHaveLength(0);
  });
});

describe('live events', () => {
  function listen() {
    const given = setUp();
    given.provider.initializeWebSocket(HOME);
    const socket = given.sockets[0]!;
    socket.connect();
    return { ...given, socket };
  }

  it('go to the stream of their kind', () => {
    const { socket, device, automation, provider } = listen();
    const dimmed = {
      eventType: 'DEVICE_CAPABILITY_STATUS_CHANGE',
      deviceType: 'dimmer',
      endpointclientname: 'dim:1',
      data: { IPSOActuation: [{ dimmer: 40 }] },
    };
    const battery = {
      eventType: 'DEVICE_ALARM',
      endpointclientname: 'lock:1',
      data: { batteryLevel: 12 },
    };
    const scene = { eventType: 'SCENE_STATE_CHANGE', endpointclientname: 's1', data: {} };
    socket.send(frame(dimmed, battery));
    socket.send(frame(battery));
    socket.send(frame({ ...dimmed, deviceType: 'controller' }));
    socket.send(frame({ ...dimmed, eventType: 'NEW_DEVICE_ADDED' }));
    socket.send(frame(scene));

    expect(device).toEqual([{}, dimmed, {}, battery, {}]);
    expect(automation).toEqual([{}, scene]);
    const late: object[] = [];
    provider.automationNotification.subscribe((event) => late.push(event));
    provider.deviceNotification.subscribe((event) => late.push(event));
    expect(late).toEqual([scene, {}]);
  });

  it('can be odd without doing harm', () => {
    const { socket, device, alerts } = listen();
    const frames = ['', 'no JSON', 'null', '[]', '{"properties":null}', frame(), frame(null)];
    frames.push('{"properties":{"notify":{"0":{"eventSeverity":"Info"}}}}', frame('text'));
    for (const text of frames) socket.send(text);
    expect(device).toEqual([{}]);

    const eventType = 'DEVICE_STATUS_CHANGE';
    const data = { IPSOActuation: null, SensorAlarm: [null, 5], Other: [{ a: 1 }] };
    socket.send(frame({ eventType, endpointclientname: 7, name: {}, message: 3, data }));
    socket.send(frame({ eventType, data: 'text' }));
    socket.send(frame({ eventType: 'DEVICE_ALARM', data: { batteryLevel: 'x' } }));
    expect(device).toEqual([
      {},
      { eventType, endpointclientname: 7, data: { SensorAlarm: [{}, {}], Other: [{ a: 1 }] } },
      {},
      { eventType, data: {} },
      {},
      { eventType: 'DEVICE_ALARM', data: {} },
      {},
    ]);
    expect(alerts).toEqual([]);
  });

  it('of weight raise an alert while the app is in the foreground', async () => {
    const { socket, loginData, alerts, device } = listen();
    const event = {
      eventType: 'DEVICE_STATUS_CHANGE',
      deviceType: 'controller',
      name: '<b>Hall</b>',
      message: 'Switched on',
    };
    for (const eventSeverity of ['Info', 'Emergency', 'information', 'No Alert', undefined]) {
      socket.send(frame({ ...event, eventSeverity }));
    }
    socket.send(frame({ ...event, eventSeverity: 'Info', message: undefined }));
    loginData.isForeground = false;
    socket.send(frame({ ...event, eventSeverity: 'Info', deviceType: 'plug' }));
    await vi.dynamicImportSettled();

    const alert = { header: '<b>Hall</b>', subHeader: 'Switched on', buttons: ['OK'] };
    expect(alerts).toEqual([alert, alert]);
    expect(device).toHaveLength(3);
  });

  it('close the video window when a camera goes offline', () => {
    const { socket, events, loginData } = listen();
    let closes = 0;
    events.subscribe('closeInAppBrowswer', () => closes++);
    socket.send(frame({ name: 'Door camera', message: 'is offline' }));
    expect(closes).toBe(1);
    socket.send(frame({ name: 'Camera', message: 'is offline' }));
    socket.send(frame({ name: 'Door camera', message: 'is online' }));
    loginData.isForeground = false;
    socket.send(frame({ name: 'Door camera', message: 'is offline' }));
    expect(closes).toBe(1);
  });
});
