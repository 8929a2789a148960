import { Component } from '@angular/core';
import { IonContent, IonHeader, IonTitle, IonToolbar } from '@ionic/angular';

@Component({
  selector: 'page-rg-dashboard-devices',
  template: `
    <ion-header class="ion-no-border">
      <ion-toolbar class="ov-haeder">
        <ion-title class="ov-root-title">Connected devices</ion-title>
      </ion-toolbar>
    </ion-header>
    <ion-content />
  `,
  imports: [IonContent, IonHeader, IonTitle, IonToolbar],
})
export class RGDashboardDevicesPage {}
