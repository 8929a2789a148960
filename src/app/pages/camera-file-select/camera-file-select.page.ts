import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

import type { Device } from '../../providers/device';
import { pageStack } from '../../providers/page-stack';

@Component({
  selector: 'page-camera-file-select',
  template: `
    <ion-header class="ion-no-border">
      <ion-toolbar class="ov-haeder">
        <ion-buttons slot="start">
          <ion-button aria-label="Back" (click)="stack.pop()">
            <ion-icon slot="icon-only" name="ios-arrow-back" aria-hidden="true" />
          </ion-button>
        </ion-buttons>
        <ion-title>Videos and Photos</ion-title>
      </ion-toolbar>
    </ion-header>
    <ion-content />
  `,
  imports: [IonButton, IonButtons, IonContent, IonHeader, IonIcon, IonTitle, IonToolbar],
})
export class CameraFileSelectPage {
  endPointClientName = '';
  deviceData: Device | undefined;

  readonly stack = pageStack();
}
