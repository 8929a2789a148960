import { Directive, ElementRef, inject } from '@angular/core';

/**
 * A control that ignores the second click of a double tap, also of one that began on another
 * control: what the first one removed or added has put this one under the finger.
 */
@Directive({ selector: 'button[singleTap]' })
export class SingleTap {
  constructor() {
    const button = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const guard = (event: MouseEvent) => {
      if (event.detail > 1) event.stopImmediatePropagation();
    };
    button.addEventListener('click', guard, { capture: true });
  }
}
