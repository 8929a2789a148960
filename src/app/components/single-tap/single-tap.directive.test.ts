import { Component } from '@angular/core';

import { render } from '../../testing/render';
import { SingleTap } from './single-tap.directive';

@Component({
  template: `
    @for (name of names; track name) {
      <button singleTap (click)="remove(name)">{{ name }}</button>
    }
  `,
  imports: [SingleTap],
})
class List {
  names = ['Lamp', 'Plug', 'Lock'];

  remove(name: string): void {
    this.names = this.names.filter((other) => other !== name);
  }
}

it('takes out one row for a double tap, though the next row has come under the finger', () => {
  const { component, element, redraw } = render(List, {});
  const click = (detail: number) => {
    element.querySelector('button')?.dispatchEvent(new MouseEvent('click', { detail }));
    redraw();
    return component.names.length;
  };
  // A key's click has no number.
  expect([1, 2, 1, 0].map(click)).toEqual([2, 2, 1, 0]);
});
