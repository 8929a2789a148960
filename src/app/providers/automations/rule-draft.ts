import { Constants } from '../constants';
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
import { twelveHourText } from './time-of-day';

/**
 * The rule that is being built or changed, from its name to the request that saves it. Each step
 * of the editor writes its result here and leaves; the editor shows what stands here.
 */
export class RuleDraft {
  automationName: string | undefined;
  /** A stored rule is changed, rather than a new one built. */
  editMode = false;

  /** WHEN: the triggers, or else one time of day. */
  selectedConditions_Device_When: SelectedCondition[] = [];
  selectedConditions_Time: SelectedTime[] = [];
  /** DO: one command at most. */
  selectedCommands: SelectedCommand[] = [];
  /** BUT ONLY: further conditions, or else the days of a time. */
  selectedConditions_Device_ButOnly: SelectedCondition[] = [];
  selectedDays: Weekday[] = [];

  /** What of a stored rule is sent, and what it loses. */
  nameModified = false;
  conditionModified = false;
  commandModified = false;
  selectedConditions_Device_ToBeRemoved: { conditionUid?: string }[] = [];
  selectedCommands_ToBeRemoved: { commandUid?: string }[] = [];

  /** The picker also removes the screen below it when it closes. */
  removePreviousView = false;
  /** The colour of the editor's save button. */
  nextDisabledColor: typeof Constants.ENABLED_COLOR | typeof Constants.DISABLED_COLOR =
    Constants.DISABLED_COLOR;

  /** The name stays until the next rule brings its own. */
  clearData(): void {
    this.selectedConditions_Device_When = [];
    this.selectedConditions_Time = [];
    this.selectedCommands = [];
    this.selectedConditions_Device_ButOnly = [];
    this.selectedDays = [];
    this.selectedConditions_Device_ToBeRemoved = [];
    this.selectedCommands_ToBeRemoved = [];
    this.nameModified = this.conditionModified = this.commandModified = false;
  }

  // What the steps write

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

  // What the editor takes out again

  removeDeviceCondition(condition: SelectedCondition): void {
    const others = (list: SelectedCondition[]) => list.filter((other) => other !== condition);
    this.selectedConditions_Device_When = others(this.selectedConditions_Device_When);
    this.selectedConditions_Device_ButOnly = others(this.selectedConditions_Device_ButOnly);
    const { conditionUid } = condition;
    if (this.editMode && conditionUid) {
      this.selectedConditions_Device_ToBeRemoved.push({ conditionUid });
    }
    this.conditionModified = true;
    this.changeDoneColor();
  }

  removeTime(): void {
    this.selectedConditions_Time = [];
    this.conditionModified = true;
    this.changeDoneColor();
  }

  removeDays(): void {
    this.selectedDays = [];
    this.conditionModified = true;
    this.changeDoneColor();
  }

  removeCommand(stored?: Rule): void {
    this.selectedCommands = [];
    const command = stored?.commands[0];
    if (command) this.selectedCommands_ToBeRemoved.push({ commandUid: command.commandUid });
    this.commandModified = true;
    this.changeDoneColor();
  }

  /**
   * A new rule goes by devices or by a time. What is left of the other kind once the trigger has
   * changed would not be sent, and so must not stay in sight.
   */
  dropOtherKind(): void {
    if (this.editMode) return;
    if (this.selectedConditions_Device_When.length > 0) {
      this.selectedConditions_Time = [];
      this.selectedDays = [];
    } else if (this.selectedConditions_Time.length > 0) {
      this.selectedConditions_Device_ButOnly = [];
    }
  }

  // Whether it can be saved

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

  // What is sent

  /** The whole of a new rule. */
  protected newRule(): object {
    const conditions = this.deviceConditions();
    const byDevice = conditions.length > 0;
    return {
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
    };
  }

  /** Of a stored rule only what changed. */
  protected changes(stored: Rule): object {
    const all = this.hasButOnly() || this.keepsHiddenCondition(stored);
    return {
      ...(this.nameModified && { name: this.automationName }),
      ...(this.conditionModified && { conditions: this.changedConditions(stored) }),
      ...(this.commandModified && { commands: this.changedCommands(stored) }),
      ruleController: { allOranyCondition: all ? Constants.ALL : Constants.ANY },
    };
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
      return [{ ...this.timeCondition(), conditionUid: stored.conditions[0]?.conditionUid }];
    }
    const removed = this.selectedConditions_Device_ToBeRemoved.filter((mark) => mark.conditionUid);
    return [...conditions, ...removed];
  }

  /**
   * A rule has one command. The editor cannot show that of a device that is gone, and so nobody
   * takes it out: it has to make room for the new one all the same.
   */
  private changedCommands(stored: Rule): Partial<RuleCommand>[] {
    const commands = [...this.getCommandsForUpdate(), ...this.selectedCommands_ToBeRemoved];
    const commandUid = stored.commands[0]?.commandUid;
    const isNamed = commands.some((command) => command.commandUid === commandUid);
    return isNamed || commandUid === undefined ? commands : [...commands, { commandUid }];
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
    return stored.conditions.some((condition) => !seen.has(condition.conditionUid));
  }
}

/**
 * A changed condition takes the place of its stored one; any other that of the one on the same
 * capability of the same device.
 */
function withCondition(list: SelectedCondition[], entry: ConditionEntry): SelectedCondition[] {
  const { uid, memberProperty, memberValue, constraint, headingString, roomName } = entry;
  const replaced =
    list.find(({ conditionUid }) => conditionUid && conditionUid === entry.conditionUid) ??
    list.find((other) => other.uid === uid && other.memberProperty.includes(entry.capability));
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
