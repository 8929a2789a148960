import { Component } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

import { SingleTap } from '../single-tap/single-tap.directive';

/** Takes its row out of the list: `<button closeMark aria-label="Remove Lamp" (click)="…"></button>` */
@Component({
  selector: 'button[closeMark]',
  template: '<ion-icon name="close" aria-hidden="true" />',
  host: { type: 'button', class: 'list-item-close-icon' },
  hostDirectives: [SingleTap],
  imports: [IonIcon],
})
export class CloseMark {}
