import { Component, EventEmitter, Input, Output, inject } from '@angular/core';
import {
  IonButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonIcon,
  IonTitle,
  IonToolbar,
} from '@ionic/angular';

import { CustomSpinner } from '../../components/custom-spinner/custom-spinner.component';
import { ScreenTasks } from './screen-tasks';

/**
 * The frame of every gateway screen: back arrow, title, spinner and error banner around the page's
 * own rows. A control marked `headerButton` goes to the right end of the header.
 */
@Component({
  selector: 'gateway-screen',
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
      <div class="loaderDiv" [hidden]="!tasks._showLoader"><custom-spinner /></div>
      <ng-content />
    </ion-content>
    @if (tasks._errorMsg) {
      <div class="generic-message generic-message--error" role="alert">
        <div class="msg">{{ tasks._errorMsg }}</div>
        <button
          type="button"
          class="action action--done"
          aria-label="Close"
          (click)="tasks.messageDone()"
        >
          <ion-icon name="ios-close" aria-hidden="true" />
        </button>
      </div>
    }
  `,
  styles: ':host { display: contents; }',
  imports: [
    CustomSpinner,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonIcon,
    IonTitle,
    IonToolbar,
  ],
})
export class GatewayScreen {
  @Input({ required: true }) heading = '';
  @Output() readonly back = new EventEmitter<void>();

  readonly tasks = inject(ScreenTasks);
}
