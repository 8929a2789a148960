import { Component } from '@angular/core';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { pageStack } from '../../../providers/navigation/page-stack';

@Component({
  selector: 'page-rg-ip-filter',
  template: `<page-frame heading="IP filter" (back)="popPage()" />`,
  imports: [PageFrame],
  providers: [ScreenTasks],
})
export class RGIPFilterPage {
  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
