import { Injectable } from '@angular/core';
import { Subscription } from 'rxjs';

export type AppEvent =
  | 'hideTabBar'
  | 'showTabBar'
  | 'showSpinner'
  | 'hideSpinner'
  | 'dologout'
  | 'refreshHomePage'
  | 'homeTapped'
  | 'unSubscribeNetworkEvents'
  | 'closeInAppBrowswer';

/** What an event is about: the page, for those on the tab bar (`pageTabBar()`). */
type Listener = (page?: Element) => void;

/** The app-wide bus: events arrive at once, in the order in which their listeners came. */
@Injectable({ providedIn: 'root' })
export class AppEvents {
  private readonly listeners = new Map<AppEvent, Set<Listener>>();

  subscribe(event: AppEvent, listener: Listener): Subscription {
    const own: Listener = (page) => listener(page);
    const all = this.listeners.get(event) ?? new Set();
    this.listeners.set(event, all.add(own));
    return new Subscription(() => all.delete(own));
  }

  publish(event: AppEvent, page?: Element): void {
    for (const listener of [...(this.listeners.get(event) ?? [])]) listener(page);
  }
}
