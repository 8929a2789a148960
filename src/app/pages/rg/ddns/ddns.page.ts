import { Component } from '@angular/core';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { pageStack } from '../../../providers/navigation/page-stack';

@Component({
  selector: 'page-rg-ddns',
  template: `<page-frame heading="Dynamic DNS" (back)="popPage()" />`,
  imports: [PageFrame],
  providers: [ScreenTasks],
})
export class DDNSPage {
  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
