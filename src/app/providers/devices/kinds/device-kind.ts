import type { UiDeviceType } from '../device';
import type { DeviceCondition } from '../../automations/rule';

/** What one type of device means to the screens that treat all devices alike. */
export interface DeviceKind {
  /** None for devices whose tile follows from their type. */
  tile?: UiDeviceType;
  /** What stands beside the device's main control. */
  label?: string;
  /** The sentence of a command; the value comes as text. */
  command?: (value: string) => string;
  /** The sentence of a condition, with "&deg;" and "&#37;" for the signs. */
  condition?: (condition: Readonly<ConditionParts>) => string;
}

export type ConditionParts = Partial<
  Pick<DeviceCondition, 'memberValue' | 'constraint' | 'memberProperty'>
>;
