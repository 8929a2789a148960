import { Component } from '@angular/core';

import { pageStack } from '../../../providers/page-stack';
import { GatewayScreen } from '../gateway-screen.component';
import { ScreenTasks } from '../screen-tasks';

@Component({
  selector: 'page-rg-portforwarding',
  template: `<gateway-screen heading="Port forwarding" (back)="popPage()" />`,
  imports: [GatewayScreen],
  providers: [ScreenTasks],
})
export class RgPortforwardingPage {
  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
