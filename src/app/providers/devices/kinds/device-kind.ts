import type { DeviceCondition } from '../../automations/rule';
import { Constants } from '../../constants';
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
  /** What the tile shows of the device's state. */
  display?: (device: Device, value: MemberValue | undefined) => DeviceDisplay | undefined;
  /** Whether a state counts as on, or as locked. */
  isOn?: (value: unknown) => boolean;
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

/** In the place of a state or a reading that the device has not told yet. */
export const NOT_TOLD = 'NA';

/** The tile of a device that is either the one or the other. */
export function eitherTile(isOn: (value: unknown) => boolean, textOf: (value: unknown) => string) {
  return {
    tile: 'switch',
    isOn,
    display: (_, value) => ({
      text: textOf(value),
      cssClass: isOn(value) ? Constants.BINARY_ON_CLASS : Constants.BINARY_OFF_CLASS,
    }),
  } satisfies Partial<DeviceKind>;
}
