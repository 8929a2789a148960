import type { DeviceCondition } from '../../automations/rule';
import type { Device, DeviceDisplay, MemberValue, UiDeviceType } from '../device';

export interface DeviceIcon {
  css: string;
  name: string;
  displayName: string;
  icon: string;
  iconGrey: string;
}

/** What one type of device means to the screens that treat all devices alike. */
export interface DeviceKind {
  icon: DeviceIcon;
  /** None for devices whose tile follows from their type. */
  tile?: UiDeviceType;
  /** What the tile shows; on or off unless the kind knows better. */
  display?: (device: Device, value: MemberValue | undefined) => DeviceDisplay | undefined;
  /** Has nothing to be worked by, and so no place among the favourites. */
  onlyReports?: true;
  /** What stands beside the device's main control. */
  label?: string;
  /** The sentence of a command; the value comes as text. */
  command?: (value: string) => string;
  /** The sentence of a condition, with "&deg;" and "&#37;" for the signs. */
  condition?: (condition: Readonly<ConditionParts>) => string;
}

export type ConditionParts = Partial<
  Pick<DeviceCondition, 'memberValue' | 'constraint' | 'memberProperty'>
>;

/** The pictures of a type of device, and what people call it. */
export function deviceIcon(
  name: string,
  css: string,
  displayName: string,
  picture: string,
): DeviceIcon {
  return {
    css,
    name,
    displayName,
    icon: `assets/icon/${picture}.svg`,
    iconGrey: `assets/icon/${picture}-grey.svg`,
  };
}
