import { Component } from '@angular/core';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { pageStack } from '../../../providers/navigation/page-stack';

@Component({
  selector: 'page-scene-list',
  template: `<page-frame heading="Scenes" (back)="popPage()" />`,
  imports: [PageFrame],
})
export class SceneListPage {
  private readonly stack = pageStack();

  popPage(): void {
    void this.stack.pop();
  }
}
