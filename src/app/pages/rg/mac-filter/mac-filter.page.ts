import { Component } from '@angular/core';

import { pageStack } from '../../../providers/page-stack';
import { GatewayScreen } from '../gateway-screen.component';
import { ScreenTasks } from '../screen-tasks';

@Component({
  selector: 'page-rg-mac-filter',
  template: `<gateway-screen heading="MAC filter" (back)="popPage()" />`,
  imports: [GatewayScreen],
  providers: [ScreenTasks],
})
export class MacFilterPage {
  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
