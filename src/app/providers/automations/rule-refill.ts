/*
 * Translates a stored rule back into the fields of the draft, so that the editor can show it.
 * Devices, scenes and other rules are looked up by id in the home; a miss leaves that step out of
 * the draft. The sentences come from the description provider. None of the steps sets a modified
 * flag, so a freshly filled draft counts as unchanged.
 */
import { Constants } from '../constants';
import type { Device } from '../devices/device';
import { type Room, placeName, roomOf } from '../rooms/room';
import type { Scene } from '../scenes/scene';
import type { AutomationDescriptionProvider } from './automation-description.provider';
import {
  type DeviceCondition,
  type Rule,
  type SelectedCondition,
  type TimeCondition,
  type Weekday,
  isSensorRule,
} from './rule';
import type { RuleDraft } from './rule-draft';
import { twoDigits } from './time-of-day';

/** What a rule can refer to. */
interface Home {
  devices: readonly Device[];
  /**
   * Consulted only for a device that brings no room name of its own.
   */
  rooms: readonly Room[];
  scenes: readonly Scene[];
  /**
   * A rule's command can switch another rule, whose name is then shown.
   */
  rules: readonly Rule[];
}

/**
 * Puts a stored rule into an empty draft, as if its steps had just been taken. What refers to
 * something that is gone stays out: it is neither shown nor changed.
 */
export class RuleRefill {
  constructor(
    private readonly draft: RuleDraft,
    private readonly stored: Rule,
    private readonly home: Home,
    private readonly sentences: AutomationDescriptionProvider,
  ) {}

  /**
   * Expects an empty draft: a step whose target is gone returns without clearing what stood there
   * before.
   */
  toFillInfo(): void {
    if (isSensorRule(this.stored)) {
      this.fillCondition();
    } else {
      this.fillTime();
      this.fillDays();
    }
    this.fillCommand();
  }

  /** Of conditions that must all hold, the first is the trigger. */
  private fillCondition(): void {
    const conditions = this.stored.conditions as DeviceCondition[];
    // `flatMap` with an empty list drops a condition whose device is gone and keeps the order of
    // the others.
    const selected = (list: DeviceCondition[]) =>
      list.flatMap((condition) => this.getSelectedCondition(condition) ?? []);
    // Under ANY each condition can set the rule off by itself, so all of them are triggers and
    // none is a further condition.
    if (this.stored.ruleController.allOranyCondition === Constants.ANY) {
      this.draft.selectedConditions_Device_When = selected(conditions);
      return;
    }
    // Conditions a, b and c on three devices give a as trigger and b, c as further ones. If the
    // device of a is gone, the trigger stays empty; b does not move up.
    const [first] = conditions;
    this.draft.selectedConditions_Device_When = selected(conditions.slice(0, 1));
    this.draft.selectedConditions_Device_ButOnly = selected(
      conditions.filter(
        ({ uid, memberProperty }) => uid !== first?.uid || memberProperty !== first.memberProperty,
      ),
    );
  }

  /**
   * The `conditionUid` must come along: by it a later save recognises the stored condition instead
   * of adding a second one.
   */
  private getSelectedCondition(condition: DeviceCondition): SelectedCondition | undefined {
    const device = find(this.home.devices, condition.uid);
    if (!device) return undefined;
    const { uid, memberProperty, memberValue, constraint, conditionUid } = condition;
    return {
      uid,
      memberProperty,
      memberValue,
      constraint,
      conditionUid,
      headingString: this.sentences.getDescriptionForCondition(condition, device),
      roomName: this.roomName(device),
      type: device.name,
      conditionType: device.deviceType,
      iconGrey: device.iconGrey,
    };
  }

  private fillTime(): void {
    const { hh, mm, conditionUid } = this.timeCondition() ?? {};
    // Compared with undefined because 0 is a valid hour and minute; a plain truth test would lose
    // midnight.
    if (hh === undefined || mm === undefined) return;
    // '19' and '30' become 19 and 30 with the time '19:30'. An hour '07' becomes 7, while a minute
    // below ten passes through `twoDigits`.
    const hour = Number(hh);
    const minute = Number(mm) < 10 ? twoDigits(Number(mm)) : Number(mm);
    const time = `${hour}:${minute}`;
    this.draft.addConditionTime({ hh: hour, mm: minute, ss: 0, time, conditionUid });
  }

  /**
   * Reverses the joining done on sending: 'mon,fri' becomes 'mon' and 'fri'.
   */
  private fillDays(): void {
    const days = this.timeCondition()?.days;
    if (days !== undefined) this.draft.selectedDays = days.split(',') as Weekday[];
  }

  /**
   * Reads the first command only, as the draft holds one at most.
   */
  private fillCommand(): void {
    const command = this.stored.commands[0];
    if (!command) return;
    const { uid, memberProperty, memberValue, commandUid } = command;
    switch (command.commandType) {
      // A stored command without a type is taken for a device's, as `addCommand` does too.
      case undefined:
      case 0: {
        const device = find(this.home.devices, uid);
        if (!device) return;
        this.draft.addCommand({
          uid,
          memberProperty,
          memberValue,
          commandUid,
          commandType: Constants.DEVICE,
          headingString: this.sentences.getCommandDescription(command, device),
          roomName: this.roomName(device),
          type: device.name,
          iconGrey: device.iconGrey,
        });
        break;
      }
      case 1: {
        const scene = find(this.home.scenes, uid);
        if (!scene) return;
        // Passes no heading, since the draft gives each scene command the same one.
        this.draft.addCommand({
          uid,
          commandType: Constants.SCENE,
          type: scene.name,
          iconGrey: Constants.SCENE_ICON,
        });
        break;
      }
      case 2: {
        const rule = find(this.home.rules, uid);
        if (!rule) return;
        // No device is passed: for a rule the sentence depends on `memberValue` alone.
        this.draft.addCommand({
          uid,
          memberValue,
          commandUid,
          commandType: Constants.AUTOMATION,
          headingString: this.sentences.getCommandDescription(command),
          type: rule.name,
          iconGrey: Constants.AUTOMATION_ICON,
        });
      }
    }
  }

  /**
   * Undefined for a rule without conditions; both callers allow for that.
   */
  private timeCondition(): Partial<TimeCondition> | undefined {
    return this.stored.conditions[0];
  }

  private roomName(device: Device): string {
    return device.deviceRoomName ?? placeName(roomOf(device, this.home.rooms));
  }
}

/**
 * Undefined means the thing is gone, and the callers then leave the step out.
 */
function find<T extends { endpointclientname: string }>(list: readonly T[], id: string) {
  return list.find(({ endpointclientname }) => endpointclientname === id);
}
