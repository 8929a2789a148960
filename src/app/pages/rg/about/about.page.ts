import { Component, type OnInit, inject } from '@angular/core';
import { map } from 'rxjs';

import { MenuRow } from '../../../components/menu-row/menu-row.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { PHONE } from '../../../phone/phone';
import { Constants } from '../../../providers/constants';
import { RGProvider } from '../../../providers/gateway/rg.provider';
import { LoginDataProvider } from '../../../providers/login-data.provider';
import { pageStack } from '../../../providers/navigation/page-stack';
import { readRecord } from '../../../providers/transport/answer';

/** The one gateway without an optical module. */
const PRODUCT_WITHOUT_GPON = 'K-710Q-R';

/** The app's version, and the way to what the gateway tells about itself. */
@Component({
  selector: 'page-about',
  templateUrl: './about.page.html',
  styleUrl: './about.page.scss',
  imports: [MenuRow, PageFrame],
  providers: [ScreenTasks],
})
export class AboutPage implements OnInit {
  appVersion = '0.0';
  appBuild = '0.0';
  _isGponOnt = false;

  readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();
  private readonly app = inject(PHONE).app;
  private readonly rg = inject(RGProvider);
  private readonly loginData = inject(LoginDataProvider);

  /** Only at home the gateway answers, and not to those who merely use the smart home. */
  get hasMenu(): boolean {
    const { remoteMode, userType } = this.loginData;
    return !remoteMode && Number(userType) !== Constants.IOT_USER;
  }

  ngOnInit(): void {
    this.initialize();
  }

  initialize(): void {
    void this.readVersion();
    if (this.loginData.remoteMode) return;
    this.tasks.load(
      this.rg.read('getDeviceStatus').pipe(map(readRecord)),
      ({ ProductClass }) => (this._isGponOnt = ProductClass !== PRODUCT_WITHOUT_GPON),
      'Unable to retrieve Optical Module Status',
    );
  }

  goToOverviewPage(): void {
    const { _isGponOnt: isGponOnt } = this;
    const load = () => import('./rg-overview/rg-overview.page').then((m) => m.RgOverviewPage);
    void this.stack.push(load, { isGponOnt });
  }

  goToDeviceInfoPage(): void {
    void this.stack.push(() =>
      import('./rg-device-information/rg-device-information.page').then(
        (m) => m.RgDeviceInformationPage,
      ),
    );
  }

  goToLanStatusPage(): void {
    void this.stack.push(() => import('./lan-status/lan-status.page').then((m) => m.LanStatusPage));
  }

  goToOpticalPage(): void {
    void this.stack.push(() =>
      import('./optical-module-status/optical-module-status.page').then(
        (m) => m.OpticalModuleStatusPage,
      ),
    );
  }

  popPage(): void {
    void this.stack.pop();
  }

  /** A plain browser has none. */
  private async readVersion(): Promise<void> {
    const app = await this.app.version().catch(() => undefined);
    this.appVersion = app?.version ?? this.appVersion;
    this.appBuild = app?.build ?? this.appBuild;
  }
}
