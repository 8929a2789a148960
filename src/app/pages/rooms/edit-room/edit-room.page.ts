import { Component, type OnInit, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { type Observable, forkJoin, of, switchMap, tap } from 'rxjs';

import { CloseMark } from '../../../components/close-mark/close-mark.component';
import { NameInput } from '../../../components/name-input/name-input.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { SingleTap } from '../../../components/single-tap/single-tap.directive';
import { Constants } from '../../../providers/constants';
import { DeletionSheet } from '../../../providers/navigation/deletion-sheet';
import type { Device } from '../../../providers/devices/device';
import { DeviceProvider } from '../../../providers/devices/device.provider';
import { pageStack } from '../../../providers/navigation/page-stack';
import { pageTabBar } from '../../../providers/navigation/page-tab-bar';
import { type Room, noteRoom, roomOf, sameRoom } from '../../../providers/rooms/room';
import { RoomProvider } from '../../../providers/rooms/room.provider';
import { confirmName, findDefaultRoom, isRoomName, roomNameError } from '../room-name';

const SAVE_ERROR = 'Error in editing the room.Try again.';
const DELETION_ERROR = 'Error in deleting the room.Try again.';

/** A room's name and devices. Nothing is sent before DONE or a confirmed deletion. */
@Component({
  selector: 'page-edit-room',
  templateUrl: './edit-room.page.html',
  imports: [CloseMark, IonIcon, NameInput, PageFrame, SingleTap],
  providers: [ScreenTasks],
})
export class EditRoomPage implements OnInit {
  /** As it was last read; stays as it is. */
  roomObj!: Room;
  roomsList: Room[] = [];

  _currentRoomName = '';
  _deviceInCurrentRoomList: Device[] = [];
  /** The devices outside the room. */
  _deviceList: Device[] = [];
  _isRoomNameEdited = false;
  _isRoomDeviceDeleted = false;
  _isRoomDeviceAdded = false;
  _nextDisabledColor: string = Constants.DISABLED_COLOR;
  readonly _deviceDeleteColor = '#D0021B';
  doneText = '';

  readonly tasks = inject(ScreenTasks);
  private readonly stack = pageStack();
  private readonly tabBar = pageTabBar();
  private readonly devices = inject(DeviceProvider);
  private readonly rooms = inject(RoomProvider);
  private readonly deletionSheet = inject(DeletionSheet);

  /** The room's devices without the changes made here. */
  private startingMembers: readonly Device[] = [];
  /** What a write that failed halfway has moved to the default room: for the user it is still here. */
  private moved: readonly string[] = [];

  /** Until the room has been read, nobody knows what a change would do. */
  private get isBusy(): boolean {
    return this.tasks._showLoader || this.tasks.unread;
  }

  /** A room may keep a name that it got elsewhere, even if nobody can type it here. */
  private get isNewName(): boolean {
    return this._currentRoomName.trim() !== this.roomObj.name.trim();
  }

  constructor() {
    const again = () => this.loadDevices(!this.tasks.unread);
    this.tasks.rereadOn(this.rooms.changed, again, { readsOnce: true });
  }

  ngOnInit(): void {
    this.loadDevices();
  }

  ionViewWillEnter(): void {
    this.tabBar.hideTabBar();
  }

  /** The rooms too: another phone, or an earlier visit of this page, can have changed them. */
  loadDevices(again = false): void {
    this.tasks.endReads();
    this.tasks.load(
      forkJoin([this.rooms.getAll(), this.devices.getAll()]),
      ([rooms, devices]) => this.showDevices(rooms, devices),
      // What failed before a read is repeated has its message already.
      again ? () => undefined : undefined,
      { quiet: again },
    );
  }

  onKey(): void {
    this._isRoomNameEdited = true;
    const error = this.isNewName ? roomNameError(this._currentRoomName) : '';
    this.tasks.showErrorDialog(error, 'name');
    if (error === Constants.INVALID_CHAR_ERROR_MSG) {
      this._nextDisabledColor = Constants.DISABLED_COLOR;
    } else {
      this.changeDoneColor();
    }
  }

  /** Whether there is a change worth saving; whether the name may be saved is seen on DONE. */
  validAutomationEditMode(): boolean {
    if (this.moved.length) return true;
    const starting = this.idsOf(this.startingMembers);
    const current = this.idsOf(this._deviceInCurrentRoomList);
    const isRenamed = normalized(this._currentRoomName) !== normalized(this.roomObj.name);
    if (this._isRoomDeviceAdded) {
      const hasSameDevices =
        current.length === starting.length && current.every((id) => starting.includes(id));
      return isRenamed || !hasSameDevices;
    }
    if (this._isRoomDeviceDeleted) return true;
    return this._isRoomNameEdited && isRenamed && isRoomName(this._currentRoomName);
  }

  changeDoneColor(): void {
    this._nextDisabledColor = this.validAutomationEditMode()
      ? Constants.ENABLED_COLOR
      : Constants.DISABLED_COLOR;
    this.doneText = 'final';
  }

  deleteDeviceFromRoom(device: Device): void {
    this._deviceInCurrentRoomList = without(this._deviceInCurrentRoomList, [device]);
    this._deviceList = [...this._deviceList, device];
    this._isRoomDeviceDeleted = true;
    this.changeDoneColor();
  }

  addDevices(): void {
    if (this.tasks.unread) return;
    if (!this._deviceList.length) {
      this.tasks.showErrorDialog('Devices are not available.');
      return;
    }
    const load = () => import('../add-to-room/add-to-room.page').then((m) => m.AddToRoomPage);
    void this.stack.push(load, {
      devicesList: this._deviceList,
      fromRoomEdit: true,
      callback: this._pagePopCallback,
    });
  }

  readonly _pagePopCallback = async (chosen: Device[] | null): Promise<void> => {
    if (!chosen?.length) return;
    this._deviceInCurrentRoomList = [...this._deviceInCurrentRoomList, ...chosen];
    this._deviceList = without(this._deviceList, chosen);
    this._isRoomDeviceAdded = true;
    this.changeDoneColor();
  };

  /** DONE. What is changed on the screen from here on is not saved. */
  editRoom(): void {
    if (this.isBusy) return;
    const { isNewName } = this;
    if (isNewName && !confirmName(this._currentRoomName, this.tasks)) {
      this._nextDisabledColor = Constants.DISABLED_COLOR;
      return;
    }
    if (!this.validAutomationEditMode()) return;
    this._currentRoomName = this._currentRoomName.trim();
    if (isNewName && !isRoomName(this._currentRoomName)) return;

    const { endpointclientname, name: oldName } = this.roomObj;
    const name = isNewName ? this._currentRoomName : oldName;
    const members = this.idsOf(this._deviceInCurrentRoomList);
    const removed = this.idsOf(this.startingMembers).filter((id) => !members.includes(id));
    const update = () => this.rooms.updateRoom(endpointclientname, name, members);
    this.write(removed, update, SAVE_ERROR);
  }

  async deletePresentSheet(): Promise<void> {
    if (!this.isBusy && (await this.deletionSheet.confirm())) this.deleteRoom();
  }

  deleteRoom(): void {
    if (this.isBusy) return;
    const members = this.idsOf(this.startingMembers);
    this.write(members, () => this.rooms.deleteRoom(this.roomObj), DELETION_ERROR);
  }

  /** The room is saved or gone. */
  navigateToRoomsList(): void {
    this.tasks.endReads();
    void this.stack.finish(1);
  }

  popPage(): void {
    void this.stack.pop();
  }

  /** Takes over what has changed elsewhere, and keeps what was changed here. */
  private showDevices(rooms: Room[], devices: Device[]): void {
    const room = sameRoom(this.roomObj, rooms);
    if (!room) {
      this.navigateToRoomsList();
      return;
    }
    const removed = without(this.startingMembers, this._deviceInCurrentRoomList);
    const added = without(this._deviceInCurrentRoomList, this.startingMembers);
    const moved = findDefaultRoom(rooms)?.collectionMembers.filter(({ endpointclientname: id }) =>
      this.moved.includes(id),
    );
    const members = [...room.collectionMembers, ...(moved ?? [])];
    // The devices themselves come with their pictures.
    this.startingMembers = [
      ...devices.filter((device) => members.some(isSame(device))),
      ...without(members, devices),
    ];
    const others = without(devices, this.startingMembers);
    this._deviceInCurrentRoomList = [
      ...without(this.startingMembers, removed),
      ...added.filter((device) => others.some(isSame(device))),
    ];
    this._deviceList = without(devices, this._deviceInCurrentRoomList);
    for (const device of devices) noteRoom(device, roomOf(device, rooms));
    for (const device of this.startingMembers) noteRoom(device, room);

    if (this.tasks.unread || !this.isNewName) this._currentRoomName = room.name;
    this.roomObj = room;
    this.roomsList = rooms;
    this.changeDoneColor();
  }

  /**
   * What leaves the room goes to the default room first, and only then is the room changed: at no
   * time is a device without a room. Both steps run to their end even when the page is left.
   */
  private write(leaving: string[], change: () => Observable<unknown>, errorMsg: string): void {
    const defaultRoom = findDefaultRoom(this.roomsList);
    const isItself = defaultRoom?.endpointclientname === this.roomObj.endpointclientname;
    const isNeeded = leaving.length > 0 || errorMsg === SAVE_ERROR;
    if (isItself || (!defaultRoom && isNeeded)) {
      this.tasks.showErrorDialog(errorMsg);
      return;
    }

    this.tasks.save(
      this.moveOut(leaving, defaultRoom).pipe(switchMap(change)),
      () => this.navigateToRoomsList(),
      errorMsg,
    );
  }

  private moveOut(devices: string[], defaultRoom: Room | undefined): Observable<unknown> {
    if (!defaultRoom || !devices.length) return of(undefined);
    return this.rooms.assignDeviceToRoom(defaultRoom, devices).pipe(
      tap(() => {
        this.moved = devices;
        this.changeDoneColor();
      }),
    );
  }

  private idsOf(devices: readonly Device[]): string[] {
    return this.rooms.getDeviceEndPointFromRoomColMembers(devices);
  }
}

function without(devices: readonly Device[], others: readonly Device[]): Device[] {
  const ids = new Set(others.map(({ endpointclientname }) => endpointclientname));
  return devices.filter(({ endpointclientname }) => !ids.has(endpointclientname));
}

function isSame({ endpointclientname }: Device) {
  return (other: Device) => other.endpointclientname === endpointclientname;
}

function normalized(name: string): string {
  return name.trim().toUpperCase();
}
