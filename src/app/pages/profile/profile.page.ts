import { Component, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonNav } from '@ionic/angular/ion-nav';

import { MenuRow } from '../../components/menu-row/menu-row.component';
import { PageFrame } from '../../components/page-frame/page-frame.component';
import { ApiCandy } from '../../providers/api-candy';
import { Constants } from '../../providers/constants';
import {
  ConnectionUrl,
  HttpMethod,
  HttpProvider,
  type RequestRecord,
  Stream,
} from '../../providers/transport/http.provider';
import { LoginDataProvider } from '../../providers/login-data.provider';
import { pageStack } from '../../providers/navigation/page-stack';
import { SignOutProvider } from '../../providers/sign-in/sign-out.provider';

@Component({
  selector: 'page-profile',
  templateUrl: './profile.page.html',
  styleUrl: './profile.page.scss',
  imports: [IonIcon, MenuRow, PageFrame],
})
export class ProfilePage {
  _isError = false;
  _errorMsg = 'Something went wrong. Please try later.';
  _hideLoader = true;
  _data: RequestRecord<HttpMethod.GET> | undefined;

  readonly loginData = inject(LoginDataProvider);
  private readonly stack = pageStack();
  private readonly nav = inject(IonNav);
  private readonly apiCandy = inject(ApiCandy);
  private readonly http = inject(HttpProvider);
  private readonly signOut = inject(SignOutProvider);
  private readonly destroyed = inject(DestroyRef);

  /** Only an IoT administrator at home can have the gateway look for its IoT network again. */
  get canRefreshNetwork(): boolean {
    const others: number[] = [Constants.RG_ADMIN, Constants.RG_USER, Constants.IOT_USER];
    return !this.loginData.remoteMode && !others.includes(Number(this.loginData.userType));
  }

  goToAboutPage(): void {
    void this.stack.push(() => import('../rg/about/about.page').then((m) => m.AboutPage));
  }

  goToLicenseAgreementPage(): void {
    void this.stack.push(() =>
      import('../license-agreement/license-agreement.page').then((m) => m.LicenseAgreementPage),
    );
  }

  doRefreshNetwork(): void {
    void this.showRefresh();
    this._data = {
      method: HttpMethod.GET,
      stream: Stream.RG,
      connectionUrl: ConnectionUrl.RG,
      relativeUrl: this.apiCandy.getApiUrl('refreshNetwork'),
    };
    this.http.execute(this._data).subscribe({ error: () => undefined });
  }

  doSync(): void {
    if (!this.loginData.remoteMode) return;
    void this.showRefresh();
    this._data = {
      method: HttpMethod.GET,
      stream: Stream.IOT,
      relativeUrl: 'odm/users/self?sync=true',
    };
    this.http
      .execute(this._data)
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe({
        error: () => {
          this._errorMsg = 'Something went wrong. Please try later.';
          this._isError = true;
        },
      });
  }

  messageDone(): void {
    this._isError = false;
    this._errorMsg = '';
  }

  async logout(): Promise<void> {
    this._hideLoader = false;
    await this.signOut.logout({ forgetRecordings: true });
    this._hideLoader = true;
  }

  /** Every tap opens a waiting screen of its own. */
  private async showRefresh(): Promise<void> {
    const { NetworkRefreshPage } = await import('../network-refresh/network-refresh.page');
    await this.nav.push(NetworkRefreshPage);
  }
}
