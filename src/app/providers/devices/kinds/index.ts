import type { Device, DeviceType } from '../device';
import type { DeviceKind } from './device-kind';
import { LIGHTS } from './lights';
import { LOCKS } from './locks';
import { SENSORS } from './sensors';
import { SWITCHES } from './switches';
import { THERMOSTATS } from './thermostat';

const KINDS: Record<DeviceType | 'controller', DeviceKind> = {
  ...SWITCHES,
  ...LOCKS,
  ...LIGHTS,
  ...THERMOSTATS,
  ...SENSORS,
  camera: {},
  repeater: {},
  unknown: {},
  controller: { tile: 'controller' },
};

export function kindOf(deviceType: Device['deviceType']): DeviceKind {
  const known = deviceType !== undefined && Object.hasOwn(KINDS, deviceType);
  return known ? KINDS[deviceType as keyof typeof KINDS] : KINDS.unknown;
}
