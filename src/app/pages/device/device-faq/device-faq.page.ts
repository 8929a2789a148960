import { Component } from '@angular/core';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { pageStack } from '../../../providers/navigation/page-stack';

@Component({
  selector: 'page-device-faq',
  template: `<page-frame heading="FAQ" (back)="popPage()" />`,
  imports: [PageFrame],
})
export class DeviceFaqPage {
  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
