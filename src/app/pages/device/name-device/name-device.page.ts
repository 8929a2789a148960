import { Component, type OnInit, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { WrongField } from '../../../components/page-frame/wrong-field.directive';
import { Constants } from '../../../providers/constants';
import type { Device } from '../../../providers/devices/device';
import { DeviceProvider } from '../../../providers/devices/device.provider';
import { logFailure } from '../../../providers/transport/log-failure';
import { NAME_LENGTH, hasNameLength, nameError } from '../../../providers/name-rule';
import { pageStack } from '../../../providers/navigation/page-stack';

/** The name of a device that has just joined; the choice of its room follows. */
@Component({
  selector: 'page-name-device',
  templateUrl: './name-device.page.html',
  imports: [IonIcon, IonInput, PageFrame, WrongField],
  providers: [ScreenTasks],
})
export class NameDevicePage implements OnInit {
  deviceData!: Device;
  fromPairing = false;

  _newDeviceName = '';
  _nextDisabledColor: string = Constants.DISABLED_COLOR;
  /** Only typing puts the characters to the test: the name that the device came with may stay. */
  _isValidName = true;

  readonly tasks = inject(ScreenTasks);
  private readonly devices = inject(DeviceProvider);
  private readonly stack = pageStack();

  ngOnInit(): void {
    this._newDeviceName = this.deviceData.name ?? '';
    this.enableNext(this._newDeviceName.length >= NAME_LENGTH.min);
  }

  onKey(): void {
    const error = nameError(this._newDeviceName, 'Device Name cannot be more than 16 characters.');
    if (error) this.tasks.showErrorDialog(error);
    else this.tasks.messageDone();
    this._isValidName = error !== Constants.INVALID_CHAR_ERROR_MSG;
    this.enableNext(this._isValidName && hasNameLength(this._newDeviceName));
  }

  goNextPage(): void {
    const name = this._newDeviceName;
    if (!this._isValidName || !hasNameLength(name)) return;
    this.devices.changeName(name, this.deviceData).subscribe({
      next: () => {
        this.deviceData.name = name;
        this.chooseRoom();
      },
      error: (failure: unknown) => logFailure('The new device was not renamed', failure),
    });
  }

  popPage(): void {
    void this.stack.pop();
  }

  private enableNext(enabled: boolean): void {
    this._nextDisabledColor = enabled ? Constants.ENABLED_COLOR : Constants.DISABLED_COLOR;
  }

  private chooseRoom(): void {
    const { deviceData, fromPairing } = this;
    const load = () =>
      import('../assign-room-device/assign-room-device.page').then((m) => m.AssignRoomDevicePage);
    void this.stack.push(load, { deviceData, fromPairing });
  }
}
