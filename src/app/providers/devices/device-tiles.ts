import { Constants } from '../constants';
import { type CapabilityName, type Device, type SensorTile, instanceOf } from './device';
import { NOT_TOLD } from './kinds/device-kind';
import { faultOf } from './kinds/fault';

/** Devices by the tiles that show them: those of the home, or of one room. */
export interface DeviceTiles {
  allDevices: Device[];
  devicesSwitch: Device[];
  devicesSlider: Device[];
  devicesThermostat: Device[];
  devicesCamera: Device[];
  devicesSensor: SensorTile[];
  /** The reading that stands apart from the other sensor tiles. */
  firstTemperateDevice: SensorTile | null;
}

/**
 * Takes interpreted records; the lists hold the very same ones. Readings without a value take their
 * unit from `unitOf`.
 */
export function sortIntoTiles(devices: Device[], unitOf = measuredUnit): DeviceTiles {
  const ofTile = (tile: Device['uiDeviceType']) =>
    devices.filter((device) => device.uiDeviceType === tile);
  const ofType = (type: Device['deviceType']) =>
    devices.filter((device) => device.deviceType === type);

  const readings = ofTile('sensor').flatMap((device) => readingsOf(device, unitOf));
  const first = readings.find((tile) => tile.capabilityString === 'IPSOTemperature');
  return {
    allDevices: devices,
    devicesSwitch: ofTile('switch'),
    devicesSlider: ofTile('slider'),
    devicesThermostat: ofType('thermostat'),
    devicesCamera: ofType('camera'),
    devicesSensor: [
      ...readings.filter((tile) => !first || !isSameReading(tile, first)),
      ...ofType('repeater').map(connectionOf),
    ],
    firstTemperateDevice: first ?? null,
  };
}

/** One tile for each reading; "NA" where the device has sent none. */
function readingsOf(device: Device, unitOf: typeof measuredUnit): SensorTile[] {
  return (device.capabilities ?? []).flatMap((capability): SensorTile[] => {
    const instance = instanceOf(device, capability);
    const tile = { ...tileOf(device), capabilityString: capability };
    if (!instance) {
      return [{ ...tile, displayValue: NOT_TOLD, unit: unitOf(capability), valueType: 'TEXT' }];
    }
    if (!instance.ipsoMember?.capabilityIsSensor) return [];
    const { displayValue, unit, valueType } = instance.ipsoMember;
    return [{ ...tile, displayValue, unit, valueType }];
  });
}

function connectionOf(repeater: Device): SensorTile {
  const { errorCode: _, ...tile } = tileOf(repeater);
  return {
    ...tile,
    displayValue: repeater.status === 'online' ? Constants.CONNECTED : Constants.DEVICE_OFFLINE,
    unit: '',
    capabilityString: '',
    valueType: 'TEXT',
  };
}

function tileOf(device: Device) {
  const { endpointclientname, name, deviceType, errorCode, status } = device;
  return { endpointclientname, name, deviceType, errorCode, status, errorText: faultOf(device) };
}

/** Tells a multisensor's readings apart while they have no value. */
function measuredUnit(capability: CapabilityName): SensorTile['unit'] {
  if (capability === 'IPSOTemperature') return 'DEGREE';
  return capability === 'IPSOHumidity' ? 'PERCENT' : '';
}

function isSameReading(one: SensorTile, other: SensorTile): boolean {
  return (
    one.endpointclientname === other.endpointclientname &&
    one.capabilityString === other.capabilityString
  );
}
