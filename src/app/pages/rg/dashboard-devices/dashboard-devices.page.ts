import { Component, inject } from '@angular/core';
import { map } from 'rxjs';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import {
  type GatewayDevice,
  displayName,
  isConnected,
  readDevices,
} from '../../../providers/gateway/gateway-records';
import { pageStack } from '../../../providers/navigation/page-stack';
import { RGProvider } from '../../../providers/gateway/rg.provider';

/** Every client that the gateway knows, in the gateway's order. */
@Component({
  selector: 'page-rg-dashboard-devices',
  templateUrl: './dashboard-devices.page.html',
  styleUrl: './dashboard-devices.page.scss',
  imports: [PageFrame],
  providers: [ScreenTasks],
})
export class RGDashboardDevicesPage {
  dev_list: GatewayDevice[] = [];

  readonly displayName = displayName;
  readonly isConnected = isConnected;
  private readonly stack = pageStack();
  private readonly tasks = inject(ScreenTasks);
  private readonly rg = inject(RGProvider);

  ionViewDidEnter(): void {
    this.initialize();
  }

  initialize(): void {
    const read = this.rg.read('indexCgi').pipe(map(readDevices));
    this.tasks.load(read, (devices) => (this.dev_list = devices));
  }

  goToDeviceDetailPage(device: GatewayDevice): void {
    void this.stack.push(
      () =>
        import('../dashboard-device-detail/dashboard-device-detail.page').then(
          (m) => m.RGDeviceDetailPage,
        ),
      { device },
    );
  }

  /** Does nothing where the list is a tab's first screen. */
  popPage(): void {
    void this.stack.pop();
  }
}
