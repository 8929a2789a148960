import { Component } from '@angular/core';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import type { Rule } from '../../../providers/automations/rule';
import { pageStack } from '../../../providers/navigation/page-stack';

@Component({
  selector: 'page-automation-creation',
  template: `<page-frame heading="New Automation" (back)="popPage()" />`,
  imports: [PageFrame],
})
export class AutomationCreationPage {
  automationName: string | undefined;
  /** Changes a stored rule. */
  editMode = false;
  automationData: Rule | undefined;

  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
