/*
 * Shows a modal screen with a spinner and three fixed slides, closed by either of two toolbar
 * buttons. Both buttons call the same method, which hands no data back, so the opener cannot tell
 * Cancel from Done. The slides are Swiper's custom elements, which Angular accepts in the template
 * because of the custom elements schema.
 */
import { CUSTOM_ELEMENTS_SCHEMA, Component, type OnInit, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ModalController } from '@ionic/angular/modal-controller';
import { register } from 'swiper/element';

// Defines the swiper elements for the whole document as soon as this module is loaded. Without it
// the browser would treat them as unknown elements, and the slides would be plain text that cannot
// be swiped.
register();

/** The dark look with nothing behind it. It shares its element, and so its colours, with the room view. */
@Component({
  selector: 'page-dark-world',
  template: `
    <ion-header class="ion-no-border">
      <ion-toolbar class="ov-haeder">
        <ion-buttons slot="start"><ion-button (click)="dismiss()">Cancel</ion-button></ion-buttons>
        <ion-title>Dark World</ion-title>
        <ion-buttons slot="end"><ion-button (click)="dismiss()">Done</ion-button></ion-buttons>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <div><ion-spinner name="lines" /></div>
      <swiper-container>
        <swiper-slide>Slide 1</swiper-slide>
        <swiper-slide>Slide 2</swiper-slide>
        <swiper-slide>Slide 3</swiper-slide>
      </swiper-container>
    </ion-content>
  `,
  styles: 'ion-content { --padding-start: var(--ov-4); --padding-end: var(--ov-4) }',
  imports: [IonButton, IonButtons, IonContent, IonHeader, IonSpinner, IonTitle, IonToolbar],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
})
export class DarkWorldPage implements OnInit {
  private readonly modalCtrl = inject(ModalController);

  ngOnInit(): void {
    console.log('Hello DarkWorldPage Page');
  }

  dismiss(): void {
    void this.modalCtrl.dismiss();
  }
}
