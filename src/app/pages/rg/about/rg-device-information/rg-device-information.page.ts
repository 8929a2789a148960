import { Component, type OnDestroy, inject } from '@angular/core';
import { map } from 'rxjs';

import { FactGroup } from '../../../../components/fact-group/fact-group.component';
import { PageFrame } from '../../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../../components/page-frame/screen-tasks';
import { RGProvider } from '../../../../providers/gateway/rg.provider';
import { pageStack } from '../../../../providers/navigation/page-stack';
import { type JsonRecord, readNumber, readRecord } from '../../../../providers/transport/answer';
import { upTimeText } from './up-time';

/** What the gateway is, and for how long it has been running. */
@Component({
  selector: 'page-rg-device-information',
  template: `
    <page-frame heading="Device Information" (back)="popPage()">
      <fact-group
        stacked
        [facts]="[
          ['Product Class', deviceInfo['ProductClass']],
          ['Vendor', deviceInfo['Vendor']],
          ['Serial Number', deviceInfo['SerialNumber']],
          ['Hardware Version', deviceInfo['HardwareVersion']],
          ['Additional Software Version', deviceInfo['AdditionalSoftwareVersion']],
          ['Software Version', deviceInfo['SoftwareVersion']],
          ['Up Time', _upTime],
        ]"
      />
    </page-frame>
  `,
  imports: [FactGroup, PageFrame],
  providers: [ScreenTasks],
})
export class RgDeviceInformationPage implements OnDestroy {
  deviceInfo: JsonRecord = {};
  _upTime = '';

  private readonly stack = pageStack();
  private readonly tasks = inject(ScreenTasks);
  private readonly rg = inject(RGProvider);

  private intervalHandle: ReturnType<typeof setInterval> | undefined;

  ionViewDidEnter(): void {
    this.initialize();
  }

  ionViewDidLeave(): void {
    this.tasks.leave();
    clearInterval(this.intervalHandle);
  }

  ngOnDestroy(): void {
    this.ionViewDidLeave();
  }

  initialize(): void {
    const status = this.rg.read('getDeviceStatus').pipe(map(readRecord));
    this.tasks.load(status, (info) => {
      this.deviceInfo = info;
      this.countUpTime(readNumber(info['UpTime']));
    });
  }

  calculateUpTime(count: number): void {
    this._upTime = upTimeText(count);
  }

  popPage(): void {
    void this.stack.pop();
  }

  private countUpTime(seconds: number | undefined): void {
    clearInterval(this.intervalHandle);
    this._upTime = '';
    if (seconds === undefined) return;
    let count = seconds * 1000 - 2000;
    const tick = () => {
      this.calculateUpTime(count);
      count += 1000;
    };
    tick();
    this.intervalHandle = setInterval(tick, 1000);
  }
}
