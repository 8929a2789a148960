import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';

import { type JsonRecord, readRecords } from '../transport/answer';
import { ApiCandy } from '../api-candy';
import { Constants } from '../constants';
import { HttpMethod, HttpProvider, type RawAnswer } from '../transport/http.provider';
import { appendPath, path } from '../transport/request-path';
import type { CommandEntry } from '../automations/rule';
import {
  type BulbColour,
  type Scene,
  type SceneCommand,
  type SceneEntry,
  type SceneRemoval,
  type SceneUpdate,
  readScene,
} from './scene';

/** Scenes, and what their screens share while one is being built or edited. */
@Injectable()
export class SceneProvider {
  /** As last loaded by the scene list. */
  allScenes: Scene[] = [];
  selectedDevices_Scenes: SceneEntry[] = [];
  sceneDevicesToBeRemoved: SceneRemoval[] = [];
  lightBulbArray: BulbColour[] = [];

  private readonly http = inject(HttpProvider);
  private readonly apiCandy = inject(ApiCandy);

  getAllScenes(): Observable<Scene[]> {
    return this.http
      .execute({ relativeUrl: this.apiCandy.getApiUrl('getAllScenes'), method: HttpMethod.GET })
      .pipe(map((answer) => readRecords<JsonRecord>(answer).map(readScene)));
  }

  /** null when there is no scene at all. */
  getAllFavScenes(): Observable<Scene[] | null> {
    return this.getAllScenes().pipe(
      map((scenes) => {
        if (scenes.length === 0) return null;
        const favourites = scenes.filter((scene) => scene.sceneController?.isFavourite === true);
        for (const scene of favourites) scene.icon = Constants.SCENE_ICON;
        return favourites;
      }),
    );
  }

  createScene(name: string): Observable<RawAnswer> {
    return this.post(this.apiCandy.getApiUrl('createScene'), {
      sceneController: { isFavourite: false },
      name,
      commands: this.selectedDevices_Scenes.flatMap((entry) => [
        ...(entry.subCommand ? [newCommand(entry.subCommand)] : []),
        newCommand(entry),
      ]),
    });
  }

  updateScene(update: SceneUpdate, sceneId: string): Observable<RawAnswer> {
    return this.post(appendPath(this.apiCandy.getApiUrl('createScene'), sceneId), update);
  }

  setFavourite(isFavourite: boolean, scene: Scene): Observable<RawAnswer> {
    return this.post(
      appendPath(this.apiCandy.getApiUrl('getAllScenes'), scene.endpointclientname),
      {
        sceneController: { isFavourite },
      },
    );
  }

  executeScene(_scene: Scene, runPath: string | undefined): Observable<RawAnswer> {
    return this.post(runPath);
  }

  deleteScene(scene: Scene): Observable<RawAnswer> {
    return this.post(appendPath(this.apiCandy.getApiUrl('deleteScene'), scene.endpointclientname));
  }

  /** A device has one entry; a new one takes its place at the end. */
  addDevicesToScenes(entry: CommandEntry): void {
    this.selectedDevices_Scenes = [
      ...this.selectedDevices_Scenes.filter((other) => other.uid !== entry.uid),
      { ...entry, commandType: 0 },
    ];
  }

  removeDevicesFromScenes(deviceId: string, isEdit = false): void {
    const index = this.selectedDevices_Scenes.findIndex((entry) => entry.uid === deviceId);
    if (index < 0) return;
    this.selectedDevices_Scenes.splice(index, 1);
    if (isEdit) this.sceneDevicesToBeRemoved.push({ uid: deviceId });
  }

  setLightBulbData(
    uid: string,
    rgb: string,
    warmWhite: string | number,
    coolWhite: string | number,
  ): void {
    this.lightBulbArray = [
      ...this.lightBulbArray.filter((bulb) => bulb.uid !== uid),
      {
        uid,
        memberProperty: Constants.LIGHT_BULB_MEMBER_PROPERTY,
        memberValue: `${rgb},${warmWhite},${coolWhite}`,
        rgb,
        warmWhite,
        coolWhite,
      },
    ];
  }

  private post(relativeUrl: string | undefined, body?: object): Observable<RawAnswer> {
    return this.http.execute({ relativeUrl, method: HttpMethod.POST, body });
  }
}

/** The path that `executeScene` takes. */
export function sceneRunPath(scene: Scene): string | undefined {
  return path`odm/automation/scenes/${scene.endpointclientname}/scenecontroller/run`;
}

function newCommand({
  uid,
  memberProperty,
  memberValue,
}: CommandEntry | SceneEntry): Partial<SceneCommand> {
  return { uid, memberProperty, memberValue };
}
