import { Component } from '@angular/core';

import { FactGroup } from '../../../../components/fact-group/fact-group.component';
import { PageFrame } from '../../../../components/page-frame/page-frame.component';
import { pageStack } from '../../../../providers/navigation/page-stack';
import type { UrlRow } from '../url-filter.page';

@Component({
  selector: 'page-rg-view-url',
  template: `
    <page-frame heading="URL" (back)="popPage()">
      <fact-group
        [facts]="[
          ['URL', group?.name],
          ['Port', group?.PortNumber],
        ]"
      />
    </page-frame>
  `,
  imports: [PageFrame, FactGroup],
})
export class RGViewUrlPage {
  group: UrlRow | undefined;

  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
