import { Component } from '@angular/core';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { pageStack } from '../../../providers/navigation/page-stack';

@Component({
  selector: 'page-about',
  template: `<page-frame heading="About" (back)="popPage()" />`,
  imports: [PageFrame],
  providers: [ScreenTasks],
})
export class AboutPage {
  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
