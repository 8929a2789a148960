import { Component, Input, inject } from '@angular/core';

import { type Device, instanceOf } from '../../providers/devices/device';
import { faultOf } from '../../providers/devices/kinds/fault';
import { oppositeState, stateCapability } from '../../providers/devices/kinds/two-state';
import { DeviceProvider, capabilityPath } from '../../providers/devices/device.provider';
import { IPSOProvider } from '../../providers/devices/ipso.provider';
import { logFailure } from '../../providers/transport/log-failure';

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

    const capability = stateCapability(device);
    const instance = instanceOf(device, capability);
    if (!instance?.ipsoMember) return;

    device.isBusy = true;
    const value = oppositeState(device, instance);
    this.ipso.setDisplayProperties(device, value, true);

    const url = capabilityPath(device, capability);
    this.devices.operate(device, url, instance.ipsoMember.settingField, value).subscribe({
      error: (failure: unknown) => logFailure(`POST ${url}`, failure),
    });
  }
}
