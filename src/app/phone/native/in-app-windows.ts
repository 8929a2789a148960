import type { NgZone } from '@angular/core';
import { InAppBrowser, ToolBarType } from '@capgo/inappbrowser';
import { Subject } from 'rxjs';

import type { InAppWindow, InAppWindowOptions, InAppWindows } from '../phone';

export function inAppWindows(zone: NgZone): InAppWindows {
  return { open: (address, options = {}) => openWindow(zone, address, options) };
}

function openWindow(
  zone: NgZone,
  address: string,
  { credentials, hidden = false }: InAppWindowOptions,
): InAppWindow {
  const loadStart = new Subject<void>();
  const loadError = new Subject<void>();
  const exit = new Subject<void>();
  let open = true;

  const tell = (event: Subject<void>) => {
    if (open) zone.run(() => event.next());
  };
  const end = () => {
    if (!open) return;
    tell(exit);
    open = false;
    for (const listener of listeners) void listener.then(({ remove }) => remove());
  };
  const listeners = [
    InAppBrowser.addListener('urlChangeEvent', () => tell(loadStart)),
    InAppBrowser.addListener('pageLoadError', () => tell(loadError)),
    InAppBrowser.addListener('closeEvent', end),
  ];
  const runScript = (code: string) => {
    if (open) void opened.then(() => InAppBrowser.executeScript({ code })).catch(() => undefined);
  };

  // A window that is told to close before it stands would stay.
  const opened = InAppBrowser.openWebView({
    url: address,
    credentials,
    toolbarType: ToolBarType.BLANK,
    // A device on the home network is reached by its address, for which no authority signs.
    ignoreUntrustedSSLError: credentials !== undefined,
    ...(hidden && { isPresentAfterPageLoad: true, width: 1, height: 1 }),
  });
  opened.catch(() => {
    tell(loadError);
    end();
  });

  return {
    loadStart,
    loadError,
    exit,
    runScript,
    insertStyle: (css) =>
      runScript(
        `document.head.append(Object.assign(document.createElement('style'), { textContent: ${JSON.stringify(css)} }))`,
      ),
    close() {
      if (open) void opened.then(() => InAppBrowser.close()).catch(end);
    },
  };
}
