import type { SensorTile } from '../../providers/devices/device';
import { render } from '../../testing/render';
import { DeviceSensor } from './device-sensor.component';

const number = { valueType: 'NUMBER', displayValue: 48 } as const;
const text = { valueType: 'TEXT', displayValue: 'Closed' } as const;

describe('DeviceSensor', () => {
  it.each<[string, Partial<SensorTile>]>([
    ['48° Porch', { ...number, unit: 'DEGREE' }],
    ['48% Humidity', { ...number, unit: 'PERCENT', deviceType: 'multisensor' }],
    ['48° Temperature', { ...number, unit: 'DEGREE', deviceType: 'multisensor' }],
    ['NA Porch offline', { ...number, unit: 'DEGREE', errorText: 'offline' }],
    ['Closed Porch', { ...text, unit: 'DEGREE' }],
    ['Closed', { ...text, deviceType: 'multisensor' }],
    ['NA Porch SLEEPING', { ...text, errorText: 'SLEEPING' }],
    ['Porch offline', { valueType: 'IMAGE', errorText: 'offline' }],
  ])('reads "%s"', (shown, tile) => {
    const deviceObject = { unit: '', name: 'Porch', ...tile } as SensorTile;
    const sensor = render(DeviceSensor, { deviceObject });
    const lines = [...sensor.element.querySelectorAll('span')].map((line) => line.textContent);
    expect(lines.join(' ')).toBe(shown);
    expect(sensor.element.querySelector('img') !== null).toBe(tile.valueType === 'IMAGE');
  });
});
