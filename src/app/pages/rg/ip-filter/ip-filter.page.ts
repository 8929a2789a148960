import { Component } from '@angular/core';

import { pageStack } from '../../../providers/page-stack';
import { GatewayScreen } from '../gateway-screen.component';
import { ScreenTasks } from '../screen-tasks';

@Component({
  selector: 'page-rg-ip-filter',
  template: `<gateway-screen heading="IP filter" (back)="popPage()" />`,
  imports: [GatewayScreen],
  providers: [ScreenTasks],
})
export class RGIPFilterPage {
  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
