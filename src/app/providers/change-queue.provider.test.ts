import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';

import { ChangeQueue } from './change-queue.provider';
import { RootNavigation } from './navigation/root-navigation.provider';

it('sends changes one by one, and none of an earlier user', async () => {
  const queue = TestBed.inject(ChangeQueue);
  const sent: string[] = [];
  const answers: (() => void)[] = [];
  const send = (subject: string, change: string) =>
    queue.run(subject, () => {
      sent.push(change);
      return new Promise<void>((answer) => answers.push(answer));
    });
  const settle = () => new Promise((done) => setTimeout(done));

  const first = send('lamp', 'on');
  void send('lamp', 'off');
  void send('lock', 'locked');
  let isThrough = false;
  queue.ended('lamp').subscribe(() => (isThrough = true));
  await settle();
  expect(sent).toEqual(['on', 'locked']);

  answers[0]!();
  await first;
  await settle();
  expect([sent, isThrough]).toEqual([['on', 'locked', 'off'], false]);

  void send('lamp', 'on again');
  TestBed.inject(RootNavigation).loginShown.next();
  await firstValueFrom(queue.ended('lamp'));
  answers[2]!();
  await settle();
  expect(sent).not.toContain('on again');
});
