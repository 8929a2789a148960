/*
 * Runs the pipe on a fake clock, which also drives Date.now(), against a page that holds only the
 * element it writes to.
 */
import { RunningTimePipe } from './running-time.pipe';

describe('runningtime', () => {
  let pipe: RunningTimePipe;
  const shown = () => document.getElementById('countup')?.textContent;

  beforeEach(() => {
    vi.useFakeTimers();
    document.body.innerHTML = '<p id="countup">-</p>';
    pipe = new RunningTimePipe();
  });

  afterEach(() => {
    pipe.ngOnDestroy();
    vi.useRealTimers();
    document.body.innerHTML = '';
  });

  it('counts up from the newest value until it is destroyed', () => {
    pipe.transform(59);
    // The two whole days fall away; 3725 seconds are 1:02:05, so the first tick shows 6 seconds.
    pipe.transform(2 * 86400 + 3725);
    vi.advanceTimersByTime(1000);
    expect(shown()).toBe('1 hour 2 minutes 6 seconds ');
    vi.advanceTimersByTime(54_000);
    expect(shown()).toBe('1 hour 3 minutes 0 seconds ');

    pipe.ngOnDestroy();
    // No timer is left, so the second transform must have replaced the first one's interval.
    expect(vi.getTimerCount()).toBe(0);
  });

  it('writes nothing for an empty value', () => {
    pipe.transform(0);
    vi.advanceTimersByTime(2000);
    expect(shown()).toBe('-');
  });
});
