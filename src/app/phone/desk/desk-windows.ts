/*
 * Lays a full-screen panel with a camera's picture and a close button over the page and returns an
 * object that acts as an in-app window. `open` attaches the panel, tells a first load event one
 * task later and sets the picture's address, after signing in where credentials are given. Visible
 * windows are kept in `shown`, from whose end `closeTop` takes; events are told inside the Angular
 * zone.
 */
import type { NgZone } from '@angular/core';
import { Subject } from 'rxjs';

import type { InAppWindow, InAppWindowOptions } from '../phone';
import { deskAddress, signInToCamera } from './desk-cameras';

export type WindowEvent = 'loadStart' | 'loadError';

export interface DeskWindows {
  open(address: string, options: InAppWindowOptions, loads: boolean): InAppWindow;
  /** Closes the window on top, as the back button does; false when none is shown. */
  closeTop(): boolean;
  /** Lets the newest window tell this. */
  tell(event: WindowEvent): void;
}

const LOOK = `
  :host { position: fixed; inset: 0; z-index: 100000; background: #000 }
  :host([hidden]) { display: none }
  button {
    position: fixed; top: 12px; right: 10px; height: 44px; padding: 0 16px;
    border: 1px solid #fff4; border-radius: 22px; background: #011133; color: #fff; font: inherit
  }
  img { width: 100%; height: 100%; object-fit: contain }`;

/** Shows a camera's picture over the app; `record` hears of scripts and styles. */
export function deskWindows(
  zone: NgZone,
  record: (operation: string, ...given: unknown[]) => void,
): DeskWindows {
  const shown: InAppWindow[] = [];
  // Follows the window opened last, hidden ones included. It still points there after that window
  // closes, when its `tell` does nothing because the panel has left the document.
  let tellNewest: DeskWindows['tell'] = () => undefined;

  return {
    closeTop() {
      const top = shown.at(-1);
      top?.close();
      return top !== undefined;
    },
    tell: (event) => tellNewest(event),
    open(address, { credentials, hidden = false }, loads) {
      const loadStart = new Subject<void>();
      const loadError = new Subject<void>();
      const exit = new Subject<void>();

      const panel = document.createElement('div');
      panel.hidden = hidden;
      const content = panel.attachShadow({ mode: 'open' });
      const insertStyle = (css: string) => {
        content.append(Object.assign(document.createElement('style'), { textContent: css }));
      };
      insertStyle(LOOK);
      const picture = Object.assign(document.createElement('img'), { alt: '' });
      const button = document.createElement('button');
      button.textContent = 'Close window';
      content.append(picture, button);
      document.body.append(panel);

      const page: InAppWindow = {
        loadStart,
        loadError,
        exit,
        runScript: (code) => record('runScript', code),
        insertStyle(css) {
          record('insertStyle', css);
          insertStyle(css);
        },
        close() {
          // A second call ends here, so `exit` is told once. It also keeps the splice below from
          // getting an index of -1, which would remove another window from the end of the list.
          if (!panel.isConnected) return;
          // An image that is only removed goes on loading its stream.
          picture.removeAttribute('src');
          panel.remove();
          if (!hidden) shown.splice(shown.indexOf(page), 1);
          record('close');
          setTimeout(() => zone.run(() => exit.next()));
        },
      };
      button.addEventListener('click', () => page.close());
      if (!hidden) shown.push(page);

      const tell = (event: WindowEvent) => {
        if (panel.isConnected) zone.run(() => ({ loadStart, loadError })[event].next());
      };
      tellNewest = tell;
      // A Subject keeps nothing for late subscribers, and the caller can subscribe only once
      // `open` has returned, so the event waits for a later task.
      setTimeout(() => tell(loads ? 'loadStart' : 'loadError'));
      const show = () => {
        // Signing in takes time, and a window closed meanwhile must not start loading its stream.
        if (panel.isConnected) picture.src = deskAddress(address);
      };
      if (loads && credentials) void signInToCamera(address, credentials).then(show);
      else if (loads) show();
      return page;
    },
  };
}
