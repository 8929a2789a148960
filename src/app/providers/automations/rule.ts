import type { CapabilityName, MemberValue } from '../devices/device';
import { type JsonRecord, asRecord, readEntries, readText } from '../transport/answer';

export enum AutomationType {
  RULE = 0,
  SCHEDULE = 1,
}

export type Weekday = 'sun' | 'mon' | 'tue' | 'wed' | 'thu' | 'fri' | 'sat';
export type Constraint = 'eq' | 'gt' | 'lt';

export interface RuleController {
  /** Read loosely: the module may send texts, and a switch holds true or false until it answers. */
  enable: 0 | 1 | '0' | '1' | boolean;
  /** ANY: each condition is a trigger. ALL: the first one is, the others must also hold. */
  allOranyCondition: 'ANY' | 'ALL';
  ruleType: 'IF-THEN';
  appType: AutomationType;
  for: '0';
}

export interface DeviceCondition {
  uid: string;
  memberProperty: string;
  memberValue: MemberValue;
  constraint: Constraint;
  conditionUid?: string;
}

export interface TimeCondition {
  hh: string | number;
  mm: string | number;
  ss: string | number;
  /** Weekdays from Sunday on, joined by commas. */
  days?: string;
  conditionUid?: string;
}

/** 0 sets a device, 1 runs a scene, 2 switches another rule. */
export type RuleCommandType = 0 | 1 | 2;

export interface RuleCommand {
  uid: string;
  memberProperty?: string;
  memberValue?: MemberValue;
  /** A stored device command may have none. */
  commandType?: RuleCommandType;
  commandUid?: string;
}

export interface Rule {
  endpointclientname: string;
  name: string;
  /** Empty where the module tells nothing. */
  ruleController: Partial<RuleController>;
  conditions: (DeviceCondition | TimeCondition)[];
  commands: RuleCommand[];
  eventSeverity?: string;

  // Added by the rule list
  listCssClass?: string;
  buttonDisplayStatusText?: string;
  buttonDisplayStatusCss?: string;
}

/** undefined while the record does not say. */
export function isEnabled({ ruleController }: Rule): boolean | undefined {
  const enable = String(ruleController.enable);
  if (enable === '1' || enable === 'true') return true;
  return enable === '0' || enable === 'false' ? false : undefined;
}

export function setEnabled(rule: Rule, enable: RuleController['enable']): void {
  rule.ruleController = { ...rule.ruleController, enable };
}

/** Goes by what devices report. */
export function isSensorRule({ ruleController }: Rule): boolean {
  return String(ruleController.appType) === String(AutomationType.RULE);
}

/** Goes by a time of day. */
export function isSchedule({ ruleController }: Rule): boolean {
  return String(ruleController.appType) === String(AutomationType.SCHEDULE);
}

/** A rule as the IoT module tells it, with what every rule has. */
export function readRule(record: JsonRecord): Rule {
  return {
    ...record,
    endpointclientname: readText(record['endpointclientname']) ?? '',
    name: readText(record['name']) ?? '',
    ruleController: asRecord(record['ruleController']),
    conditions: readEntries(record['conditions']),
    commands: readEntries(record['commands']),
  };
}

/** What the condition screen hands to the editor. */
export interface ConditionEntry {
  uid: string;
  memberProperty: string;
  memberValue: MemberValue;
  constraint: Constraint;
  capability: CapabilityName;
  headingString: string;
  roomName?: string;
  /** The title: the device's name. */
  conditionType?: string;
  iconGrey?: string;
  deviceSelectedFrom: 'WHEN' | 'BUT ONLY';
  conditionUid?: string;
}

/** A condition in one of the editor's lists. */
export interface SelectedCondition extends DeviceCondition {
  headingString: string;
  roomName?: string;
  /** The title: the device's name. */
  type?: string;
  iconGrey?: string;
  /** The device's type, on conditions refilled from a stored rule. */
  conditionType?: string;
}

/** What the time screen hands to the editor. */
export interface TimeEntry {
  hh: string | number;
  mm: string | number;
  ss: string | number;
  /** 24-hour text. */
  time: string;
  conditionUid?: string;
}

export interface SelectedTime extends TimeEntry {
  /** 12-hour text. */
  time: string;
  time24: string;
}

/** What the command screens hand to a rule or a scene. */
export interface CommandEntry {
  uid: string;
  memberProperty?: string;
  memberValue?: MemberValue;
  /** A stored device command keeps its 0, or has no kind. */
  commandType?: 'DEVICE' | 'SCENE' | 'AUTOMATION' | 0 | '0';
  headingString?: string;
  roomName?: string;
  /** The title: the name of the device, scene or rule. */
  type?: string;
  iconGrey?: string;
  commandUid?: string;
  /** Scenes only: a thermostat's set point, and the command that goes before the main one. */
  setPointValue?: number;
  subCommand?: CommandEntry;
}

export interface SelectedCommand extends Omit<CommandEntry, 'commandType'> {
  commandType: RuleCommandType;
}
