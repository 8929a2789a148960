import { Component } from '@angular/core';
import {
  IonButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonIcon,
  IonTitle,
  IonToolbar,
} from '@ionic/angular';

import { pageStack } from '../../../providers/page-stack';

@Component({
  selector: 'page-device-faq',
  template: `
    <ion-header class="ion-no-border">
      <ion-toolbar class="ov-haeder">
        <ion-buttons slot="start">
          <ion-button aria-label="Back" (click)="stack.pop()">
            <ion-icon slot="icon-only" name="ios-arrow-back" aria-hidden="true" />
          </ion-button>
        </ion-buttons>
        <ion-title>FAQ</ion-title>
      </ion-toolbar>
    </ion-header>
    <ion-content />
  `,
  imports: [IonButton, IonButtons, IonContent, IonHeader, IonIcon, IonTitle, IonToolbar],
})
export class DeviceFaqPage {
  readonly stack = pageStack();
}
