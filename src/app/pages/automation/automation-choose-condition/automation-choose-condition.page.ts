import { Component } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { Constants } from '../../../providers/constants';
import { pageStack } from '../../../providers/navigation/page-stack';

/** What sets a new rule off. The step that follows takes this page away when it is done. */
@Component({
  selector: 'page-automation-choose-condition',
  template: `
    <page-frame heading="WHEN" (back)="popPage()">
      <div class="list-overlay">
        <button type="button" class="list-item" (click)="gotoTimeSelection()">
          <img src="assets/icon/TimeIcon.svg" alt="" />
          <span class="name">Time</span>
          <ion-icon name="chevron-right" aria-hidden="true" />
        </button>
        <button type="button" class="list-item" (click)="gotoDeviceSelection()">
          <img src="assets/icon/sensor.svg" alt="" />
          <span class="name">Sensor</span>
          <ion-icon name="chevron-right" aria-hidden="true" />
        </button>
      </div>
    </page-frame>
  `,
  imports: [IonIcon, PageFrame],
})
export class AutomationChooseConditionPage {
  private readonly stack = pageStack();

  gotoTimeSelection(): void {
    void this.stack.push(() =>
      import('../automation-select-time/automation-select-time.page').then(
        (m) => m.AutomationSelectTimePage,
      ),
    );
  }

  gotoDeviceSelection(): void {
    const load = () =>
      import('../automation-select-device/automation-select-device.page').then(
        (m) => m.AutomationSelectDevicePage,
      );
    void this.stack.push(load, { type: Constants.WHEN });
  }

  popPage(): void {
    void this.stack.pop();
  }
}
