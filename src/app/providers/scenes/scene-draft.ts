import type { CommandEntry } from '../automations/rule';
import { Constants } from '../constants';
import type { Device, MemberValue } from '../devices/device';
import { overtake } from '../list-changes';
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

  /** What makes the stored scene, as it was taken up and as it is now, the one that stands here. */
  changes(stored: Scene, now = stored): SceneUpdate {
    const replaced = stored.commands.filter((command) => this.isReplaced(command));
    const removals = new Set([...this.removals(), ...replaced].map(({ commandUid }) => commandUid));
    const commands: SceneCommandChange[] = [
      ...[...removals].map((commandUid) => ({ commandUid })),
      ...this.selectedDevices_Scenes.flatMap(commandsOf),
    ];
    return {
      commands: overtake<SceneCommand>(commands, 'commandUid', stored.commands, now.commands),
    };
  }

  /** As it stands now: a page that is still open can go on writing. */
  protected copy(): SceneDraft {
    return Object.assign(new SceneDraft(), this);
  }

  /**
   * The command editor sets a device anew. A bulb that is now off keeps no colour, and a device that
   * was away when the scene was taken up does not keep what was stored for it.
   */
  private isReplaced(command: SceneCommand): boolean {
    const entry = this.entryOf(command.uid);
    if (entry?.commandType !== 0) return false;
    return isSecond(command) || command.memberProperty === entry.memberProperty;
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
