import { Component, type OnInit, inject } from '@angular/core';
import { type Subscription, finalize, tap } from 'rxjs';

import { CheckRow } from '../../../components/form-field/check-row.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks, ended } from '../../../components/page-frame/screen-tasks';
import { SentenceRow } from '../../../components/sentence-row/sentence-row.component';
import { SingleTap } from '../../../components/single-tap/single-tap.directive';
import type { Device } from '../../../providers/devices/device';
import { DeviceProvider } from '../../../providers/devices/device.provider';
import { DeletionSheet } from '../../../providers/navigation/deletion-sheet';
import { pageStack } from '../../../providers/navigation/page-stack';
import { type Room, noteRoom, roomOf } from '../../../providers/rooms/room';
import { RoomProvider } from '../../../providers/rooms/room.provider';
import { type Scene, readAction } from '../../../providers/scenes/scene';
import { SceneProvider } from '../../../providers/scenes/scene.provider';
import { failureText } from '../../../providers/transport/failure-text';
import { logFailure } from '../../../providers/transport/log-failure';

/** What a scene does, device by device, and the ways to change it. */
@Component({
  selector: 'page-view-scene',
  templateUrl: './view-scene.page.html',
  imports: [CheckRow, PageFrame, SentenceRow, SingleTap],
  providers: [ScreenTasks],
})
export class ViewScenePage implements OnInit {
  /** The list's own record, until the scene has been changed. */
  scene!: Scene;

  _isFavourite = false;
  _sceneDevices: Device[] = [];

  /** The rows are there, or will not come. */
  isRead = false;

  isDeleting = false;
  /** EDIT has been tapped, and waits. */
  isOpening = false;

  readonly tasks = inject(ScreenTasks);
  private readonly devices = inject(DeviceProvider);
  private readonly rooms = inject(RoomProvider);
  private readonly scenes = inject(SceneProvider);
  private readonly deletionSheet = inject(DeletionSheet);
  private readonly stack = pageStack();

  private _roomsObj: Room[] | undefined;

  ngOnInit(): void {
    this._isFavourite = isFavourite(this.scene);
    const rooms = this.rooms.getAll().pipe(finalize(() => (this.isRead = true)));
    const show = (read: Room[]) => {
      this._roomsObj = read;
      this.showDevices();
    };
    this.tasks.load(rooms, show, failureText);
    this.tasks.rereadOn(this.scenes.changed, () => this.readScene(), { readsOnce: true });
  }

  setFavourites(): void {
    const change = this.scenes.setFavourite(this._isFavourite, this.scene);
    this.tasks.send(change, undefined, failureText, { quiet: true });
  }

  async deleteScene(scene: Scene): Promise<void> {
    if (this.isDeleting || !(await this.deletionSheet.confirm())) return;
    this.isDeleting = true;
    const deletion = this.scenes
      .deleteScene(scene)
      .pipe(tap({ error: () => (this.isDeleting = false) }));
    this.tasks.send(deletion, () => void this.stack.finish(), failureText);
  }

  /**
   * The editor starts from the scene as it is by now, with a record of its own: a name typed there
   * does not show here.
   */
  async goToEditScene(): Promise<void> {
    if (this.isDeleting || this.isOpening) return;
    this.isOpening = true;
    await ended(this.readScene());
    this.isOpening = false;
    this.scenes.lightBulbArray = [];
    // The devices can have been read anew meanwhile.
    this.showDevices();
    const load = () => import('../edit-scene/edit-scene.page').then((m) => m.EditScenePage);
    void this.stack.push(load, { scene: { ...this.scene } });
  }

  popPage(): void {
    void this.stack.pop();
  }

  /** A change can have begun on an earlier visit. */
  private readScene(): Subscription {
    const show = (scenes: Scene[]) => {
      const { endpointclientname: id } = this.scene;
      const scene = scenes.find(({ endpointclientname }) => endpointclientname === id);
      if (!scene) return void this.stack.finish();
      this.scene = scene;
      this._isFavourite = isFavourite(scene);
      this.showDevices();
    };
    const note = (failure: unknown) => logFailure('A changed scene was not read', failure);
    return this.tasks.load(this.scenes.getAllScenes(), show, note, { quiet: true });
  }

  private showDevices(): void {
    const rooms = this._roomsObj;
    if (!rooms) return;
    this._sceneDevices = [];
    for (const command of this.scene.commands) {
      for (const device of this.devices.allDevices) {
        if (device.endpointclientname !== command.uid) continue;
        noteRoom(device, roomOf(device, rooms));
        const action = readAction(command, device, this.scene);
        if (!action) continue;
        device.description = action.sentence;
        this.addToSceneDevices(command.uid, device);
      }
    }
  }

  private addToSceneDevices(uid: string, device: Device): void {
    if (this._sceneDevices.some(({ endpointclientname }) => endpointclientname === uid)) return;
    this._sceneDevices.push(device);
  }
}

function isFavourite({ sceneController }: Scene): boolean {
  return sceneController?.isFavourite === true;
}
