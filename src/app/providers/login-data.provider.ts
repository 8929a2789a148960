import { Injectable } from '@angular/core';

import { Constants } from './constants';

/** 1 gateway administrator, 2 gateway user, 3 IoT administrator, 4 IoT user. */
export type UserType = 1 | 2 | 3 | 4;

/** The sign-in state that every screen and the transport read. Never written to the log. */
@Injectable({ providedIn: 'root' })
export class LoginDataProvider {
  username = '';
  password = '';
  usernameIOT = '';
  passwordIOT = '';
  /** The gateway's address as the user typed it. */
  ontIP = '';
  ontPort = '7580';
  remoteUrl: string | undefined;
  remoteMode: boolean | undefined;
  userType: UserType | undefined;
  /** false only while somebody is signed in. */
  loggedout: boolean | undefined;
  isForeground: boolean | undefined;

  private readonly signInHolds = new Set<symbol>();

  /** Whether a resume signs in again: it would take the user away from what runs. */
  get connectDomvaro(): boolean {
    return this.signInHolds.size === 0;
  }

  /** Keeps a resume from signing in again until the function that it returns is called. */
  holdSignIn(): () => void {
    const hold = Symbol();
    this.signInHolds.add(hold);
    return () => void this.signInHolds.delete(hold);
  }

  get isSignedInAtHome(): boolean {
    return !this.loggedout && !this.remoteMode;
  }

  /** What was stored or sent can hold the type as text. */
  get isIotAdmin(): boolean {
    return Number(this.userType) === Constants.IOT_ADMIN;
  }

  /** Smoke detectors and the like can be the administrator's alone. */
  maySee({ eventSeverity }: { eventSeverity?: string }): boolean {
    return this.isIotAdmin || eventSeverity !== Constants.EVENT_EMERGENCY;
  }

  setOntIP(address: string): void {
    this.ontIP = address;
  }

  setOntPort(port: string): void {
    this.ontPort = port;
  }

  getBaseUrl(): string {
    return `http://${this.gateway()}/`;
  }

  getIotLocalUrl(): string {
    return `http://${this.host()}:${this.ontPort}/`;
  }

  getWebSocketUrl(): string {
    return `ws://${this.host()}:${this.ontPort}/remote/events/com/olvenu/domvaro/odm/ALL`;
  }

  /** People paste whole addresses: keep what names the gateway, with its port. */
  private gateway(): string {
    return this.ontIP
      .trim()
      .replace(/^https?:\/\//i, '')
      .replace(/\/.*$/s, '');
  }

  private host(): string {
    return this.gateway().replace(/:.*$/s, '');
  }
}
