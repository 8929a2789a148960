import { Component, inject } from '@angular/core';
import { AlertController } from '@ionic/angular/alert-controller';
import { type Observable, map } from 'rxjs';

import { MenuRow } from '../../../components/menu-row/menu-row.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { PHONE } from '../../../phone/phone';
import { readList } from '../../../providers/transport/answer';
import { TransportFailure } from '../../../providers/transport/http.provider';
import { logFailure } from '../../../providers/transport/log-failure';
import { pageStack } from '../../../providers/navigation/page-stack';
import { isOn } from '../../../providers/gateway/gateway-switch';
import { RGProvider } from '../../../providers/gateway/rg.provider';
import { SETTINGS } from '../../../settings';

interface Dashboard {
  wifiStatus: 'Online' | 'Offline';
  firewallStatus: 'ACTIVE' | 'DORMANT';
}

/** The gateway at a glance, and the way to its settings. */
@Component({
  selector: 'page-rg-network',
  templateUrl: './network.page.html',
  styleUrl: './network.page.scss',
  imports: [MenuRow, PageFrame],
  providers: [ScreenTasks],
})
export class RgNetworkPage {
  _wifiStatus: Dashboard['wifiStatus'] | '' = '';
  _firewallStatus: Dashboard['firewallStatus'] | '' = '';
  _wifi_5g_enabled = false;

  private readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();
  private readonly rg = inject(RGProvider);
  private readonly phone = inject(PHONE);
  private readonly alerts = inject(AlertController);
  private readonly speedTest = inject(SETTINGS).speedTest;

  private startingSpeedTest = false;

  ionViewWillEnter(): void {
    this.init();
  }

  /** What the last successful load showed stays through a failed one. */
  init(): void {
    this.read('getDashboard', this.getWifiStatus(), ({ wifiStatus, firewallStatus }) => {
      this._wifiStatus = wifiStatus;
      this._firewallStatus = firewallStatus;
      this.read('getCapabilities', this.getWifiCapablities(), (has5GHz) => {
        this._wifi_5g_enabled = has5GHz;
      });
    });
  }

  getWifiStatus(): Observable<Dashboard> {
    return this.rg.read('getDashboard').pipe(map(readDashboard));
  }

  getWifiCapablities(): Observable<boolean> {
    return this.rg.read('getCapabilities').pipe(map(has5GHz));
  }

  goToWIFI24(): void {
    void this.stack.push(() =>
      import('../wifi24-details/wifi24-details.page').then((m) => m.RGWifi24DetailsPage),
    );
  }

  goToWIFI5(): void {
    void this.stack.push(() =>
      import('../wifi5-details/wifi5-details.page').then((m) => m.RGWifi5DetailsPage),
    );
  }

  goToFirewallPage(): void {
    void this.stack.push(() => import('../firewall/firewall.page').then((m) => m.RGFirewallPage));
  }

  goToDevicesList(): void {
    void this.stack.push(() =>
      import('../dashboard-devices/dashboard-devices.page').then((m) => m.RGDashboardDevicesPage),
    );
  }

  goToSettingPage(): void {
    void this.stack.push(() =>
      import('../advanced-settings/advanced-settings.page').then((m) => m.RGAdvancedSettingsPage),
    );
  }

  async goToSpeedTestLink(): Promise<void> {
    if (this.startingSpeedTest || this.phone.platform.kind === 'other') return;
    this.startingSpeedTest = true;
    const started = await this.phone.outside.launchApp(this.speedTest).catch(() => false);
    if (!started) await this.speedTestInstallationLink();
    this.startingSpeedTest = false;
  }

  async speedTestInstallationLink(): Promise<void> {
    const alert = await this.alerts.create({
      header: 'Ookla Speed Test Application is not Installed',
      message: 'Do you want to install ?',
      buttons: [
        { text: 'cancel', role: 'cancel' },
        { text: 'Install', handler: () => this.openStore() },
      ],
    });
    await alert.present();
  }

  private openStore(): void {
    const { iosStorePage, androidStorePage, androidPackage } = this.speedTest;
    const onIos = this.phone.platform.kind === 'ios';
    this.phone.outside.open(
      onIos ? iosStorePage : `${androidStorePage}?id=${encodeURIComponent(androidPackage)}`,
    );
  }

  private read<Answer>(key: string, read: Observable<Answer>, show: (answer: Answer) => void) {
    this.tasks.load(read, show, (failure) => {
      logFailure(key, failure);
      return undefined;
    });
  }
}

function readDashboard(answer: unknown): Dashboard {
  const [device] = readList<{ WanInternetStatus?: unknown }>(answer, 'device_status');
  const [firewall] = readList<{ Enable?: unknown }>(answer, 'firewall_status');
  if (!device || !firewall) throw new TransportFailure('decoding');
  // The connection's state can come as text; the firewall's is off only as the number.
  const { WanInternetStatus: online } = device;
  return {
    wifiStatus: online !== null && Number(online) === 0 ? 'Offline' : 'Online',
    firewallStatus: isOn(firewall.Enable, true) ? 'ACTIVE' : 'DORMANT',
  };
}

function has5GHz(answer: unknown): boolean {
  return readList<{ Capability?: unknown; Enable?: unknown }>(answer, 'Capabilities').some(
    ({ Capability, Enable }) => Capability === 'WIFI5G' && isOn(Enable),
  );
}
