import { Component, DestroyRef, inject } from '@angular/core';
import { AlertController } from '@ionic/angular/alert-controller';
import { LoadingController } from '@ionic/angular/loading-controller';
import { tap } from 'rxjs';

import { SaveButton } from '../../components/page-frame/save-button.component';
import { SecretField } from '../../components/form-field/secret-field.component';
import { PageFrame } from '../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../components/page-frame/screen-tasks';
import { PHONE } from '../../phone/phone';
import { type Device, instanceOf } from '../../providers/devices/device';
import { pageStack } from '../../providers/navigation/page-stack';
import { LoginProvider } from '../../providers/sign-in/login.provider';
import { CHANGE_FAILED, POLICY_MESSAGE, _passwordPolicy } from './camera-password';

const REBOOT_TIME = 10_000;
/** Above every dialog and page. */
const BACK_PRIORITY = 1001;
/** The camera's facts, its details and the list it was chosen from: all of them are out of date. */
const PAGES_OF_CAMERA = 3;

/** Gives a camera a new password, after which it restarts. */
@Component({
  selector: 'change-password',
  templateUrl: './change-password.page.html',
  imports: [PageFrame, SecretField, SaveButton],
  providers: [ScreenTasks],
})
export class ChangePasswordPage {
  deviceData!: Device;

  _oldPasswordValue = '';
  _newPasswordValue = '';

  readonly tasks = inject(ScreenTasks);
  private readonly login = inject(LoginProvider);
  private readonly alerts = inject(AlertController);
  private readonly loaders = inject(LoadingController);
  private readonly phone = inject(PHONE);
  private readonly stack = pageStack();
  private readonly destroyed = inject(DestroyRef);

  popPage(): void {
    void this.stack.pop();
  }

  messageDone(): void {
    this._oldPasswordValue = '';
    this._newPasswordValue = '';
  }

  changePasswordForCamera(): void {
    const [oldPassword, password] = [this._oldPasswordValue.trim(), this._newPasswordValue.trim()];
    const camera = instanceOf(this.deviceData, 'Camera');
    if (oldPassword !== camera?.password) {
      this.tasks.showErrorDialog('Invalid old password.', 'old');
    } else if (oldPassword === password) {
      this.tasks.showErrorDialog('New Password is same as the Old Password', 'new');
    } else if (!_passwordPolicy.test(password)) {
      this.tasks.showErrorDialog(POLICY_MESSAGE, 'new');
    } else {
      this.callChangePassword({ username: camera.username ?? '', password });
    }
  }

  callChangePassword(account: { username: string; password: string }): void {
    const change = this.login
      .changePasswordForCamera(account, this.deviceData.endpointclientname)
      .pipe(tap(() => void this.showSuccessAlert()));
    this.tasks.save(change, undefined, CHANGE_FAILED);
  }

  /** Also shows when the user has left meanwhile: the camera is about to go. */
  async showSuccessAlert(): Promise<void> {
    // Neither dialog is left by the back button, which would take the page beneath it instead.
    const release = this.phone.platform.onHardwareBack(BACK_PRIORITY, () => undefined);
    const alert = await this.alerts.create({
      header: 'Reboot',
      message: 'Camera will reboot shortly for the change to take effect.',
      buttons: ['OK'],
      backdropDismiss: false,
    });
    await alert.present();
    await alert.onDidDismiss();
    if (!this.destroyed.destroyed) await this.presentLoadingCustom();
    release();
    await this.stack.popWithPrevious(undefined, PAGES_OF_CAMERA);
  }

  async presentLoadingCustom(): Promise<void> {
    const loader = await this.loaders.create({ message: 'Rebooting...', duration: REBOOT_TIME });
    await loader.present();
    await loader.onDidDismiss();
  }
}
