import { Component, inject } from '@angular/core';

import { FormField } from '../../../../components/form-field/form-field.component';
import { PageFrame } from '../../../../components/page-frame/page-frame.component';
import { SaveButton } from '../../../../components/page-frame/save-button.component';
import { ScreenTasks } from '../../../../components/page-frame/screen-tasks';
import { RGValidationProvider } from '../../../../providers/gateway/rg-validation.provider';
import { RGProvider } from '../../../../providers/gateway/rg.provider';
import { pageStack } from '../../../../providers/navigation/page-stack';
import type { UrlRow } from '../url-filter.page';

const DEFAULT_PORT = '80';

@Component({
  selector: 'page-rg-add-url',
  templateUrl: './add-url.page.html',
  imports: [FormField, PageFrame, SaveButton],
  providers: [ScreenTasks],
})
export class RGAddUrlPage {
  /** What the filter holds already. */
  urlList: readonly UrlRow[] = [];
  _url = '';
  _port = '';

  private readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();
  private readonly rg = inject(RGProvider);
  private readonly validation = inject(RGValidationProvider);

  addURL(): void {
    this._port ||= DEFAULT_PORT;
    const verdict = this.validation.isValidURLEntry(this._url, this._port, this.urlList);
    if (verdict !== true) {
      this.tasks.showErrorDialog(verdict, verdict.startsWith('The port') ? 'port' : 'url');
      return;
    }
    const form = { act: 'Add', url_address: this._url, port_num: this._port };
    this.tasks.save(this.rg.change('postURLFilterData', form), () => this.stack.pop());
  }

  popPage(): void {
    void this.stack.pop();
  }
}
