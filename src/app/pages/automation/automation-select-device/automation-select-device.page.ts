/*
 * Lists what can be added to a rule and passes a ticked row on to the page or provider that adds
 * it. Devices are read first; their arrival fills the rows and starts the reading of rooms and,
 * for DO, of scenes and rules. For WHEN and BUT ONLY the rule's conditions live in
 * AutomationProvider, and the ticks are worked out from them again whenever the page is entered.
 * The same comparison, isOf, hides readings already in use, restores ticks and finds the condition
 * to remove.
 */
import { Component, type OnInit, inject } from '@angular/core';
import type { Observable } from 'rxjs';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { TickRow } from '../../../components/tick-row/tick-row.component';
import { AutomationDescriptionProvider } from '../../../providers/automations/automation-description.provider';
import { AutomationProvider } from '../../../providers/automations/automation.provider';
import type { Rule, SelectedCondition } from '../../../providers/automations/rule';
import { Constants } from '../../../providers/constants';
import {
  type CapabilityName,
  type Device,
  instanceOf,
  reducedTo,
} from '../../../providers/devices/device';
import { DeviceProvider } from '../../../providers/devices/device.provider';
import { IPSOProvider } from '../../../providers/devices/ipso.provider';
import { hasReadings, takesCommands } from '../../../providers/devices/kinds/usable';
import { pageStack } from '../../../providers/navigation/page-stack';
import { noteRoom, roomOf } from '../../../providers/rooms/room';
import { RoomProvider } from '../../../providers/rooms/room.provider';
import { type Scene, countDevices } from '../../../providers/scenes/scene';
import { SceneProvider } from '../../../providers/scenes/scene.provider';
import { logFailure } from '../../../providers/transport/log-failure';

const SCENE_ICON = 'assets/icon/scene-grey-icon.svg';

/** Tells the readings of one device apart. */
const READINGS: Partial<Record<CapabilityName, string>> = {
  IPSOTemperature: Constants.TEMPERATURE,
  IPSOHumidity: Constants.HUMIDITY,
};

/** A scene or a rule as a row to tick. */
type Choice<Entry> = Entry & {
  checked: boolean;
  iconGrey: string;
  tagText?: string;
};

/**
 * What a rule waits for, or what it does. For WHEN and BUT ONLY each reading of a sensor is a row,
 * and a tick leads to its condition; for DO a tick leads to the command, and from there back to the
 * rule's editor.
 */
@Component({
  selector: 'page-automation-select-device',
  templateUrl: './automation-select-device.page.html',
  imports: [PageFrame, TickRow],
  providers: [ScreenTasks],
})
export class AutomationSelectDevicePage implements OnInit {
  /**
   * Has to be set before ngOnInit, since it decides which devices are listed and what else is
   * read.
   */
  type!: 'WHEN' | 'BUT ONLY' | 'DO';
  /** Set while a stored rule is edited, with its identifier. */
  editAutomation = false;
  automationId: string | undefined;
  automationName = '';

  _deviceList: Device[] = [];
  _sceneList: Choice<Scene>[] = [];
  _automationList: Choice<Rule>[] = [];

  private readonly tasks = inject(ScreenTasks);
  private readonly devices = inject(DeviceProvider);
  private readonly ipso = inject(IPSOProvider);
  private readonly rooms = inject(RoomProvider);
  private readonly scenes = inject(SceneProvider);
  private readonly rules = inject(AutomationProvider);
  private readonly sentences = inject(AutomationDescriptionProvider);
  private readonly stack = pageStack();

  get _nextDisabledColor(): string {
    // Worked out at each access, so a changed tick needs no extra call to update the colour.
    return this.enableDone() ? Constants.ENABLED_COLOR : Constants.DISABLED_COLOR;
  }

  /** The rule's conditions of the kind that is chosen here. */
  private get conditions(): SelectedCondition[] {
    // A command is not a condition: with an empty list, restoring ticks and removing conditions do
    // nothing for DO.
    if (this.type === Constants.DO) return [];
    return this.type === Constants.WHEN
      ? this.rules.selectedConditions_Device_When
      : this.rules.selectedConditions_Device_ButOnly;
  }

  ngOnInit(): void {
    this.loadDevices();
  }

  /** The ticks tell what has been added since the page was opened. */
  ionViewDidEnter(): void {
    // Clearing first drops the tick of a row whose condition was never confirmed on the next page.
    for (const choice of [...this._deviceList, ...this._sceneList]) choice.checked = false;
    for (const condition of this.conditions) {
      // Rows already ticked are passed over. Two conditions on the temperature of a device with
      // two such rows therefore tick both, not the first one twice.
      const entry = this._deviceList.find((device) => !device.checked && isOf(condition, device));
      if (entry) entry.checked = true;
    }
  }

  loadDevices(): void {
    const show = (devices: Device[]) => {
      const isAction = this.type === Constants.DO;
      this._deviceList = isAction
        ? this.getActionableDevices(devices)
        : this.getSensorDevices(devices);
      // The list must be in place by now, because the rooms are written into its rows when they
      // arrive.
      this.fillRoom();
      if (!isAction) return;
      this.loadScenes();
      this.loadAutomations();
    };
    this.load('devices', this.devices.getAll(), show, 'Something went wrong. Please try later');
  }

  /** One entry for each reading that the rule does not use yet. */
  getSensorDevices(devices: readonly Device[]): Device[] {
    // Both kinds count, so a reading used under WHEN is not offered under BUT ONLY either.
    const used = [
      ...this.rules.selectedConditions_Device_When,
      ...this.rules.selectedConditions_Device_ButOnly,
    ];
    return devices
      .filter(hasReadings)
      .flatMap((device) => this.readingsOf(device))
      .filter((entry) => !used.some((condition) => isOf(condition, entry)));
  }

  getActionableDevices(devices: readonly Device[]): Device[] {
    const actionable = devices.filter(takesCommands);
    // These are the devices that were passed in, not copies, so ticks and tags from earlier use
    // have to be cleared.
    for (const device of actionable) Object.assign(device, { checked: false, tagText: '' });
    return actionable;
  }

  /** The user has ticked a row, or taken its tick away. */
  addToAutomation(
    ...[entry, kind]:
      | [entry: Device, kind: 'DEVICE']
      | [entry: Choice<Scene>, kind: 'SCENE']
      | [entry: Choice<Rule>, kind: 'AUTOMATION']
  ): void {
    // Taking a tick away matters only for a device; for a scene or a rule nothing has to be undone
    // here.
    if (!entry.checked) {
      if (kind === Constants.DEVICE) this.removeCondition(entry);
    } else if (kind === Constants.SCENE) {
      this.addScene(entry);
    } else if (kind === Constants.AUTOMATION) {
      const load = () =>
        import('../automation-view/automation-view.page').then((m) => m.AutomationViewPage);
      // The rule is not added here; its own page is opened in selectMode.
      void this.stack.push(load, { automation: entry, selectMode: true });
    } else {
      this.openDevice(entry);
    }
  }

  enableDone(): boolean {
    return this._deviceList.some((device) => device.checked);
  }

  /** Done: the conditions are with the rule already. */
  removeViewAndPopPage(): void {
    if (!this.enableDone()) return;
    const { rules, stack } = this;
    // For a new rule's first trigger, the page that asked for its kind lies below.
    const leaving =
      this.type === Constants.WHEN && rules.removePreviousView
        ? stack.popWithPrevious()
        : stack.pop();
    // The flag is cleared only after the page has really been left. If the pop fails, the next
    // attempt still takes the page below along.
    void leaving.then((left) => {
      if (left) rules.removePreviousView = false;
    });
  }

  popPage(): void {
    void this.stack.pop();
  }

  private readingsOf(device: Device): Device[] {
    // A multisensor with a temperature and a humidity gives two rows, each its own object, so that
    // one can be ticked without the other. An instance without a known property gives none.
    const readings = this.ipso.toRankArray(device.capabilities).flatMap((rank): Device[] => {
      const { capability, occurence } = rank;
      const instance = instanceOf(device, capability, occurence);
      if (!instance?.ipsoMember?.property) return [];
      const tagText = READINGS[capability] ?? '';
      return [{ ...reducedTo(device, capability, instance), checked: false, tagText }];
    });
    if (device.deviceType !== 'thermostat') return readings;
    // A thermostat gets a single row, its first temperature, however many readings it has. The
    // comparison works because tagText is still the bare reading; fillRoom puts the room in front
    // of it later.
    return readings.filter(({ tagText }) => tagText === Constants.TEMPERATURE).slice(0, 1);
  }

  /** Rooms come after the devices; without them the rows do without. */
  private fillRoom(): void {
    this.load('rooms', this.rooms.getAll(), (rooms) => {
      for (const device of this._deviceList) {
        noteRoom(device, roomOf(device, rooms), Constants.ROOM_NOT_ASSIGNED);
        // For a temperature in the room Hall, the tag becomes 'Hall ' followed by
        // Constants.TEMPERATURE. It builds on the old tag, so it may run only once for each fresh
        // list.
        device.tagText = `${device.deviceRoomName} ${device.tagText}`;
      }
    });
  }

  private loadScenes(): void {
    this.load('scenes', this.scenes.getAllScenes(), (scenes) => {
      this._sceneList = scenes.map((scene) => ({
        ...scene,
        checked: false,
        iconGrey: SCENE_ICON,
        tagText: getDeviceCountTagText(scene),
      }));
    });
  }

  private loadAutomations(): void {
    this.load('rules', this.rules.getAllAutomations(), (rules) => {
      // While a stored rule is edited it is left out, so it cannot be chosen as its own action.
      this._automationList = rules
        .filter((rule) => !this.editAutomation || rule.endpointclientname !== this.automationId)
        .map((rule) => ({ ...rule, checked: false, iconGrey: Constants.AUTOMATION_ICON }));
    });
  }

  private load<List>(
    name: string,
    read: Observable<List>,
    show: (list: List) => void,
    message?: string,
  ): void {
    // Every failure is logged under the list's name. Only the devices bring a message for the
    // user; for the other lists this returns undefined.
    const explain = (failure: unknown) => {
      logFailure(`The ${name} for a rule were not read`, failure);
      return message;
    };
    this.tasks.load(read, show, explain, { quiet: true });
  }

  private openDevice(deviceData: Device): void {
    // Set before the next page opens, which reads it to file the condition under WHEN or BUT ONLY.
    deviceData.deviceSelectedFrom = this.type;
    if (this.type === Constants.DO) {
      const load = () =>
        import('../../device/device-detail-automation/device-detail-automation.page').then(
          (m) => m.AutomationDeviceDetailPage,
        );
      void this.stack.push(load, { deviceData });
    } else {
      const load = () =>
        import('../automation-device-value/automation-device-value.page').then(
          (m) => m.AutomationDeviceValuePage,
        );
      void this.stack.push(load, { deviceData });
    }
  }

  /** A scene has nothing to set: it is the rule's command at once. */
  private addScene({ endpointclientname: uid, name: type, iconGrey }: Choice<Scene>): void {
    const command = { uid, commandType: Constants.SCENE, type, iconGrey };
    const headingString = this.sentences.getCommandDescription(command);
    // The command is added in the callback given to pop, and changeDoneColor comes last, after the
    // command and the flag are in place.
    void this.stack.pop(() => {
      this.rules.addCommand({ ...command, headingString });
      if (this.editAutomation) this.rules.commandModified = true;
      this.rules.changeDoneColor();
    });
  }

  private removeCondition(device: Device): void {
    // When several conditions fit the row, the first one goes.
    const condition = this.conditions.find((other) => isOf(other, device));
    if (condition) this.rules.removeDeviceCondition(condition);
  }
}

/** Instances of one capability count as one reading. */
function isOf({ uid, memberProperty }: SelectedCondition, device: Device): boolean {
  // Only the first capability is compared, which suits rows reduced to one reading.
  // 'IPSOTemperature/0/sensorValue' and 'IPSOTemperature/1/sensorValue' both fit a temperature row
  // of the same device; a row without capabilities fits nothing.
  const [capability] = device.capabilities ?? [];
  return (
    uid === device.endpointclientname &&
    capability !== undefined &&
    memberProperty.includes(capability)
  );
}

function getDeviceCountTagText(scene: Scene): string {
  const count = countDevices(scene);
  // Only 1 takes the singular, so an empty scene reads '0 DEVICES'.
  return count === 1 ? '1 DEVICE' : `${count} DEVICES`;
}
