import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';

import { readRecords } from '../transport/answer';
import { ApiCandy } from '../api-candy';
import { Constants } from '../constants';
import { HttpMethod, HttpProvider, type RawAnswer } from '../transport/http.provider';
import { appendPath, path } from '../transport/request-path';
import {
  AutomationType,
  type CommandEntry,
  type ConditionEntry,
  type DeviceCondition,
  type Rule,
  type RuleCommand,
  type SelectedCommand,
  type SelectedCondition,
  type SelectedTime,
  type TimeCondition,
  type TimeEntry,
  type Weekday,
} from './rule';

/** Rules, and what the screens of the rule editor share. */
@Injectable()
export class AutomationProvider {
  /** As last loaded by the rule list. */
  allAutomations: Rule[] = [];

  automationName: string | undefined;
  editMode = false;
  selectedConditions_Device_When: SelectedCondition[] = [];
  selectedConditions_Device_ButOnly: SelectedCondition[] = [];
  selectedConditions_Time: SelectedTime[] = [];
  selectedDays: Weekday[] = [];
  selectedCommands: SelectedCommand[] = [];
  selectedConditions_Device_ToBeRemoved: { conditionUid?: string }[] = [];
  selectedCommands_ToBeRemoved: { commandUid?: string }[] = [];
  conditionModified = false;
  commandModified = false;
  nameModified = false;
  /** The picker also removes the screen below it when it closes. */
  removePreviousView = false;
  nextDisabledColor: typeof Constants.ENABLED_COLOR | typeof Constants.DISABLED_COLOR =
    Constants.DISABLED_COLOR;

  private readonly http = inject(HttpProvider);
  private readonly apiCandy = inject(ApiCandy);

  getAllAutomations(): Observable<Rule[]> {
    return this.http
      .execute({
        relativeUrl: this.apiCandy.getApiUrl('getAllAutomations'),
        method: HttpMethod.GET,
      })
      .pipe(map((answer) => readRecords<Rule>(answer)));
  }

  automationChangeState(rule: Rule, enable: 0 | 1): Observable<RawAnswer> {
    return this.post(path`odm/automation/rules/${rule.endpointclientname}`, {
      ruleController: { enable },
    });
  }

  createAutomation(): Observable<RawAnswer> {
    const conditions = this.deviceConditions();
    const byDevice = conditions.length > 0;
    return this.post(this.apiCandy.getApiUrl('createAutomation'), {
      name: this.automationName,
      conditions: byDevice
        ? conditions.map(({ conditionUid: _, ...condition }) => condition)
        : [this.timeCondition()],
      ruleController: {
        enable: 1,
        allOranyCondition: this.hasButOnly() ? Constants.ALL : Constants.ANY,
        ruleType: 'IF-THEN',
        appType: byDevice ? AutomationType.RULE : AutomationType.SCHEDULE,
        for: '0',
      },
      commands: this.getCommands(),
    });
  }

  /** Sends what changed of a stored rule. */
  updateAutomation(stored: Rule): Observable<RawAnswer> {
    const all = this.hasButOnly() || this.keepsHiddenCondition(stored);
    return this.post(
      appendPath(this.apiCandy.getApiUrl('createAutomation'), stored.endpointclientname),
      {
        ...(this.nameModified && { name: this.automationName }),
        ...(this.conditionModified && { conditions: this.changedConditions(stored) }),
        ...(this.commandModified && {
          commands: [...this.getCommandsForUpdate(), ...this.selectedCommands_ToBeRemoved],
        }),
        ruleController: { allOranyCondition: all ? Constants.ALL : Constants.ANY },
      },
    );
  }

  deleteAutomation(rule: Rule): Observable<RawAnswer> {
    return this.http.execute({
      relativeUrl: appendPath(this.apiCandy.getApiUrl('deleteAutomation'), rule.endpointclientname),
      method: HttpMethod.DELETE,
    });
  }

  getCommands(): RuleCommand[] {
    return this.selectedCommands.map(({ uid, memberProperty, memberValue, commandType }) => {
      switch (commandType) {
        case 0:
          return { uid, memberProperty, memberValue, commandType };
        case 1:
          return { uid, commandType };
        case 2:
          return { uid, commandType, memberValue };
      }
    });
  }

  getCommandsForUpdate(): RuleCommand[] {
    return this.getCommands().map((command) => ({
      ...command,
      commandUid: this.getCommandUIDIfAvailable(command.uid),
    }));
  }

  getCommandUIDIfAvailable(uid: string): string | undefined {
    return this.selectedCommands.find((command) => command.uid === uid)?.commandUid;
  }

  addConditionTime({ hh, mm, time, conditionUid }: TimeEntry): void {
    this.selectedConditions_Time = [
      { hh, mm, ss: 0, time: twelveHourText(hh, mm), time24: time, conditionUid },
    ];
  }

  addConditionToWhen(entry: ConditionEntry): void {
    this.selectedConditions_Device_When = withCondition(this.selectedConditions_Device_When, entry);
  }

  addConditionToButOnly(entry: ConditionEntry): void {
    this.selectedConditions_Device_ButOnly = withCondition(
      this.selectedConditions_Device_ButOnly,
      entry,
    );
  }

  addConditionDevice(entry: ConditionEntry): void {
    if (entry.deviceSelectedFrom === Constants.WHEN) this.addConditionToWhen(entry);
    else this.addConditionToButOnly(entry);
    this.conditionModified = true;
    this.changeDoneColor();
  }

  /** A rule has one command: the new one takes the place of any other. */
  addCommand(entry: CommandEntry): void {
    const command = selectedCommand(entry);
    this.selectedCommands = command ? [command] : [];
    this.changeDoneColor();
  }

  /** Whether a new rule can be saved. */
  validAutomation(): boolean {
    if (!this.automationName?.trim() || this.selectedCommands.length === 0) return false;
    return (
      this.selectedConditions_Device_When.length > 0 ||
      (this.selectedConditions_Time.length > 0 && this.selectedDays.length > 0)
    );
  }

  /** Whether the changes to a stored rule can be saved. */
  validAutomationEditMode(): boolean {
    if (this.conditionModified) {
      return this.deviceConditions().length > 0 || this.selectedConditions_Time.length > 0;
    }
    if (this.commandModified) return this.selectedCommands.length > 0;
    return this.nameModified;
  }

  changeDoneColor(): void {
    const valid = this.editMode ? this.validAutomationEditMode() : this.validAutomation();
    this.nextDisabledColor = valid ? Constants.ENABLED_COLOR : Constants.DISABLED_COLOR;
  }

  private post(relativeUrl: string | undefined, body: object): Observable<RawAnswer> {
    return this.http.execute({ relativeUrl, method: HttpMethod.POST, body });
  }

  private hasButOnly(): boolean {
    return this.selectedConditions_Device_ButOnly.length > 0;
  }

  private deviceConditions(): DeviceCondition[] {
    return [...this.selectedConditions_Device_When, ...this.selectedConditions_Device_ButOnly].map(
      ({ uid, memberProperty, memberValue, constraint, conditionUid }) => ({
        uid,
        memberProperty,
        memberValue,
        constraint,
        conditionUid,
      }),
    );
  }

  private timeCondition(): Partial<TimeCondition> {
    const [time] = this.selectedConditions_Time;
    return { hh: time?.hh, mm: time?.mm, ss: time?.ss, days: this.selectedDays.join(',') };
  }

  private changedConditions(stored: Rule): Partial<DeviceCondition | TimeCondition>[] {
    const conditions = this.deviceConditions();
    if (conditions.length === 0) {
      return [{ ...this.timeCondition(), conditionUid: stored.conditions?.[0]?.conditionUid }];
    }
    const removed = this.selectedConditions_Device_ToBeRemoved.filter((mark) => mark.conditionUid);
    return [...conditions, ...removed];
  }

  /**
   * The editor cannot show every condition of a stored rule, such as one of a device that is gone.
   * While one remains unseen, the rule must go on asking for all, or it would fire too easily.
   */
  private keepsHiddenCondition(stored: Rule): boolean {
    if (stored.ruleController.allOranyCondition !== Constants.ALL) return false;
    const seen = new Set(
      [
        ...this.deviceConditions(),
        ...this.selectedConditions_Time,
        ...this.selectedConditions_Device_ToBeRemoved,
      ].map((condition) => condition.conditionUid),
    );
    return (stored.conditions ?? []).some((condition) => !seen.has(condition.conditionUid));
  }
}

/** A condition replaces the one on the same capability of the same device. */
function withCondition(list: SelectedCondition[], entry: ConditionEntry): SelectedCondition[] {
  const { uid, memberProperty, memberValue, constraint, headingString, roomName } = entry;
  const replaced = list.find(
    (other) => other.uid === uid && other.memberProperty.includes(entry.capability),
  );
  return [
    ...list.filter((other) => other !== replaced),
    {
      uid,
      memberProperty,
      memberValue,
      constraint,
      headingString,
      roomName,
      type: entry.conditionType,
      iconGrey: entry.iconGrey,
      conditionUid: entry.conditionUid,
    },
  ];
}

function selectedCommand(entry: CommandEntry): SelectedCommand | undefined {
  const { uid, memberProperty, memberValue, headingString, roomName, type } = entry;
  const { iconGrey, commandUid } = entry;
  const shared = { uid, type, iconGrey, commandUid };
  switch (entry.commandType) {
    case undefined:
    case 0:
    case '0':
    case Constants.DEVICE:
      return { ...shared, memberProperty, memberValue, commandType: 0, headingString, roomName };
    case Constants.SCENE:
      return { ...shared, commandType: 1, headingString: Constants.EXECUTE };
    case Constants.AUTOMATION:
      return { ...shared, memberValue, commandType: 2, headingString };
    default:
      return undefined;
  }
}

function twelveHourText(hh: string | number, mm: string | number): string {
  const hour = Number(hh);
  const shown = hour === 0 ? 12 : hour > 12 ? hour - 12 : hh;
  return `${shown}:${mm} ${hour < 12 ? 'AM' : 'PM'}`;
}
