import { Constants } from '../../constants';
import { type Device, type DeviceCommand, type DeviceDisplay, instanceOf } from '../device';
import { type DeviceKind, deviceIcon } from './device-kind';

/** Devices count to 99, people to 100. */
const FULL = { sent: 99, shown: 100 };

/** The range that sets a level. */
export const LEVELS = { min: 0, max: FULL.shown, step: 2 };

export function isLight({ deviceType }: Device): boolean {
  return deviceType !== undefined && Object.hasOwn(LIGHTS, deviceType);
}

export function shownLevel<Level extends number | undefined>(level: Level) {
  return level === FULL.sent ? FULL.shown : level;
}

export function sentLevel(level: number): number {
  return level === FULL.shown ? FULL.sent : level;
}

/** undefined for a light without an actuator: its colour is no level. */
export function dim(device: Device, level: number): DeviceCommand | undefined {
  if (!instanceOf(device, 'IPSOActuation')) return undefined;
  return { capability: 'IPSOActuation', member: 'dimmer', value: sentLevel(level) };
}

export function levelText(level: number | undefined): number | typeof Constants.OFF {
  return level !== undefined && level > 0 ? level : Constants.OFF;
}

const light = {
  tile: 'slider',
  display,
  isOn: (level) => levelText(Number(level)) !== Constants.OFF,
  label: 'Brightness',
  command: (value) =>
    value === '0'
      ? Constants.TURN + Constants.OFF
      : Constants.TURN + Constants.ON + Constants.TO + shownLevelText(value),
} satisfies Partial<DeviceKind>;

function display(device: Device): DeviceDisplay | undefined {
  const actuation = instanceOf(device, 'IPSOActuation');
  if (!actuation) return undefined;
  const range = shownLevel(actuation.dimmer);
  const level = { range, text: levelText(range) };
  if (device.deviceType !== 'lightbulb') return level;

  const colour = instanceOf(device, 'ColourControl')?.rgbValue;
  return { ...level, rgb: colour && `rgb(${colour})` };
}

function shownLevelText(value: string): string {
  return value === String(FULL.sent) ? String(FULL.shown) : value;
}

export const LIGHTS = {
  dimmer: { ...light, icon: deviceIcon('dimmer', 'ios-options-outline', 'Dimmer', 'dimmer') },
  lightbulb: { ...light, icon: deviceIcon('lightbulb', 'ios-bulb', 'Light Bulb', 'lampmount') },
};
