import { TestBed } from '@angular/core/testing';

import type { Device } from '../../providers/devices/device';
import { DeviceProvider } from '../../providers/devices/device.provider';
import { THERMOSTAT, device, provideIotModule, sentRequests } from '../../testing/iot-module';
import { render } from '../../testing/render';
import { DeviceThermostat } from './device-thermostat.component';

function place(capability = THERMOSTAT, more: Partial<Device> = {}) {
  TestBed.configureTestingModule({ providers: provideIotModule() });
  const record = device('thermostat', capability, more);
  TestBed.inject(DeviceProvider).categorizeDevices([record]);
  return { record, ...render(DeviceThermostat, { deviceObject: record }) };
}

describe('DeviceThermostat', () => {
  it('sets the set point of the current mode', () => {
    const cooling = { ...THERMOSTAT, ClimateControl: [{ controlMode: 'COOL' }] };
    const { component, text, redraw } = place(cooling);
    component.onRangeChange(23);
    redraw();
    expect(sentRequests()).toEqual([
      'POST odm/smartdevices/thermostat/IPSOSetPoint/1 {"setPointValue":23}',
    ]);
    expect(text()).toContain('23°');

    // It has not reported yet: a reading says nothing of its set point.
    TestBed.inject(DeviceProvider).setNotificationToDevice({
      eventType: 'DEVICE_CAPABILITY_STATUS_CHANGE',
      endpointclientname: 'thermostat',
      data: { IPSOTemperature: [{ sensorValue: 20 }] },
    });
    redraw();
    expect(text()).toContain('23°');
  });

  it('sends one mode at a time and waits for the device', () => {
    const { record, component, element, tap, text, redraw } = place();
    tap('HOT');
    expect(sentRequests()).toEqual([
      'POST odm/smartdevices/thermostat/ClimateControl/0 {"controlMode":"HEAT"}',
    ]);
    expect(element.querySelectorAll('button:disabled')).toHaveLength(3);

    component.reqInProgress = false;
    redraw();
    tap('COOL');
    component.onRangeChange(30);
    redraw();
    expect(sentRequests()).toEqual([]);
    expect(element.querySelector('.binary-flicker')?.textContent.trim()).toBe('COOL');
    expect(text()).toContain('21°');
    expect(record.display?.range).toBe(30);
  });

  it.each<[Partial<Device>, object | undefined]>([
    [{}, { min: 2, max: 34 }],
    [{ errorCode: 10009 }, { min: 2, max: 34 }],
    [{ capability: null }, undefined],
  ])('knows its limits with %o', (more, limits) => {
    expect(place(THERMOSTAT, more).component.limits).toEqual(limits);
  });
});
