import { Constants } from '../constants';
import {
  type CapabilityInstance,
  type CapabilityName,
  type Device,
  type SensorTile,
  instanceOf,
  readMember,
  takeMembers,
} from './device';
import { shownReading } from './kinds/sensors';
import type { IPSOProvider } from './ipso.provider';
import type {
  BatteryEvent,
  CapabilityChanges,
  CapabilityEvent,
  DeviceEvent,
} from '../live-events/live-event';

/** What live events are merged into: the store's lists, or those of one room. */
export interface DeviceLists {
  allDevices: readonly Device[];
  devicesSensor: readonly SensorTile[];
  firstTemperateDevice: SensorTile | null;
}

type Reported = CapabilityChanges[string][number];

export function isAbout(device: Device, event: DeviceEvent): boolean {
  return String(device.endpointclientname) === String(event.endpointclientname);
}

export function takeBattery(device: Device, { data }: BatteryEvent): void {
  device.batteryLevel = data.batteryLevel ?? device.batteryLevel;
  device.batteryState = data.batteryState ?? device.batteryState;
}

/** Brings records and tiles to what a device reports. False when no tile can have changed. */
export function mergeDeviceEvent(
  lists: DeviceLists,
  event: DeviceEvent,
  ipso: IPSOProvider,
): boolean {
  const device = lists.allDevices.find((record) => isAbout(record, event));
  if (!device) return false;
  if (event.eventType === Constants.DEVICE_ALARM) {
    takeBattery(device, event);
    return false;
  }

  const report = reportOn(device, event, ipso);
  if (!report) return true;

  const { capability, instance, reported } = report;
  if (instance.ipsoMember?.capabilityIsSensor) {
    // A room opened again after a failed read makes its tiles of the records that are there.
    takeMembers(instance, reported, instance.ipsoMember.property);
    takeReading(lists, device, capability, readMember(reported, instance.ipsoMember.property));
  } else {
    takeState(device, capability, instance, reported, ipso);
  }
  return true;
}

/**
 * Brings a single record, readings included, to what its device reports, and interprets it anew.
 * False when the event tells nothing that needs it.
 */
export function takeReport(device: Device, event: DeviceEvent, ipso: IPSOProvider): boolean {
  if (event.eventType === Constants.DEVICE_ALARM) {
    takeBattery(device, event);
    return false;
  }
  const report = reportOn(device, event, ipso);
  const member = report?.instance.ipsoMember;
  if (!report || !member) return false;

  const { property, warmWhiteValue = '', coolWhiteValue = '' } = member;
  takeMembers(report.instance, report.reported, property, warmWhiteValue, coolWhiteValue);
  ipso.fillDevicesWithIPSOValues([device]);
  return true;
}

/** Only the first of the device's capabilities that the event names counts. */
function reportOn(device: Device, event: CapabilityEvent, ipso: IPSOProvider) {
  const capability = device.capabilities?.find((name) => event.data[name]);
  const reported = capability && event.data[capability]?.[0];
  if (!capability || !reported) return undefined;

  // The event does not say which of a thermostat's set points it means: it is the one in use.
  const ofCurrentMode = device.deviceType === 'thermostat' && capability === 'IPSOSetPoint';
  const index = ofCurrentMode ? ipso.getCapIndexForThermostat(device) : 0;
  const instance = instanceOf(device, capability, index);
  return instance && { capability, instance, reported };
}

function takeReading(
  lists: DeviceLists,
  device: Device,
  capability: CapabilityName,
  value: ReturnType<typeof readMember>,
): void {
  if (value === undefined) return;
  const shows = (tile: SensorTile) =>
    tile.endpointclientname === device.endpointclientname && tile.capabilityString === capability;

  if (lists.firstTemperateDevice && shows(lists.firstTemperateDevice)) {
    lists.firstTemperateDevice.displayValue = String(value);
    return;
  }
  const tile = lists.devicesSensor.find(shows);
  if (tile) Object.assign(tile, shownReading(capability, tile.deviceType, String(value)));
}

function takeState(
  device: Device,
  capability: CapabilityName,
  instance: CapabilityInstance,
  reported: Reported,
  ipso: IPSOProvider,
): void {
  const { ipsoMember } = instance;
  if (!ipsoMember) return;

  if (device.deviceType === 'plugmeter' && capability === 'IPSOPowerMeasurement') {
    const hasPower = Boolean(readMember(reported, ipsoMember.property));
    takeMembers(instance, reported, hasPower ? ipsoMember.property : Constants.CUMMULATIVE_POWER);
    return;
  }

  const { property, warmWhiteValue, coolWhiteValue } = ipsoMember;
  takeMembers(instance, reported, property);
  if (warmWhiteValue && coolWhiteValue) {
    takeMembers(instance, reported, warmWhiteValue, coolWhiteValue);
  }
  device.isBusy = false;
  const value = readMember(instance, property);
  ipso.setDisplayProperties(device, value);
  ipso.setDisplayPropertiesDeviceList(device, value);
}
