import { Component } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

/** The row of a list that leads to something new: `<button addRow (click)="…">Add Device</button>` */
@Component({
  selector: 'button[addRow]',
  template: `
    <ion-icon name="ios-add-circle-outline" aria-hidden="true" />
    <span><ng-content /></span>
  `,
  host: { type: 'button', class: 'list-item add' },
  imports: [IonIcon],
})
export class AddRow {}
