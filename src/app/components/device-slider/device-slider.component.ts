import { Component, Input, type OnInit, inject } from '@angular/core';
import { IonRange } from '@ionic/angular/ion-range';

import type { Device } from '../../providers/devices/device';
import { faultOf } from '../../providers/devices/kinds/fault';
import { LEVELS, levelText, shownLevel } from '../../providers/devices/kinds/lights';
import { DeviceProvider } from '../../providers/devices/device.provider';
import { pageStack } from '../../providers/navigation/page-stack';
import { ColorRow } from '../color-row/color-row.component';
import { UserRange } from '../user-range/user-range.directive';

/** The tile of a dimmer or a colour bulb. */
@Component({
  selector: 'device-slider',
  templateUrl: './device-slider.component.html',
  imports: [ColorRow, IonRange, UserRange],
})
export class DeviceSlider implements OnInit {
  @Input({ required: true }) deviceObject!: Device;

  readonly levels = LEVELS;

  private readonly devices = inject(DeviceProvider);
  private readonly stack = pageStack();

  ngOnInit(): void {
    this.getDisplayValue();
  }

  hasFault(): boolean {
    return faultOf(this.deviceObject) !== undefined;
  }

  getDisplayValue(): void {
    const display = (this.deviceObject.display ??= {});
    display.text = faultOf(this.deviceObject) ?? levelText(shownLevel(display.range));
  }

  onRangeChange(level: number): void {
    this.devices.setLevel(this.deviceObject, level);
  }

  goToColorPickerPage(device: Device): void {
    const load = () =>
      import('../../pages/colorwheel/colorwheel.page').then((m) => m.ColorwheelPage);
    void this.stack.push(load, { deviceData: device });
  }
}
