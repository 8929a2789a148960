import { Component, type OnInit, inject } from '@angular/core';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { TickRow } from '../../../components/tick-row/tick-row.component';
import { Constants } from '../../../providers/constants';
import type { Device } from '../../../providers/devices/device';
import { DeviceProvider } from '../../../providers/devices/device.provider';
import { pageStack } from '../../../providers/navigation/page-stack';
import { type Room, noteRoom, roomOf } from '../../../providers/rooms/room';
import { RoomProvider } from '../../../providers/rooms/room.provider';
import { creationError } from '../room-name';

/**
 * The devices that go into a room. For a new room this page reads them and creates it; for an
 * existing one it offers what the room's editor hands over and returns the chosen ones to it.
 */
@Component({
  selector: 'page-add-to-room',
  templateUrl: './add-to-room.page.html',
  imports: [PageFrame, TickRow],
  providers: [ScreenTasks],
})
export class AddToRoomPage implements OnInit {
  roomName = '';
  roomsList: Room[] = [];
  fromRoomEdit = false;
  devicesList: Device[] = [];
  callback: ((chosen: Device[] | null) => Promise<void>) | undefined;

  _deviceList: Device[] = [];
  /** In the order of the ticks, and the very records of the rows. */
  _deviceObjListForRoom: Device[] = [];
  _isDeviceAvailable = false;

  private readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();
  private readonly devices = inject(DeviceProvider);
  private readonly rooms = inject(RoomProvider);

  get _pageTitle(): string {
    const { length } = this._deviceObjListForRoom;
    return length ? `${length} SELECTED` : 'ADD TO ROOM';
  }

  get _nextDisabledColor(): string {
    return this._deviceObjListForRoom.length ? Constants.ENABLED_COLOR : Constants.DISABLED_COLOR;
  }

  ngOnInit(): void {
    if (this.fromRoomEdit) this.offer([...this.devicesList]);
    else this.loadDevices();
  }

  loadDevices(): void {
    this.tasks.load(this.devices.getAll(), (devices) => {
      const free = devices.filter(({ isCollectionMember }) => isCollectionMember !== 'Yes');
      for (const device of free) noteRoom(device, roomOf(device, this.roomsList));
      this.offer(free);
    });
  }

  addDeviceListForRoom(device: Device, checked: boolean): void {
    device.checked = checked;
    const others = this._deviceObjListForRoom.filter(
      ({ endpointclientname }) => endpointclientname !== device.endpointclientname,
    );
    this._deviceObjListForRoom = checked ? [...others, device] : others;
  }

  /** Done: creates the room, or hands the choice to the editor. */
  createRoom(): void {
    const chosen = this._deviceObjListForRoom;
    if (!chosen.length || this.tasks._showLoader) return;
    if (this.fromRoomEdit) {
      this.tasks._showLoader = true;
      void this.close(chosen);
      return;
    }
    const ids = this.rooms.getDeviceEndPointFromRoomColMembers(chosen);
    this.tasks.save(
      this.rooms.createRoomOnce(this.roomName, ids),
      () => void this.stack.popWithPrevious(),
      creationError,
    );
  }

  popPage(): void {
    void this.close(null);
  }

  private offer(devices: Device[]): void {
    for (const device of devices) device.checked = false;
    this._deviceList = devices;
    this._isDeviceAvailable = devices.length === 0;
  }

  /** The editor hears of the outcome once, however often the controls are tapped. */
  private async close(chosen: Device[] | null): Promise<void> {
    const { callback } = this;
    this.callback = undefined;
    await callback?.(chosen);
    await this.stack.pop();
  }
}
