import { Component } from '@angular/core';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { pageStack } from '../../../providers/navigation/page-stack';

@Component({
  selector: 'page-rg-change-password',
  template: `<page-frame heading="Gateway password" (back)="popPage()" />`,
  imports: [PageFrame],
  providers: [ScreenTasks],
})
export class RGChangePasswordPage {
  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
