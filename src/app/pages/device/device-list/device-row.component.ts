import { Component, Input } from '@angular/core';

import type { Device } from '../../../providers/devices/device';
import { troubleOf } from '../../../providers/devices/kinds/fault';

/** What a row tells about its device: `<button deviceRow [device]="device">`. */
@Component({
  selector: '[deviceRow]',
  template: `
    <img [src]="device.iconGrey" alt="" />
    <span class="name"
      >{{ device.name }}<span class="list-item-label">{{ device.deviceRoomName }}</span></span
    >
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
}
