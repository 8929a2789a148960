import type { CommandEntry } from '../automations/rule';
import { Constants } from '../constants';
import {
  type CapabilityName,
  type Device,
  type MemberValue,
  instanceOf,
  takeMembers,
} from '../devices/device';
import { kindOf } from '../devices/kinds';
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
  commands: SceneCommand[];

  /** Added to favourites. */
  icon?: string;

  // Added by the scene list
  cssClass?: string;
  devicesLength?: number;
}

/** A device counts once, however many commands it takes. */
export function countDevices({ commands }: Scene): number {
  return new Set(commands.map(({ uid }) => uid)).size;
}

/** A scene as the IoT module tells it, with what every scene has. */
export function readScene(record: JsonRecord): Scene {
  return {
    ...record,
    endpointclientname: readText(record['endpointclientname']) ?? '',
    name: readText(record['name']) ?? '',
    sceneController: asRecord(record['sceneController']),
    commands: readEntries(record['commands']).map(readCommand),
  };
}

function readCommand(record: JsonRecord): SceneCommand {
  const uid = readText(record['uid']) ?? '';
  return {
    ...record,
    uid,
    memberProperty: readText(record['memberProperty']) ?? '',
  } as SceneCommand;
}

/** Only an id deletes a stored command, data with an id changes it, data without one adds it. */
export type SceneCommandChange = Partial<SceneCommand>;

export interface SceneUpdate {
  commands: SceneCommandChange[];
  name?: string;
}

/** A stored command to delete, or a device that was unticked in the picker. */
export type SceneRemoval = { commandUid: string } | { uid: string };

/** A device's place in the scene under construction: "DEVICE" as stored, 0 from the command editor. */
export type SceneEntry = Omit<CommandEntry, 'commandType'> & {
  commandType: typeof Constants.DEVICE | 0;
};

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

/** What a scene does with a device. */
interface SceneAction {
  sentence: string;
  /** The colour that goes with a bulb's level, or the set point that goes with a thermostat's mode. */
  second?: SceneCommand;
}

/** None for a colour or a set point: they belong to another command. */
export function readAction(
  command: SceneCommand,
  { deviceType }: Device,
  { commands }: Scene,
): SceneAction | undefined {
  const { uid, memberValue } = command;
  const sentence = kindOf(deviceType).command?.(String(memberValue)) ?? '';
  const others = commands.filter((other) => other.uid === uid);
  switch (deviceType) {
    case 'lightbulb': {
      if (!concerns(command, 'IPSOActuation')) return undefined;
      return { sentence, second: others.find((c) => !concerns(c, 'IPSOActuation')) };
    }
    case 'thermostat': {
      if (!concerns(command, 'ClimateControl')) return undefined;
      const second = others.find((other) => concerns(other, 'IPSOSetPoint'));
      if (!second || memberValue === Constants.OFF) return { sentence };
      return { sentence: `${sentence}${Constants.BY}${second.memberValue}`, second };
    }
    default:
      return { sentence };
  }
}

export function concerns({ memberProperty }: SceneCommand, capability: CapabilityName): boolean {
  return memberProperty.includes(capability);
}

/** The device as the stored scene sets it: the command editor starts from that, not from its state. */
export function presetDevice(device: Device, { commands }: Scene): Device {
  const preset = structuredClone(device);
  for (const { uid, memberProperty, memberValue } of commands) {
    if (uid !== device.endpointclientname || memberProperty.includes(',')) continue;
    const [capability, index, member = ''] = memberProperty.split('/');
    const instance = instanceOf(preset, capability as CapabilityName, Number(index));
    if (!instance) continue;
    takeMembers(instance, { [member]: memberValue });
    if (instance.ipsoMember) instance.ipsoMember.value = memberValue;
  }
  return preset;
}
