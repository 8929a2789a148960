import { Component } from '@angular/core';

import { PageFrame } from '../../components/page-frame/page-frame.component';
import { pageStack } from '../../providers/page-stack';

@Component({
  selector: 'page-pair-mode-selection',
  template: `<page-frame heading="Pair Device" (back)="popPage()" />`,
  imports: [PageFrame],
})
export class PairModeSelectionPage {
  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
