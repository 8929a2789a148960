import { Component } from '@angular/core';

import { FactGroup } from '../../../../components/fact-group/fact-group.component';
import { PageFrame } from '../../../../components/page-frame/page-frame.component';
import { pageStack } from '../../../../providers/navigation/page-stack';
import type { MacRow } from '../mac-filter.page';

@Component({
  selector: 'page-rg-view-mac',
  template: `
    <page-frame heading="MAC" (back)="popPage()">
      <fact-group
        [facts]="[
          ['Mode', group?.items?.[0]?.ExcludeMode],
          ['MAC', group?.items?.[0]?.MacAddress],
        ]"
      />
    </page-frame>
  `,
  imports: [PageFrame, FactGroup],
})
export class RGViewMacPage {
  group: MacRow | undefined;

  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
