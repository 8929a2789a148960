import { Component } from '@angular/core';

import { pageStack } from '../../../providers/page-stack';
import { GatewayScreen } from '../gateway-screen.component';
import { ScreenTasks } from '../screen-tasks';

@Component({
  selector: 'page-rg-ddns',
  template: `<gateway-screen heading="Dynamic DNS" (back)="popPage()" />`,
  imports: [GatewayScreen],
  providers: [ScreenTasks],
})
export class DDNSPage {
  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
