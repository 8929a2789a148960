import { Component } from '@angular/core';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { pageStack } from '../../../providers/navigation/page-stack';

@Component({
  selector: 'page-rg-wifi5-details',
  template: `<page-frame heading="Wi-Fi 5GHz" (back)="popPage()" />`,
  imports: [PageFrame],
  providers: [ScreenTasks],
})
export class RGWifi5DetailsPage {
  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
