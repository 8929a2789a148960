import { DestroyRef, ElementRef, ErrorHandler, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  EMPTY,
  type Observable,
  Subject,
  Subscription,
  defer,
  fromEvent,
  merge,
  of,
  startWith,
  switchMap,
  take,
  takeUntil,
  tap,
} from 'rxjs';

import { AppEvents } from '../../providers/app-events.provider';
import { Constants } from '../../providers/constants';
import { Refusal } from '../../providers/transport/answer';
import { UnderWay } from '../../providers/transport/under-way';
import { ErrorParser } from '../../providers/transport/error-parser';
import { TransportFailure } from '../../providers/transport/http.provider';

/** What the banner says of a failure; undefined says nothing. */
export type Message = string | ((failure: unknown) => string | undefined);

interface Manner {
  /** Shows no spinner. */
  quiet?: boolean;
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
  /** The gateway may hold something else than what was last read: for changes and failures since. */
  outdated = true;
  /** Until the first good read of a page that `reads`: its values are blank and take no tap. */
  unread = false;
  /** Its values are a form's, that goes out with SAVE. */
  isForm = false;

  private readonly errorParser = inject(ErrorParser);
  private readonly errors = inject(ErrorHandler);
  private readonly page = inject(DestroyRef);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly left = new Subject<void>();
  private readonly changes = new UnderWay();
  private visit = 0;
  private readAgain: (() => Subscription) | undefined;
  /** The read that failed last, and what the banner said of it. */
  private missing: { read: () => void; message: string | undefined } | undefined;
  private savedTimer: ReturnType<typeof setTimeout> | undefined;
  private readonly parse = (failure: unknown) => this.errorParser.parse(failure);

  constructor() {
    this.page.onDestroy(() => this.leave());
    const refresh = inject(AppEvents).subscribe(Constants.EVENT_PAGE_REFRESH_SUBSCRIBE, () =>
      this.readMissing(),
    );
    this.page.onDestroy(() => refresh.unsubscribe());
  }

  /** Like SAVE, a form's controls wait for the answer, which would put back what they took. */
  get isHeld(): boolean {
    return this.isForm && this._showLoader;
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
    this.missing = undefined;
    const failed = this.failure(message, manner);
    const fail = (failure: unknown) => {
      failed(failure);
      const again = () => this.load(read, show, message, manner);
      this.missing = { read: again, message: this._errorMsg };
    };
    const shown = (answer: Answer) => {
      try {
        show(answer);
        // One read can lead to the next.
        if (!this._showLoader) this.unread = false;
      } catch (fault) {
        fail(fault);
      }
    };
    // A change that it waited for has taken the spinner away.
    const spun = defer(() => {
      if (!manner.quiet) this._showLoader = true;
      return read;
    });
    return this.run(this.afterChanges(spun).pipe(takeUntil(this.left)), shown, fail, manner);
  }

  /**
   * The same for what the page's own values come from: it is read once more after a change that
   * nobody answered, for that can have been carried out.
   */
  loadPage<Answer>(
    read: Observable<Answer>,
    show: (answer: Answer) => void,
    ...how: [Message?, Manner?]
  ): Subscription {
    const shown = (answer: Answer) => {
      show(answer);
      this.outdated = false;
    };
    this.readAgain = () => {
      this.outdated = true;
      return this.load(read, shown, ...how);
    };
    return this.readAgain();
  }

  /**
   * Reads again when a change was taken that may have begun on another page. Only in view, for a
   * page reads by itself as it is entered: `rereadOn(rooms.changed, () => this.loadRooms())`. One
   * that does not, `readsOnce`, catches up as it is seen again.
   */
  rereadOn(changed: Observable<unknown>, read: () => void, { readsOnce = false } = {}): void {
    const left = fromEvent(this.element, 'ionViewWillLeave');
    const entered = fromEvent(this.element, 'ionViewWillEnter');
    const seen = entered.pipe(switchMap(() => changed.pipe(takeUntil(left))));
    const missed = left.pipe(
      // What it was opened with can be outdated before it comes in.
      startWith(undefined),
      switchMap(() => changed.pipe(takeUntil(entered), take(1))),
      switchMap(() => entered.pipe(take(1))),
    );
    merge(seen, readsOnce ? missed : EMPTY)
      .pipe(takeUntilDestroyed(this.page))
      .subscribe(read);
  }

  /**
   * What the SAVE control does: it shows that it went well, and what the banner had against the
   * form is settled. While one runs, or `done` is leaving the page, a second one is ignored, unless
   * the screen sends every tap.
   */
  save<Answer>(
    change: Observable<Answer>,
    done?: (answer: Answer) => unknown,
    message: Message = this.parse,
    { everyTap = false, ...manner }: Manner & { everyTap?: boolean } = {},
  ): Subscription {
    if (this.saving && !everyTap) return Subscription.EMPTY;
    this.saving = !everyTap;
    this.showSaved(false);
    const end = () => (this.saving = false);
    const saved = (answer: Answer) => {
      this.showSaved(true);
      this.saving = !everyTap;
      void Promise.resolve(done?.(answer)).finally(end);
    };
    const request = change.pipe(
      tap({ next: end, error: end }),
      tap(() => this.messageDone()),
    );
    return this.change(request, saved, message, manner, isUnanswered);
  }

  /**
   * Sends any other change, such as a switch or a deletion, however many are under way. Should it
   * fail, the page shows again what is.
   */
  send<Answer>(
    change: Observable<Answer>,
    done?: (answer: Answer) => void,
    message: Message = this.parse,
    manner: Manner = {},
  ): Subscription {
    return this.change(change, done, message, manner, () => true);
  }

  /**
   * Ends the reads. The changes under way are finished, but no `done` follows: the next read waits
   * for them. Leaving for good does this by itself; a change of tab destroys no page, and a page
   * that reads again on every entry can do it in `ionViewDidLeave`.
   */
  leave(): void {
    this.visit += 1;
    this.endReads();
    this.showSaved(false);
  }

  /** For `ionViewDidLeave` too, where the changes under way go on to matter. */
  endReads(): void {
    this.missing = undefined;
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

  private change<Answer>(
    change: Observable<Answer>,
    done: ((answer: Answer) => void) | undefined,
    message: Message,
    manner: Manner,
    isStale: (failure: unknown) => boolean,
  ): Subscription {
    const { visit } = this;
    this.outdated = true;
    const fail = this.failure(message, manner);
    const succeed = (answer: Answer) => {
      if (this._errorMsg === message) this.messageDone();
      if (visit === this.visit) done?.(answer);
    };
    const failed = (failure: unknown) => {
      fail(failure);
      if (visit === this.visit && isStale(failure)) this.readAgain?.();
    };
    return this.run(this.changes.during(change), succeed, failed, manner);
  }

  /** A read that overlaps with a change may tell of the time before it, and is repeated. */
  private afterChanges<Answer>(read: Observable<Answer>): Observable<Answer> {
    return this.changes.ended().pipe(
      switchMap(() => {
        const { begun } = this.changes;
        const isCurrent = () => begun === this.changes.begun;
        return read.pipe(
          switchMap((answer) => (isCurrent() ? of(answer) : this.afterChanges(read))),
        );
      }),
    );
  }

  /** The home is there again. */
  private readMissing(): void {
    const { missing } = this;
    if (!missing) return;
    if (this._errorMsg === missing.message) this.messageDone();
    // A page that reads by itself now has begun by then.
    setTimeout(() => {
      if (this.missing === missing) missing.read();
    });
  }

  private run<Answer>(
    request: Observable<Answer>,
    done: (answer: Answer) => void,
    fail: (failure: unknown) => void,
    { quiet = false }: Manner,
  ): Subscription {
    if (!quiet) this._showLoader = true;
    return request.subscribe({
      next: (answer) => {
        if (!quiet) this._showLoader = false;
        done(answer);
      },
      error: fail,
    });
  }

  private failure(message: Message, { quiet = false }: Manner) {
    return (failure: unknown): void => {
      if (!quiet) this._showLoader = false;
      if (!(failure instanceof TransportFailure || failure instanceof Refusal)) {
        this.errors.handleError(failure);
      }
      if (this.page.destroyed) return;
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

/** When a request has its answer and that is shown, or when there will be none. */
export function ended(request: Subscription): Promise<void> {
  return new Promise((done) => request.add(done));
}

/** Nobody knows whether such a change was carried out. */
function isUnanswered(failure: unknown): boolean {
  return (
    failure instanceof TransportFailure && (failure.kind === 'timeout' || failure.status === 0)
  );
}
