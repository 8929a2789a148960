import {
  Directive,
  ElementRef,
  EventEmitter,
  Input,
  NgZone,
  type OnChanges,
  type OnDestroy,
  type OnInit,
  Output,
  inject,
} from '@angular/core';

const REST = 200;

/**
 * A range that tells what the user sets, once the knob has rested:
 * `<ion-range [setting]="level" (settled)="setLevel($event)" />`. Values that the app sets move the
 * knob and are not reported; while the user is at it, they wait.
 */
@Directive({ selector: 'ion-range[settled]' })
export class UserRange implements OnInit, OnChanges, OnDestroy {
  @Input() setting: number | undefined;
  @Output() readonly settled = new EventEmitter<number>();
  /** Each value on the way, for a page that only shows and keeps it. */
  @Output() readonly passed = new EventEmitter<number>();

  private readonly range = inject<ElementRef<HTMLIonRangeElement>>(ElementRef).nativeElement;
  private readonly zone = inject(NgZone);
  private isHeld = false;
  private rest: ReturnType<typeof setTimeout> | undefined;

  ngOnInit(): void {
    // The range reports every change, its own and the app's: most of them need no redraw.
    this.zone.runOutsideAngular(() => {
      // The end of a drag that began on a tile that has gone would count as a tap.
      let isPressed = false;
      this.range.addEventListener('pointerdown', () => (isPressed = true), { capture: true });
      this.range.addEventListener(
        'pointerup',
        (event) => {
          if (!isPressed) event.stopPropagation();
          isPressed = false;
        },
        { capture: true },
      );
      this.range.addEventListener('ionKnobMoveStart', () => (this.isHeld = true));
      this.range.addEventListener('ionInput', () => {
        if (this.isHeld) this.moved();
      });
      // A tap on the bar moves the knob without holding it.
      this.range.addEventListener('ionChange', () => {
        if (!this.isHeld) this.moved();
      });
      this.range.addEventListener('ionKnobMoveEnd', () => {
        this.isHeld = false;
        this.show();
      });
    });
  }

  ngOnChanges(): void {
    this.show();
  }

  /** What the user has set is still sent when the screen closes at once; a drag has set nothing. */
  ngOnDestroy(): void {
    if (this.rest !== undefined && !this.isHeld) this.report();
    clearTimeout(this.rest);
  }

  private show(): void {
    if (!this.isHeld && this.rest === undefined) this.range.value = this.setting ?? 0;
  }

  private moved(): void {
    if (this.passed.observed) this.zone.run(() => this.passed.emit(Number(this.range.value)));
    clearTimeout(this.rest);
    this.rest = setTimeout(() => {
      this.zone.run(() => this.report());
      // What the screen did not take over does not stand.
      this.show();
    }, REST);
  }

  private report(): void {
    clearTimeout(this.rest);
    this.rest = undefined;
    this.settled.emit(Number(this.range.value));
  }
}
