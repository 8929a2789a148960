import { registerPlugin } from '@capacitor/core';

import type { DownloadRequest } from '../phone';

export type SocketEvent = { type: 'open' | 'error' | 'close' } | { type: 'message'; text: string };

export interface WindowEvent {
  type: 'loadStart' | 'loadError' | 'exit';
}

/** Our own plug-in in the Android and iOS projects, for what no package offers. */
export interface PhoneExtras {
  /** Resolves to what names the socket when it is closed. */
  openSocket(
    request: { address: string; origin: string },
    tell: (event: SocketEvent | null) => void,
  ): Promise<string>;
  closeSocket(options: { socket: string }): Promise<void>;

  wifiAddress(): Promise<{ address?: string }>;
  downloadDirectory(): Promise<{ path: string }>;
  download(request: DownloadRequest): Promise<{ address: string }>;

  /** Android. Resolves at once, to what names the window. */
  openWindow(
    request: { address: string; username?: string; password?: string; hidden?: boolean },
    tell: (event: WindowEvent | null) => void,
  ): Promise<string>;
  runInWindow(options: { window: string; script: string }): Promise<void>;
  closeWindow(options: { window: string }): Promise<void>;

  /** Android: whether this build knows its push service, without which registering ends the app. */
  pushAvailable(): Promise<{ available: boolean }>;

  /** iOS */
  enableBackgroundExecution(): Promise<void>;
  disableBackgroundExecution(): Promise<void>;
  authenticate(account: {
    address: string;
    username: string;
    password: string;
  }): Promise<{ authenticated: boolean }>;
  photoAccess(options: { ask: boolean }): Promise<{ granted: boolean }>;
}

export const PhoneExtras = registerPlugin<PhoneExtras>('PhoneExtras');
