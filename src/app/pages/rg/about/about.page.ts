import { Component } from '@angular/core';

import { pageStack } from '../../../providers/page-stack';
import { GatewayScreen } from '../gateway-screen.component';
import { ScreenTasks } from '../screen-tasks';

@Component({
  selector: 'page-about',
  template: `<gateway-screen heading="About" (back)="popPage()" />`,
  imports: [GatewayScreen],
  providers: [ScreenTasks],
})
export class AboutPage {
  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
