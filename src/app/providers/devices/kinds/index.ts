import type { DeviceType } from '../device';
import { CAMERAS } from './cameras';
import { type DeviceKind, deviceIcon } from './device-kind';
import { LIGHTS } from './lights';
import { LOCKS } from './locks';
import { SENSORS } from './sensors';
import { SWITCHES } from './switches';
import { THERMOSTATS } from './thermostat';

export const KINDS: Readonly<Record<DeviceType | 'controller', DeviceKind>> = {
  ...SWITCHES,
  ...LOCKS,
  ...LIGHTS,
  ...THERMOSTATS,
  ...SENSORS,
  ...CAMERAS,
  repeater: {
    icon: deviceIcon('repeater', 'ios-notifications-outline', 'Range Extender', 'extender'),
    onlyReports: true,
  },
  unknown: { icon: deviceIcon('unknown', 'ios-browsers-outline', 'Unknown', 'unknown-devices') },
  controller: {
    icon: deviceIcon('controller', 'ios-game-controller-b-outline', 'Controller', 'sirenicon'),
    tile: 'controller',
  },
};

export function kindOf(deviceType: string | undefined): DeviceKind {
  const known = deviceType !== undefined && Object.hasOwn(KINDS, deviceType);
  return known ? KINDS[deviceType as keyof typeof KINDS] : KINDS.unknown;
}
