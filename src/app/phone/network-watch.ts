import type { NgZone } from '@angular/core';
import { Subject } from 'rxjs';

import type { NetworkKind } from './phone';

/** Turns reports of the current network into the two events that the app waits for. */
export class NetworkWatch {
  kind: NetworkKind | undefined;
  readonly connect = new Subject<void>();
  readonly disconnect = new Subject<void>();

  constructor(private readonly zone: NgZone) {}

  report(kind: NetworkKind): void {
    const before = this.kind;
    this.kind = kind;
    if (before === undefined || before === kind) return;
    this.zone.run(() => (kind === 'none' ? this.disconnect : this.connect).next());
  }
}
