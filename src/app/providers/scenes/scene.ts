import type { MemberValue } from '../devices/device';
import type { CommandEntry } from '../automations/rule';
import { type JsonRecord, asRecord, readEntries, readText } from '../transport/answer';

/** One value that a scene sets. */
export interface SceneCommand {
  uid: string;
  /** "IPSOActuation/0/onOff"; a bulb's colour names its three members, joined by commas. */
  memberProperty: string;
  memberValue: MemberValue;
  /** The id of the stored command. */
  commandUid?: string;
}

export interface Scene {
  endpointclientname: string;
  name: string;
  sceneController?: { isFavourite?: boolean; status?: 'idle' | 'running' };
  commands?: SceneCommand[];
  /** Added to favourites. */
  icon?: string;
}

/** A scene as the IoT module tells it, with what every scene has. */
export function readScene(record: JsonRecord): Scene {
  return {
    ...record,
    endpointclientname: readText(record['endpointclientname']) ?? '',
    name: readText(record['name']) ?? '',
    sceneController: asRecord(record['sceneController']),
    commands: readEntries(record['commands']),
  };
}

/** Only an id deletes a stored command, data with an id changes it, data without one adds it. */
export type SceneCommandChange = Partial<SceneCommand>;

export interface SceneUpdate {
  commands: SceneCommandChange[];
  name?: string;
}

/** A stored command to delete, or a device that was unticked in the picker. */
export type SceneRemoval = { commandUid: string } | { uid: string };

/** A device's place in the scene under construction. */
export type SceneEntry = Omit<CommandEntry, 'commandType'> & { commandType: 0 };

/** The colour chosen for a bulb while a scene is being built. */
export interface BulbColour {
  uid: string;
  memberProperty: string;
  memberValue: string;
  /** Red, green and blue, joined by commas. */
  rgb: string;
  warmWhite: string | number;
  coolWhite: string | number;
}
