import { Component, inject } from '@angular/core';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

import { PHONE } from '../../phone/phone';
import { RootNavigation } from '../../providers/navigation/root-navigation.provider';

@Component({
  selector: 'page-introscreen',
  templateUrl: 'introscreen.page.html',
  styleUrl: 'introscreen.page.scss',
  imports: [IonButtons, IonContent, IonHeader, IonToolbar],
})
export class IntroScreenPage {
  private readonly store = inject(PHONE).store;
  private readonly root = inject(RootNavigation);
  private leaving = false;

  async setRoot(): Promise<void> {
    if (this.leaving) return;
    this.leaving = true;
    try {
      await this.store.set('firstTimeLoading', false);
    } catch (error) {
      console.debug('The intro will show again', error);
    }
    try {
      await this.root.showLogin();
    } finally {
      this.leaving = false;
    }
  }
}
