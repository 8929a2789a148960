/*
 * Writes the running time into a page element once a second. transform turns the given seconds
 * into a start moment and starts the interval; refresh measures from that moment instead of
 * counting ticks, so a late tick loses no time.
 */
import { type OnDestroy, Pipe, type PipeTransform } from '@angular/core';

const DAY = 24 * 60 * 60;

/**
 * Counts up from a number of seconds in the page's element "countup"; gives no text itself. No screen
 * uses it.
 */
@Pipe({ name: 'runningtime' })
export class RunningTimePipe implements PipeTransform, OnDestroy {
  private runningTimeValue: number | null | undefined;
  private startTime = 0;
  private intervalHandle: ReturnType<typeof setInterval> | undefined;

  transform(value: number | null | undefined, _args?: unknown): void {
    this.runningTimeValue = value;
    // Whole days are dropped: 176,525 seconds start the count at 3,725.
    this.startTime = Date.now() - (Math.floor(value ?? 0) % DAY) * 1000;
    // Without this, each new value would leave another interval running.
    clearInterval(this.intervalHandle);
    this.intervalHandle = setInterval(() => this.refresh(), 1000);
  }

  ngOnDestroy(): void {
    clearInterval(this.intervalHandle);
  }

  private refresh(): void {
    const element = document.getElementById('countup');
    // For null, undefined or 0 the timer runs, but the element keeps its text.
    if (!element || !this.runningTimeValue) return;
    const elapsed = Math.floor((Date.now() - this.startTime) / 1000);
    const hours = Math.floor(elapsed / 3600) % 24;
    const minutes = Math.floor(elapsed / 60) % 60;
    element.textContent = `${hours} hour ${minutes} minutes ${elapsed % 60} seconds `;
  }
}
