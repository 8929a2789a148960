import { Component, type OnInit, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { CapitalizePipe } from '../../../pipes/capitalize.pipe';
import type { Device } from '../../../providers/devices/device';
import { pageStack } from '../../../providers/navigation/page-stack';

/** Names the device that is to leave, before the controller lets one go. */
@Component({
  selector: 'page-unpairing',
  templateUrl: './unpairing.page.html',
  styleUrl: '../../pairing/pairing.scss',
  imports: [CapitalizePipe, IonButton, PageFrame],
  providers: [ScreenTasks],
})
export class UnpairingPage implements OnInit {
  deviceData!: Device;

  _deviceName: string | undefined;

  private readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();

  ngOnInit(): void {
    this._deviceName = this.deviceData.name;
  }

  goNextPage(): void {
    const load = () =>
      import('../unpairing-confirm/unpairing-confirm.page').then((m) => m.UnpairingConfirmPage);
    void this.stack.push(load, { callback: this.pagePopCallback });
  }

  readonly pagePopCallback = async (message: string): Promise<void> => {
    this.tasks.showErrorDialog(message);
  };

  popPage(): void {
    void this.stack.pop();
  }
}
