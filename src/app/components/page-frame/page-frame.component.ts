import { Component, EventEmitter, Input, Output, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

import { CustomSpinner } from '../custom-spinner/custom-spinner.component';
import { MessageBanner } from '../message-banner/message-banner.component';
import { ScreenTasks } from './screen-tasks';

/**
 * A page's back arrow and title around its own rows. A control marked `headerButton` goes to the
 * right end of the header. A page that provides `ScreenTasks` also gets their spinner and banner.
 */
@Component({
  selector: 'page-frame',
  template: `
    <ion-header class="ion-no-border">
      <ion-toolbar class="ov-haeder">
        <ion-buttons slot="start">
          <ion-button aria-label="Back" (click)="back.emit()">
            <ion-icon slot="icon-only" name="ios-arrow-back" aria-hidden="true" />
          </ion-button>
        </ion-buttons>
        <ion-title>{{ heading }}</ion-title>
        <ion-buttons slot="end" class="right-header-btn">
          <ng-content select="[headerButton]" />
        </ion-buttons>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      @if (tasks) {
        <div class="loaderDiv" [hidden]="!tasks._showLoader"><custom-spinner /></div>
      }
      <ng-content />
    </ion-content>
    @if (tasks?._errorMsg; as message) {
      <div message-banner [message]="message" (done)="tasks?.messageDone()"></div>
    }
  `,
  // The framework slides what it knows as a page.
  host: { class: 'ion-page' },
  styles: `
    ion-content {
      --padding-top: var(--ov-2);
    }
  `,
  imports: [
    CustomSpinner,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonIcon,
    IonTitle,
    IonToolbar,
    MessageBanner,
  ],
})
export class PageFrame {
  @Input({ required: true }) heading = '';
  @Output() readonly back = new EventEmitter<void>();

  readonly tasks = inject(ScreenTasks, { optional: true });
}
