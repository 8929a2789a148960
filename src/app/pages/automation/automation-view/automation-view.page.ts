import { NgTemplateOutlet } from '@angular/common';
import { Component, type OnInit, inject } from '@angular/core';
import { Subscription, firstValueFrom, forkJoin, tap } from 'rxjs';

import { SwitchRow } from '../../../components/form-field/switch-row.component';
import { MenuRow } from '../../../components/menu-row/menu-row.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks, ended } from '../../../components/page-frame/screen-tasks';
import { SentenceRow } from '../../../components/sentence-row/sentence-row.component';
import { SingleTap } from '../../../components/single-tap/single-tap.directive';
import {
  AutomationDescriptionProvider,
  shownSentence,
} from '../../../providers/automations/automation-description.provider';
import { AutomationProvider } from '../../../providers/automations/automation.provider';
import {
  type DeviceCondition,
  type Rule,
  type TimeCondition,
  isEnabled,
  isSchedule,
  setEnabled,
} from '../../../providers/automations/rule';
import { twelveHourText } from '../../../providers/automations/time-of-day';
import { Constants } from '../../../providers/constants';
import type { Device } from '../../../providers/devices/device';
import { DeviceProvider } from '../../../providers/devices/device.provider';
import { DeletionSheet } from '../../../providers/navigation/deletion-sheet';
import { pageStack } from '../../../providers/navigation/page-stack';
import { type Room, placeName, roomOf } from '../../../providers/rooms/room';
import { RoomProvider } from '../../../providers/rooms/room.provider';
import type { Scene } from '../../../providers/scenes/scene';
import { SceneProvider } from '../../../providers/scenes/scene.provider';
import { readNumber } from '../../../providers/transport/answer';
import { failureText } from '../../../providers/transport/failure-text';
import { logFailure } from '../../../providers/transport/log-failure';

/** A condition or a command as its row shows it. */
interface Entry {
  iconGrey?: string | undefined;
  name?: string | undefined;
  deviceRoomName?: string;
  description: string;
}

/**
 * One stored rule in sentences. In select mode it is offered as the command of the rule being
 * edited: its switch then says what that command does.
 */
@Component({
  selector: 'page-automation-view',
  templateUrl: './automation-view.page.html',
  styleUrl: './automation-view.page.scss',
  imports: [MenuRow, NgTemplateOutlet, PageFrame, SentenceRow, SingleTap, SwitchRow],
  providers: [ScreenTasks],
})
export class AutomationViewPage implements OnInit {
  automation!: Rule;
  /** The rule becomes the command of the one being edited. */
  selectMode = false;
  /** That command stands already and is being changed. */
  editMode = false;
  commandUid: string | undefined;

  automationConditionsDevices: Entry[] = [];
  /** The trigger, and after it what else must hold. */
  automationButOnlyDevices: Entry[] = [];
  viewButOnly = false;
  conditionTime = '';
  conditionDays = '';
  automationCommandDevices: Entry[] = [];
  automationCommandScenes: Entry[] = [];
  automationCommandAutomations: Entry[] = [];

  toggleDisable = false;
  /** EDIT has been tapped, and waits. */
  isOpening = false;

  readonly tasks = inject(ScreenTasks);
  readonly _nextDisabledColor = Constants.ENABLED_COLOR;
  readonly timeIcon = Constants.TIME_ICON;
  readonly calendarIcon = Constants.CALENDAR_ICON;
  readonly isEnabled = isEnabled;
  readonly isSchedule = isSchedule;

  private readonly devices = inject(DeviceProvider);
  private readonly rooms = inject(RoomProvider);
  private readonly scenes = inject(SceneProvider);
  private readonly automations = inject(AutomationProvider);
  private readonly descriptions = inject(AutomationDescriptionProvider);
  private readonly deletionSheet = inject(DeletionSheet);
  private readonly stack = pageStack();

  private _allDevices: Device[] = [];
  /** For EDIT: the editor looks up there what the rule refers to. */
  private reading = Subscription.EMPTY;
  private isDeleting = false;

  ngOnInit(): void {
    this.load();
    if (this.selectMode) return;
    this.tasks.rereadOn(this.automations.changed, () => this.readRule(), { readsOnce: true });
  }

  getConditions(rooms: Room[]): void {
    const conditions = this.automation.conditions;
    this.automationButOnlyDevices = [];
    this.viewButOnly = false;
    if (isSchedule(this.automation)) {
      this.showSchedule(conditions[0] as TimeCondition | undefined);
      return;
    }
    const entries = conditions.flatMap((condition) =>
      this.conditionEntry(condition as DeviceCondition, rooms),
    );
    switch (this.automation.ruleController.allOranyCondition) {
      case Constants.ANY:
        this.automationConditionsDevices = entries;
        break;
      case Constants.ALL:
        this.automationConditionsDevices = entries.slice(0, 1);
        this.automationButOnlyDevices = entries;
        this.viewButOnly = entries.length > 1;
    }
  }

  assembleHTMLItem(condition: DeviceCondition, device: Device): string {
    return shownSentence(this.descriptions.getDescriptionForCondition(condition, device));
  }

  /** Reads the devices afresh; their rows come a moment after the others. */
  getDevicesInCommands(rooms: Room[]): void {
    const show = (devices: Device[]) => {
      this.automationCommandDevices = this.commanded(devices, (device, command) => ({
        iconGrey: device.iconGrey,
        name: device.name,
        deviceRoomName: placeName(roomOf(device, rooms)),
        description: this.descriptions.getDescription(device.deviceType, command.memberValue),
      }));
    };
    const note = (failure: unknown) => logFailure('The devices of a rule were not read', failure);
    this.tasks.load(this.devices.getAll(), show, note, { quiet: true });
  }

  getScenesInCommands(scenes: Scene[]): void {
    this.automationCommandScenes = this.commanded(scenes, ({ name }) => ({
      iconGrey: Constants.SCENE_ICON,
      name,
      description: Constants.EXECUTE,
    }));
  }

  getAutomationInCommands(): void {
    const { allAutomations } = this.automations;
    this.automationCommandAutomations = this.commanded(allAutomations, ({ name }, command) => ({
      iconGrey: Constants.AUTOMATION_ICON,
      name,
      description: this.descriptions.getCommandDescription(command),
    }));
  }

  toggle(enable: boolean): void {
    setEnabled(this.automation, enable);
    this.setAutomationStatus(this.automation);
  }

  setAutomationStatus(rule: Rule): void {
    if (this.selectMode) return;
    this.toggleDisable = true;
    const enable = isEnabled(rule) ? 1 : 0;
    const done = () => {
      setEnabled(rule, enable);
      this.toggleDisable = false;
    };
    const change = this.automations.automationChangeState(rule, enable);
    this.tasks.send(change, done, failureText, { quiet: true });
  }

  deleteAutomation(rule: Rule): void {
    if (!this.isDeleting) void this.presentActionSheet(rule);
  }

  async presentActionSheet(rule: Rule): Promise<void> {
    if (!(await this.deletionSheet.confirm())) return;
    this.isDeleting = true;
    const deletion = this.automations
      .deleteAutomation(rule)
      .pipe(tap({ error: () => (this.isDeleting = false) }));
    this.tasks.send(deletion, () => void this.stack.finish(), failureText);
  }

  /** DONE: the rule becomes the command of the one being edited. */
  addAutomationToAutomation(): void {
    const command = {
      uid: this.automation.endpointclientname,
      commandType: Constants.AUTOMATION,
      memberValue: isEnabled(this.automation) === true,
      commandUid: this.commandUid,
    };
    const handOver = () => {
      this.automations.commandModified = true;
      this.automations.addCommand({
        ...command,
        headingString: this.descriptions.getCommandDescription(command),
        type: this.automation.name,
        iconGrey: Constants.AUTOMATION_ICON,
      });
    };
    // The picker from which the rule was chosen is done too.
    void (this.editMode ? this.stack.pop(handOver) : this.stack.popWithPrevious(handOver));
  }

  /** The editor starts from the rule as it is after all that is under way. */
  async goToEditAutomation(): Promise<void> {
    if (this.isOpening) return;
    this.isOpening = true;
    await firstValueFrom(this.automations.saves.ended());
    await ended(this.readRule());
    await ended(this.reading);
    this.isOpening = false;
    const load = () =>
      import('../automation-creation/automation-creation.page').then(
        (m) => m.AutomationCreationPage,
      );
    void this.stack.push(load, { editMode: true, automationData: this.automation });
  }

  goToNotificationsHistoryPage(): void {
    const load = () =>
      import('../../notification-history/notification-history.page').then(
        (m) => m.NotificationHistoryPage,
      );
    void this.stack.push(load, { endPointClientName: this.automation.endpointclientname });
  }

  goToNotificationsSettingsPage(): void {
    const load = () =>
      import('../../notification-settings/notification-settings.page').then(
        (m) => m.NotificationSettingsPage,
      );
    void this.stack.push(load, {
      endPointClientName: this.automation.endpointclientname,
      page: 'automation',
    });
  }

  popPage(): void {
    void this.stack.pop();
  }

  private load(): void {
    const home = forkJoin([this.devices.getAll(), this.rooms.getAll(), this.scenes.getAllScenes()]);
    this.reading = this.tasks.load(
      home,
      ([devices, rooms, scenes]) => {
        this._allDevices = devices;
        this.scenes.allScenes = scenes;
        this.getScenesInCommands(scenes);
        this.getConditions(rooms);
        this.getDevicesInCommands(rooms);
        this.getAutomationInCommands();
      },
      failureText,
    );
  }

  /** A change can have begun on an earlier visit, or on the list. */
  private readRule(): Subscription {
    const show = (rules: Rule[]) => {
      const { endpointclientname: id } = this.automation;
      const rule = rules.find(({ endpointclientname }) => endpointclientname === id);
      if (!rule) return void this.stack.finish();
      const isSame = contentOf(rule) === contentOf(this.automation);
      this.toggleDisable = false;
      this.automation = rule;
      if (!isSame) this.load();
    };
    const note = (failure: unknown) => logFailure('A changed rule was not read', failure);
    return this.tasks.load(this.automations.getAllAutomations(), show, note, { quiet: true });
  }

  private showSchedule(condition: TimeCondition | undefined): void {
    if (!condition) return;
    const hour = readNumber(condition.hh);
    if (hour !== undefined) this.conditionTime = twelveHourText(hour, condition.mm);
    this.conditionDays = condition.days ?? '';
    this.viewButOnly = this.conditionDays !== '';
  }

  /** None for a device that has gone. */
  private conditionEntry(condition: DeviceCondition, rooms: Room[]): Entry[] {
    const device = this._allDevices.find(
      ({ endpointclientname }) => endpointclientname === condition.uid,
    );
    if (!device) return [];
    return [
      {
        iconGrey: device.iconGrey,
        name: device.name,
        deviceRoomName: placeName(roomOf(device, rooms)),
        description: this.assembleHTMLItem(condition, device),
      },
    ];
  }

  /** Identifiers are unique across devices, scenes and rules: each command is found in one list. */
  private commanded<Target extends { endpointclientname: string }>(
    targets: readonly Target[],
    entryOf: (target: Target, command: NonNullable<Rule['commands']>[number]) => Entry,
  ): Entry[] {
    return this.automation.commands.flatMap((command) => {
      const target = targets.find(({ endpointclientname }) => endpointclientname === command.uid);
      return target ? [entryOf(target, command)] : [];
    });
  }
}

/** What the page tells of a rule in sentences. */
function contentOf({ ruleController, conditions, commands }: Rule): string {
  return JSON.stringify([ruleController.allOranyCondition, conditions, commands]);
}
