import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';

import { EmptyState } from '../../../components/empty-state/empty-state.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { SlidingRows } from '../../../components/sliding-rows/sliding-rows.component';
import { Constants } from '../../../providers/constants';
import { LoginDataProvider } from '../../../providers/login-data.provider';
import { pageStack } from '../../../providers/navigation/page-stack';
import { type Scene, countDevices } from '../../../providers/scenes/scene';
import { SceneProvider, sceneRunPath } from '../../../providers/scenes/scene.provider';
import { ErrorParser } from '../../../providers/transport/error-parser';
import { logFailure } from '../../../providers/transport/log-failure';
import { SceneRow } from './scene-row.component';

const STATE_CLASSES = {
  [Constants.SCENE_IDLE]: Constants.STATUS_CSS_OFF,
  [Constants.SCENE_RUNNING]: Constants.STATUS_CSS_ANIMATE,
} as const;

/** Every scene with the number of its devices; a slide runs it, a tap opens it. */
@Component({
  selector: 'page-scene-list',
  templateUrl: './scene-list.page.html',
  imports: [EmptyState, IonButton, IonIcon, PageFrame, SceneRow, SlidingRows],
  providers: [ScreenTasks],
})
export class SceneListPage {
  scenesObj: Scene[] = [];

  readonly tasks = inject(ScreenTasks);
  private readonly scenes = inject(SceneProvider);
  private readonly loginData = inject(LoginDataProvider);
  private readonly errorParser = inject(ErrorParser);
  private readonly stack = pageStack();

  constructor() {
    this.tasks.rereadOn(this.scenes.changed, () => this.loadScenes({ quiet: true }));
  }

  get isAdmin(): boolean {
    return this.loginData.isIotAdmin;
  }

  ionViewWillEnter(): void {
    this.loadScenes();
  }

  /** The rows of the last load stay until the new ones are there, and after a failed one. */
  loadScenes(manner = {}): void {
    const show = (scenes: Scene[]) => {
      for (const scene of scenes) {
        const { status } = scene.sceneController ?? {};
        scene.cssClass = status && STATE_CLASSES[status];
        scene.devicesLength = countDevices(scene);
      }
      this.scenes.allScenes = this.scenesObj = scenes;
    };
    // A page without any row explains nothing by itself.
    const explain = (failure: unknown) => {
      logFailure('The scenes were not read', failure);
      return this.tasks.unread ? this.errorParser.parse(failure) : undefined;
    };
    this.tasks.endReads();
    this.tasks.load(this.scenes.getAllScenes(), show, explain, manner);
  }

  /** Every tap runs the scene again. A failed run looks as if it went on until the next load. */
  onSceneRun(scene: Scene, rows: SlidingRows): void {
    scene.cssClass = Constants.STATUS_CSS_ANIMATE;
    rows.close();
    this.scenes.executeScene(scene, sceneRunPath(scene)).subscribe({
      next: () => (scene.cssClass = Constants.STATUS_CSS_OFF),
      error: (failure: unknown) => logFailure('A scene did not run', failure),
    });
  }

  loadCreateScene(): void {
    this.scenes.lightBulbArray = [];
    void this.stack.push(() =>
      import('../create-scene/create-scene.page').then((m) => m.CreateScenePage),
    );
  }

  viewScene(scene: Scene): void {
    if (!this.isAdmin) return;
    const load = () => import('../view-scene/view-scene.page').then((m) => m.ViewScenePage);
    void this.stack.push(load, { scene });
  }

  popPage(): void {
    void this.stack.pop();
  }
}
