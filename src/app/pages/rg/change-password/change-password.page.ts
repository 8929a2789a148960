import { Component } from '@angular/core';

import { pageStack } from '../../../providers/page-stack';
import { GatewayScreen } from '../gateway-screen.component';
import { ScreenTasks } from '../screen-tasks';

@Component({
  selector: 'page-rg-change-password',
  template: `<gateway-screen heading="Gateway password" (back)="popPage()" />`,
  imports: [GatewayScreen],
  providers: [ScreenTasks],
})
export class RGChangePasswordPage {
  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
