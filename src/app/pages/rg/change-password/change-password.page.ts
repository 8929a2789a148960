import { Component, inject } from '@angular/core';
import { type Observable, switchMap } from 'rxjs';

import { SecretField } from '../../../components/form-field/secret-field.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { SaveButton } from '../../../components/page-frame/save-button.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { Constants } from '../../../providers/constants';
import type { FormFault } from '../../../providers/gateway/gateway-records';
import { RGProvider } from '../../../providers/gateway/rg.provider';
import { pageStack } from '../../../providers/navigation/page-stack';
import { RestartAlert } from '../../../providers/navigation/restart-alert';
import { isLoginText } from '../../../providers/sign-in/login-text';
import { SignOutProvider } from '../../../providers/sign-in/sign-out.provider';

const LENGTH = { min: 5, max: 24 };

/** The password of the gateway's account with which the app is signed in. */
@Component({
  selector: 'rg-change-password',
  templateUrl: './change-password.page.html',
  imports: [PageFrame, SaveButton, SecretField],
  providers: [ScreenTasks],
})
export class RGChangePasswordPage {
  _oldPasswordValue = '';
  _newPasswordValue = '';
  _confirmPasswordValue = '';
  readonly _doneColor = Constants.ENABLED_COLOR;

  private readonly stack = pageStack();
  private readonly tasks = inject(ScreenTasks);
  private readonly rg = inject(RGProvider);
  private readonly restartAlert = inject(RestartAlert);
  private readonly signOut = inject(SignOutProvider);

  async changePassword(): Promise<void> {
    const fault = this.findFault();
    if (fault) {
      this.tasks.showErrorDialog(...fault);
      return;
    }
    const message = 'This operation need to restart your app, Are you sure?';
    if (!(await this.restartAlert.confirm({ message }))) return;
    this.tasks.save(this.postPasswordDetails(), undefined, 'Set Password failed');
  }

  popPage(): void {
    void this.stack.pop();
  }

  /** The sign-out belongs to the change: it follows even when the user has left this page. */
  private postPasswordDetails(): Observable<unknown> {
    const newPassword = this._newPasswordValue;
    const form = {
      act: 'Config',
      pswdOld: this._oldPasswordValue,
      pswdNew: newPassword,
      swdMsg: '',
    };
    return this.rg
      .change('postPassword', form, 'zero')
      .pipe(switchMap(() => this.signOut.logoutAfterPasswordChange(newPassword)));
  }

  private findFault(): FormFault | undefined {
    const { length } = this._newPasswordValue;
    if (this._oldPasswordValue === '') return ['Please input old password!', 'old'];
    if (length < LENGTH.min || length > LENGTH.max || !isLoginText(this._newPasswordValue)) {
      return [`Length of new password should be ${LENGTH.min}~${LENGTH.max}`, 'new'];
    }
    if (this._newPasswordValue !== this._confirmPasswordValue) {
      return ['Please confirm password!', 'confirm'];
    }
    return undefined;
  }
}
