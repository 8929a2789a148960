import { TestBed } from '@angular/core/testing';

import type { Device } from '../../providers/devices/device';
import { DeviceProvider } from '../../providers/devices/device.provider';
import { device, provideIotModule, sentRequests } from '../../testing/iot-module';
import { render } from '../../testing/render';
import { DeviceSwitch } from './device-switch.component';

function place(record: Device) {
  TestBed.configureTestingModule({ providers: provideIotModule() });
  const devices = TestBed.inject(DeviceProvider);
  devices.categorizeDevices([record]);
  return { devices, ...render(DeviceSwitch, { deviceObject: record }) };
}

describe('DeviceSwitch', () => {
  it('asks once for the other state and shows it until the device reports', () => {
    const plug = device('plug', { IPSOActuation: [{ onOff: false }] });
    const { devices, element, tap, text, redraw } = place(plug);
    tap();
    tap();

    expect(sentRequests()).toEqual(['POST odm/smartdevices/plug/IPSOActuation/0 {"onOff":true}']);
    expect(text()).toBe('ON My plug');
    expect(element.querySelector('.binary-controller--on.binary-flicker')).not.toBeNull();

    devices.setNotificationToDevice({
      eventType: 'DEVICE_CAPABILITY_STATUS_CHANGE',
      endpointclientname: 'plug',
      data: { IPSOActuation: [{ onOff: false }] },
    });
    redraw();
    expect(text()).toBe('OFF My plug');
    expect(element.querySelector('.binary-flicker')).toBeNull();
  });

  it.each([
    [true, 'UNLOCK', 'UNLOCKED'],
    [false, 'LOCK', 'LOCKED'],
  ])('turns a lock that reports %s with %s', (bolt, command, shown) => {
    const { tap, text } = place(device('doorlock', { DoorLockKeyPad: [{ bolt }] }));
    tap();
    expect(sentRequests()).toEqual([
      `POST odm/smartdevices/doorlock/DoorLockKeyPad/0 {"bolt":"${command}"}`,
    ]);
    expect(text()).toBe(`${shown} My doorlock`);
  });

  it.each<[string, Partial<Device>]>([
    ['is offline', { status: 'offline' }],
    ['sleeps', { errorCode: 10009 }],
    ['lacks its switch', { capability: { IPSOPowerMeasurement: [{}] } }],
  ])('ignores taps while the device %s', (_, more) => {
    const record = device('plug', { IPSOActuation: [{ onOff: true }] }, more);
    place(record).tap();
    expect(sentRequests()).toEqual([]);
    expect(record.isBusy).toBe(false);
  });
});
