import { Component, type OnInit, inject } from '@angular/core';
import { map } from 'rxjs';

import { FactGroup } from '../../../../components/fact-group/fact-group.component';
import { PageFrame } from '../../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../../components/page-frame/screen-tasks';
import { isNotOff } from '../../../../providers/gateway/gateway-switch';
import { RGProvider } from '../../../../providers/gateway/rg.provider';
import { pageStack } from '../../../../providers/navigation/page-stack';
import { type JsonRecord, asRecord } from '../../../../providers/transport/answer';
import { TransportFailure } from '../../../../providers/transport/http.provider';

function readStatus(answer: unknown): JsonRecord {
  if (answer === null) throw new TransportFailure('decoding');
  return asRecord(answer);
}

@Component({
  selector: 'page-lan-status',
  template: `
    <page-frame heading="LAN Status" (back)="popPage()">
      <fact-group
        class="ov-lan-status-screen"
        [facts]="[
          ['Status', _deviceStatus],
          ['IP Address', _deviceIPAddress],
          ['Subnet Mask', _deviceSubnetMask],
          ['MAC Address', _deviceMacAddress],
        ]"
      />
    </page-frame>
  `,
  imports: [FactGroup, PageFrame],
  providers: [ScreenTasks],
})
export class LanStatusPage implements OnInit {
  _deviceStatus = '';
  _deviceIPAddress: unknown;
  _deviceSubnetMask: unknown;
  _deviceMacAddress: unknown;

  private readonly stack = pageStack();
  private readonly tasks = inject(ScreenTasks);
  private readonly rg = inject(RGProvider);

  ngOnInit(): void {
    this.initialize();
  }

  initialize(): void {
    const status = this.rg.read('ethStatus').pipe(map(readStatus));
    this.tasks.load(status, (lan) => {
      const isUp = isNotOff(lan['Enable']);
      this._deviceStatus = isUp ? 'ON' : 'OFF';
      this._deviceIPAddress = lan['IPInterfaceIPAddress'];
      this._deviceSubnetMask = lan['IPInterfaceSubnetMask'];
      this._deviceMacAddress = isUp ? lan['MACAddress'] : '';
    });
  }

  popPage(): void {
    void this.stack.pop();
  }
}
