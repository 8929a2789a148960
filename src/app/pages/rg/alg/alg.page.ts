import { Component } from '@angular/core';

import { pageStack } from '../../../providers/page-stack';
import { GatewayScreen } from '../gateway-screen.component';
import { ScreenTasks } from '../screen-tasks';

@Component({
  selector: 'page-rg-alg',
  template: `<gateway-screen heading="Application gateways" (back)="popPage()" />`,
  imports: [GatewayScreen],
  providers: [ScreenTasks],
})
export class RgAlgPage {
  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
