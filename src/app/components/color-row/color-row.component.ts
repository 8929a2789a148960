import { Component, Input } from '@angular/core';

/** A bulb's colour, which leads to the colour wheel: `<button colorRow [color]="rgb" (click)="…">` */
@Component({
  selector: 'button[colorRow]',
  template: `
    <span class="color-strip" [style.border-color]="color"></span>
    <span [style.color]="color">Color</span>
  `,
  styles: `
    .color-strip {
      border-color: #7fff00;
    }
  `,
  host: { type: 'button', class: 'color-button' },
})
export class ColorRow {
  /** "rgb(20,25,30)", once it is known */
  @Input() color: string | undefined;
}
