import type { BatteryEvent, CapabilityEvent, DeviceEvent } from '../live-events/live-event';
import { Constants } from '../constants';
import { readText } from '../transport/answer';
import {
  type CapabilityInstance,
  type CapabilityName,
  type Device,
  instanceOf,
  takeMembers,
} from './device';
import type { IPSOProvider } from './ipso.provider';
import { isSensorCapability } from './kinds/sensors';

function isAbout(device: Device, event: DeviceEvent): boolean {
  return device.endpointclientname === String(event.endpointclientname);
}

/** Whether the event tells more of the device than its battery. */
export function tellsValues(event: DeviceEvent, device: Device): boolean {
  return isAbout(device, event) && event.eventType !== Constants.DEVICE_ALARM;
}

/** Brings a record to what its device reports. False for the record of another device. */
export function takeReport(device: Device, event: DeviceEvent, ipso: IPSOProvider): boolean {
  if (!isAbout(device, event)) return false;
  if (event.eventType === Constants.DEVICE_ALARM) takeBattery(device, event);
  else takeValues(device, event, ipso);
  return true;
}

function takeBattery(device: Device, { data }: BatteryEvent): void {
  device.batteryLevel = data.batteryLevel ?? device.batteryLevel;
  device.batteryState = data.batteryState ?? device.batteryState;
}

function takeValues(device: Device, { data }: CapabilityEvent, ipso: IPSOProvider): void {
  const reported = new Set(device.capabilities?.filter((name) => data[name]?.[0]));
  for (const capability of reported) {
    // The event does not say which of a thermostat's set points it means: it is the one in use.
    const mode = readText(data['ClimateControl']?.[0]?.['controlMode']);
    const index = capability === 'IPSOSetPoint' ? ipso.getCapIndexForThermostat(device, mode) : 0;
    const instance =
      instanceOf(device, capability, index) ?? addInstance(device, capability, index);
    takeMembers(instance, data[capability]?.[0] ?? {});
  }

  const { isBusy, display, deviceListCssClass } = device;
  ipso.fillDevicesWithIPSOValues([device]);
  // What was asked of the device stands until it reports its state: a reading settles no command.
  if (display && ![...reported].some(settles)) {
    Object.assign(device, { isBusy, display: { ...display }, deviceListCssClass });
  }
}

/** Some devices come without any values until they first report. */
function addInstance(device: Device, capability: CapabilityName, index: number) {
  const instance: CapabilityInstance = {};
  const instances: CapabilityInstance[] = ((device.capability ??= {})[capability] ??= []);
  if (instances.length === index) instances.push(instance);
  return instance;
}

function settles(capability: CapabilityName): boolean {
  return !isSensorCapability(capability) && capability !== 'IPSOPowerMeasurement';
}
