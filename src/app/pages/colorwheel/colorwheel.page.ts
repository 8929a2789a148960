import { Component } from '@angular/core';
import {
  IonBackButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonTitle,
  IonToolbar,
} from '@ionic/angular';

import type { Device } from '../../providers/device';

@Component({
  selector: 'page-colorwheel',
  template: `
    <ion-header class="ion-no-border">
      <ion-toolbar class="ov-haeder">
        <ion-buttons slot="start"><ion-back-button text="" /></ion-buttons>
        <ion-title>Color</ion-title>
      </ion-toolbar>
    </ion-header>
    <ion-content />
  `,
  imports: [IonBackButton, IonButtons, IonContent, IonHeader, IonTitle, IonToolbar],
})
export class ColorwheelPage {
  deviceData: Device | undefined;
}
