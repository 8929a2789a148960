import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';

import { PageFrame } from '../../components/page-frame/page-frame.component';
import { pageStack } from '../../providers/navigation/page-stack';

/** A new camera has not come back: the only way leads to the first page. */
@Component({
  selector: 'page-camera-offline',
  template: `
    <page-frame root heading="">
      <section class="ov-full-screen">
        <span class="ov-lead picture"><ion-icon name="camera" aria-hidden="true" /></span>
        <h1 class="paring-help-text-title">Camera is Offline</h1>
        <p class="paring-help-text">Camera is Offline, unable to proceed further.</p>
        <div class="device-not-found wide-target">
          <ion-button class="ov-btn" fill="outline" color="odark" (click)="GoToRootPage()">
            Go to Home
          </ion-button>
        </div>
      </section>
    </page-frame>
  `,
  styleUrl: '../pairing/pairing.scss',
  imports: [IonButton, IonIcon, PageFrame],
})
export class CameraOfflinePage {
  private readonly stack = pageStack();

  GoToRootPage(): void {
    void this.stack.popToRoot();
  }
}
