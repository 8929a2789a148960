import { Component } from '@angular/core';

import { pageStack } from '../../../providers/page-stack';
import { GatewayScreen } from '../gateway-screen.component';
import { ScreenTasks } from '../screen-tasks';

@Component({
  selector: 'page-rg-wifi24-details',
  template: `<gateway-screen heading="Wi-Fi 2.4GHz" (back)="popPage()" />`,
  imports: [GatewayScreen],
  providers: [ScreenTasks],
})
export class RGWifi24DetailsPage {
  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
