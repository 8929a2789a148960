import type { Device } from './device';
import { statusRow } from './display-rows';

describe('the status that stands for all rows', () => {
  it.each<[Device['status'], errorCode: unknown, Device['deviceType'], string | undefined]>([
    ['offline', 10009, 'thermostat', 'Offline'],
    ['online', 10009, 'camera', 'Sleeping'],
    ['online', -1, 'plug', 'Error'],
    ['online', undefined, 'plug', 'Error'],
    ['online', '0', 'repeater', 'Connected'],
    ['online', '0', 'plug', undefined],
  ])('%s, %s, %s: %s', (status, errorCode, deviceType, shown) => {
    const device = { status, errorCode, deviceType } as Device;
    expect(statusRow(device)?.value).toBe(shown);
  });
});
