import { Component, ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject, defer, firstValueFrom, of } from 'rxjs';

import { AppEvents } from '../../providers/app-events.provider';
import { Refusal } from '../../providers/transport/answer';
import { TransportFailure } from '../../providers/transport/http.provider';
import { ScreenTasks } from './screen-tasks';

@Component({ template: '', providers: [ScreenTasks] })
class Screen {}

const handleError = vi.fn();

function openScreen() {
  TestBed.configureTestingModule({
    providers: [{ provide: ErrorHandler, useValue: { handleError } }],
  });
  const fixture = TestBed.createComponent(Screen);
  return { fixture, tasks: fixture.debugElement.injector.get(ScreenTasks) };
}

beforeEach(() => void handleError.mockClear());

it('ignores a second save while one runs, unless every tap counts', () => {
  const { tasks } = openScreen();
  const [first, second, third] = [new Subject(), new Subject(), new Subject()];
  tasks.save(first);
  tasks.save(second);
  tasks.send(third);
  expect([first.observed, second.observed, third.observed]).toEqual([true, false, true]);
  first.error(new Refusal(1));
  expect(tasks._saved).toBe(false);

  tasks.save(second);
  second.next(undefined);
  expect(tasks._saved).toBe(true);
  const taps = [new Subject(), new Subject()];
  for (const tap of taps) tasks.save(tap, undefined, undefined, { everyTap: true });
  expect(taps.every(({ observed }) => observed)).toBe(true);
});

it('ignores a second save while the first one leaves the page', async () => {
  const { tasks } = openScreen();
  const [left, second] = [new Subject(), new Subject()];
  tasks.save(of(undefined), () => firstValueFrom(left));
  tasks.save(second);
  expect(second.observed).toBe(false);
  left.next(undefined);
  await vi.waitFor(() => expect(tasks.saving).toBe(false));
});

it.each(['another tab', 'back'])('ends reads and finishes changes on leaving by %s', (way) => {
  const { fixture, tasks } = openScreen();
  const [read, saved, failed] = [new Subject(), new Subject(), new Subject()];
  const follow = vi.fn();
  tasks.load(read, follow);
  tasks.save(saved, follow);
  tasks.send(failed, follow);
  if (way === 'back') fixture.destroy();
  else tasks.leave();
  expect([read.observed, saved.observed, failed.observed]).toEqual([false, true, true]);

  saved.next(undefined);
  failed.error(new TransportFailure('http', 500));
  expect(follow).not.toHaveBeenCalled();
  // Whoever comes back still has to learn of a failure.
  const _errorMsg = way === 'back' ? undefined : 'Connection failed! Please try again.';
  expect(tasks).toMatchObject({ _showLoader: false, _errorMsg, _saved: false });
});

it('turns on while one read leads to the next', () => {
  const { tasks } = openScreen();
  const [first, second] = [new Subject(), new Subject()];
  tasks.load(first, () => tasks.load(second, () => undefined));
  first.next({});
  expect(tasks._showLoader).toBe(true);
  second.next({});
  expect(tasks._showLoader).toBe(false);
});

it('reports what no gateway can have caused, and only that', () => {
  const { tasks } = openScreen();
  const read = new Subject();
  const bug = new TypeError('x is undefined');
  tasks.load(read, () => {
    throw bug;
  });
  read.next({});
  expect(handleError.mock.calls).toEqual([[bug]]);
  expect(tasks._errorMsg).toBe('Connection failed! Please try again.');

  const refused = new Subject();
  tasks.save(refused);
  refused.error(new Refusal(1));
  const unanswered = new Subject();
  tasks.load(unanswered, () => undefined);
  unanswered.error(new TransportFailure('timeout'));
  expect(handleError).toHaveBeenCalledTimes(1);
});

it('shows no read that overlapped with a change, but a new one after it', () => {
  const { tasks } = openScreen();
  const reads: Subject<string>[] = [];
  const shown: string[] = [];
  const read = defer(() => {
    const next = new Subject<string>();
    reads.push(next);
    return next;
  });
  const change = new Subject<void>();

  tasks.load(read, (answer) => shown.push(answer));
  tasks.send(change);
  reads[0]?.next('old');
  // Whoever comes in meanwhile waits too.
  tasks.load(read, (answer) => shown.push(answer));
  expect([shown, reads.length, tasks._showLoader]).toEqual([[], 1, true]);
  change.next();
  for (const late of reads.slice(1)) late.next('new');
  expect(shown).toEqual(['new', 'new']);
});

it.each([
  ['a save that was not answered', 'save', new TransportFailure('timeout'), 2],
  ['a refused save, for what was typed stays', 'save', new Refusal(1), 1],
  ['a switch that did not move', 'send', new Refusal(1), 2],
] as const)('after %s the page is read %4$i times', (_, way, failure, times) => {
  const { tasks } = openScreen();
  let reads = 0;
  tasks.loadPage(
    defer(() => [++reads]),
    () => undefined,
  );
  const change = new Subject();
  tasks[way](change, undefined, 'Not saved');
  change.error(failure);
  expect([reads, tasks._errorMsg]).toEqual([times, 'Not saved']);

  const saved = new Subject<void>();
  tasks.save(saved);
  saved.next();
  expect(tasks._errorMsg).toBeUndefined();
});

it('reads again when something has changed, while the page is in view', () => {
  const { fixture, tasks } = openScreen();
  const changed = new Subject<void>();
  const read = vi.fn();
  tasks.rereadOn(changed, read);
  const readsAfter = (event: string) => {
    (fixture.nativeElement as HTMLElement).dispatchEvent(new CustomEvent(event));
    changed.next();
    return read.mock.calls.length;
  };
  expect(['ionViewWillEnter', 'ionViewWillLeave', 'ionViewWillEnter'].map(readsAfter)).toEqual([
    1, 1, 2,
  ]);
  expect(changed.observed).toBe(true);

  // A page that is read once catches up with what it has missed, and only then.
  const catchUp = vi.fn();
  tasks.rereadOn(changed, catchUp, { readsOnce: true });
  const on = (event: string) =>
    (fixture.nativeElement as HTMLElement).dispatchEvent(new CustomEvent(event));
  for (const times of [1, 2]) {
    changed.next();
    expect(catchUp).toHaveBeenCalledTimes(times - 1);
    on('ionViewWillEnter');
    expect(catchUp).toHaveBeenCalledTimes(times);
    on('ionViewWillLeave');
  }
  on('ionViewWillEnter');
  expect(catchUp).toHaveBeenCalledTimes(2);

  fixture.destroy();
  expect(changed.observed).toBe(false);
});

it('reads once more what could not be read, when the home is there again', async () => {
  const { tasks } = openScreen();
  const [first, second] = [new Subject<string>(), new Subject<string>()];
  const reads = [first, second];
  const shown: string[] = [];
  const comeBack = async () => {
    TestBed.inject(AppEvents).publish('refreshHomePage');
    await new Promise((resolve) => setTimeout(resolve));
  };
  tasks.load(
    defer(() => reads.shift()!),
    (answer) => shown.push(answer),
  );
  first.error(new TransportFailure('http', 0));
  expect(tasks._errorMsg).toBeDefined();
  await comeBack();
  second.next('there');
  await comeBack();
  expect([shown, tasks._errorMsg]).toEqual([['there'], undefined]);
});
