import { Constants } from '../../constants';
import {
  type ControlMode,
  type Device,
  type DeviceCommand,
  type DeviceDisplay,
  type MemberValue,
  type TemperatureUnit,
  instanceOf,
} from '../device';
import { type DeviceKind, deviceIcon } from './device-kind';
import { comparison } from './sensors';

const SET_POINT_LIMITS: Record<TemperatureUnit, { min: number; max: number }> = {
  F: { min: 36, max: 93 },
  Cel: { min: 2, max: 34 },
};

/** undefined when the thermostat does not tell its unit. */
export function setPointLimits(device: Device) {
  const unit = device.display?.units ?? instanceOf(device, 'IPSOSetPoint')?.units;
  return unit && SET_POINT_LIMITS[unit];
}

/** Instance 0 holds the heating set point, instance 1 the cooling one. */
export function setPointIndex(mode: string | undefined): 0 | 1 {
  return mode?.toUpperCase() === Constants.COOL ? 1 : 0;
}

/** The set point of the current mode. */
export function setTemperature(device: Device, value: number): DeviceCommand {
  const index = setPointIndex(instanceOf(device, 'ClimateControl')?.controlMode);
  return { capability: 'IPSOSetPoint', index, member: 'setPointValue', value };
}

export function setMode(value: ControlMode): DeviceCommand {
  return { capability: 'ClimateControl', member: 'controlMode', value };
}

/** Which set point the mode uses; also notes the mode on the record. */
export function noteMode(device: Device, mode?: string): 0 | 1 {
  const current = mode || instanceOf(device, 'ClimateControl')?.controlMode;
  device.selectedMode = current?.toLowerCase() as Device['selectedMode'];
  return setPointIndex(current);
}

/** The set point of the current mode, which a number replaces. */
function display(device: Device, value: MemberValue | undefined): DeviceDisplay | undefined {
  const climate = instanceOf(device, 'ClimateControl');
  const setPoint = instanceOf(device, 'IPSOSetPoint', noteMode(device));
  if (!climate || !setPoint) return undefined;

  const { units } = setPoint;
  if (climate.controlMode === Constants.OFF) return { text: Constants.OFF, range: 0, units };
  if (typeof value === 'number') setPoint.setPointValue = value;
  return { text: setPoint.setPointValue, range: setPoint.setPointValue, units };
}

const thermostat: DeviceKind = {
  icon: deviceIcon('thermostat', 'ios-thermometer-outline', 'Thermostat', 'thermostat'),
  display,
  label: 'Set Point',
  command: (value) => {
    const mode = value.toUpperCase();
    const known = mode === Constants.COOL || mode === Constants.HEAT;
    return Constants.SET_TO + (known ? mode : Constants.OFF);
  },
  condition: comparison,
};

export const THERMOSTATS = { thermostat };
