/*
 * Drives `DeviceProvider` with made-up answers and live events, then checks what its lists, its
 * tiles and the records held elsewhere show. Reading and sorting come first. Events then go
 * through `setNotificationToDevice`, which changes records in place by way of `DeviceNews`. A
 * further group lets reads, events and commands overlap, so there the order in which they start
 * and are answered is the very thing tested. The last test compares the requests that leave.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { THERMOSTAT, device, provideIotModule, read, sentRequests } from '../../testing/iot-module';
import type { Device } from './device';
import { DeviceNews } from './device-news';
import { DeviceProvider, capabilityPath } from './device.provider';
import type { CapabilityChanges, DeviceEvent } from '../live-events/live-event';

let devices: DeviceProvider;

// A new test module brings a new `DeviceProvider` and `DeviceNews`, so no followed record, missed
// news or pending command carries over from one test to the next.
beforeEach(() => {
  TestBed.configureTestingModule({ providers: provideIotModule() });
  devices = TestBed.inject(DeviceProvider);
});

/**
 * Calls the method that the provider's own subscription to `NotificationProvider` uses. News
 * reaches followed records alone, so a test has to fill the lists before it tells anything.
 */
function tell(endpointclientname: string, data: CapabilityChanges): void {
  devices.setNotificationToDevice({
    eventType: 'DEVICE_CAPABILITY_STATUS_CHANGE',
    endpointclientname,
    data,
  });
}

describe('reading', () => {
  it('leaves out the controller and records without a type', () => {
    const answer = [
      device('plug', { IPSOActuation: [{ onOff: true }] }),
      { endpointclientname: 'c', deviceType: 'Controller' },
      { endpointclientname: 'x', deviceType: '' },
      null,
    ];
    const list = read(devices.getAll(), answer) as Device[];

    expect(list.map((record) => record.display?.text)).toEqual(['ON']);
    // Only the returned list is filtered. `allDevices` keeps the controller and the record without
    // a type; null is no record, which leaves 3 of 4.
    expect(devices.allDevices).toHaveLength(3);
    // Both lists must share the same object: an event that changes the record in `allDevices` then
    // also shows on the screen that asked for the read.
    expect(devices.allDevices[0]).toBe(list[0]);
  });

  it.each([
    [null, 'failed'],
    [{ errorString: 'Busy' }, 'failed'],
    ['<html>', 'failed'],
  ])('takes the answer %o for %o', (answer, result) => {
    expect(read(devices.getAll(), answer)).toEqual(result);
  });

  it('sorts devices into tiles, the first temperature apart', () => {
    const readings = {
      IPSOTemperature: [{ sensorValue: 20 }],
      IPSOHumidity: [{ sensorValue: 40 }],
    };
    const favourite = { isFavourite: true };
    const plug = device('plug', { IPSOActuation: [{ onOff: true }] }, favourite);
    const list = [
      device('repeater', {}, { status: 'offline' }),
      device('multisensor', readings, { endpointclientname: 'm1', ...favourite }),
      device('multisensor', readings, { endpointclientname: 'm2' }),
      device('multisensor', readings, { endpointclientname: 'm3', capability: null }),
      plug,
      device('siren', { IPSOActuation: [{ onOff: true }] }),
      device('thermostat', THERMOSTAT, favourite),
      device('camera', { Media: [{}] }, favourite),
    ];
    devices.categorizeDevices(list);

    const tile = (id: string) =>
      devices.devicesSensor
        .filter((sensor) => sensor.endpointclientname === id)
        .map((sensor) => `${sensor.capabilityString}=${sensor.displayValue}`);
    expect(devices.firstTemperateDevice).toMatchObject({
      endpointclientname: 'm1',
      displayValue: 20,
    });
    // The first temperature in list order is m1's, so that tile moves to `firstTemperateDevice`
    // and is taken out here. The match is by device and capability, which is why m2 keeps its own
    // temperature.
    expect(tile('m1')).toEqual(['IPSOHumidity=40']);
    expect(tile('m2')).toEqual(['IPSOTemperature=20', 'IPSOHumidity=40']);
    expect(tile('m3')).toEqual(['IPSOTemperature=NA', 'IPSOHumidity=NA']);
    // The provider sorts with a `unitOf` that gives no unit, so the defaults of `sortIntoTiles`,
    // DEGREE and PERCENT, do not appear on these tiles.
    expect(devices.devicesSensor.filter((sensor) => sensor.displayValue === 'NA')).toMatchObject([
      { unit: '', valueType: 'TEXT' },
      { unit: '', valueType: 'TEXT' },
    ]);
    // Repeaters are appended after all readings, so this one comes last although it was first in
    // the input.
    expect(devices.devicesSensor.at(-1)).toMatchObject({
      deviceType: 'repeater',
      displayValue: 'offline',
      errorText: 'offline',
    });
    expect(devices.devicesSwitch).toHaveLength(2);
    expect(devices.devicesSwitch_Favorite).toEqual([plug]);
    expect(devices.devicesThermostat_Favorite).toHaveLength(1);
    expect(devices.devicesCamera_Favorite).toHaveLength(1);

    // Sorting replaces every list, so an empty home must also clear the favourites and the
    // temperature that stands apart.
    devices.categorizeDevices([]);
    expect(devices.devicesSwitch_Favorite).toEqual([]);
    expect(devices.firstTemperateDevice).toBeNull();
  });
});

describe('live events', () => {
  const bulb = {
    IPSOActuation: [{ onOff: true, dimmer: 40 }],
    ColourControl: [{ rgbValue: '1,2,3', warmWhiteValue: '4', coolWhiteValue: '5' }],
  };
  // The second set point belongs to cooling: the rows below expect 25 while COOL is in use and 21
  // once HEAT is reported. A reported 24 must therefore land in the second instance and leave the
  // 21 alone.
  const cooling = { ...THERMOSTAT, ClimateControl: [{ controlMode: 'COOL' }] };
  // A report of `activePower` 0 has to be taken over as a value, not passed over as a missing one,
  // while the cumulative 3 that it does not mention stays.
  const meter = {
    IPSOActuation: [{ onOff: true }],
    IPSOPowerMeasurement: [{ activePower: 80, cumulativeActivePower: 3 }],
  };

  // Each row holds a name, the record before, the reported data and the part of the record
  // expected afterwards. In the row of a mode with its set point, the set point is listed first,
  // yet it must go to the mode reported with it: 24 belongs to COOL, not to the first instance.
  it.each<[string, Device, CapabilityChanges, object]>([
    [
      'a state',
      device('plug', { IPSOActuation: [{ onOff: false }] }),
      { IPSOActuation: [{ onOff: true }] },
      { isBusy: false, display: { text: 'ON' }, deviceListCssClass: 'list-item--on' },
    ],
    [
      'no member of the state, which stays',
      device('plug', { IPSOActuation: [{ onOff: false }] }),
      { IPSOActuation: [{}] },
      { isBusy: false, display: { text: 'OFF' } },
    ],
    [
      'a full level',
      device('dimmer', { IPSOActuation: [{ dimmer: 10 }] }),
      { IPSOActuation: [{ onOff: true, dimmer: 99 }] },
      { display: { text: 100, range: 100 } },
    ],
    [
      'a colour, and no white',
      device('lightbulb', bulb),
      { ColourControl: [{ rgbValue: '9,9,9' }] },
      {
        display: { text: 40, rgb: 'rgb(9,9,9)' },
        capability: { ColourControl: [{ warmWhiteValue: '4', coolWhiteValue: '5' }] },
      },
    ],
    [
      'the set point of the mode in use',
      device('thermostat', cooling),
      { IPSOSetPoint: [{ setPointValue: 24 }] },
      {
        display: { text: 24 },
        capability: { IPSOSetPoint: [{ setPointValue: 21 }, { setPointValue: 24 }] },
      },
    ],
    [
      'another mode',
      device('thermostat', cooling),
      { ClimateControl: [{ controlMode: 'HEAT' }] },
      { isBusy: false, selectedMode: 'heat', display: { text: 21 } },
    ],
    [
      'a temperature, which settles no command',
      device('thermostat', cooling),
      { IPSOTemperature: [{ sensorValue: 5 }] },
      { isBusy: true, display: { text: 25 } },
    ],
    [
      'the power that it takes, which settles no command',
      device('plugmeter', meter),
      { IPSOPowerMeasurement: [{ activePower: 0 }] },
      {
        isBusy: true,
        capability: { IPSOPowerMeasurement: [{ activePower: 0, cumulativeActivePower: 3 }] },
      },
    ],
    [
      'every capability that it names',
      device('plugmeter', meter),
      { IPSOPowerMeasurement: [{ activePower: 1 }], IPSOActuation: [{ onOff: false }] },
      { display: { text: 'OFF' }, capability: { IPSOPowerMeasurement: [{ activePower: 1 }] } },
    ],
    [
      'a mode with its set point',
      device('thermostat', THERMOSTAT),
      { IPSOSetPoint: [{ setPointValue: 24 }], ClimateControl: [{ controlMode: 'COOL' }] },
      {
        display: { text: 24 },
        capability: { IPSOSetPoint: [{ setPointValue: 21 }, { setPointValue: 24 }] },
      },
    ],
    [
      'the first state of a lock, which also gives its name',
      device('doorlock', { DoorLockKeyPad: [{ instanceID: 0, bolt: null }] }),
      { DoorLockKeyPad: [{ bolt: true }] },
      { display: { text: 'LOCKED' } },
    ],
    [
      'the first values of a device that came without any',
      device('doorlock', {}, { capabilities: ['DoorLockKeyPad'], capability: undefined }),
      { DoorLockKeyPad: [{ bolt: false }] },
      { display: { text: 'UNLOCKED' } },
    ],
  ])('takes over %s', (_, record, data, result) => {
    devices.categorizeDevices([record]);
    // Set after the lists are filled, as if a command were pending. Reports of a state or mode are
    // expected to clear it, mere measurements to leave it.
    record.isBusy = true;
    tell(record.endpointclientname, data);
    // The same report comes twice, since merging it again must not change the result.
    tell(record.endpointclientname, data);
    expect(record).toMatchObject(result);
  });

  it('brings sensor tiles up to date, and only with what was reported', () => {
    devices.categorizeDevices([
      device('multisensor', { IPSOTemperature: [{ sensorValue: 20 }] }),
      device('motionsensor', { IPSOOnOffSwitch: [{ digitalInputState: false }] }),
      device('smokedetector', { SensorAlarm: [{ instanceID: 0 }] }),
    ]);
    // Tiles are copies made by sorting, not the records themselves. Each change sorts anew and
    // replaces `devicesSensor`, so the list has to be read again for every check.
    const shown = () =>
      devices.devicesSensor.map((tile) => `${tile.displayValue} ${tile.valueType}`);
    // Three sensors give two tiles here, because the temperature stands in `firstTemperateDevice`.
    // The smoke detector has an instance but no alarm state yet, hence NA.
    expect(shown()).toEqual(['Undetected TEXT', 'NA TEXT']);

    tell('motionsensor', { IPSOOnOffSwitch: [{ digitalInputState: true }] });
    // An instance without members reports nothing, so the detection told just before must stay.
    tell('motionsensor', { IPSOOnOffSwitch: [{}] });
    tell('smokedetector', { SensorAlarm: [{ alarmState: 255 }] });
    tell('multisensor', { IPSOTemperature: [{ sensorValue: 21.5 }] });
    tell('multisensor', { IPSOTemperature: [{}] });

    expect(shown()).toEqual(['Detected IMAGE', 'Detected TEXT']);
    expect(devices.firstTemperateDevice?.displayValue).toBe(21.5);
  });

  it('keeps the battery values that an alarm leaves out', () => {
    const record = device('doorlock', {}, { batteryLevel: 80, batteryState: 0 });
    devices.categorizeDevices([record]);
    const alarm = (data: object) =>
      ({ eventType: 'DEVICE_ALARM', endpointclientname: 'doorlock', data }) as DeviceEvent;

    // Only the level is in this alarm: 80 becomes 15, and the state 0 must not be overwritten with
    // undefined.
    devices.setNotificationToDevice(alarm({ batteryLevel: 15 }));
    expect(record).toMatchObject({ batteryLevel: 15, batteryState: 0 });
    devices.setNotificationToDevice(alarm({}));
    expect(record).toMatchObject({ batteryLevel: 15, batteryState: 0 });
  });
});

describe('a record that a screen holds', () => {
  const lock = (bolt: boolean) => device('doorlock', { DoorLockKeyPad: [{ bolt }] });
  // Shared by the tests of this group, so they work on clones or send it as JSON; changing it
  // directly would leak into the next test.
  const plug = device('plug', { IPSOActuation: [{ onOff: true }] });
  // `expectOne` fails unless exactly one request is open, and it takes that one off the open list.
  // Each request must therefore be fetched before the next is sent, though it may be answered much
  // later.
  const isAsked = () => TestBed.inject(HttpTestingController).expectOne(() => true);
  const states = (...lists: Device[][]) => lists.map(([record]) => record?.display?.text);

  /** A read of all devices that has left: its answer is the test's, its result fills the list. */
  function startRead() {
    const result: Device[] = [];
    // Subscribing is what puts the read among those under way, so the order of `startRead` calls
    // decides which read counts as the earlier one.
    devices.getAll().subscribe((list) => result.push(...list));
    const request = isAsked();
    return { result, answer: (...list: Device[]) => request.flush(JSON.stringify(list)) };
  }

  it('takes over what any later read and any event tells', () => {
    const held = [lock(true), structuredClone(plug)];
    const home = startRead();
    home.answer(lock(true), plug);
    devices.categorizeDevices(home.result);
    // `follow` ends with its injection context through `takeUntilDestroyed`, so it can only be
    // called inside one. This stands for a screen with records of its own.
    TestBed.runInInjectionContext(() => TestBed.inject(DeviceNews).follow(() => held));

    const list = startRead();
    list.answer({ ...lock(false), status: 'offline' });
    // The read replaces `allDevices` alone. The held record and the one on the tiles are other
    // objects and change only through the news that the read tells.
    expect(states(held, devices.devicesSwitch, list.result)).toEqual(Array(3).fill('offline'));
    const again = startRead();
    again.answer(lock(false));
    tell('doorlock', { DoorLockKeyPad: [{ bolt: true }] });
    expect(states(held, devices.devicesSwitch, again.result)).toEqual(Array(3).fill('LOCKED'));
    // The later answers did not name the plug, and a record that an answer lacks is left as it
    // was.
    expect(held[1]).toEqual(plug);
  });

  it('keeps what was told while an older answer was on its way', () => {
    const slow = startRead();
    const quick = startRead();
    quick.answer(lock(false));
    // The quick read began later, so its news was noted for the slow one. The slow answer says
    // locked, then that news is replayed on its records and UNLOCKED wins, also in the records
    // that the quick read brought.
    slow.answer(lock(true));
    expect(states(slow.result, quick.result, devices.allDevices)).toEqual(
      Array(3).fill('UNLOCKED'),
    );

    const late = startRead();
    const latest = startRead();
    // Both reads are under way, so each notes the event and replays it over its own older answer.
    tell('doorlock', { DoorLockKeyPad: [{ bolt: true }] });
    late.answer(lock(false));
    latest.answer(lock(false));
    expect(states(late.result, latest.result)).toEqual(['LOCKED', 'LOCKED']);
  });

  it('keeps what was asked of it when a read had left before', () => {
    const record = structuredClone(plug);
    const asked = { isBusy: true, display: { text: 'OFF' } };
    devices.categorizeDevices([record]);

    // Both reads have to leave before the command, because its look is noted only for reads under
    // way at that moment.
    const reads = [startRead(), startRead()] as const;
    // The look must be set before `command`, which copies `isBusy` and `display` as they stand
    // when it is called.
    Object.assign(record, asked);
    devices.command(record, { capability: 'IPSOActuation', member: 'onOff', value: false });
    const command = isAsked();
    // The answer first turns the record back to ON; the noted look then restores OFF and busy, as
    // the command is still the device's last one.
    reads[0].answer(plug);
    expect(record).toMatchObject(asked);

    // The failure removes the command from `lastCommands`, so the look noted for the second read
    // no longer applies and its answer shows ON.
    command.flush('', { status: 500, statusText: 'Failed' });
    reads[1].answer(plug);
    expect(record).toMatchObject({ isBusy: false, display: { text: 'ON' } });
  });
});

it('commands and edits devices', () => {
  const bulb = device('lightbulb', {}, { endpointclientname: 'zw-1:2' });
  const colour = ['rgbValue', 'coolWhiteValue', 'warmWhiteValue'];
  const url = capabilityPath(bulb, 'ColourControl');
  devices.operate(bulb, capabilityPath(bulb, 'IPSOActuation'), 'dimmer', 99).subscribe();
  // Fields and values are paired by position: `coolWhiteValue` gets '10' and `warmWhiteValue`
  // '20'.
  devices.operateMultiple(bulb, url, colour, ['20,25,30', '10', '20']).subscribe();
  devices.changeName(' Lamp ', bulb).subscribe();
  devices.setFavourite(true, bulb).subscribe();
  devices.deleteDevice('zw-1:2').subscribe();
  // Six calls give five requests, as this one sends none. Its error callback keeps RxJS from
  // rethrowing the failure as unhandled.
  devices.deleteDevice('').subscribe({ error: () => undefined });

  // The favourite comes after the deletion although it was asked for earlier: edits of one device
  // share a path in `ChangeQueue`, so it waits behind the new name, while the deletion does not
  // queue.
  expect(sentRequests()).toEqual([
    'POST odm/smartdevices/zw-1:2/IPSOActuation/0 {"dimmer":99}',
    'POST odm/smartdevices/zw-1:2/ColourControl/0 ' +
      '{"rgbValue":"20,25,30","coolWhiteValue":"10","warmWhiteValue":"20"}',
    'POST odm/smartdevices/zw-1:2 {"name":" Lamp "}',
    'DELETE odm/smartdevices/zw-1:2',
    'POST odm/smartdevices/zw-1:2 {"isFavourite":true}',
  ]);
});
