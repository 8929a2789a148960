import { Component, ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';

import { Refusal } from '../../providers/transport/answer';
import { ErrorParser } from '../../providers/transport/error-parser';
import { TransportFailure } from '../../providers/transport/http.provider';
import { ScreenTasks } from './screen-tasks';

@Component({ template: '', providers: [ScreenTasks] })
class Screen {}

const handleError = vi.fn();

function openScreen() {
  TestBed.configureTestingModule({
    providers: [ErrorParser, { provide: ErrorHandler, useValue: { handleError } }],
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
  expect(tasks).toMatchObject({ _showLoader: false, _errorMsg: undefined, _saved: false });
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
