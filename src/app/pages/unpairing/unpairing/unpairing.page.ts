import { Component, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { CapitalizePipe } from '../../../pipes/capitalize.pipe';
import type { Device } from '../../../providers/devices/device';
import { pageStack } from '../../../providers/navigation/page-stack';

/** Names the device that is to leave, before the controller lets one go. */
@Component({
  selector: 'page-unpairing',
  templateUrl: './unpairing.page.html',
  styleUrl: '../../pairing/pairing.scss',
  imports: [CapitalizePipe, IonButton, PageFrame],
})
export class UnpairingPage implements OnInit {
  deviceData!: Device;

  _deviceName: string | undefined;
  _errorMsg = '';
  _isError = false;

  private readonly stack = pageStack();

  ngOnInit(): void {
    this._deviceName = this.deviceData.name;
  }

  goNextPage(): void {
    const load = () =>
      import('../unpairing-confirm/unpairing-confirm.page').then((m) => m.UnpairingConfirmPage);
    void this.stack.push(load, { callback: this.pagePopCallback });
  }

  readonly pagePopCallback = async (message?: string | null): Promise<void> => {
    if (message !== undefined && message !== null) this.showError(message);
  };

  showError(message: string): void {
    this._errorMsg = message;
    this._isError = true;
  }

  hideError(): void {
    this._isError = false;
    this._errorMsg = '';
  }

  messageDone(): void {
    this.hideError();
  }

  popPage(): void {
    void this.stack.pop();
  }
}
