import { Component } from '@angular/core';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { pageStack } from '../../../providers/navigation/page-stack';

@Component({
  selector: 'page-rg-wifi24-details',
  template: `<page-frame heading="Wi-Fi 2.4GHz" (back)="popPage()" />`,
  imports: [PageFrame],
  providers: [ScreenTasks],
})
export class RGWifi24DetailsPage {
  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
