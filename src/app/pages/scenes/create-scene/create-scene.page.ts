import { Component, inject } from '@angular/core';

import { NameInput } from '../../../components/name-input/name-input.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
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
})
export class CreateScenePage {
  _sceneName = '';
  /** As the last key left it: pasted text is not looked at. */
  _isValidName = true;
  _isError = false;
  _errorMsg = '';
  _nextDisabledColor: string = Constants.DISABLED_COLOR;

  private readonly scenes = inject(SceneProvider);
  private readonly stack = pageStack();

  onKey(): void {
    this.showErrorMessage(sceneNameError(this._sceneName));
    this._isValidName = this._errorMsg !== Constants.INVALID_CHAR_ERROR_MSG;
    this._nextDisabledColor =
      this._isValidName && hasNameLength(this._sceneName)
        ? Constants.ENABLED_COLOR
        : Constants.DISABLED_COLOR;
  }

  createScene(): void {
    if (!this._isValidName || !hasNameLength(this._sceneName)) return;
    if (this.checkSceneNameExists()) {
      this.showErrorMessage('Scene name already exists.');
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

  messageDone(): void {
    this.showErrorMessage('');
  }

  private showErrorMessage(message: string): void {
    this._errorMsg = message;
    this._isError = message !== '';
  }
}
