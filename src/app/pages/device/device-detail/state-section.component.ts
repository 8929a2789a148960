import { NgTemplateOutlet } from '@angular/common';
import { Component, Input, type OnChanges, inject } from '@angular/core';

import { ColorRow } from '../../../components/color-row/color-row.component';
import { SwitchRow } from '../../../components/form-field/switch-row.component';
import { ValueRange } from '../../../components/value-range/value-range.component';
import type { Device, DeviceDisplay } from '../../../providers/devices/device';
import { DeviceProvider } from '../../../providers/devices/device.provider';
import {
  type DisplayRow,
  capabilityRows,
  statusRow,
} from '../../../providers/devices/display-rows';
import { LEVELS } from '../../../providers/devices/kinds/lights';
import { isOn } from '../../../providers/devices/kinds/switches';
import { turnTo } from '../../../providers/devices/kinds/two-state';
import { pageStack } from '../../../providers/navigation/page-stack';

/** What a device reports, row by row, with the switch or the range that changes it. */
@Component({
  selector: 'section[stateSection]',
  templateUrl: './state-section.component.html',
  host: { class: 'ov-group', '[hidden]': 'rows.length === 0' },
  imports: [ColorRow, NgTemplateOutlet, SwitchRow, ValueRange],
})
export class StateSection implements OnChanges {
  @Input({ required: true }) device!: Device;
  /** The device's own: it comes anew with every state. */
  @Input({ required: true }) display: DeviceDisplay | undefined;

  rows: DisplayRow[] = [];

  readonly isOn = isOn;
  readonly levels = LEVELS;
  readonly unitSigns = { PERCENT: '%', DEGREE: '°', WATTS: ' W', '': '' } as const;
  readonly devices = inject(DeviceProvider);
  private readonly stack = pageStack();

  ngOnChanges(): void {
    const status = statusRow(this.device);
    this.rows = status ? [status] : capabilityRows(this.device);
  }

  get isBulb(): boolean {
    return this.device.deviceType === 'lightbulb' && !statusRow(this.device);
  }

  /**
   * The device's own report settles it. Until then the switch keeps the user's word, which can differ
   * from the last report by the next turn: it counts, and not the opposite of that report.
   */
  setDeviceStatus(on: boolean): void {
    const command = turnTo(this.device, on);
    if (!command) return;
    this.device.isBusy = true;
    this.devices.command(this.device, command);
  }

  goToColorPickerPage(): void {
    const load = () => import('../../colorwheel/colorwheel.page').then((m) => m.ColorwheelPage);
    void this.stack.push(load, { deviceData: this.device });
  }
}
