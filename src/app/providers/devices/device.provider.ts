import { Injectable, NgZone, inject } from '@angular/core';
import { type Observable, tap } from 'rxjs';

import { type JsonRecord, readRecord, readRecords, readText } from '../transport/answer';
import { ApiCandy } from '../api-candy';
import { ChangeQueue } from '../change-queue.provider';
import type {
  CapabilityName,
  ControlMode,
  Device,
  DeviceCommand,
  MemberValue,
  SensorTile,
} from './device';
import { takeReport } from './device-event';
import { DeviceNews, type News } from './device-news';
import { readDevice } from './device-record';
import { type DeviceTiles, sortIntoTiles } from './device-tiles';
import { HttpMethod, HttpProvider, type RawAnswer } from '../transport/http.provider';
import { dim, levelText } from './kinds/lights';
import { setMode, setTemperature } from './kinds/thermostat';
import { IPSOProvider } from './ipso.provider';
import type { DeviceEvent } from '../live-events/live-event';
import { NotificationProvider } from '../live-events/notification.provider';
import { logFailure } from '../transport/log-failure';
import { path } from '../transport/request-path';

/** Reads, sorts and commands devices, and keeps the home dashboard's lists up to date. */
@Injectable({ providedIn: 'root' })
export class DeviceProvider implements DeviceTiles {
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
  firstTemperateDevice: SensorTile | null = null;

  private readonly http = inject(HttpProvider);
  private readonly apiCandy = inject(ApiCandy);
  private readonly ipso = inject(IPSOProvider);
  private readonly news = inject(DeviceNews);
  private readonly queue = inject(ChangeQueue);
  private readonly zone = inject(NgZone);

  private readonly lastCommands = new WeakMap<Device, DeviceCommand>();
  /** The devices behind the tiles: another screen's read replaces `allDevices` alone. */
  private onTiles: Device[] = [];

  constructor() {
    this.news.follow(
      () => [...new Set([...this.allDevices, ...this.onTiles])],
      () => this.sort(this.onTiles),
    );
    inject(NotificationProvider).deviceNotification.subscribe((event) => {
      if (event.endpointclientname !== undefined) this.setNotificationToDevice(event);
    });
  }

  /** Every screen that shows devices gets what this read brings. */
  getAll(): Observable<Device[]> {
    const read = this.http.execute({
      relativeUrl: this.apiCandy.getApiUrl('getAllDevices'),
      method: HttpMethod.GET,
    });
    return this.news.reading(read, (answer, since, earlier) => {
      const records = readRecords<JsonRecord>(answer);
      const recordOf = new Map(
        records.map((record) => [readText(record['endpointclientname']), record]),
      );
      this.news.tell((device) => {
        const record = recordOf.get(device.endpointclientname);
        if (record) this.take(record, since, device);
        return record !== undefined;
      }, earlier);
      this.allDevices = records.map((record) => this.take(record, since));
      return this.allDevices.filter(
        ({ deviceType }) => deviceType !== '' && deviceType !== 'Controller',
      );
    });
  }

  get(deviceId: string): Observable<Device> {
    const read = this.http.execute({
      relativeUrl: devicePath(deviceId),
      method: HttpMethod.GET,
    });
    return this.news.reading(read, (answer, since) => this.take(readRecord(answer), since));
  }

  categorizeDevices(devices: Device[]): void {
    this.ipso.fillDevicesWithIPSOValues(devices);
    this.categorizeDevicesLocal(devices);
  }

  categorizeDevicesLocal(devices: Device[]): void {
    this.allDevices = this.onTiles = devices;
    this.sort(devices);
  }

  /**
   * Sends a command. The device's own report settles it; after a failure the device stands as it
   * last reported and takes the next command. `ended` is told of the failure.
   */
  command(device: Device, command: DeviceCommand, ended?: (failure?: unknown) => void): void {
    const { capability, index, member, value } = command;
    const url = capabilityPath(device, capability, index);
    this.lastCommands.set(device, command);
    this.keepLook(device, command);
    this.operate(device, url, member, value).subscribe({
      next: () => ended?.(),
      error: (failure: unknown) => {
        logFailure(`POST ${url}`, failure);
        // A failure that comes late says nothing about the commands that followed.
        if (this.lastCommands.get(device) === command) {
          this.lastCommands.delete(device);
          this.ipso.fillDevicesWithIPSOValues([device]);
        }
        ended?.(failure);
      },
    });
  }

  /** Also while an earlier level is under way: the last one counts. */
  setLevel(device: Device, level: number): void {
    const command = dim(device, level);
    if (!command) return;
    device.isBusy = true;
    device.display = { ...device.display, range: level, text: levelText(level) };
    this.command(device, command);
  }

  /** The set point of a thermostat's current mode; it does not keep the device busy. */
  setTemperature(device: Device, degrees: number): void {
    device.display = { ...device.display, range: degrees, text: degrees };
    this.command(device, setTemperature(device, degrees));
  }

  /** The device shows the new mode when it reports it. */
  setMode(device: Device, mode: ControlMode, ended?: () => void): void {
    device.isBusy = true;
    this.command(device, setMode(mode), ended);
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
    return this.edit(device, { name });
  }

  setFavourite(isFavourite: boolean, device: Device): Observable<RawAnswer> {
    return this.edit(device, { isFavourite });
  }

  deleteDevice(endpointclientname: string): Observable<RawAnswer> {
    return this.http.execute({
      relativeUrl: devicePath(endpointclientname),
      method: HttpMethod.DELETE,
    });
  }

  /** Merges one live event into the records of every screen. */
  setNotificationToDevice(event: DeviceEvent): void {
    this.news.tell((device) => takeReport(device, event, this.ipso));
    this.refreshZone();
  }

  /** Redraws screens whose records were changed outside change detection. */
  refreshZone(): void {
    this.zone.run(() => undefined);
  }

  /** Brings a record, or a new one, to what an answer says and to what was told since it was asked for. */
  private take(answer: JsonRecord, since: News, device = {} as Device): Device {
    Object.assign(device, readDevice(answer));
    this.ipso.fillDevicesWithIPSOValues([device]);
    since(device);
    return device;
  }

  /** A read that has left before the command brings no news of what was asked. */
  private keepLook(device: Device, command: DeviceCommand): void {
    const { isBusy, display, deviceListCssClass } = device;
    this.news.note((other) => {
      const isAsked = other === device && this.lastCommands.get(device) === command;
      if (isAsked) Object.assign(device, { isBusy, display, deviceListCssClass });
      return isAsked;
    });
  }

  private edit(
    { endpointclientname }: Device,
    change: Pick<Device, 'name' | 'isFavourite'>,
  ): Observable<RawAnswer> {
    const tell = () =>
      this.news.tell((device) => {
        const isMeant = device.endpointclientname === endpointclientname;
        if (isMeant) Object.assign(device, change);
        return isMeant;
      });
    const url = devicePath(endpointclientname);
    return this.queue.send(url, this.post(url, change)).pipe(tap(tell));
  }

  private sort(devices: Device[]): void {
    const { allDevices: _, ...tiles } = sortIntoTiles(devices, () => '');
    Object.assign(this, tiles);
    this.devicesSwitch_Favorite = this.devicesSwitch.filter(isFavourite);
    this.devicesSlider_Favorite = this.devicesSlider.filter(isFavourite);
    this.devicesThermostat_Favorite = this.devicesThermostat.filter(isFavourite);
    this.devicesCamera_Favorite = this.devicesCamera.filter(isFavourite);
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

function isFavourite(device: Device): boolean {
  return device.isFavourite === true;
}
