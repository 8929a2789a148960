import { Component, Input, type OnChanges, inject } from '@angular/core';

import { SwitchRow } from '../../../components/form-field/switch-row.component';
import { ValueRange } from '../../../components/value-range/value-range.component';
import { Constants } from '../../../providers/constants';
import {
  type ControlMode,
  type Device,
  type DeviceDisplay,
  type SetPoint,
  instanceOf,
} from '../../../providers/devices/device';
import { DeviceProvider } from '../../../providers/devices/device.provider';
import { degrees } from '../../../providers/devices/kinds/sensors';
import { setPointLimits } from '../../../providers/devices/kinds/thermostat';

/** A thermostat's modes, the set point of the current one, and the temperature in the room. */
@Component({
  selector: 'section[climateSection]',
  template: `
    @for (setPoint of setPoints; track setPoint) {
      <switch-row
        class="mode"
        [class.binary-flicker]="device.isBusy"
        [label]="setPoint.applicationType ?? ''"
        [disabled]="device.isBusy === true"
        [value]="setPoint.selected === true"
        (valueChange)="setThermostatStatus(setPoint, $event)"
      />
    }
    @if (setPoints.length > 0) {
      <value-range
        label="Set point"
        sign="°"
        [text]="display?.text"
        [min]="limits?.min ?? 0"
        [max]="limits?.max ?? 0"
        [disabled]="!limits || display?.text === 'OFF' || device.isBusy === true"
        [value]="display?.range"
        (settled)="devices.setTemperature(device, $event)"
      />
    }
    <div class="rgDetailsDiv">
      <span class="rgMenulabel">Current Temperature</span>
      <span class="ov-value">{{ currentTemperature }}</span>
    </div>
  `,
  styles: '.mode { text-transform: capitalize }',
  host: { class: 'ov-group' },
  imports: [SwitchRow, ValueRange],
})
export class ClimateSection implements OnChanges {
  @Input({ required: true }) device!: Device;
  /** The device's own: it comes anew with every state. */
  @Input({ required: true }) display: DeviceDisplay | undefined;

  setPoints: SetPoint[] = [];
  limits: ReturnType<typeof setPointLimits>;

  readonly devices = inject(DeviceProvider);

  get currentTemperature(): string {
    return degrees(instanceOf(this.device, 'IPSOTemperature')?.ipsoMember?.displayValue);
  }

  ngOnChanges(): void {
    const mode = instanceOf(this.device, 'ClimateControl')?.controlMode?.toLowerCase();
    this.setPoints = this.device.capability?.IPSOSetPoint ?? [];
    this.limits = setPointLimits(this.device);
    for (const setPoint of this.setPoints) {
      setPoint.selected = setPoint.applicationType?.toLowerCase() === mode;
    }
  }

  /**
   * Without a mode that is on, the thermostat is off. Until it reports a new mode, the old one stands
   * beside it.
   */
  setThermostatStatus(setPoint: SetPoint, selected: boolean): void {
    setPoint.selected = selected;
    const chosen = selected ? setPoint : this.setPoints.find((other) => other.selected);
    const mode = chosen?.applicationType?.toUpperCase() || Constants.OFF;
    this.devices.setMode(this.device, mode as ControlMode);
  }
}
