import { Injectable } from '@angular/core';

import { Constants } from '../constants';
import type { Device, MemberValue } from '../devices/device';
import { readNumber } from '../transport/answer';
import { kindOf } from '../devices/kinds';
import type { ConditionParts } from '../devices/kinds/device-kind';
import type { CommandEntry, RuleCommand, SelectedCommand, TimeCondition } from './rule';
import { clockTime } from './time-of-day';

/** Puts conditions and commands into short sentences. */
@Injectable({ providedIn: 'root' })
export class AutomationDescriptionProvider {
  /** The sentence of a device's command; empty for a device that takes none. */
  getDescription(deviceType: Device['deviceType'], value: MemberValue | undefined): string {
    return kindOf(deviceType).command?.(String(value)) ?? '';
  }

  /** The sentence of any command of a rule or scene. */
  getCommandDescription(
    command: Partial<
      Pick<CommandEntry | SelectedCommand | RuleCommand, 'commandType' | 'memberValue'>
    >,
    device?: Device,
  ): string {
    switch (command.commandType) {
      case Constants.AUTOMATION:
      case 2:
        return String(command.memberValue) === Constants.TRUE
          ? Constants.ACTIVATE
          : Constants.DEACTIVATE;
      case Constants.SCENE:
        return Constants.EXECUTE;
      default:
        return this.getDescription(device?.deviceType, command.memberValue);
    }
  }

  /** Carries "&deg;" and "&#37;" for its signs: show it through `shownSentence`. */
  getDescriptionForCondition(
    condition: ConditionParts & Partial<Pick<TimeCondition, 'hh' | 'mm'>>,
    device?: Device,
  ): string {
    const { hh, mm } = condition;
    if (readNumber(hh) !== undefined) return Constants.WHEN_ITS + clockTime(hh ?? 0, mm ?? 0);
    return kindOf(device?.deviceType).condition?.(condition) ?? '';
  }
}

/** A condition sentence as plain text: only the sign at its end is the app's own. */
export function shownSentence(sentence: string): string {
  return sentence.replace(/&deg;$/, '°').replace(/&#37;$/, '%');
}
