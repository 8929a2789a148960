import type { NgZone } from '@angular/core';

import type { PhoneSocket, SocketHandlers, SocketOptions, Sockets } from './phone';

/** The web view's own sockets, with a limit for connecting and one close event for every attempt. */
export function webSockets(zone: NgZone): Sockets {
  return {
    open: (address, options, handlers) =>
      zone.runOutsideAngular(() => openSocket(zone, address, options, handlers)),
  };
}

function openSocket(
  zone: NgZone,
  address: string,
  { connectLimit }: SocketOptions,
  handlers: SocketHandlers,
): PhoneSocket {
  let state: PhoneSocket['state'] = 'connecting';
  let ended = false;
  let socket: WebSocket | undefined;

  const fail = () => {
    if (ended) return;
    zone.run(() => handlers.error?.());
    end();
  };
  const end = () => {
    if (ended) return;
    ended = true;
    state = 'closed';
    clearTimeout(timer);
    zone.run(() => handlers.close?.());
  };
  const timer = setTimeout(() => {
    socket?.close();
    fail();
  }, connectLimit);

  try {
    socket = new WebSocket(address);
  } catch {
    // An address that names no socket fails like any other attempt: later, through the handlers.
    setTimeout(fail);
    return { state: 'closed', close: () => undefined };
  }
  socket.onopen = () => {
    if (state !== 'connecting') return;
    clearTimeout(timer);
    state = 'open';
    zone.run(() => handlers.open?.());
  };
  socket.onmessage = ({ data }: MessageEvent<unknown>) => {
    if (state === 'open' && typeof data === 'string') zone.run(() => handlers.message?.(data));
  };
  socket.onerror = () => {
    if (!ended) zone.run(() => handlers.error?.());
  };
  socket.onclose = end;

  return {
    get state() {
      return state;
    },
    close() {
      state = 'closed';
      clearTimeout(timer);
      socket.close();
    },
  };
}
