import { Component } from '@angular/core';

import { PageFrame } from '../../../components/page-frame/page-frame.component';

@Component({
  selector: 'page-automation-list',
  template: `<page-frame root heading="Automations" />`,
  imports: [PageFrame],
})
export class AutomationListPage {}
