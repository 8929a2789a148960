import { Component } from '@angular/core';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { pageStack } from '../../../providers/navigation/page-stack';

@Component({
  selector: 'page-automation-select-device',
  template: `<page-frame heading="" (back)="popPage()" />`,
  imports: [PageFrame],
})
export class AutomationSelectDevicePage {
  type!: 'WHEN' | 'BUT ONLY' | 'DO';
  /** Set while a stored rule is edited, with its identifier. */
  editAutomation = false;
  automationId: string | undefined;
  automationName = '';

  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
