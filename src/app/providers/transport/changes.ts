import { BehaviorSubject, type Observable, defer, filter, finalize, map, take } from 'rxjs';

/** The changes under way, for those who read: an earlier answer tells of the time before them. */
export class Changes {
  /** How many have begun so far. */
  begun = 0;

  private readonly underWay = new BehaviorSubject(0);

  /** Counts a change from its start to its end. */
  during<Answer>(change: Observable<Answer>): Observable<Answer> {
    return defer(() => {
      this.begun += 1;
      this.underWay.next(this.underWay.value + 1);
      return change.pipe(
        take(1),
        finalize(() => this.underWay.next(this.underWay.value - 1)),
      );
    });
  }

  /** Delivers once, as soon as none is under way. */
  ended(): Observable<void> {
    return this.underWay.pipe(
      filter((count) => count === 0),
      take(1),
      map(() => undefined),
    );
  }
}
