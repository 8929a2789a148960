import { Component, inject } from '@angular/core';

import { NameInput } from '../../../components/name-input/name-input.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { Constants } from '../../../providers/constants';
import { hasNameLength } from '../../../providers/name-rule';
import { pageStack } from '../../../providers/navigation/page-stack';
import { SceneProvider } from '../../../providers/scenes/scene.provider';
import { sceneNameError } from '../scene-name';

/** The name of a new scene. The choice of its devices follows, which creates it. */
@Component({
  selector: 'page-create-scene',
  templateUrl: './create-scene.page.html',
  imports: [NameInput, PageFrame],
  providers: [ScreenTasks],
})
export class CreateScenePage {
  _sceneName = '';
  /** As the last key left it: pasted text is not looked at. */
  _isValidName = true;
  _nextDisabledColor: string = Constants.DISABLED_COLOR;

  readonly tasks = inject(ScreenTasks);
  private readonly scenes = inject(SceneProvider);
  private readonly stack = pageStack();

  onKey(): void {
    const error = sceneNameError(this._sceneName);
    this.tasks.showErrorDialog(error, 'name');
    this._isValidName = error !== Constants.INVALID_CHAR_ERROR_MSG;
    this._nextDisabledColor =
      this._isValidName && hasNameLength(this._sceneName)
        ? Constants.ENABLED_COLOR
        : Constants.DISABLED_COLOR;
  }

  createScene(): void {
    if (!this._isValidName || !hasNameLength(this._sceneName)) return;
    if (this.checkSceneNameExists()) {
      this.tasks.showErrorDialog('Scene name already exists.', 'name');
      return;
    }
    const load = () =>
      import('../scene-select-device/scene-select-device.page').then(
        (m) => m.SceneSelectDevicePage,
      );
    void this.stack.push(load, { sceneName: this._sceneName });
  }

  checkSceneNameExists(): boolean {
    const name = this._sceneName.trim().toLowerCase();
    return this.scenes.allScenes.some((scene) => scene.name.toLowerCase() === name);
  }

  popPage(): void {
    void this.stack.pop();
  }
}
