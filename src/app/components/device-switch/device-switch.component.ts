import { Component, Input, inject } from '@angular/core';

import type { Device } from '../../providers/devices/device';
import { faultOf } from '../../providers/devices/kinds/fault';
import { turnOver } from '../../providers/devices/kinds/two-state';
import { DeviceProvider } from '../../providers/devices/device.provider';
import { IPSOProvider } from '../../providers/devices/ipso.provider';

/** The tile of a device that is on or off, or of a lock. */
@Component({
  selector: 'device-switch',
  template: `
    <button
      type="button"
      class="binary-controller {{ deviceObject.display?.cssClass }}"
      (click)="changeState()"
    >
      <span class="switch-state" [class.error-text]="hasFault()">
        {{ deviceObject.display?.text }}
      </span>
      <img [src]="deviceObject.icon" alt="" />
      <span class="switch-label">{{ deviceObject.name }}</span>
    </button>
  `,
})
export class DeviceSwitch {
  @Input({ required: true }) deviceObject!: Device;

  private readonly devices = inject(DeviceProvider);
  private readonly ipso = inject(IPSOProvider);

  hasFault(): boolean {
    return faultOf(this.deviceObject) !== undefined;
  }

  /** Shows the other state at once; the device's own report settles it. */
  changeState(): void {
    const device = this.deviceObject;
    if (this.hasFault() || device.isBusy) return;

    const command = turnOver(device);
    if (!command) return;
    device.isBusy = true;
    this.ipso.setDisplayProperties(device, command.value, true);
    this.devices.command(device, command);
  }
}
