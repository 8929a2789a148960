import { DestroyRef, ErrorHandler, Injectable, inject } from '@angular/core';
import { type Observable, Subject, Subscription, takeUntil, tap } from 'rxjs';

import { Refusal } from '../../providers/transport/answer';
import { ErrorParser } from '../../providers/transport/error-parser';
import { TransportFailure } from '../../providers/transport/http.provider';

/** What the banner says of a failure; undefined says nothing. */
export type Message = string | ((failure: unknown) => string | undefined);

interface Manner {
  /** Shows no spinner. */
  quiet?: boolean;
  /** The spinner turns on after a failure, until another request ends it. */
  untilDone?: boolean;
}

const SAVED_TIME = 2000;

/**
 * The requests of one screen, with its spinner and its error banner. A page provides it for
 * itself, and `page-frame` draws what it holds.
 */
@Injectable()
export class ScreenTasks {
  _showLoader = false;
  /** The banner's text; there is no banner without one. */
  _errorMsg: string | undefined;
  /** The field that the banner speaks of, for its outline: `[wrong]="tasks._errorField === 'url'"`. */
  _errorField: string | undefined;
  /** For a moment after a save that went well. */
  _saved = false;
  /** While a save runs that admits no second one. */
  saving = false;

  private readonly errorParser = inject(ErrorParser);
  private readonly errors = inject(ErrorHandler);
  private readonly page = inject(DestroyRef);
  private readonly left = new Subject<void>();
  private visit = 0;
  private savedTimer: ReturnType<typeof setTimeout> | undefined;
  private readonly parse = (failure: unknown) => this.errorParser.parse(failure);

  constructor() {
    this.page.onDestroy(() => this.leave());
  }

  /**
   * Reads and shows, unless the page is gone; `show` can begin the next read. What cannot be shown
   * counts as a failed read.
   */
  load<Answer>(
    read: Observable<Answer>,
    show: (answer: Answer) => void,
    message: Message = this.parse,
    manner: Manner = {},
  ): Subscription {
    if (this.page.destroyed) return Subscription.EMPTY;
    const fail = this.failure(message, manner);
    const shown = (answer: Answer) => {
      try {
        show(answer);
      } catch (fault) {
        fail(fault);
      }
    };
    return this.run(read.pipe(takeUntil(this.left)), shown, fail, manner);
  }

  /**
   * What the SAVE control does: it shows that it went well, and a second save waits for no first
   * one but is ignored, unless the screen sends every tap.
   */
  save<Answer>(
    change: Observable<Answer>,
    done?: (answer: Answer) => void,
    message: Message = this.parse,
    { everyTap = false, ...manner }: Manner & { everyTap?: boolean } = {},
  ): Subscription {
    if (this.saving && !everyTap) return Subscription.EMPTY;
    this.saving = !everyTap;
    this.showSaved(false);
    const end = () => (this.saving = false);
    const saved = (answer: Answer) => {
      this.showSaved(true);
      done?.(answer);
    };
    const request = change.pipe(tap({ next: end, error: end }));
    return this.run(request, saved, this.failure(message, manner), manner);
  }

  /** Sends any other change, such as a switch or a deletion, however many are under way. */
  send<Answer>(
    change: Observable<Answer>,
    done?: (answer: Answer) => void,
    message: Message = this.parse,
    manner: Manner = {},
  ): Subscription {
    return this.run(change, done, this.failure(message, manner), manner);
  }

  /**
   * Ends the reads, and lets nothing follow the changes under way: neither `done` nor a message.
   * They themselves are finished. Leaving for good does this by itself; a change of tab destroys
   * no page, and a page that reads again on every entry can do it in `ionViewDidLeave`.
   */
  leave(): void {
    this.visit += 1;
    this.endReads();
    this.showSaved(false);
  }

  /** For `ionViewDidLeave` too, where the changes under way go on to matter. */
  endReads(): void {
    this.left.next();
    this._showLoader = this.saving;
  }

  /** An empty text takes the banner away. */
  showErrorDialog(message: string, field?: string): void {
    this._errorMsg = message;
    this._errorField = message ? field : undefined;
  }

  messageDone(): void {
    this._errorMsg = undefined;
    this._errorField = undefined;
  }

  private run<Answer>(
    request: Observable<Answer>,
    done: ((answer: Answer) => void) | undefined,
    fail: (failure: unknown) => void,
    { quiet = false }: Manner,
  ): Subscription {
    const { visit } = this;
    if (!quiet) this._showLoader = true;
    return request.subscribe({
      next: (answer) => {
        if (!quiet) this._showLoader = false;
        if (visit === this.visit) done?.(answer);
      },
      error: fail,
    });
  }

  private failure(message: Message, { quiet = false, untilDone = false }: Manner) {
    const { visit } = this;
    return (failure: unknown): void => {
      if (!quiet && !untilDone) this._showLoader = false;
      if (!(failure instanceof TransportFailure || failure instanceof Refusal)) {
        this.errors.handleError(failure);
      }
      if (visit !== this.visit) return;
      const text = typeof message === 'string' ? message : message(failure);
      if (text) this.showErrorDialog(text);
    };
  }

  private showSaved(saved: boolean): void {
    clearTimeout(this.savedTimer);
    this._saved = saved;
    if (saved) this.savedTimer = setTimeout(() => (this._saved = false), SAVED_TIME);
  }
}
