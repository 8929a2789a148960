import type { NgZone } from '@angular/core';
import { Subject } from 'rxjs';

/** Tells in their order when the app falls asleep and wakes. */
export class AppWatch {
  readonly pause = new Subject<void>();
  readonly resume = new Subject<void>();
  private changes = 0;

  constructor(
    private readonly zone: NgZone,
    /** What has to be known before anybody hears of a resume. */
    private readonly prepare: () => Promise<void>,
  ) {}

  sleep(): void {
    this.changes++;
    this.zone.run(() => this.pause.next());
  }

  /** A pause that overtakes it wins: the app is not awake any more. */
  async wake(): Promise<void> {
    const change = ++this.changes;
    await this.prepare();
    if (change === this.changes) this.zone.run(() => this.resume.next());
  }
}
