import { Component } from '@angular/core';
import { IonSpinner } from '@ionic/angular';

@Component({
  selector: 'custom-spinner',
  template: `<ion-spinner name="lines" />`,
  imports: [IonSpinner],
})
export class CustomSpinner {}
