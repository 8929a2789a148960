import { Component } from '@angular/core';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import type { Rule } from '../../../providers/automations/rule';
import { pageStack } from '../../../providers/navigation/page-stack';

@Component({
  selector: 'page-automation-view',
  template: `<page-frame heading="" (back)="popPage()" />`,
  imports: [PageFrame],
})
export class AutomationViewPage {
  automation!: Rule;
  /** The rule becomes the command of the one being edited. */
  selectMode = false;
  /** That command stands already and is being changed. */
  editMode = false;
  commandUid: string | undefined;

  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
