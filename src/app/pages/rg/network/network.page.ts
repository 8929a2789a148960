import { Component } from '@angular/core';
import { IonContent, IonHeader, IonTitle, IonToolbar } from '@ionic/angular';

@Component({
  selector: 'page-rg-network',
  template: `
    <ion-header class="ion-no-border">
      <ion-toolbar class="ov-haeder">
        <ion-title class="ov-root-title">Gateway</ion-title>
      </ion-toolbar>
    </ion-header>
    <ion-content />
  `,
  imports: [IonContent, IonHeader, IonTitle, IonToolbar],
})
export class RgNetworkPage {}
