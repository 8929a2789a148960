import { Component, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { CapitalizePipe } from '../../../pipes/capitalize.pipe';
import { TranslatePipe } from '../../../pipes/translate.pipe';
import type { Device } from '../../../providers/devices/device';
import { pageStack } from '../../../providers/navigation/page-stack';

/** A new device has joined; its name comes next. */
@Component({
  selector: 'page-device-found',
  templateUrl: './device-found.page.html',
  styleUrl: '../../pairing/pairing.scss',
  imports: [CapitalizePipe, IonButton, PageFrame, TranslatePipe],
})
export class DeviceFoundPage implements OnInit {
  deviceData!: Device;
  fromPairing = false;

  _deviceData!: Device;
  /** The kind of device: its own name is still the one that it came with. */
  _deviceName: string | undefined;
  _isUncertifiedDevice = false;

  private readonly stack = pageStack();

  ngOnInit(): void {
    this._deviceData = this.deviceData;
    this._deviceName = this.deviceData.displayName;
    this._isUncertifiedDevice = this.deviceData.nonPreferred === true;
  }

  goNextPage(): void {
    const { deviceData, fromPairing } = this;
    const load = () => import('../name-device/name-device.page').then((m) => m.NameDevicePage);
    void this.stack.push(load, { deviceData, fromPairing });
  }
}
