import { Injectable, inject } from '@angular/core';
import { AsyncSubject, EMPTY, type Observable, defer, finalize, of, switchMap, take } from 'rxjs';

import { RootNavigation } from './navigation/root-navigation.provider';

/**
 * Changes to one thing, such as the quick taps on a switch, one after the other: the last one wins.
 * They go on when their page is left, and a page that is opened meanwhile reads after them.
 */
@Injectable({ providedIn: 'root' })
export class ChangeQueue {
  /** For each subject, the end of its last change. */
  private ends = new Map<unknown, Observable<void>>();

  constructor() {
    inject(RootNavigation).loginShown.subscribe(() => (this.ends = new Map()));
  }

  /** Takes its place when somebody subscribes. */
  send<Answer>(subject: unknown, change: Observable<Answer>): Observable<Answer> {
    return defer(() => {
      const { ends } = this;
      const end = new AsyncSubject<void>();
      const earlier = ends.get(subject) ?? of(undefined);
      ends.set(subject, end);
      return earlier.pipe(
        // What an earlier user left waiting is not sent in the name of the next one.
        switchMap(() => (ends === this.ends ? change : EMPTY)),
        take(1),
        finalize(() => {
          end.next();
          end.complete();
        }),
      );
    });
  }

  run<Result>(subject: unknown, change: () => Promise<Result>): Promise<Result> {
    return new Promise((next, error) => {
      this.send(subject, defer(change)).subscribe({ next, error });
    });
  }

  /** Delivers once, as soon as none is under way. */
  ended(subject: unknown): Observable<void> {
    return defer(() => {
      const end = this.ends.get(subject);
      if (!end) return of(undefined);
      const isLast = () => end === this.ends.get(subject);
      return end.pipe(switchMap(() => (isLast() ? of(undefined) : this.ended(subject))));
    });
  }
}
