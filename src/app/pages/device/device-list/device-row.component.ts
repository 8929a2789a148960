import { Component, Input } from '@angular/core';

import { Constants } from '../../../providers/constants';
import type { Device } from '../../../providers/devices/device';
import { kindOf } from '../../../providers/devices/kinds';
import { troubleOf } from '../../../providers/devices/kinds/fault';

/** What a row tells about its device: `<button deviceRow [device]="device">`. */
@Component({
  selector: '[deviceRow]',
  template: `
    <span class="name"
      >{{ device.name }}<span class="list-item-label">{{ device.deviceRoomName }}</span></span
    >
    <img [src]="device.iconGrey" [alt]="state" />
    <span class="marks">
      @if (device.batteryState === 1) {
        <span class="mark">LOW BAT</span>
      }
      @if (device.status === 'online' && troubleOf(device); as trouble) {
        <span class="mark">{{ trouble.toUpperCase() }}</span>
      }
    </span>
  `,
  styles: `
    .marks {
      display: grid;
      gap: var(--ov-2);
      justify-items: end;
    }
  `,
  host: { class: 'list-item', '[class]': 'device.deviceListCssClass' },
})
export class DeviceRow {
  @Input({ required: true }) device!: Device;

  readonly troubleOf = troubleOf;

  /** In a word what the colour of the picture says; other troubles have a mark of their own. */
  get state(): string {
    const { deviceType, display, status } = this.device;
    const isWorked = kindOf(deviceType).isOn && !troubleOf(this.device);
    if (status !== 'offline' && !isWorked) return '';
    return typeof display?.text === 'number' ? Constants.ON : (display?.text ?? '');
  }
}
