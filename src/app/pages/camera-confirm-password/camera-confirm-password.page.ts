import { Component, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { catchError, of, switchMap, timer } from 'rxjs';

import { SecretField } from '../../components/form-field/secret-field.component';
import { PageFrame } from '../../components/page-frame/page-frame.component';
import { SaveButton } from '../../components/page-frame/save-button.component';
import { ScreenTasks } from '../../components/page-frame/screen-tasks';
import { type Device, instanceOf } from '../../providers/devices/device';
import { DeviceProvider } from '../../providers/devices/device.provider';
import { pageStack } from '../../providers/navigation/page-stack';
import { LoginProvider } from '../../providers/sign-in/login.provider';
import { CHANGE_FAILED, POLICY_MESSAGE, _passwordPolicy } from '../change-password/camera-password';

const RESTART_TIME = 50_000;

/** The first password of a new camera, which then gets its name. No screen opens this one. */
@Component({
  selector: 'change-password',
  templateUrl: './camera-confirm-password.page.html',
  imports: [PageFrame, SecretField, SaveButton],
  providers: [ScreenTasks],
})
export class CameraConfirmPasswordPage {
  deviceData!: Device;

  _oldPasswordValue = '';
  /** The same once more. */
  _newPasswordValue = '';

  readonly tasks = inject(ScreenTasks);
  private readonly login = inject(LoginProvider);
  private readonly devices = inject(DeviceProvider);
  private readonly stack = pageStack();
  private readonly destroyed = inject(DestroyRef);

  /** The banner says that the camera has not taken the password. */
  private hasFailed = false;

  popPage(): void {
    void this.stack.pop();
  }

  messageDone(): void {
    if (this.hasFailed) {
      this.showOffline();
    } else {
      this._oldPasswordValue = '';
      this._newPasswordValue = '';
    }
  }

  changePasswordForCamera(): void {
    const entries = [this._oldPasswordValue.trim(), this._newPasswordValue.trim()] as const;
    const refused = entries.findIndex((entry) => !_passwordPolicy.test(entry));
    this.hasFailed = false;
    if (refused >= 0) {
      this.tasks.showErrorDialog(POLICY_MESSAGE, refused === 0 ? 'new' : 'confirmation');
    } else if (entries[0] !== entries[1]) {
      this.tasks.showErrorDialog('Password must be same.', 'confirmation');
    } else {
      this.callChangePassword(entries[1]);
    }
  }

  callChangePassword(password: string): void {
    const { endpointclientname } = this.deviceData;
    const username = instanceOf(this.deviceData, 'Camera')?.username ?? '';
    const restarted = timer(RESTART_TIME).pipe(
      switchMap(() => this.devices.get(endpointclientname)),
      catchError(() => of(undefined)),
      takeUntilDestroyed(this.destroyed),
    );
    this.tasks.save(
      this.login
        .changePasswordForCamera({ username, password }, endpointclientname)
        .pipe(switchMap(() => restarted)),
      (camera) => (camera?.status === 'online' ? this.nameCamera() : this.showOffline()),
      () => {
        this.hasFailed = true;
        return CHANGE_FAILED;
      },
    );
  }

  private nameCamera(): void {
    const load = () =>
      import('../device/name-device/name-device.page').then((m) => m.NameDevicePage);
    void this.stack.push(load, { deviceData: this.deviceData, fromPairing: true });
  }

  private showOffline(): void {
    const load = () =>
      import('../camera-offline/camera-offline.page').then((m) => m.CameraOfflinePage);
    void this.stack.push(load);
  }
}
