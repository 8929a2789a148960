/*
 * Lists the rooms, assigns the device to the chosen one and then moves on in one of two ways:
 * after pairing it pushes the detail page, otherwise it reports through the callback and leaves.
 * Each read of the rooms also finds the one that holds the device, and choosing that one skips the
 * request. One flag blocks further choices from the tap until the navigation is over or the
 * request has failed.
 */
import { Component, inject } from '@angular/core';

import { AddRow } from '../../../components/add-row/add-row.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import type { Device } from '../../../providers/devices/device';
import { pageStack } from '../../../providers/navigation/page-stack';
import { type Room, noteRoom, roomWith } from '../../../providers/rooms/room';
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
export class AssignRoomDevicePage {
  deviceData!: Device;
  fromPairing = false;
  fromDeviceDetailPage = false;
  callback: ((choice?: RoomChoice) => Promise<void>) | undefined;

  _roomsList: Room[] = [];

  private readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();
  private readonly rooms = inject(RoomProvider);

  /** The spinner cannot tell: it also turns while the rooms are read again. */
  isAssigning = false;

  /** The room that holds the device, once the last read has told. */
  private current: Room | undefined;

  constructor() {
    this.tasks.rereadOn(this.rooms.changed, () => this.getRoomsList());
  }

  ionViewWillEnter(): void {
    this.getRoomsList();
  }

  getRoomsList(): void {
    this.tasks.endReads();
    // Forgotten until the new read arrives. A choice made meanwhile matches no room and sends the
    // request, instead of skipping it on outdated knowledge.
    this.current = undefined;
    this.tasks.load(this.rooms.getAll(), (rooms) => {
      this._roomsList = rooms;
      this.current = roomWith(this.deviceData, rooms);
    });
  }

  /** The choice of a room. */
  goToNameDevicePage(room: Room): void {
    if (this.isAssigning) return;
    this.isAssigning = true;
    // Compares by reference, so the room must be an object from the list last read; an equal copy
    // would cause a request.
    if (room === this.current) {
      void this.finish(room);
      return;
    }
    this.tasks.save(
      this.rooms.assignDeviceToRoom(room, this.deviceData.endpointclientname),
      () => void this.finish(room),
      () => {
        // Only a failure releases the flag here; after a success finish does so. If it stayed set,
        // no room could be chosen for another try.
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

  private async finish(roomObj: Room): Promise<void> {
    const { deviceData } = this;
    if (this.fromPairing) {
      const load = () =>
        import('../device-detail/device-detail.page').then((m) => m.DeviceDetailPage);
      await this.stack.push(load, { deviceData, roomObj, fromAssignRoom: true, fromPairing: true });
    } else {
      noteRoom(deviceData, roomObj);
      // Awaited before the page leaves, so the receiver has dealt with the choice by the time its
      // own page is back.
      await this.callback?.({ deviceData, roomObj, fromAssignRoom: true });
      await this.stack.pop();
    }
    // Reached after the push or pop has settled, so a second tap during the lazy load is ignored.
    this.isAssigning = false;
  }
}
