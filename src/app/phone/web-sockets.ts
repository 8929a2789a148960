import type { NgZone } from '@angular/core';

import type { PhoneSocket, SocketHandlers, SocketOptions, Sockets } from './phone';

/** Starts a socket that tells its events. It may throw for an address that names none. */
export type Connect = (
  address: string,
  origin: string,
  tell: Required<SocketHandlers>,
) => { close(): void };

/** Sockets with a limit for connecting and one close event for every attempt. */
export function webSockets(zone: NgZone, connect: Connect = connectWebView): Sockets {
  return {
    noticeSilence: connect !== connectWebView,
    open: (address, options, handlers) =>
      zone.runOutsideAngular(() => openSocket(zone, connect, address, options, handlers)),
  };
}

/** The web view's own socket: it announces the origin of the page. */
const connectWebView: Connect = (address, _origin, tell) => {
  const socket = new WebSocket(address);
  socket.addEventListener('open', tell.open);
  socket.addEventListener('message', ({ data }: MessageEvent<unknown>) => {
    if (typeof data === 'string') tell.message(data);
  });
  socket.addEventListener('error', tell.error);
  socket.addEventListener('close', tell.close);
  return socket;
};

function openSocket(
  zone: NgZone,
  connect: Connect,
  address: string,
  { origin, connectLimit }: SocketOptions,
  handlers: SocketHandlers,
): PhoneSocket {
  let state: PhoneSocket['state'] = 'connecting';
  let ended = false;
  let socket: { close(): void } | undefined;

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
    socket = connect(address, origin, {
      open: () => {
        if (state !== 'connecting') return;
        clearTimeout(timer);
        state = 'open';
        zone.run(() => handlers.open?.());
      },
      message: (text) => {
        if (state === 'open') zone.run(() => handlers.message?.(text));
      },
      error: () => {
        if (!ended) zone.run(() => handlers.error?.());
      },
      close: end,
    });
  } catch {
    // An address that names no socket fails like any other attempt: later, through the handlers.
    setTimeout(fail);
    return { state: 'closed', close: () => undefined };
  }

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
