/*
 * Builds a phone for an ordinary browser tab. Most members give the "nothing there" answer of
 * their interface, while the network state, the sockets and opening an address really work. One
 * NetworkWatch holds the online state: the window's online and offline events feed it, and the
 * same object is handed out as the network facility.
 */
import type { NgZone } from '@angular/core';
import { EMPTY, NEVER } from 'rxjs';

import { NetworkWatch } from './network-watch';
import type { Phone } from './phone';
import { webSockets } from './web-sockets';

/** A plain browser: no facility of a phone, yet the app starts and can sign in. */
export function plainPhone(zone: NgZone): Phone {
  const network = new NetworkWatch(zone);
  // A browser knows only whether it is online.
  const readNetwork = () => network.report(navigator.onLine ? 'wifi' : 'none');
  // The first report only sets the kind and fires no event, as there is no earlier kind to compare
  // with. It runs before the return, so ready() can resolve at once with the status known.
  readNetwork();
  window.addEventListener('online', readNetwork);
  window.addEventListener('offline', readNetwork);

  // Object.assign below extends the watch itself instead of copying it, so network.kind keeps
  // following later reports.
  return {
    platform: {
      isNative: false,
      kind: 'other',
      ready: async () => undefined,
      pause: NEVER,
      resume: NEVER,
      // Nothing is registered, yet the caller still gets a release function that it can call.
      onHardwareBack: () => () => undefined,
      minimize: () => undefined,
    },
    shell: {
      statusBar: () => undefined,
      hideSplash: () => undefined,
      hideKeyboard: () => undefined,
      lockOrientation: () => undefined,
    },
    app: { version: async () => undefined },
    store: {
      get: async () => undefined,
      set: async () => undefined,
      remove: async () => undefined,
    },
    secureStore: { get: async () => undefined, set: async () => undefined },
    sqlite: { available: false, open: async () => ({ run: async () => [] }) },
    network: Object.assign(network, { wifiAddress: async () => undefined }),
    sockets: webSockets(zone),
    push: {
      token: async () => undefined,
      deviceIdentifier: async () => '',
      messages: EMPTY,
      backgroundExecution: undefined,
    },
    windows: { open: () => undefined },
    httpAuthentication: { authenticate: async () => false },
    outside: {
      // With noopener the opened page gets no window.opener through which to reach the app.
      open: (address) => void window.open(address, '_blank', 'noopener'),
      launchApp: async () => false,
    },
    files: { downloadDirectory: '', download: async () => undefined },
    photos: {
      testRead: async () => undefined,
      askAccess: async () => false,
      saveVideo: async () => undefined,
    },
  };
}
