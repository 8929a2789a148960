import { Component, Input, inject } from '@angular/core';
import { finalize } from 'rxjs';

import { logFailure } from '../../providers/transport/log-failure';
import type { Scene as SceneRecord } from '../../providers/scenes/scene';
import { SceneProvider, sceneRunPath } from '../../providers/scenes/scene.provider';

/** The tile that runs a scene. */
@Component({
  selector: 'scene',
  template: `
    <button type="button" class="binary-controller binary-controller--scenes" (click)="runScene()">
      <span class="abs-middle">
        <img src="assets/icon/scene-blue-icon.svg" alt="" />
        <span class="switch-label">{{ sceneObject.name }}</span>
        @if (_isAnimate) {
          <i class="scene-line animate-scene"></i>
        }
      </span>
    </button>
  `,
})
export class Scene {
  @Input({ required: true }) sceneObject!: SceneRecord;

  _isAnimate = false;

  private readonly scenes = inject(SceneProvider);

  /** A second tap runs the scene again; the line goes with the first answer. */
  runScene(): void {
    this._isAnimate = true;
    const runPath = sceneRunPath(this.sceneObject);
    this.scenes
      .executeScene(this.sceneObject, runPath)
      .pipe(finalize(() => (this._isAnimate = false)))
      .subscribe({ error: (failure: unknown) => logFailure(`POST ${runPath}`, failure) });
  }
}
