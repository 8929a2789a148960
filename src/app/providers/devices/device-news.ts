import { Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type Observable, Subject, defer, finalize, map } from 'rxjs';

import type { Device } from './device';

/** Brings a record to what was told of its device; false for the record of another one. */
export type News = (device: Device) => boolean;

/**
 * Keeps records true. Screens hold records of their own for the same device: whatever is told of
 * it, by a live event or by a read of all devices, goes into each of them.
 */
@Injectable({ providedIn: 'root' })
export class DeviceNews {
  private readonly told = new Subject<News>();
  /** What each read under way has missed so far, in the order in which they began. */
  private readonly underWay: News[][] = [];

  tell(news: News, missedBy = this.underWay): void {
    this.note(news, missedBy);
    this.told.next(news);
  }

  /** For the reads under way alone: every record that a screen holds knows it already. */
  note(news: News, missedBy: readonly News[][] = this.underWay): void {
    for (const missed of missedBy) missed.push(news);
  }

  /**
   * Keeps these records up to date as long as the screen or the service lives that asks in its
   * constructor. `show` gets those that have changed.
   */
  follow(records: () => readonly Device[], show?: (changed: Device[]) => void): void {
    this.told.pipe(takeUntilDestroyed()).subscribe((news) => {
      const changed = records().filter(news);
      if (changed.length > 0) show?.(changed);
    });
  }

  /**
   * An answer can be older than what was told while it was on its way: `take` gets that too, for
   * the answer's records. News that it tells itself is missed by the earlier reads alone.
   */
  reading<Answer, Result>(
    read: Observable<Answer>,
    take: (answer: Answer, since: News, earlier: News[][]) => Result,
  ): Observable<Result> {
    return defer(() => {
      const missed: News[] = [];
      this.underWay.push(missed);
      const since: News = (device) => missed.filter((news) => news(device)).length > 0;
      const place = () => this.underWay.indexOf(missed);
      return read.pipe(
        map((answer) => take(answer, since, this.underWay.slice(0, place()))),
        finalize(() => this.underWay.splice(place(), 1)),
      );
    });
  }
}
