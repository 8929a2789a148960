import { Component, type OnInit, inject } from '@angular/core';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { TickRow } from '../../../components/tick-row/tick-row.component';
import { Constants } from '../../../providers/constants';
import type { Device } from '../../../providers/devices/device';
import { DeviceProvider } from '../../../providers/devices/device.provider';
import { takesCommands } from '../../../providers/devices/kinds/usable';
import { pageStack } from '../../../providers/navigation/page-stack';
import { type Room, noteRoom, roomOf } from '../../../providers/rooms/room';
import { RoomProvider } from '../../../providers/rooms/room.provider';
import { SceneProvider } from '../../../providers/scenes/scene.provider';
import { failedWriteText } from '../../../providers/transport/failure-text';
import { isAutomationLimitReached } from '../../../providers/transport/limit-reached';
import { logFailure } from '../../../providers/transport/log-failure';

/**
 * The devices that a scene can set. A tick leads to the command editor, and only a command that
 * comes back from there keeps it. For a new scene this page then creates it; a stored one it leaves
 * to the editor that it was opened from.
 */
@Component({
  selector: 'page-scene-select-device',
  templateUrl: './scene-select-device.page.html',
  imports: [PageFrame, TickRow],
  providers: [ScreenTasks],
})
export class SceneSelectDevicePage implements OnInit {
  sceneName = '';
  editScene = false;

  _deviceList: Device[] = [];
  /** Follows the taps alone: it stays when a command was not confirmed. */
  _nextDisabledColor: string = Constants.DISABLED_COLOR;

  readonly tasks = inject(ScreenTasks);
  private readonly devices = inject(DeviceProvider);
  private readonly rooms = inject(RoomProvider);
  private readonly scenes = inject(SceneProvider);
  private readonly stack = pageStack();

  get _deviceListScenes(): Device[] {
    return this._deviceList.filter(({ checked }) => checked);
  }

  get _pageTitle(): string {
    const { length } = this._deviceListScenes;
    return length ? `${length} SELECTED` : this.sceneName;
  }

  ngOnInit(): void {
    if (!this.editScene) this.scenes.selectedDevices_Scenes = [];
    this.loadDevices();
  }

  ionViewDidEnter(): void {
    for (const device of this._deviceList) device.checked = this.hasCommand(device);
  }

  loadDevices(): void {
    const show = (devices: Device[]) => {
      this._deviceList = devices.filter(
        (device) => takesCommands(device) && !this.hasCommand(device),
      );
      for (const device of this._deviceList) device.checked = false;
      this.loadRooms();
    };
    const explain = (failure: unknown) => failedWriteText('Loading devices failed,', failure);
    this.tasks.load(this.devices.getAll(), show, explain, { quiet: true });
  }

  /** The box has been flipped by hand. */
  addDevicesToSceneObj(device: Device): void {
    if (device.checked) {
      const load = () =>
        import('../../device/device-detail-automation/device-detail-automation.page').then(
          (m) => m.AutomationDeviceDetailPage,
        );
      void this.stack.push(load, { deviceData: device, fromScenes: true });
    } else {
      this.scenes.removeDevicesFromScenes(device.endpointclientname, this.editScene);
    }
    this._nextDisabledColor = this._deviceListScenes.length
      ? Constants.ENABLED_COLOR
      : Constants.DISABLED_COLOR;
  }

  /** DONE */
  createScene(): void {
    if (this.tasks.saving) return;
    if (this.editScene) {
      if (this._deviceListScenes.length) this.popPage();
      return;
    }
    if (!this.scenes.selectedDevices_Scenes.length) return;
    this.tasks.save(
      this.scenes.createScene(this.sceneName),
      // The name's page is done too.
      () => this.stack.finish(1),
      (failure) =>
        isAutomationLimitReached(failure)
          ? Constants.MAX_LIMIT_REACHED
          : failedWriteText('Scene creation failed,', failure),
    );
  }

  popPage(): void {
    if (!this.tasks.saving) void this.stack.pop();
  }

  private loadRooms(): void {
    const show = (rooms: Room[]) => {
      for (const device of this._deviceList) {
        noteRoom(device, roomOf(device, rooms), Constants.ROOM_NOT_ASSIGNED);
      }
    };
    const note = (failure: unknown) => logFailure('The rooms for a scene were not read', failure);
    this.tasks.load(this.rooms.getAll(), show, note, { quiet: true });
  }

  private hasCommand({ endpointclientname }: Device): boolean {
    return this.scenes.selectedDevices_Scenes.some(({ uid }) => uid === endpointclientname);
  }
}
