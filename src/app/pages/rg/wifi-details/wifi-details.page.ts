import { Component } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToggle } from '@ionic/angular/ion-toggle';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { pageStack } from '../../../providers/navigation/page-stack';

/** A drawing of a Wi-Fi network's settings, without data. No screen opens this one. */
@Component({
  selector: 'page-rg-wifi-details',
  template: `
    <page-frame heading="Wi-Fi" (back)="popPage()">
      <div class="ov-group">
        <div class="rgDetailsDiv"><ion-icon name="close" aria-hidden="true" /></div>
        <div class="rgDetailsDiv">
          <ion-toggle color="otext" justify="space-between">
            <span class="rgMenulabel">Wi-Fi enabled</span>
          </ion-toggle>
        </div>
        @for (label of labels; track label) {
          <div class="rgDetailsDiv">
            <span class="rgMenulabel">{{ label }}</span>
          </div>
        }
        <div class="rgDetailsDiv"><ion-icon name="md-add" aria-hidden="true" /></div>
      </div>
    </page-frame>
  `,
  imports: [PageFrame, IonIcon, IonToggle],
  providers: [ScreenTasks],
})
export class RGWifiDetailsPage {
  readonly labels = [
    'Network name',
    'Security',
    'Password',
    'Encryption',
    'Broadcast network name',
    'Channel',
    'Channel width',
    'Mode',
    'Transmit power',
    'Networks',
  ];

  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
