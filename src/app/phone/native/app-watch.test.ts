/*
 * Checks that `AppWatch` drops a resume when a pause comes before its preparation has ended.
 */
import { NgZone } from '@angular/core';

import { AppWatch } from './app-watch';

it('a resume that a pause overtakes is never told', async () => {
  const reads: (() => void)[] = [];
  const watch = new AppWatch(new NgZone({}), () => new Promise((done) => reads.push(done)));
  const told: string[] = [];
  watch.pause.subscribe(() => told.push('pause'));
  watch.resume.subscribe(() => told.push('resume'));

  const overtaken = watch.wake();
  watch.sleep();
  const awake = watch.wake();
  // Both preparations end only now: the first wake noted 1, but the count stands at 3.
  for (const done of reads) done();
  await Promise.all([overtaken, awake]);
  expect(told).toEqual(['pause', 'resume']);
});
