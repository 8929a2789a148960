import { THERMOSTAT, device } from '../../testing/iot-module';
import { type Device, type MemberValue, instanceOf } from './device';
import { capabilityRows } from './display-rows';
import { IPSOProvider } from './ipso.provider';
import { stateMember } from './kinds/two-state';

const ipso = new IPSOProvider();

function filled(record: Device): Device {
  ipso.fillDevicesWithIPSOValues([record]);
  return record;
}

const FAULT = 'binary-controller--off binary-controller--error';
const bulb = (dimmer: number) => ({
  IPSOActuation: [{ dimmer }],
  ColourControl: [{ rgbValue: '20,25,30' }],
});

describe('IPSOProvider', () => {
  it.each<[string, Device, Device['uiDeviceType'], Device['display']]>([
    [
      'plug',
      device('plug', { IPSOActuation: [{ onOff: false }] }),
      'switch',
      { text: 'OFF', cssClass: 'binary-controller--off' },
    ],
    [
      'locked door',
      device('doorlock', { DoorLockKeyPad: [{ instanceID: 0, bolt: true }] }),
      'switch',
      { text: 'LOCKED', cssClass: 'binary-controller--on' },
    ],
    [
      'dimmer at its end',
      device('dimmer', { IPSOActuation: [{ dimmer: 99 }] }),
      'slider',
      { text: 100, range: 100 },
    ],
    [
      'dark bulb',
      device('lightbulb', bulb(0)),
      'slider',
      { text: 'OFF', range: 0, rgb: 'rgb(20,25,30)' },
    ],
    [
      'bulb that is only white',
      device('lightbulb', { IPSOActuation: [{ dimmer: 50 }] }),
      'slider',
      { text: 50, range: 50 },
    ],
    [
      'offline and asleep',
      device('plug', { IPSOActuation: [{ onOff: true }] }, { status: 'offline', errorCode: 10009 }),
      'switch',
      { text: 'offline', cssClass: FAULT },
    ],
    [
      'asleep without values',
      device('plug', {}, { capabilityInfo: 'single', capability: null, errorCode: 10009 }),
      'switch',
      { text: 'SLEEPING', cssClass: FAULT },
    ],
    [
      'thermostat, whose first capability is a temperature',
      device('thermostat', THERMOSTAT),
      undefined,
      { text: 21, range: 21, units: 'Cel' },
    ],
    ['repeater', device('repeater'), undefined, {}],
  ])('shows a %s', (_, record, tile, display) => {
    expect(filled(record)).toMatchObject({ isBusy: false, icon: expect.any(String) as string });
    expect(record.uiDeviceType).toBe(tile);
    expect(record.display).toEqual(display);
  });

  it.each<[string, Device, string, string]>([
    [
      'a lock',
      device('doorlock', {
        ZwaveBasicControl: [{ value: 255 }],
        DoorLockKeyPad: [{ bolt: false }],
      }),
      'UNLOCKED',
      'DoorLockKeyPad/0/bolt',
    ],
    [
      'a siren',
      device('siren', { SensorAlarm: [{ tamper: false }], IPSOActuation: [{ onOff: true }] }),
      'ON',
      'IPSOActuation/0/onOff',
    ],
    [
      'a plug',
      device('plugmeter', {
        IPSOPowerMeasurement: [{ activePower: 0 }],
        IPSOActuation: [{ onOff: true }],
      }),
      'ON',
      'IPSOActuation/0/onOff',
    ],
  ])('finds the state of %s where its commands go', (_, record, text, path) => {
    expect(filled(record).display?.text).toBe(text);
    expect(stateMember(record)?.fullProperty).toBe(path);
    const css = text === 'ON' ? 'list-item--on' : 'list-item--off';
    expect(record.deviceListCssClass).toBe(css);
    const switches = capabilityRows(record).filter(({ type }) => type === 'TOGGLE');
    expect(switches.map(({ value }) => value)).toEqual([text === 'ON']);
    expect(capabilityRows(record)).toHaveLength(record.deviceType === 'plugmeter' ? 2 : 1);
  });

  it('claims no state that has not been told', () => {
    const lock = device('doorlock', { DoorLockKeyPad: [{ instanceID: 0 }] });
    const siren = device('siren', { IPSOActuation: [{}] });
    const alarm = device('smokedetector', { SensorAlarm: [{ instanceID: 0 }] });
    expect([lock, siren].map((record) => filled(record).display?.text)).toEqual(['NA', 'NA']);
    for (const record of [lock, filled(alarm)]) {
      expect(capabilityRows(record)).toMatchObject([{ value: 'NA', type: 'TEXT' }]);
    }
  });

  it('reads each instance by its capability and device', () => {
    const members = (record: Device) =>
      Object.values(filled(record).capability ?? {})
        .flat()
        .map(({ ipsoMember: m }) =>
          [m?.fullProperty, m?.displayValue, m?.displayType, m?.unit, m?.valueType].join(' '),
        );

    expect(members(device('thermostat', THERMOSTAT)).slice(0, 3)).toEqual([
      'IPSOTemperature/0/sensorValue 19.5 TEXT DEGREE NUMBER',
      'IPSOSetPoint/0/setPointValue 21 RANGE DEGREE NUMBER',
      'IPSOSetPoint/1/setPointValue 25 RANGE DEGREE NUMBER',
    ]);
    expect(
      members(device('motionsensor', { IPSOOnOffSwitch: [{ digitalInputState: 1 }] })),
    ).toEqual(['IPSOOnOffSwitch/0/digitalInputState Detected TEXT  IMAGE']);
    expect(
      members(device('smokedetector', { SensorAlarm: [{ instanceID: 0, level: 255 }] })),
    ).toEqual(['SensorAlarm/0/level Detected TEXT  TEXT']);
    // A second fill meets its own members on the instance.
    const lock = filled(device('doorlock', { DoorLockKeyPad: [{ bolt: false }] }));
    expect(members(lock)).toEqual(['DoorLockKeyPad/0/bolt UNLOCKED TOGGLE  TEXT']);
    expect(
      JSON.stringify(members(device('camera', { Camera: [{ password: 'secret' }] }))),
    ).not.toContain('secret');
  });

  it('keeps a set point with the mode that it belongs to', () => {
    const thermostat = filled(device('thermostat', THERMOSTAT));
    const climate = instanceOf(thermostat, 'ClimateControl');

    if (climate) climate.controlMode = 'COOL';
    ipso.setDisplayProperties(thermostat, 23);
    expect(thermostat).toMatchObject({ selectedMode: 'cool', display: { text: 23, range: 23 } });
    expect(thermostat.capability?.IPSOSetPoint?.map((point) => point.setPointValue)).toEqual([
      21, 23,
    ]);

    if (climate) climate.controlMode = 'OFF';
    ipso.setDisplayProperties(thermostat);
    expect(thermostat).toMatchObject({ selectedMode: 'off', display: { text: 'OFF', range: 0 } });
  });

  it.each<[Partial<Device>, MemberValue, boolean, string]>([
    [{ status: 'offline' }, true, true, 'list-item--on list-item--animate'],
    [{ status: 'offline' }, true, false, 'list-item--offline'],
    [{ errorCode: 5 }, true, false, 'list-item--on'],
    [{}, 'UNLOCK', false, 'list-item--off'],
    [{ deviceType: 'contactsensor' }, true, false, 'list-item--off'],
    [{ deviceType: 'doorlock' }, 255, false, 'list-item--off'],
    [{ deviceType: 'dimmer' }, -5, false, 'list-item--off'],
    [{ deviceType: 'dimmer' }, 5, false, 'list-item--on'],
  ])('marks the row of a plug with %o and the value %s', (more, value, progress, css) => {
    const record = filled(device('plug', { IPSOActuation: [{ onOff: true }] }, more));
    ipso.setDisplayPropertiesDeviceList(record, value, progress);
    expect(record.deviceListCssClass).toBe(css);
  });
});
