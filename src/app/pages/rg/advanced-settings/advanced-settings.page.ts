import { Component } from '@angular/core';

import { MenuRow } from '../../../components/menu-row/menu-row.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { pageStack } from '../../../providers/navigation/page-stack';

/** The menu of the gateway's settings: the same for everybody who reaches it. */
@Component({
  selector: 'page-rg-advanced-settings',
  templateUrl: './advanced-settings.page.html',
  imports: [PageFrame, MenuRow],
  providers: [ScreenTasks],
})
export class RGAdvancedSettingsPage {
  private readonly stack = pageStack();

  goToLANPage(): void {
    void this.stack.push(() => import('../lan/lan.page').then((m) => m.RgLANPage));
  }

  goToDNSPage(): void {
    void this.stack.push(() => import('../dns/dns.page').then((m) => m.DNSPage));
  }

  goToMacFilterPage(): void {
    void this.stack.push(() =>
      import('../mac-filter/mac-filter.page').then((m) => m.MacFilterPage),
    );
  }

  goToIPFilterPage(): void {
    void this.stack.push(() => import('../ip-filter/ip-filter.page').then((m) => m.RGIPFilterPage));
  }

  goToUrlFilterPage(): void {
    void this.stack.push(() =>
      import('../url-filter/url-filter.page').then((m) => m.RGUrlFilterPage),
    );
  }

  goToNtpPage(): void {
    void this.stack.push(() => import('../ntp/ntp.page').then((m) => m.RGNtpPage));
  }

  goToDmzPage(): void {
    void this.stack.push(() => import('../dmz/dmz.page').then((m) => m.RGDmzPage));
  }

  goToAlgPage(): void {
    void this.stack.push(() => import('../alg/alg.page').then((m) => m.RgAlgPage));
  }

  goToPortforwardingPage(): void {
    void this.stack.push(() =>
      import('../portforwarding/portforwarding.page').then((m) => m.RgPortforwardingPage),
    );
  }

  goToDDNSPage(): void {
    void this.stack.push(() => import('../ddns/ddns.page').then((m) => m.DDNSPage));
  }

  changePassword(): void {
    void this.stack.push(() =>
      import('../change-password/change-password.page').then((m) => m.RGChangePasswordPage),
    );
  }

  popPage(): void {
    void this.stack.pop();
  }
}
