import { Component, inject } from '@angular/core';

import { FormField } from '../../../../components/form-field/form-field.component';
import { PageFrame } from '../../../../components/page-frame/page-frame.component';
import { SaveButton } from '../../../../components/page-frame/save-button.component';
import { ScreenTasks } from '../../../../components/page-frame/screen-tasks';
import { RGValidationProvider } from '../../../../providers/gateway/rg-validation.provider';
import { RGProvider } from '../../../../providers/gateway/rg.provider';
import { pageStack } from '../../../../providers/navigation/page-stack';
import type { MacRow } from '../mac-filter.page';

@Component({
  selector: 'page-rg-add-mac-address',
  templateUrl: './add-mac-address.page.html',
  imports: [FormField, PageFrame, SaveButton],
  providers: [ScreenTasks],
})
export class AddMacAddressPage {
  /** What the filter holds already. */
  macList: readonly MacRow[] = [];
  _MACAddress = '';

  private readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();
  private readonly rg = inject(RGProvider);
  private readonly validation = inject(RGValidationProvider);

  addMacAddress(): void {
    const verdict = this.validation.isValidMacFilter(this._MACAddress, this.macList);
    if (verdict !== true) {
      this.tasks.showErrorDialog(verdict, 'mac');
      return;
    }
    const form = { act: 'Add', mac_address: this._MACAddress };
    this.tasks.save(
      this.rg.change('macFilter', form),
      () => this.stack.pop(),
      'Unable to add MAC address. Please try again later',
    );
  }

  popPage(): void {
    void this.stack.pop();
  }
}
