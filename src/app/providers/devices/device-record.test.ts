/*
 * Feeds odd records through `readDevices` and checks what is left of them: members are converted
 * where they can be read and dropped where they cannot, while the device itself stays.
 */
import { readDevices } from './device-record';

const read = (record: object) => readDevices([record])[0];

describe('the record of a device', () => {
  it.each<[string, object, object]>([
    ['a capability of texts', { capability: { A: ['text', 5, true, null] } }, { capability: {} }],
    ['a capability that is no list', { capability: { A: { onOff: true } } }, { capability: {} }],
    [
      'an instance after an unreadable one, in its place',
      { capability: { IPSOSetPoint: ['?', { setPointValue: '21' }, null] } },
      { capability: { IPSOSetPoint: [{}, { setPointValue: 21 }] } },
    ],
    [
      'members in another form',
      { capability: { A: [{ onOff: 1, dimmer: '40', controlMode: 5, units: {} }] } },
      { capability: { A: [{ onOff: true, dimmer: 40, controlMode: '5' }] } },
    ],
    ['names of capabilities', { capabilities: [null, 'A', 5] }, { capabilities: ['A'] }],
    ['numbers as texts', { batteryState: '1', batteryLevel: '' }, { batteryState: 1 }],
    ['texts as numbers', { name: 7, deviceType: {} }, { name: '7' }],
  ])('keeps what can be read: %s', (_, record, result) => {
    // `toEqual` treats an undefined member like a missing one, so the results need not list what
    // `readDevice` sets to undefined. The `endpointclientname` 5 becomes '5' in each case.
    expect(read({ endpointclientname: 5, ...record })).toEqual({
      endpointclientname: '5',
      ...result,
    });
  });

  it('is missing where there is none', () => {
    expect(readDevices(undefined)).toEqual([]);
    expect(readDevices('text')).toEqual([]);
    // Null and the text are no records, but `{}` is one and still becomes a device.
    expect(readDevices([null, 'text', {}])).toHaveLength(1);
  });
});
