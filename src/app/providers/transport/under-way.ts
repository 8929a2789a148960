import { BehaviorSubject, type Observable, defer, filter, finalize, map, take } from 'rxjs';

/** Counts requests from their start to their end, for those who have to wait for them. */
export class UnderWay {
  /** How many have begun so far. */
  begun = 0;

  private readonly count = new BehaviorSubject(0);

  during<Answer>(request: Observable<Answer>): Observable<Answer> {
    return defer(() => {
      this.begun += 1;
      this.count.next(this.count.value + 1);
      return request.pipe(
        take(1),
        finalize(() => this.count.next(this.count.value - 1)),
      );
    });
  }

  /** Delivers once, as soon as none is under way. */
  ended(): Observable<void> {
    return this.count.pipe(
      filter((count) => count === 0),
      take(1),
      map(() => undefined),
    );
  }
}
