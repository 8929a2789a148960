import { Injectable, NgZone, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';

import { readRecord, readRecords } from './answer';
import { ApiCandy } from './api-candy';
import { Constants } from './constants';
import {
  type CapabilityName,
  type Device,
  type MemberValue,
  type SensorTile,
  instanceOf,
} from './device';
import { type DeviceLists, mergeDeviceEvent } from './device-event';
import { faultOf } from './device-kinds/fault';
import { HttpMethod, HttpProvider, type RawAnswer } from './http.provider';
import { IPSOProvider } from './ipso.provider';
import type { DeviceEvent } from './live-event';
import { path } from './request-path';

/** Reads, sorts and commands devices, and keeps the home dashboard's lists up to date. */
@Injectable()
export class DeviceProvider implements DeviceLists {
  allDevices: Device[] = [];
  devicesSwitch: Device[] = [];
  devicesSlider: Device[] = [];
  devicesThermostat: Device[] = [];
  devicesCamera: Device[] = [];
  devicesSwitch_Favorite: Device[] = [];
  devicesSlider_Favorite: Device[] = [];
  devicesThermostat_Favorite: Device[] = [];
  devicesCamera_Favorite: Device[] = [];
  devicesSensor: SensorTile[] = [];
  /** The reading that stands apart from the other sensor tiles. */
  firstTemperateDevice: SensorTile | null = null;

  private readonly http = inject(HttpProvider);
  private readonly api = inject(ApiCandy);
  private readonly ipso = inject(IPSOProvider);
  private readonly zone = inject(NgZone);

  getAll(): Observable<Device[]> {
    return this.http
      .execute({ relativeUrl: this.api.getApiUrl('getAllDevices'), method: HttpMethod.GET })
      .pipe(
        map((answer) => {
          this.allDevices = readRecords<Device>(answer);
          const devices = this.allDevices.filter(
            ({ deviceType }) => deviceType !== '' && deviceType !== 'Controller',
          );
          this.ipso.fillDevicesWithIPSOValues(devices);
          return devices;
        }),
      );
  }

  get(deviceId: string): Observable<Device> {
    return this.http.execute({ relativeUrl: devicePath(deviceId), method: HttpMethod.GET }).pipe(
      map((answer) => {
        const device = readRecord(answer) as object as Device;
        this.ipso.fillDevicesWithIPSOValues([device]);
        return device;
      }),
    );
  }

  categorizeDevices(devices: Device[]): void {
    this.ipso.fillDevicesWithIPSOValues(devices);
    this.categorizeDevicesLocal(devices);
  }

  categorizeDevicesLocal(devices: Device[]): void {
    const ofTile = (tile: Device['uiDeviceType']) =>
      devices.filter((device) => device.uiDeviceType === tile);
    const ofType = (type: Device['deviceType']) =>
      devices.filter((device) => device.deviceType === type);

    this.allDevices = devices;
    this.devicesSwitch = ofTile('switch');
    this.devicesSlider = ofTile('slider');
    this.devicesThermostat = ofType('thermostat');
    this.devicesCamera = ofType('camera');

    const tiles = this.getSensorDevices(ofTile('sensor'));
    const first = tiles.find((tile) => tile.capabilityString === 'IPSOTemperature');
    this.firstTemperateDevice = first ?? null;
    this.devicesSensor = tiles.filter((tile) => !first || !isSameReading(tile, first));
    this.addRepeaterToSensorDevices(ofType('repeater'));

    this.devicesSwitch_Favorite = this.devicesSwitch.filter(isFavourite);
    this.devicesSlider_Favorite = this.devicesSlider.filter(isFavourite);
    this.devicesThermostat_Favorite = this.devicesThermostat.filter(isFavourite);
    this.devicesCamera_Favorite = this.devicesCamera.filter(isFavourite);
  }

  /** One tile for each reading; "NA" where the device has sent none. */
  getSensorDevices(devices: readonly Device[]): SensorTile[] {
    return devices.flatMap((device) =>
      (device.capabilities ?? []).flatMap((capability): SensorTile[] => {
        const instance = instanceOf(device, capability);
        const tile = { ...tileOf(device), capabilityString: capability };
        if (!instance) return [{ ...tile, displayValue: 'NA', unit: '', valueType: 'TEXT' }];
        if (!instance.ipsoMember?.capabilityIsSensor) return [];
        const { displayValue, unit, valueType } = instance.ipsoMember;
        return [{ ...tile, displayValue, unit, valueType }];
      }),
    );
  }

  addRepeaterToSensorDevices(repeaters: readonly Device[]): void {
    for (const repeater of repeaters) {
      const { errorCode: _, ...tile } = tileOf(repeater);
      this.devicesSensor.push({
        ...tile,
        displayValue: repeater.status === 'online' ? Constants.CONNECTED : Constants.DEVICE_OFFLINE,
        unit: '',
        capabilityString: '',
        valueType: 'TEXT',
      });
    }
  }

  /** The path comes from `capabilityPath`. What the device makes of it, its next event tells. */
  operate(
    _device: Device,
    url: string | undefined,
    settingField: string,
    newValue: MemberValue,
  ): Observable<RawAnswer> {
    return this.post(url, { [settingField]: newValue });
  }

  operateMultiple(
    _device: Device,
    url: string | undefined,
    settingFields: readonly string[],
    newValues: readonly MemberValue[],
  ): Observable<RawAnswer> {
    const members = settingFields.map((field, index) => [field, newValues[index]] as const);
    return this.post(url, Object.fromEntries(members));
  }

  changeName(name: string, device: Device): Observable<RawAnswer> {
    return this.post(devicePath(device.endpointclientname), { name });
  }

  setFavourite(isFavourite: boolean, device: Device): Observable<RawAnswer> {
    return this.post(devicePath(device.endpointclientname), { isFavourite });
  }

  deleteDevice(endpointclientname: string): Observable<RawAnswer> {
    return this.http.execute({
      relativeUrl: devicePath(endpointclientname),
      method: HttpMethod.DELETE,
    });
  }

  /** Merges one live event into the store's records and sensor tiles. */
  setNotificationToDevice(event: DeviceEvent): void {
    if (mergeDeviceEvent(this, event, this.ipso)) this.refreshZone();
  }

  /** Redraws screens whose records were changed outside change detection. */
  refreshZone(): void {
    this.zone.run(() => undefined);
  }

  private post(relativeUrl: string | undefined, body: object): Observable<RawAnswer> {
    return this.http.execute({ relativeUrl, method: HttpMethod.POST, body });
  }
}

function devicePath(deviceId: string): string | undefined {
  return path`odm/smartdevices/${deviceId}`;
}

/** Where the commands of a capability instance go. */
export function capabilityPath(
  device: Device,
  capability: CapabilityName | undefined,
  index = 0,
): string | undefined {
  return path`odm/smartdevices/${device.endpointclientname}/${capability}/${index}`;
}

function tileOf(device: Device) {
  const { endpointclientname, name, deviceType, errorCode, status } = device;
  return { endpointclientname, name, deviceType, errorCode, status, errorText: faultOf(device) };
}

function isSameReading(one: SensorTile, other: SensorTile): boolean {
  return (
    one.endpointclientname === other.endpointclientname &&
    one.capabilityString === other.capabilityString
  );
}

function isFavourite(device: Device): boolean {
  return device.isFavourite === true;
}
