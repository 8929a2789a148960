import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

/** A drawing of the gateway's dashboard, without data. No screen opens this one. */
@Component({
  selector: 'page-rg-dashboard',
  template: `
    <ion-header class="ion-no-border">
      <ion-toolbar class="ov-haeder"><ion-title>Dashboard</ion-title></ion-toolbar>
      <ion-toolbar class="ov-haeder"><ion-title>Gateway</ion-title></ion-toolbar>
    </ion-header>
    <ion-content>
      <div class="ov-group">
        <div class="rgDetailsDiv"><span class="rgMenulabel">Internet</span></div>
        <div class="rgDetailsDiv"><span class="rgMenulabel">Wi-Fi</span></div>
        <div class="rgDetailsDiv"><span class="rgMenulabel">Firewall</span></div>
        <div class="rgDetailsDiv"><span class="rgMenulabel">Connected devices</span></div>
      </div>
    </ion-content>
  `,
  imports: [IonContent, IonHeader, IonTitle, IonToolbar],
})
export class DashboardPage {}
