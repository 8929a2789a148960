import { Injectable } from '@angular/core';
import { Subscription } from 'rxjs';

export type AppEvent =
  | 'hideTabBar'
  | 'showTabBar'
  | 'showSpinner'
  | 'hideSpinner'
  | 'dologout'
  | 'refreshHomePage'
  | 'unSubscribeNetworkEvents'
  | 'closeInAppBrowswer';

/** The app-wide bus: events arrive at once, in the order in which their listeners came. */
@Injectable()
export class AppEvents {
  private readonly listeners = new Map<AppEvent, Set<() => void>>();

  subscribe(event: AppEvent, listener: () => void): Subscription {
    const own = () => listener();
    const all = this.listeners.get(event) ?? new Set();
    this.listeners.set(event, all.add(own));
    return new Subscription(() => all.delete(own));
  }

  publish(event: AppEvent): void {
    for (const listener of [...(this.listeners.get(event) ?? [])]) listener();
  }
}
