import { KINDS, kindOf } from './kinds';
import type { DeviceIcon } from './kinds/device-kind';

/** Pictures and display name of a device type; those of an unknown device for any other text. */
export function getIconType(deviceType: string | undefined): DeviceIcon {
  return kindOf(deviceType).icon;
}

export function getAllIcons(): Readonly<Record<string, DeviceIcon>> {
  return Object.fromEntries(Object.entries(KINDS).map(([type, { icon }]) => [type, icon]));
}
