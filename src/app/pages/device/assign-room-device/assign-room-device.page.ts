import { Component, type OnInit, inject } from '@angular/core';

import { AddRow } from '../../../components/add-row/add-row.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { Constants } from '../../../providers/constants';
import type { Device } from '../../../providers/devices/device';
import { logFailure } from '../../../providers/transport/log-failure';
import { pageStack } from '../../../providers/navigation/page-stack';
import { type Room, noteRoom } from '../../../providers/rooms/room';
import { RoomProvider } from '../../../providers/rooms/room.provider';

/** What the detail page gets back. */
export interface RoomChoice {
  deviceData: Device;
  roomObj: Room;
  fromAssignRoom: boolean;
}

/** Puts one device into a room: a new one on its way to its detail page, or the one shown there. */
@Component({
  selector: 'page-assign-room-device',
  templateUrl: './assign-room-device.page.html',
  imports: [AddRow, PageFrame],
  providers: [ScreenTasks],
})
export class AssignRoomDevicePage implements OnInit {
  deviceData!: Device;
  roomObj: Room | undefined;
  fromPairing = false;
  fromDeviceDetailPage = false;
  callback: ((choice?: RoomChoice) => Promise<void>) | undefined;

  /** Where the device is, as far as this page knows. */
  _roomObj: Room | undefined;
  _roomsList: Room[] = [];

  private readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();
  private readonly rooms = inject(RoomProvider);

  /** The spinner cannot tell: it also turns after a failed read, and then rooms can be created. */
  isAssigning = false;

  ngOnInit(): void {
    this._roomObj = this.roomObj;
    this.tasks._showLoader = true;
  }

  ionViewWillEnter(): void {
    this.getRoomsList();
  }

  getRoomsList(): void {
    this.tasks.load(
      this.rooms.getAll(),
      (rooms) => {
        this.tasks._showLoader = this.isAssigning;
        this._roomsList = rooms;
      },
      (failure) => {
        logFailure('The rooms for a device were not read', failure);
        return undefined;
      },
      { quiet: true },
    );
  }

  /** The choice of a room. */
  goToNameDevicePage(room: Room): void {
    if (this.isAssigning) return;
    this.isAssigning = true;
    if (this.isCurrentRoom(room)) {
      void this.finish(room);
      return;
    }
    this.tasks.save(
      this.rooms.assignDeviceToRoom(room, this.deviceData.endpointclientname),
      () => void this.finish(room),
      () => {
        this.isAssigning = false;
        return 'Unable to assign the Device to Room.Try again.';
      },
    );
  }

  Custom_RoomCreation(): void {
    if (this.isAssigning) return;
    const load = () =>
      import('../../rooms/create-room/create-room.page').then((m) => m.CreateRoomPage);
    void this.stack.push(load, { fromAssignDevicePage: true });
  }

  popPage(): void {
    void this.stack.pop();
  }

  /** Pairing has put a new device into the default room. */
  private isCurrentRoom(room: Room): boolean {
    const current =
      this._roomObj ??
      (this.fromPairing
        ? this._roomsList.find(({ name }) => name === Constants.DEFAULT_ROOM)
        : undefined);
    return current?.endpointclientname === room.endpointclientname;
  }

  private async finish(roomObj: Room): Promise<void> {
    const { deviceData } = this;
    this._roomObj = roomObj;
    if (this.fromPairing) {
      const load = () =>
        import('../device-detail/device-detail.page').then((m) => m.DeviceDetailPage);
      await this.stack.push(load, { deviceData, roomObj, fromAssignRoom: true, fromPairing: true });
    } else {
      noteRoom(deviceData, roomObj);
      await this.callback?.({ deviceData, roomObj, fromAssignRoom: true });
      await this.stack.pop();
    }
    this.isAssigning = false;
  }
}
