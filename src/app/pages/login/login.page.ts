import { Component, DestroyRef, type OnInit, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { merge } from 'rxjs';

import { LoadingComponent } from '../../components/loading/loading.component';
import { WrongField } from '../../components/page-frame/wrong-field.directive';
import { MessageBanner } from '../../components/message-banner/message-banner.component';
import { PHONE } from '../../phone/phone';
import { ApiCandy } from '../../providers/api-candy';
import { AppEvents } from '../../providers/app-events.provider';
import { Constants } from '../../providers/constants';
import { DataBaseProvider } from '../../providers/sign-in/data-base.provider';
import { ErrorParser } from '../../providers/transport/error-parser';
import { isWebAddress } from '../../providers/transport/http.provider';
import { LoginDataProvider } from '../../providers/login-data.provider';
import {
  type LoginParams,
  LoginProvider,
  type SignInResult,
} from '../../providers/sign-in/login.provider';
import { isLoginText } from '../../providers/sign-in/login-text';
import { SignInTurn } from '../../providers/sign-in/sign-in-attempt';
import { RootNavigation } from '../../providers/navigation/root-navigation.provider';
import { SETTINGS } from '../../settings';
import { DeveloperSignIn } from './developer-sign-in';

@Component({
  selector: 'page-login',
  templateUrl: './login.page.html',
  styleUrl: './login.page.scss',
  imports: [IonContent, IonInput, LoadingComponent, MessageBanner, WrongField],
  providers: [LoginProvider, DeveloperSignIn],
})
export class LoginPage implements OnInit {
  /** True when a sign-out leads here: nobody is then signed in again silently. */
  fromLogout = false;
  /** Whoever has begun to type, or whose stored password was refused, signs in by the form. */
  isTouched = false;

  readonly DSL_URL = inject(SETTINGS).dslUrl;
  loginParams: LoginParams = { username: '', password: '', ontIp: this.DSL_URL };
  ovLoadingPage = false;
  _isError = false;
  _errorMsg = '';
  _errorField: keyof LoginParams | undefined;
  _showAdvanceSettings = false;
  advanced_settings = 'ADVANCED SETTINGS';
  _showHideTxt: string = Constants.SHOW;
  _inputType: 'password' | 'text' = 'password';
  forgotlink = '';

  private readonly login = inject(LoginProvider);
  private readonly turn = inject(SignInTurn);
  private readonly developer = inject(DeveloperSignIn);
  private readonly loginData = inject(LoginDataProvider);
  private readonly database = inject(DataBaseProvider);
  private readonly apiCandy = inject(ApiCandy);
  private readonly errorParser = inject(ErrorParser);
  private readonly events = inject(AppEvents);
  private readonly root = inject(RootNavigation);
  private readonly phone = inject(PHONE);
  private readonly destroyed = inject(DestroyRef);

  ngOnInit(): void {
    this.clearData();
    if (this.apiCandy.mode !== 'live') return;
    // The phone answers one call after another, and the sign-in waits for the stored row.
    if (!this.fromLogout) this.signInAgain();
    this.setOntDSL();
  }

  ionViewWillEnter(): void {
    this.phone.shell.statusBar('light');
    this.events.publish('hideTabBar');
    this.formForgotLink();
  }

  ionViewWillLeave(): void {
    this.phone.shell.statusBar('dark');
    this.events.publish('showTabBar');
  }

  /** With the form's values when the form is submitted, without them from the stored sign-in. */
  loginToONT(loginParams?: LoginParams): void {
    this.phone.shell.hideKeyboard();
    this.hideError();
    this.showLoading();
    if (this.apiCandy.mode === 'dev') {
      void this.loginToONT_Dev();
      return;
    }
    if (loginParams && !this.validData()) {
      this.hideLoading();
      return;
    }
    this.login._loginResult = {};
    this.login
      .trySilentLogin(loginParams)
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe({
        next: (result) => this.handleResult(result, !loginParams),
        error: () => {
          this.showError('Login Failed.');
          this.hideLoading();
        },
      });
  }

  async loginToONT_Dev(): Promise<void> {
    if (await this.developer.signIn()) this.gotoDashboard();
    this.hideLoading();
  }

  validData(): boolean {
    const checks: readonly [field: keyof LoginParams, missing: string, tooShort: string][] = [
      ['username', 'Please enter username!', 'Please enter a valid username!'],
      ['password', 'Please enter password!', 'Please enter a valid password!'],
      [
        'ontIp',
        'Please enter URL or IP Address of the Gateway!',
        'Please enter a valid URL or IP Address of the Gateway!',
      ],
    ];
    for (const [field, missing, tooShort] of checks) {
      const text = this.loginParams[field];
      if (isLoginText(text)) continue;
      this.showError(text.trim() ? tooShort : missing);
      this._errorField = field;
      return false;
    }
    return true;
  }

  showPassword(): void {
    const show = this._showHideTxt === Constants.SHOW;
    this._inputType = show ? 'text' : 'password';
    this._showHideTxt = show ? Constants.HIDE : Constants.SHOW;
  }

  advanceSettings(): void {
    this._showAdvanceSettings = !this._showAdvanceSettings;
    this.advanced_settings = this._showAdvanceSettings
      ? 'HIDE ADVANCED SETTINGS'
      : 'ADVANCED SETTINGS';
  }

  clearData(): void {
    this.loginParams.username = '';
    this.loginParams.password = '';
  }

  setOntDSL(): void {
    this.database
      .getAll()
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe(({ rows }) => {
        const row = rows?.[0];
        this.loginParams.ontIp = row?.ont_ip || this.DSL_URL;
        if (row && row.loggedout !== Constants.TRUE) this.root.loadTabsAndHome();
        if (!row?.remoteUrl) return;
        this.loginData.remoteUrl = row.remoteUrl;
        this.formForgotLink();
      });
  }

  /** The page for a new password stands on the remote server's host, whatever its port. */
  formForgotLink(): void {
    const { remoteUrl } = this.loginData;
    if (!remoteUrl) return;
    const [scheme, host] = remoteUrl.split(':');
    this.forgotlink = isWebAddress(remoteUrl)
      ? `${scheme}:${host}/user/#/requestPasswordReset`
      : '';
  }

  openForgotLink(event: Event): void {
    event.preventDefault();
    this.phone.outside.open(this.forgotlink);
  }

  gotoDashboard(result: SignInResult = {}): void {
    this.hideError();
    void this.root.showTabs(result);
  }

  parseAndShowError(error: unknown): void {
    this.showError(this.errorParser.parse(error));
  }

  showError(message: string): void {
    this._errorMsg = message;
    this._isError = true;
  }

  hideError(): void {
    this._isError = false;
    this._errorMsg = '';
    this._errorField = undefined;
  }

  messageDone(): void {
    this.hideError();
  }

  showLoading(): void {
    this.ovLoadingPage = true;
  }

  hideLoading(): void {
    this.ovLoadingPage = false;
  }

  /** From the stored sign-in; later too, while nobody has touched the form. */
  private signInAgain(): void {
    this.loginToONT();
    merge(this.phone.platform.resume, this.turn.due)
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe(() => {
        const isFree = !this.isTouched && !this.ovLoadingPage;
        if (isFree && !this.loginData.loggedout) this.loginToONT();
      });
  }

  private handleResult(result: SignInResult, silent: boolean): void {
    const { firstTimeUser } = this.login;
    const signedOut = String(this.loginData.loggedout) === Constants.TRUE;
    if (silent && (signedOut || firstTimeUser)) {
      this.hideLoading();
      return;
    }
    if (result.error || result.errorMessage) {
      this.hideLoading();
      if (result.error) this.parseAndShowError(result.error);
      else this.showError(result.errorMessage ?? '');
      // Tried again and again, it can lock the account.
      if (this._errorMsg === Constants.UNAUTHORIZED_MESSAGE) this.isTouched = true;
      return;
    }
    const { userType } = this.loginData;
    if (!firstTimeUser) {
      this.gotoDashboard(result);
      return;
    }
    this.hideLoading();
    if (userType === Constants.RG_ADMIN || userType === Constants.RG_USER) {
      this.gotoDashboard(result);
    }
  }
}
