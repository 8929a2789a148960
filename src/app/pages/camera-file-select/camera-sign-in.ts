import { DestroyRef, Injectable, inject } from '@angular/core';
import { firstValueFrom, map, merge } from 'rxjs';

import { type InAppWindow, PHONE } from '../../phone/phone';
import type { CameraAccess } from '../../providers/devices/device';

/** By then the window has answered the camera. */
const WINDOW_TIME = 1000;

/** Lets the app show a camera's own pictures: the camera asks the phone for an account first. */
@Injectable()
export class CameraSignIn {
  private readonly phone = inject(PHONE);
  private readonly page = inject(DestroyRef);

  /** False for a camera that cannot be reached or has refused. */
  async authenticateCamera(address: string, camera: CameraAccess | undefined): Promise<boolean> {
    const { username = '', password = '' } = camera ?? {};
    const { platform, windows, httpAuthentication } = this.phone;
    const url = `https://${address}/`;
    if (platform.kind !== 'android') {
      return httpAuthentication.authenticate(url, username, password).catch(() => false);
    }
    const credentials = { username, password };
    const window = windows.open(`${url}video/mjpg.cgi`, { credentials, hidden: true });
    return window !== undefined && (await this.hasBegun(window));
  }

  /** The window never shows, and its page never ends to load. */
  private async hasBegun(window: InAppWindow): Promise<boolean> {
    this.page.onDestroy(() => window.close());
    window.runScript('window.resizeTo(10,10)');
    window.loadError.subscribe(() => setTimeout(() => window.close()));
    const hasBegun = await firstValueFrom(
      merge(window.loadStart.pipe(map(() => true)), window.exit.pipe(map(() => false))),
    );
    setTimeout(() => window.close(), WINDOW_TIME);
    return hasBegun;
  }
}
