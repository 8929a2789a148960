import {
  Directive,
  ElementRef,
  type OnChanges,
  type OnDestroy,
  inject,
  input,
} from '@angular/core';

/** What still shows of a covered tile */
const STRIP = 24;

/**
 * Keeps keyboard and screen reader off the tiles that lie under the drawer:
 * `<div [coveredBy]="drawer">`, with nothing once the drawer is away.
 */
@Directive({ selector: '[coveredBy]' })
export class CoveredTiles implements OnChanges, OnDestroy {
  readonly coveredBy = input.required<HTMLElement | undefined>();

  private readonly tiles = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly layout = new ResizeObserver(() => this.judge());

  ngOnChanges(): void {
    this.layout.disconnect();
    const drawer = this.coveredBy();
    // Both change when a tile comes or a message takes its room.
    for (const part of [this.tiles, drawer?.parentElement]) if (part) this.layout.observe(part);
  }

  ngOnDestroy(): void {
    this.layout.disconnect();
  }

  private judge(): void {
    const drawer = this.coveredBy();
    // Where the drawer comes to rest, for it may still be moving.
    const foot = drawer?.parentElement?.getBoundingClientRect().bottom ?? 0;
    const edge = drawer ? foot - drawer.offsetHeight - STRIP : Infinity;
    for (const tile of this.tiles.querySelectorAll<HTMLElement>('.dv-remote-control > *')) {
      tile.inert = tile.getBoundingClientRect().top >= edge;
    }
  }
}
