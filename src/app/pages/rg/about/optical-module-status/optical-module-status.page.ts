import { Component, type OnInit, inject } from '@angular/core';
import { map } from 'rxjs';

import { FactGroup } from '../../../../components/fact-group/fact-group.component';
import { PageFrame } from '../../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../../components/page-frame/screen-tasks';
import { RGProvider } from '../../../../providers/gateway/rg.provider';
import { pageStack } from '../../../../providers/navigation/page-stack';
import { readRecord } from '../../../../providers/transport/answer';
import { power, reading } from './optical-readings';

/** The gateway's transceiver at the end of the glass fibre. */
@Component({
  selector: 'page-optical-module-status',
  template: `
    <page-frame heading="Optical Module Status" (back)="popPage()">
      <fact-group
        [facts]="[
          ['Bias Current', biasCurrent],
          ['Supply Voltage', voltage],
          ['Temperature', temperature],
          ['RX Power', RXPower],
          ['TX Power', TXPower],
        ]"
      />
    </page-frame>
  `,
  imports: [FactGroup, PageFrame],
  providers: [ScreenTasks],
})
export class OpticalModuleStatusPage implements OnInit {
  biasCurrent = '';
  voltage = '';
  temperature = '';
  RXPower = '';
  TXPower = '';

  private readonly stack = pageStack();
  private readonly tasks = inject(ScreenTasks);
  private readonly rg = inject(RGProvider);

  ngOnInit(): void {
    this.initialize();
  }

  initialize(): void {
    this.tasks.load(this.rg.read('getPonStatus').pipe(map(readRecord)), (module) => {
      this.biasCurrent = reading(module['BiasCurrent'], 'uA');
      // The gateway spells it so.
      this.voltage = reading(module['SupplyVottage'], 'V');
      this.temperature = reading(module['TransceiverTemperature'], '°C');
      this.RXPower = power(module['RXPower']);
      this.TXPower = power(module['TXPower']);
    });
  }

  popPage(): void {
    void this.stack.pop();
  }
}
