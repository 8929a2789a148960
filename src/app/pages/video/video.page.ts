import { Component } from '@angular/core';

import { PageFrame } from '../../components/page-frame/page-frame.component';
import type { StreamDescriptor } from '../../providers/devices/kinds/cameras';
import { pageStack } from '../../providers/navigation/page-stack';

@Component({
  selector: 'page-video',
  template: `<page-frame heading="Live Stream" (back)="popPage()" />`,
  imports: [PageFrame],
})
export class VideoPage {
  parsedData: StreamDescriptor | undefined;
  playBackMode = false;

  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
