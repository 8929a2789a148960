import { Component } from '@angular/core';
import {
  IonBackButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonTitle,
  IonToolbar,
} from '@ionic/angular';

import type { StreamDescriptor } from '../../providers/device-kinds/cameras';

@Component({
  selector: 'page-video',
  template: `
    <ion-header class="ion-no-border">
      <ion-toolbar class="ov-haeder">
        <ion-buttons slot="start"><ion-back-button text="" /></ion-buttons>
        <ion-title>Live Stream</ion-title>
      </ion-toolbar>
    </ion-header>
    <ion-content />
  `,
  imports: [IonBackButton, IonButtons, IonContent, IonHeader, IonTitle, IonToolbar],
})
export class VideoPage {
  parsedData: StreamDescriptor | undefined;
  playBackMode = false;
}
