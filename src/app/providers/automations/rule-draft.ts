import { Constants } from '../constants';
import { overtake } from '../list-changes';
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

type Condition = DeviceCondition | TimeCondition;

/** What a rule cannot do without; a time of day also needs its days. */
type Part = 'name' | 'trigger' | 'action' | 'days';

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

  /** The rule that DONE found incomplete, as it was then. */
  private refused: string | undefined;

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
    if (entry.deviceSelectedFrom === Constants.WHEN) {
      this.addConditionToWhen(entry);
      // Beside further conditions there is room for one trigger.
      const earlier = this.hasButOnly() ? this.selectedConditions_Device_When.slice(0, -1) : [];
      for (const trigger of earlier) this.removeDeviceCondition(trigger);
    } else {
      this.addConditionToButOnly(entry);
    }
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
    return this.missingParts(false).length === 0;
  }

  /** Whether the changes to a stored rule can be saved. */
  validAutomationEditMode(): boolean {
    const isModified = this.conditionModified || this.commandModified || this.nameModified;
    return isModified && this.missingParts(true).length === 0;
  }

  /** DONE came too early: what is still missing stands out until the rule changes. */
  refuse(): void {
    this.refused = JSON.stringify(this.newRule());
  }

  isMissing(part: Part): boolean {
    return (
      this.refused !== undefined &&
      this.missingParts(this.editMode).includes(part) &&
      this.refused === JSON.stringify(this.newRule())
    );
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

  /**
   * Of a stored rule only what changed, here or, since it was opened as `stored`, on another phone:
   * it ends as it is shown here.
   */
  changes(stored: Rule, now = stored): object {
    const isOvertaken = (part: 'name' | 'conditions' | 'commands') =>
      JSON.stringify(stored[part]) !== JSON.stringify(now[part]);
    const wasAll = stored.ruleController.allOranyCondition === Constants.ALL;
    const hidden = this.hiddenConditions(stored);
    // While one of its conditions remains unseen, a rule must go on asking for all, or it would fire
    // too easily. One that begins to ask for all drops them, or it would never fire again.
    const all = this.hasButOnly() || (wasAll && hidden.length > 0);
    const dropped = all && !wasAll ? hidden : [];
    const showsConditions = this.hasTrigger() || this.hasButOnly();
    const name = this.nameModified ? this.automationName : stored.name;
    return {
      ...((this.nameModified || isOvertaken('name')) && { name }),
      ...((this.conditionModified || (showsConditions && isOvertaken('conditions'))) && {
        conditions: this.changedConditions(stored, now, dropped),
      }),
      ...((this.commandModified || (this.selectedCommands.length && isOvertaken('commands'))) && {
        commands: this.changedCommands(stored, now),
      }),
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

  /** As it stands now: the editor can be left while a request runs. */
  protected copy(): RuleDraft {
    return Object.assign(new RuleDraft(), this);
  }

  private missingParts(editMode: boolean): Part[] {
    const isSetOff = this.hasTrigger();
    const hasAction = this.selectedCommands.length > 0;
    // The editor may not be able to show all of a stored rule: what was not changed is not missing.
    if (editMode) {
      if (this.conditionModified) return isSetOff || this.hasButOnly() ? [] : ['trigger'];
      return this.commandModified && !hasAction ? ['action'] : [];
    }
    const needsDays = this.selectedConditions_Device_When.length === 0 && isSetOff;
    const missing: Part[] = [];
    if (!this.automationName?.trim()) missing.push('name');
    if (!isSetOff) missing.push('trigger');
    if (!hasAction) missing.push('action');
    if (needsDays && this.selectedDays.length === 0) missing.push('days');
    return missing;
  }

  private hasTrigger(): boolean {
    return this.selectedConditions_Device_When.length + this.selectedConditions_Time.length > 0;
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

  private changedConditions(
    stored: Rule,
    now: Rule,
    dropped: readonly Condition[],
  ): Partial<Condition>[] {
    const conditions = this.deviceConditions();
    if (conditions.length === 0) {
      return [{ ...this.timeCondition(), conditionUid: now.conditions[0]?.conditionUid }];
    }
    const removals = [...this.selectedConditions_Device_ToBeRemoved, ...dropped].map(
      ({ conditionUid }) => ({ conditionUid }),
    );
    const changes = [...conditions, ...removals];
    return overtake<Condition>(changes, 'conditionUid', stored.conditions, now.conditions);
  }

  /**
   * A rule has one command. The editor cannot show that of a device that is gone, and so nobody
   * takes it out: it has to make room for the new one all the same, and so have its doubles, which
   * a repeated save can have left.
   */
  private changedCommands(stored: Rule, now: Rule): Partial<RuleCommand>[] {
    const [old] = stored.commands;
    const doubles = stored.commands.filter((command) => old && isSameCommand(command, old));
    const removed = [...this.selectedCommands_ToBeRemoved, ...doubles];
    const removals = [...new Set(removed.map(({ commandUid }) => commandUid))];
    const changes = [
      ...this.getCommandsForUpdate(),
      ...removals.map((commandUid) => ({ commandUid })),
    ];
    return overtake<RuleCommand>(changes, 'commandUid', stored.commands, now.commands);
  }

  /** The editor cannot show every condition of a stored rule, such as one of a device that is gone. */
  private hiddenConditions(stored: Rule): Condition[] {
    const seen = new Set(
      [
        ...this.deviceConditions(),
        ...this.selectedConditions_Time,
        ...this.selectedConditions_Device_ToBeRemoved,
      ].map((condition) => condition.conditionUid),
    );
    return stored.conditions.filter((condition) => !seen.has(condition.conditionUid));
  }
}

function isSameCommand(one: RuleCommand, other: RuleCommand): boolean {
  const contentOf = ({ commandUid: _, ...content }: RuleCommand) => JSON.stringify(content);
  return contentOf(one) === contentOf(other);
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
