/*
 * Shows a single button that opens DarkWorldPage as a modal through Ionic's ModalController. The
 * tap handler first waits for the modal to be created and then for it to be presented. The modal
 * closes itself from within, so no reference to it is kept and no result is read.
 */
import { Component, type OnInit, inject } from '@angular/core';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ModalController } from '@ionic/angular/modal-controller';

import { DarkWorldPage } from '../dark-world/dark-world.page';

/** A place to try the dark look out: no screen leads here. */
@Component({
  selector: 'page-dark-slider',
  template: `
    <ion-header class="ion-no-border">
      <ion-toolbar class="ov-haeder">
        <ion-buttons slot="start"><ion-back-button text="" /></ion-buttons>
        <ion-title>darkSlider</ion-title>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <ion-button (click)="presentDarkWorldPageModal()">Dark World</ion-button>
    </ion-content>
  `,
  styles: 'ion-content { --padding-start: var(--ov-4); --padding-end: var(--ov-4) }',
  imports: [IonBackButton, IonButton, IonButtons, IonContent, IonHeader, IonTitle, IonToolbar],
})
export class DarkSliderPage implements OnInit {
  private readonly modalCtrl = inject(ModalController);

  ngOnInit(): void {
    console.log('Hello DarkSliderPage Page');
  }

  async presentDarkWorldPageModal(): Promise<void> {
    // Creating only builds the overlay; nothing appears on the screen until it is presented below.
    const modal = await this.modalCtrl.create({ component: DarkWorldPage });
    // Settles once the modal is shown, not when it is closed, so a caller learns nothing about how
    // the user left it.
    await modal.present();
  }
}
