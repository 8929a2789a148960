import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import type { LiveEvent } from '../../../providers/live-events/live-event';
import { pageStack } from '../../../providers/navigation/page-stack';

/** Names the device that has left. */
@Component({
  selector: 'page-unpairing-success',
  templateUrl: './unpairing-success.page.html',
  styleUrl: '../../pairing/pairing.scss',
  imports: [IonButton, IonIcon, PageFrame],
})
export class UnPairingSuccess {
  deviceRemoved: LiveEvent | undefined;

  private readonly stack = pageStack();

  gotoDeviceList(): void {
    const load = () =>
      import('../../device/device-list/device-list.page').then((m) => m.DeviceListPage);
    void this.stack.push(load, { fromUnpairingSuccessPage: true });
  }
}
