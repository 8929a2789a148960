import { Directive, ElementRef, NgZone, type OnDestroy, type OnInit, inject } from '@angular/core';

import { InSight } from './in-sight';

/** Several screens, so that even a fast finger meets rows that are there. */
const NEAR = 6000;

/**
 * A part of a list of thousands, whose rows exist only while the finger can reach them:
 * `<div listRange #range="listRange">@if (range.isNear) { … }</div>`
 */
@Directive({ selector: '[listRange]', exportAs: 'listRange' })
export class ListRange implements OnInit, OnDestroy {
  isNear = true;

  private readonly place = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly zone = inject(NgZone);
  private readonly sight = new InSight(this.place, NEAR, (isNear) => this.keep(isNear));

  ngOnInit(): void {
    void this.sight.watch();
  }

  ngOnDestroy(): void {
    this.sight.end();
  }

  /** Without its rows, the range goes on taking their room. */
  private keep(isNear: boolean): void {
    if (isNear === this.isNear) return;
    this.place.style.height = isNear ? '' : `${this.place.offsetHeight}px`;
    this.zone.run(() => (this.isNear = isNear));
  }
}
