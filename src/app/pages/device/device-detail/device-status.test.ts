import type { Device } from '../../../providers/devices/device';
import { waysOut } from './device-status';

type Facts = [Device['status'], Device['networkType'], errorCode: unknown];

describe('the ways out of the home', () => {
  it.each<[...Facts, unpair: boolean, remove: boolean]>([
    ['offline', 'zwave', 0, false, true],
    ['online', 'zwave', 0, true, false],
    ['online', 'zwave', 10009, true, true],
    ['online', 'zwave', '0', true, true],
    ['online', 'wifi', 0, false, false],
    ['online', 'wifi', 3, false, true],
    ['online', 'zigbee', 0, false, true],
    [undefined, 'zwave', 0, false, false],
  ])('%s, %s, %s: unpair %s, delete %s', (status, networkType, errorCode, unpair, remove) => {
    const device = { status, networkType, errorCode } as Device;
    expect(waysOut(device)).toEqual({ unpair, delete: remove });
  });
});
