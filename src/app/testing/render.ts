import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';

/** For tests: a component with its inputs, drawn again by `redraw`. */
export function render<Widget>(widget: Type<Widget>, inputs: Partial<Widget>) {
  const fixture = TestBed.createComponent(widget);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  fixture.autoDetectChanges();
  const element = fixture.nativeElement as HTMLElement;
  return {
    component: fixture.componentInstance,
    element,
    redraw: () => fixture.detectChanges(),
    /** Taps the button with this text, or the first one, and draws what came of it. */
    tap: (text = '') => {
      const buttons = [...element.querySelectorAll('button')];
      buttons.find((button) => button.textContent.includes(text))?.click();
      fixture.detectChanges();
    },
    text: () => element.textContent.replace(/\s+/g, ' ').trim(),
  };
}
