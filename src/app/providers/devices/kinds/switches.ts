import { Constants } from '../../constants';
import type { DeviceKind } from './device-kind';

export function isOn(value: unknown): boolean {
  return String(value) === 'true' || String(value) === '1';
}

const power: DeviceKind = {
  tile: 'switch',
  label: 'Power',
  command: (value) => Constants.TURN + (value === Constants.TRUE ? Constants.ON : Constants.OFF),
};

const siren: DeviceKind = {
  tile: 'switch',
  label: 'Alarm',
  command: (value) => (value === Constants.TRUE ? Constants.ARM : Constants.DISARM),
};

export const SWITCHES = { plug: power, plugmeter: power, lampmount: power, siren };
