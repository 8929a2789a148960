/*
 * Shows Ionic's spinner in the colour of the surrounding text, with a label for screen readers.
 */
import { Component } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';

@Component({
  selector: 'custom-spinner',
  template: `<ion-spinner name="lines" aria-label="Loading" />`,
  styles: `
    ion-spinner {
      --color: currentColor;
    }
  `,
  imports: [IonSpinner],
})
export class CustomSpinner {}
