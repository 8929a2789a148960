import { Component, type OnInit, inject } from '@angular/core';

import { AddRow } from '../../../components/add-row/add-row.component';
import { NameInput } from '../../../components/name-input/name-input.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { SentenceRow } from '../../../components/sentence-row/sentence-row.component';
import { Constants } from '../../../providers/constants';
import type { Device } from '../../../providers/devices/device';
import { DeviceProvider } from '../../../providers/devices/device.provider';
import { hasNameLength } from '../../../providers/name-rule';
import { pageStack } from '../../../providers/navigation/page-stack';
import { type Scene, type SceneEntry, presetDevice } from '../../../providers/scenes/scene';
import { SceneProvider } from '../../../providers/scenes/scene.provider';
import { failedWriteText } from '../../../providers/transport/failure-text';
import { sceneNameError } from '../scene-name';

/** A stored scene's name and commands. Nothing is sent before DONE. */
@Component({
  selector: 'page-edit-scene',
  templateUrl: './edit-scene.page.html',
  imports: [AddRow, NameInput, PageFrame, SentenceRow],
  providers: [ScreenTasks],
})
export class EditScenePage implements OnInit {
  /** The name is typed into it; its commands stay as they are stored. */
  scene!: Scene;

  _sceneNameCurrentValue = '';
  readonly _pageTitle = 'EDIT SCENE';
  _nextDisabledColor: string = Constants.DISABLED_COLOR;
  /** As the name was last judged. */
  _isValidName = true;

  readonly tasks = inject(ScreenTasks);
  readonly _sceneProvider = inject(SceneProvider);
  private readonly _deviceProvider = inject(DeviceProvider);
  private readonly stack = pageStack();

  /** The device picker reads new records, which do not come here. */
  private _allDevices: Device[] = [];
  private judgedName = '';

  private get _nameChanged(): boolean {
    return this.scene.name.trim() !== this._sceneNameCurrentValue.trim();
  }

  ngOnInit(): void {
    this._sceneNameCurrentValue = this.judgedName = this.scene.name;
    this._allDevices = this._deviceProvider.allDevices;
    this._sceneProvider.takeUp(this.scene, this._allDevices);
  }

  ionViewWillEnter(): void {
    this.changeDoneColor();
  }

  onKey(): void {
    this.judgedName = this.scene.name;
    const error = sceneNameError(this.scene.name);
    this.tasks.showErrorDialog(error, 'name');
    this._isValidName = error !== Constants.INVALID_CHAR_ERROR_MSG;
    this.changeDoneColor();
  }

  changeDoneColor(): void {
    this._nextDisabledColor = this.validSceneEditMode()
      ? Constants.ENABLED_COLOR
      : Constants.DISABLED_COLOR;
  }

  /** Whether DONE would save something. */
  validSceneEditMode(): boolean {
    const { selectedDevices_Scenes, sceneDevicesToBeRemoved } = this._sceneProvider;
    const isScene = selectedDevices_Scenes.length > 0 && hasNameLength(this.scene.name);
    return (
      this._isValidName &&
      isScene &&
      (this._nameChanged ||
        sceneDevicesToBeRemoved.length > 0 ||
        this._sceneProvider.differsFrom(this.scene))
    );
  }

  gotoDeviceDetailAndFillData(entry: SceneEntry): void {
    const device = this._allDevices.find(
      ({ endpointclientname }) => endpointclientname === entry.uid,
    );
    if (!device || this.tasks.saving) return;
    const deviceData = presetDevice(device, this.scene);
    const load = () =>
      import('../../device/device-detail-automation/device-detail-automation.page').then(
        (m) => m.AutomationDeviceDetailPage,
      );
    void this.stack.push(load, { deviceData, commandData: [entry], fromScenes: true });
  }

  removeDeviceFromScene(entry: SceneEntry): void {
    if (this.tasks.saving) return;
    this._sceneProvider.removeStored(entry, this.scene);
    this.changeDoneColor();
  }

  addNewDevice(): void {
    if (this.tasks.saving) return;
    const load = () =>
      import('../scene-select-device/scene-select-device.page').then(
        (m) => m.SceneSelectDevicePage,
      );
    void this.stack.push(load, { editScene: true, sceneName: this.scene.name });
  }

  /** DONE */
  editScene(): void {
    if (this.tasks.saving) return;
    // Pasted text comes without a key.
    if (this.scene.name !== this.judgedName) this.onKey();
    if (!this.validSceneEditMode()) return;

    this.tasks.save(
      this._sceneProvider.saveScene(this.scene),
      // The page that showed the scene as it was is done too.
      () => this.stack.finish(1),
      (failure) => failedWriteText('Scene update failed,', failure),
    );
  }

  popPage(): void {
    if (!this.tasks.saving) void this.stack.pop();
  }
}
