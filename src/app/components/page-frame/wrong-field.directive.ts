import { Directive, ElementRef, type OnChanges, inject, input } from '@angular/core';

/**
 * Outlines the field that the page's banner is about, for as long as it stands:
 * `<ion-input [wrong]="_errorMsg">`. A form of several fields names the one in error,
 * `tasks.showErrorDialog(verdict, 'mask')`, and each asks `[wrong]="tasks._errorField === 'mask'"`.
 */
@Directive({
  selector: 'ion-input[wrong], ion-select[wrong]',
  host: { '[class.bad]': '!!wrong()' },
})
export class WrongField implements OnChanges {
  readonly wrong = input.required<unknown>();

  private readonly field = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** The field's own way to tell a screen reader forgets it as soon as the focus goes. */
  ngOnChanges(): void {
    const control = this.field.querySelector('input') ?? this.field;
    control.setAttribute('aria-invalid', String(!!this.wrong()));
  }
}
