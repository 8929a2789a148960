import type { CommandEntry } from '../automations/rule';
import { Constants } from '../constants';
import type { Device, MemberValue } from '../devices/device';
import {
  type BulbColour,
  type Scene,
  type SceneCommand,
  type SceneCommandChange,
  type SceneEntry,
  type SceneRemoval,
  type SceneUpdate,
  concerns,
  readAction,
} from './scene';

/**
 * The scene that is being built or changed. The device picker and the command editor write into it;
 * the page that saves it sends what stands here.
 */
export class SceneDraft {
  /** One entry for each device, in the order in which the commands go out. */
  selectedDevices_Scenes: SceneEntry[] = [];
  sceneDevicesToBeRemoved: SceneRemoval[] = [];
  lightBulbArray: BulbColour[] = [];

  /** Begins with what a stored scene does. Devices that have gone are left out. */
  takeUp(stored: Scene, devices: readonly Device[]): void {
    this.selectedDevices_Scenes = [];
    this.sceneDevicesToBeRemoved = [];
    for (const command of stored.commands) {
      const device = devices.find(({ endpointclientname }) => endpointclientname === command.uid);
      const action = device && readAction(command, device, stored);
      if (!action || this.entryOf(command.uid)) continue;
      const shown = {
        commandType: Constants.DEVICE,
        roomName: device.deviceRoomName,
        type: device.name,
        iconGrey: device.iconGrey,
      };
      const { sentence, second } = action;
      this.selectedDevices_Scenes.push({
        ...command,
        ...shown,
        headingString: sentence,
        ...(second && { subCommand: { ...second, ...shown } }),
        ...(second &&
          device.deviceType === 'thermostat' && {
            setPointValue: Number(second.memberValue),
          }),
      });
    }
  }

  /** A device has one entry; a new one takes its place at the end. */
  addDevicesToScenes(entry: CommandEntry): void {
    this.selectedDevices_Scenes = [
      ...this.selectedDevices_Scenes.filter((other) => other.uid !== entry.uid),
      { ...entry, commandType: 0 },
    ];
  }

  /** The picker's way, which also takes back what it has only just added. */
  removeDevicesFromScenes(deviceId: string, isEdit = false): void {
    if (!this.entryOf(deviceId)) return;
    this.drop(deviceId);
    if (isEdit) this.sceneDevicesToBeRemoved.push({ uid: deviceId });
  }

  /** Takes a device out of a stored scene, with everything that the scene tells it. */
  removeStored({ uid, commandUid, subCommand }: SceneEntry, stored: Scene): void {
    this.drop(uid);
    const others = stored.commands.filter((command) => command.uid === uid);
    const queued = this.removals().map((removal) => removal.commandUid);
    const ids = new Set([commandUid, subCommand?.commandUid, ...others.map((c) => c.commandUid)]);
    for (const id of ids) {
      if (id !== undefined && !queued.includes(id)) {
        this.sceneDevicesToBeRemoved.push({ commandUid: id });
      }
    }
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

  /** Whether a command of an entry is not what the stored scene has. */
  differsFrom(stored: Scene): boolean {
    return this.selectedDevices_Scenes.some((entry) => {
      const theirs = stored.commands.filter(({ uid }) => uid === entry.uid);
      return commandsOf(entry).some(({ memberProperty, memberValue }) => {
        const same = theirs.filter((command) => command.memberProperty === memberProperty);
        return !same.length || same.some((command) => !isSame(command.memberValue, memberValue));
      });
    });
  }

  /** What creates a scene, in the order in which the IoT module wants it. */
  newScene(name: string) {
    return {
      sceneController: { isFavourite: false },
      name,
      commands: this.selectedDevices_Scenes.flatMap(commandsOf),
    };
  }

  /** What makes the stored scene the one that stands here. */
  changes(stored: Scene): SceneUpdate {
    const removals = this.removals();
    const commands = this.selectedDevices_Scenes.flatMap(commandsOf);
    const named = [...removals, ...commands].map(({ commandUid }) => commandUid);
    // A bulb that is now off, for one, keeps no colour.
    const left = stored.commands.filter(
      (command) =>
        isSecond(command) &&
        this.entryOf(command.uid)?.commandType === 0 &&
        !named.includes(command.commandUid),
    );
    return {
      commands: [...removals, ...left.map(({ commandUid }) => ({ commandUid })), ...commands],
    };
  }

  private entryOf(deviceId: string): SceneEntry | undefined {
    return this.selectedDevices_Scenes.find(({ uid }) => uid === deviceId);
  }

  private drop(deviceId: string): void {
    this.selectedDevices_Scenes = this.selectedDevices_Scenes.filter(({ uid }) => uid !== deviceId);
  }

  private removals(): { commandUid: string }[] {
    return this.sceneDevicesToBeRemoved.filter((removal) => 'commandUid' in removal);
  }
}

/** A colour or a set point goes before the command that it belongs to. */
function commandsOf(entry: SceneEntry): SceneCommandChange[] {
  return [...(entry.subCommand ? [entry.subCommand] : []), entry].map(
    ({ uid, memberProperty, memberValue, commandUid }) => ({
      uid,
      memberProperty,
      memberValue,
      commandUid,
    }),
  );
}

function isSecond(command: SceneCommand): boolean {
  return concerns(command, 'ColourControl') || concerns(command, 'IPSOSetPoint');
}

/** Loosely: the IoT module gives numbers back as texts. */
function isSame(stored: MemberValue | undefined, chosen: MemberValue | undefined): boolean {
  return stored == chosen;
}
