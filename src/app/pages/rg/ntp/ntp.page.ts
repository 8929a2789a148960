import { Component } from '@angular/core';

import { pageStack } from '../../../providers/page-stack';
import { GatewayScreen } from '../gateway-screen.component';
import { ScreenTasks } from '../screen-tasks';

@Component({
  selector: 'page-rg-ntp',
  template: `<gateway-screen heading="Date and time" (back)="popPage()" />`,
  imports: [GatewayScreen],
  providers: [ScreenTasks],
})
export class RGNtpPage {
  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
