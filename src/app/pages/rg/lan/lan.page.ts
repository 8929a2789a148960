import { Component } from '@angular/core';

import { pageStack } from '../../../providers/page-stack';
import { GatewayScreen } from '../gateway-screen.component';
import { ScreenTasks } from '../screen-tasks';

@Component({
  selector: 'page-rg-lan',
  template: `<gateway-screen heading="LAN and DHCP" (back)="popPage()" />`,
  imports: [GatewayScreen],
  providers: [ScreenTasks],
})
export class RgLANPage {
  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
