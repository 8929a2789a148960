import { Component, inject } from '@angular/core';

import { FormField } from '../../../../components/form-field/form-field.component';
import { PageFrame } from '../../../../components/page-frame/page-frame.component';
import { SaveButton } from '../../../../components/page-frame/save-button.component';
import { ScreenTasks } from '../../../../components/page-frame/screen-tasks';
import type { StaticLease } from '../../../../providers/gateway/gateway-records';
import { RGProvider } from '../../../../providers/gateway/rg.provider';
import { pageStack } from '../../../../providers/navigation/page-stack';
import { findLeaseFault } from '../../../../providers/gateway/lan-rules';

/** Binds a device to one address for good. */
@Component({
  selector: 'page-rg-add-dhcp-lan',
  templateUrl: './add-dhcp-lan.page.html',
  imports: [FormField, PageFrame, SaveButton],
  providers: [ScreenTasks],
})
export class RgAddDhcpLanPage {
  dhcpBindMacData: readonly StaticLease[] | undefined;
  /** The network as the page before shows it, saved or not. */
  ipAddress = '';
  subnetMask = '';
  startIP = '';
  endIp = '';

  bindMAC = '';
  bindIP = '';

  private readonly stack = pageStack();
  private readonly tasks = inject(ScreenTasks);
  private readonly rg = inject(RGProvider);

  postPopupDetails(): void {
    const fault = findLeaseFault(this.bindMAC, this.bindIP, this, this.dhcpBindMacData);
    if (fault) {
      this.tasks.showErrorDialog(...fault);
      return;
    }
    const form = { act: 'Add', bindmac: this.bindMAC, bindip: this.bindIP };
    this.tasks.save(
      this.rg.change('postLanDetails', form, 'zero'),
      () => this.stack.pop(),
      'Error in saving LAN Settings.Please try again.',
    );
  }

  popPage(): void {
    void this.stack.pop();
  }
}
