import { Injectable, inject } from '@angular/core';

import { inTurn } from '../in-turn';
import { RootNavigation } from './navigation/root-navigation.provider';

/**
 * Changes to one thing, such as the quick taps on a switch, one after the other: the last one wins.
 * They go on when their page is left, and a page that is opened meanwhile reads after them.
 */
@Injectable({ providedIn: 'root' })
export class ChangeQueue {
  private queues = new Map<unknown, ReturnType<typeof inTurn>>();

  constructor() {
    inject(RootNavigation).loginShown.subscribe(() => (this.queues = new Map()));
  }

  run<Result>(subject: unknown, change: () => Promise<Result>): Promise<Result> {
    const { queues } = this;
    const queue = queues.get(subject) ?? inTurn();
    queues.set(subject, queue);
    // What an earlier user left waiting is not sent in the name of the next one.
    const neverSent = () => new Promise<Result>(() => undefined);
    return queue(() => (queues === this.queues ? change() : neverSent()));
  }

  /** When the changes so far are through. */
  async ended(subject: unknown): Promise<void> {
    await this.queues.get(subject)?.(async () => undefined);
  }
}
