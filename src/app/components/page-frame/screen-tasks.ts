import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type Observable, type Subscription, tap } from 'rxjs';

import { ErrorParser } from '../../providers/transport/error-parser';

/** What the banner says of a failure; undefined says nothing. */
type Message = string | ((failure: unknown) => string | undefined);

/**
 * The requests of one screen, with its spinner and its error banner. A page provides it for
 * itself, and `page-frame` draws what it holds.
 */
@Injectable()
export class ScreenTasks {
  _showLoader = false;
  /** The banner's text; there is no banner without one. */
  _errorMsg: string | undefined;

  private readonly errorParser = inject(ErrorParser);
  private readonly page = inject(DestroyRef);
  private readonly parse = (failure: unknown) => this.errorParser.parse(failure);

  /** Reads and shows. Leaving the page ends it; what cannot be shown counts as a failed read. */
  load<Answer>(
    read: Observable<Answer>,
    show: (answer: Answer) => void,
    message: Message = this.parse,
  ): Subscription {
    return this.run(read.pipe(takeUntilDestroyed(this.page), tap(show)), undefined, message);
  }

  /** Sends a change. It finishes even when the page is left, and then nothing follows it. */
  save<Answer>(
    change: Observable<Answer>,
    done?: (answer: Answer) => void,
    message: Message = this.parse,
  ): Subscription {
    return this.run(change, done, message);
  }

  showErrorDialog(message: string): void {
    this._errorMsg = message;
  }

  messageDone(): void {
    this._errorMsg = undefined;
  }

  private run<Answer>(
    request: Observable<Answer>,
    done: ((answer: Answer) => void) | undefined,
    message: Message,
  ): Subscription {
    this._showLoader = true;
    return request.subscribe({
      next: (answer) => {
        this._showLoader = false;
        if (!this.page.destroyed) done?.(answer);
      },
      error: (failure: unknown) => {
        this._showLoader = false;
        const text = typeof message === 'string' ? message : message(failure);
        if (text) this.showErrorDialog(text);
      },
    });
  }
}
