import { Component } from '@angular/core';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { pageStack } from '../../../providers/navigation/page-stack';

@Component({
  selector: 'page-rg-ntp',
  template: `<page-frame heading="Date and time" (back)="popPage()" />`,
  imports: [PageFrame],
  providers: [ScreenTasks],
})
export class RGNtpPage {
  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
