import type { NgZone } from '@angular/core';
import { Subject } from 'rxjs';

import type { InAppWindow, InAppWindowOptions } from '../phone';

export interface DeskWindows {
  open(address: string, options: InAppWindowOptions, loads: boolean): InAppWindow;
  /** Closes the window on top, as the back button does; false when none is shown. */
  closeTop(): boolean;
}

/** Shows the page in a frame over the app; `record` hears of scripts and styles. */
export function deskWindows(
  zone: NgZone,
  record: (operation: string, ...given: unknown[]) => void,
): DeskWindows {
  const shown: InAppWindow[] = [];

  return {
    closeTop() {
      const top = shown.at(-1);
      top?.close();
      return top !== undefined;
    },
    open(address, { hidden = false }, loads) {
      const loadStart = new Subject<void>();
      const loadError = new Subject<void>();
      const exit = new Subject<void>();

      const panel = document.createElement('div');
      panel.hidden = hidden;
      panel.style.cssText = 'position:fixed;inset:0;z-index:100000;background:#000';
      const frame = document.createElement('iframe');
      frame.title = 'In-app window';
      frame.style.cssText = 'width:100%;height:100%;border:0';
      frame.setAttribute('sandbox', '');
      if (loads) frame.src = address;
      const button = document.createElement('button');
      button.textContent = 'Close window';
      button.style.cssText = 'position:absolute;top:8px;right:8px';
      panel.append(frame, button);
      document.body.append(panel);

      const page: InAppWindow = {
        loadStart,
        loadError,
        exit,
        runScript: (code) => record('runScript', code),
        insertStyle: (css) => record('insertStyle', css),
        close() {
          if (!panel.isConnected) return;
          panel.remove();
          if (!hidden) shown.splice(shown.indexOf(page), 1);
          record('close');
          setTimeout(() => zone.run(() => exit.next()));
        },
      };
      button.addEventListener('click', () => page.close());
      if (!hidden) shown.push(page);
      setTimeout(() => {
        if (panel.isConnected) zone.run(() => (loads ? loadStart : loadError).next());
      });
      return page;
    },
  };
}
