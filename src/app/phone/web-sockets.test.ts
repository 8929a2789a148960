/*
 * Checks the connecting limit and the single close event of webSockets against a fake WebSocket.
 * Each test opens a socket whose handlers append to events, drives it through FakeSocket.last and
 * the fake clock, and compares the order of what arrived. The stubs must be in place before open()
 * runs, because the global WebSocket is looked up at that moment.
 */
import { NgZone } from '@angular/core';

import type { SocketHandlers } from './phone';
import { webSockets } from './web-sockets';

class FakeSocket extends EventTarget {
  static last: FakeSocket;

  constructor(address: string) {
    super();
    // Throws before last is set, as a browser's constructor does for an address it can't use.
    if (!address.startsWith('ws:')) throw new SyntaxError(address);
    FakeSocket.last = this;
  }

  /** A browser reports an attempt that was broken off as an error and a close, a little later. */
  close(): void {
    setTimeout(() => this.fail(), 50);
  }

  fail(): void {
    this.tell('error');
    this.tell('close');
  }

  tell(event: string, data?: unknown): void {
    this.dispatchEvent(new MessageEvent(event, { data }));
  }
}

describe('webSockets', () => {
  let events: string[];

  function open(address = 'ws://home.test/') {
    const handlers: SocketHandlers = {
      open: () => events.push('open'),
      message: (text) => events.push(text),
      error: () => events.push('error'),
      close: () => events.push('close'),
    };
    return webSockets(new NgZone({})).open(address, { origin: '', connectLimit: 10_000 }, handlers);
  }

  beforeEach(() => {
    events = [];
    vi.useFakeTimers();
    vi.stubGlobal('WebSocket', FakeSocket);
  });

  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  it.each<[string, () => void]>([
    ['is refused', () => FakeSocket.last.fail()],
    ['does not connect in time', () => vi.advanceTimersByTime(10_000)],
  ])('closes once when an attempt %s', (_, fail) => {
    const socket = open();
    // One millisecond short of the limit, so nothing may have been told yet. In the second case
    // the next 10,000 ms pass the limit and also the 50 ms after which the fake reports its own
    // error and close; those must not be told again.
    vi.advanceTimersByTime(9_999);
    expect(events).toEqual([]);

    fail();
    expect(events).toEqual(['error', 'close']);
    expect(socket.state).toBe('closed');

    // An open that arrives after the end must not revive the socket.
    FakeSocket.last.tell('open');
    vi.runAllTimers();
    expect(events).toEqual(['error', 'close']);
  });

  it('fails for an address that names no socket, after the caller has its socket', () => {
    // The state is closed at once, but the handlers wait for a timer, so the caller holds its
    // socket before they run.
    expect(open('not an address').state).toBe('closed');
    expect(events).toEqual([]);
    vi.runAllTimers();
    expect(events).toEqual(['error', 'close']);
  });

  it('knows no limit once it is open, and hands on texts only until it is closed', () => {
    const socket = open();
    FakeSocket.last.tell('open');
    vi.advanceTimersByTime(60_000);
    FakeSocket.last.tell('message', 'one');
    // Data that is not a string is dropped without an event.
    FakeSocket.last.tell('message', new Blob());

    // The state turns to closed immediately, which drops "late"; the error and close still come,
    // once the fake reports them 50 ms later.
    socket.close();
    FakeSocket.last.tell('message', 'late');
    vi.runAllTimers();
    expect(events).toEqual(['open', 'one', 'error', 'close']);
  });
});
