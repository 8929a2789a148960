/*
 * Opens addresses in windows of the phone's plug-in and gives each the app's window interface. The
 * plug-in's callback feeds three subjects inside the Angular zone, while scripts, styles and
 * closing wait for the promise that names the window, so they can be called right after opening.
 */
import type { NgZone } from '@angular/core';
import { Subject } from 'rxjs';

import type { InAppWindow, InAppWindowOptions, InAppWindows } from '../phone';
import { PhoneExtras, type WindowEvent } from './phone-extras';

/** Also on a phone that is wider than the picture. */
const WHOLE_PICTURE = 'img{height:100%;object-fit:contain}';

export function androidWindows(zone: NgZone): InAppWindows {
  return { open: (address, options = {}) => openWindow(zone, address, options) };
}

function openWindow(
  zone: NgZone,
  address: string,
  { credentials, hidden }: InAppWindowOptions,
): InAppWindow {
  const events = {
    loadStart: new Subject<void>(),
    loadError: new Subject<void>(),
    exit: new Subject<void>(),
  };
  const tell = (type: WindowEvent['type']) => zone.run(() => events[type].next());
  // An empty event and a rejected opening both end here; telling `exit` as well lets whoever waits
  // for the window's end go on.
  const fail = () => {
    tell('loadError');
    tell('exit');
  };
  const opened = PhoneExtras.openWindow({ address, ...credentials, hidden }, (event) => {
    if (event) tell(event.type);
    else fail();
  });
  opened.catch(fail);

  const runScript = (script: string) =>
    void opened
      .then((window) => PhoneExtras.runInWindow({ window, script }))
      .catch(() => undefined);
  return {
    ...events,
    runScript,
    // `JSON.stringify` makes the CSS a quoted literal, so quotes or line breaks in it can't break
    // the script.
    insertStyle: (css) =>
      runScript(
        `document.head.append(Object.assign(document.createElement('style'), { textContent: ${JSON.stringify(WHOLE_PICTURE + css)} }))`,
      ),
    close: () =>
      void opened.then((window) => PhoneExtras.closeWindow({ window })).catch(() => undefined),
  };
}
