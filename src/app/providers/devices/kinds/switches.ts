import { Constants } from '../../constants';
import { type DeviceKind, NOT_TOLD, deviceIcon, eitherTile } from './device-kind';

export function isOn(value: unknown): boolean {
  return String(value) === 'true' || String(value) === '1';
}

function powerText(value: unknown): string {
  if (value === undefined) return NOT_TOLD;
  return isOn(value) ? Constants.ON : Constants.OFF;
}

const power = {
  ...eitherTile(isOn, powerText),
  label: 'Power',
  command: (value) => Constants.TURN + (value === Constants.TRUE ? Constants.ON : Constants.OFF),
} satisfies Partial<DeviceKind>;

const siren: DeviceKind = {
  icon: deviceIcon('siren', 'ios-megaphone-outline', 'Siren', 'sirenicon'),
  ...eitherTile(isOn, powerText),
  label: 'Alarm',
  command: (value) => (value === Constants.TRUE ? Constants.ARM : Constants.DISARM),
};

export const SWITCHES = {
  plug: { ...power, icon: deviceIcon('plug', 'ios-outlet-outline', 'Smart Plug', 'smartplug') },
  plugmeter: {
    ...power,
    icon: deviceIcon('plugmeter', 'ios-outlet-outline', 'Smart Plug with Meter', 'plugwithmeter'),
  },
  lampmount: { ...power, icon: deviceIcon('lampmount', 'ios-bulb', 'Lamp Mount', 'lampmount') },
  siren,
};
