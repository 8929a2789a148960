import { Constants } from '../../constants';
import { type DeviceKind, deviceIcon } from './device-kind';

export function isOn(value: unknown): boolean {
  return String(value) === 'true' || String(value) === '1';
}

const power = {
  tile: 'switch',
  label: 'Power',
  command: (value) => Constants.TURN + (value === Constants.TRUE ? Constants.ON : Constants.OFF),
} satisfies Partial<DeviceKind>;

const siren: DeviceKind = {
  icon: deviceIcon('siren', 'ios-megaphone-outline', 'Siren', 'sirenicon'),
  tile: 'switch',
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
