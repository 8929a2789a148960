import { Component } from '@angular/core';

import { SingleTap } from '../single-tap/single-tap.directive';

/** The row of a list that leads to something new: `<button addRow (click)="…">Add Device</button>` */
@Component({
  selector: 'button[addRow]',
  template: `
    <img src="assets/icon/addIcon.svg" alt="" />
    <span><ng-content /></span>
  `,
  host: { type: 'button', class: 'list-item add' },
  hostDirectives: [SingleTap],
})
export class AddRow {}
