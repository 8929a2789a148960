import { Component, Input, type OnInit, inject } from '@angular/core';
import { IonRange } from '@ionic/angular/ion-range';

import type { ControlMode, Device } from '../../providers/devices/device';
import { faultOf } from '../../providers/devices/kinds/fault';
import { setPointLimits } from '../../providers/devices/kinds/thermostat';
import { DeviceProvider } from '../../providers/devices/device.provider';
import { UserRange } from '../user-range/user-range.directive';

/** The tile of a thermostat: the set point of its mode, and the mode. */
@Component({
  selector: 'device-thermostat',
  templateUrl: './device-thermostat.component.html',
  imports: [IonRange, UserRange],
})
export class DeviceThermostat implements OnInit {
  @Input({ required: true }) deviceObject!: Device;

  readonly modes = [
    { mode: 'OFF', label: 'OFF', selectedMode: 'off' },
    { mode: 'HEAT', label: 'HOT', selectedMode: 'heat' },
    { mode: 'COOL', label: 'COOL', selectedMode: 'cool' },
  ] as const;
  limits: ReturnType<typeof setPointLimits>;
  reqInProgress = false;
  pressedMode: ControlMode | undefined;

  private readonly devices = inject(DeviceProvider);

  ngOnInit(): void {
    this.limits = setPointLimits(this.deviceObject);
  }

  hasFault(): boolean {
    return faultOf(this.deviceObject) !== undefined;
  }

  onRangeChange(setPoint: number): void {
    const device = this.deviceObject;
    if (device.isBusy) device.display = { ...device.display, range: setPoint };
    else this.devices.setTemperature(device, setPoint);
  }

  /** The tile shows the new mode when the thermostat reports it. */
  operate(controlMode: ControlMode): void {
    const device = this.deviceObject;
    this.pressedMode = controlMode;
    if (device.isBusy) return;

    this.reqInProgress = true;
    this.devices.setMode(device, controlMode, () => (this.reqInProgress = false));
  }
}
