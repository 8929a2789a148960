import { DestroyRef, Injectable, type OnDestroy, inject } from '@angular/core';

import { PHONE, type PhoneSocket } from '../../phone/phone';
import { parseJson } from '../transport/answer';
import { type LiveEvent, firstEvent } from '../live-events/live-event';
import { logFailure } from '../transport/log-failure';
import { LoginDataProvider } from '../login-data.provider';
import { moduleMessage } from '../transport/module-message';
import { SOCKET_OPTIONS } from '../live-events/notification.provider';
import { PairingProvider } from './pairing.provider';

export interface ControllerModes {
  /** Lets devices join, or leave. */
  start: string;
  idle: string;
}

export interface SessionHandlers {
  /** The controller is ready and its events can come. */
  open(): void;
  event(event: LiveEvent): void;
  /** The controller has not taken the mode, or says nothing any more: then without a message. */
  failed(message?: string): void;
}

/**
 * One wait for a device that joins or leaves: the controller in the mode for it, and a live socket
 * of its own for the outcome. A page provides it for itself, with its `PairingProvider`, and takes
 * it along when it goes.
 */
@Injectable()
export class ControllerSession implements OnDestroy {
  /** The controller can wait for one device at a time. */
  private static current: ControllerSession | undefined;

  private readonly loginData = inject(LoginDataProvider);
  private readonly pairing = inject(PairingProvider);
  private readonly phone = inject(PHONE);
  private readonly page = inject(DestroyRef);

  private modes: ControllerModes | undefined;
  private releaseSignIn: (() => void) | undefined;
  private webSocket: PhoneSocket | undefined;
  /** False once the controller has refused, or is idle again: then there is nothing to undo. */
  private _resetToNormal = true;

  /** Without modes it only listens. */
  start(modes: ControllerModes | undefined, handlers: SessionHandlers): void {
    this.modes = modes;
    ControllerSession.current = this;
    // A new sign-in on resume would take the user back to the first tab.
    this.releaseSignIn = this.loginData.holdSignIn();
    if (!modes) {
      this.subscribeToEvent(handlers);
      return;
    }
    this.pairing.pairing(modes.start).subscribe({
      next: () => {
        if (!this.page.destroyed) this.subscribeToEvent(handlers);
        // The page went first, and its idle request may have come before the mode was set. Another
        // search that has begun since must not end by it.
        else if (ControllerSession.current?.modes?.idle !== modes.idle) this.putToIdle();
      },
      error: (failure: unknown) => {
        if (this.page.destroyed) return;
        this._resetToNormal = false;
        handlers.failed(moduleMessage(failure));
      },
    });
  }

  /** Gives back what the wait took. */
  resetToDefault(): void {
    this.releaseSignIn?.();
    if (ControllerSession.current === this) ControllerSession.current = undefined;
    if (!this._resetToNormal) return;
    this._resetToNormal = false;
    const socket = this.webSocket;
    this.webSocket = undefined;
    socket?.close();
    this.putToIdle();
  }

  ngOnDestroy(): void {
    this.resetToDefault();
  }

  private subscribeToEvent({ open, event, failed }: SessionHandlers): void {
    const socket = this.phone.sockets.open(this.loginData.getWebSocketUrl(), SOCKET_OPTIONS, {
      open,
      message: (text) => {
        const first = firstEvent(parseJson(text));
        if (first) event(first);
      },
      error: () => console.error('Pairing socket error'),
      close: () => {
        // One that was closed here reports it too.
        if (this.webSocket === socket) failed();
      },
    });
    this.webSocket = socket;
  }

  private putToIdle(): void {
    if (!this.modes) return;
    const { idle } = this.modes;
    this.pairing.pairing(idle).subscribe({
      error: (failure: unknown) => logFailure(`POST odm/smartcontroller/${idle}`, failure),
    });
  }
}
