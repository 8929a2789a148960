/*
 * Loads, creates, changes, runs and deletes the scenes of the IoT module, on top of the selection
 * that SceneDraft holds. Reads and runs go straight to HttpProvider. Changes pass through `post`,
 * which sends them by way of the ChangeQueue and then announces them on `changed`.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, Subject, map, switchMap, tap } from 'rxjs';

import { type JsonRecord, readRecords } from '../transport/answer';
import { ApiCandy } from '../api-candy';
import { ChangeQueue } from '../change-queue.provider';
import { Constants } from '../constants';
import { HttpMethod, HttpProvider, type RawAnswer } from '../transport/http.provider';
import { appendPath, path } from '../transport/request-path';
import { type Scene, type SceneUpdate, readScene } from './scene';
import { SceneDraft } from './scene-draft';

/** The stored scenes, and the one that is being built or changed. */
@Injectable({ providedIn: 'root' })
export class SceneProvider extends SceneDraft {
  /** As last loaded by the scene list. */
  allScenes: Scene[] = [];
  /** After each change: one that failed can have been carried out all the same. */
  readonly changed = new Subject<void>();

  private readonly http = inject(HttpProvider);
  private readonly apiCandy = inject(ApiCandy);
  private readonly queue = inject(ChangeQueue);

  getAllScenes(): Observable<Scene[]> {
    return this.http
      .execute({ relativeUrl: this.apiCandy.getApiUrl('getAllScenes'), method: HttpMethod.GET })
      .pipe(map((answer) => readRecords<JsonRecord>(answer).map(readScene)));
  }

  /** null when there is no scene at all. */
  getAllFavScenes(): Observable<Scene[] | null> {
    return this.getAllScenes().pipe(
      map((scenes) => {
        // An empty list here means that scenes exist and none is a favourite, so the two cases
        // must stay apart.
        if (scenes.length === 0) return null;
        const favourites = scenes.filter((scene) => scene.sceneController?.isFavourite === true);
        // Safe to write to: `readScene` has just built these objects, and `allScenes` doesn't
        // share them.
        for (const scene of favourites) scene.icon = Constants.SCENE_ICON;
        return favourites;
      }),
    );
  }

  createScene(name: string): Observable<RawAnswer> {
    return this.post(this.apiCandy.getApiUrl('createScene'), this.newScene(name));
  }

  /**
   * Changing takes the address of creation with the id behind it: 's1' gives
   * odm/automation/scenes/s1.
   */
  updateScene(update: SceneUpdate, sceneId: string): Observable<RawAnswer> {
    return this.post(appendPath(this.apiCandy.getApiUrl('createScene'), sceneId), update);
  }

  /** Stores the changes to a scene that was taken up, and the name that it has been given. */
  saveScene(stored: Scene): Observable<RawAnswer> {
    // Copied before the scenes are loaded, so that a selection changed in the meantime doesn't end
    // up in this update.
    const draft = this.copy();
    const { endpointclientname: id, name } = stored;
    // Compares with the scene as it is stored now; if it is no longer in the list, the one passed
    // in serves instead.
    return this.getAllScenes().pipe(
      map((scenes) => scenes.find((scene) => scene.endpointclientname === id) ?? stored),
      switchMap((now) => {
        // Blanks around a name are no renaming: 'Evening ' against 'Evening' sends no name. A real
        // change sends the name as it was typed.
        const isRenamed = name.trim() !== now.name.trim();
        return this.updateScene({ ...draft.changes(stored, now), ...(isRenamed && { name }) }, id);
      }),
    );
  }

  setFavourite(isFavourite: boolean, scene: Scene): Observable<RawAnswer> {
    return this.post(
      appendPath(this.apiCandy.getApiUrl('getAllScenes'), scene.endpointclientname),
      {
        sceneController: { isFavourite },
      },
    );
  }

  /**
   * Bypasses the queue and `changed`, since a run alters no stored scene.
   */
  executeScene(_scene: Scene, runPath: string | undefined): Observable<RawAnswer> {
    return this.http.execute({ relativeUrl: runPath, method: HttpMethod.POST });
  }

  deleteScene(scene: Scene): Observable<RawAnswer> {
    return this.post(appendPath(this.apiCandy.getApiUrl('deleteScene'), scene.endpointclientname));
  }

  private post(relativeUrl: string | undefined, body?: object): Observable<RawAnswer> {
    // Shared by answer and error, so listeners load the scenes again in both cases.
    const announce = () => this.changed.next();
    const request = this.http.execute({ relativeUrl, method: HttpMethod.POST, body });
    return this.queue.send(relativeUrl, request).pipe(tap({ next: announce, error: announce }));
  }
}

/** The path that `executeScene` takes. */
export function sceneRunPath(scene: Scene): string | undefined {
  return path`odm/automation/scenes/${scene.endpointclientname}/scenecontroller/run`;
}
