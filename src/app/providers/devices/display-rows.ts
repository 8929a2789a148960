import { Constants } from '../constants';
import { type Device, type IpsoMember, type MemberValue, instanceOf } from './device';
import { NOT_TOLD } from './kinds/device-kind';
import { troubleOf } from './kinds/fault';
import { stateMember } from './kinds/two-state';

/** One row of the device's state: something to read, to switch or to set. */
export interface DisplayRow {
  label: string;
  value: MemberValue | undefined;
  type: IpsoMember['displayType'];
  unit: IpsoMember['unit'];
}

/** What stands in the place of a device's own rows; undefined when those show. */
export function statusRow(device: Device): DisplayRow | undefined {
  const connected = device.deviceType === 'repeater' ? Constants.CONNECTED : undefined;
  const status = troubleOf(device) ?? connected;
  return status ? { label: Constants.STATUS, value: status, type: 'TEXT', unit: '' } : undefined;
}

export function capabilityRows(device: Device): DisplayRow[] {
  const state = stateMember(device);
  return (device.capabilities ?? []).flatMap((capability): DisplayRow[] => {
    const member = instanceOf(device, capability)?.ipsoMember;
    // What else claims to tell the state, such as the raw value of the device's radio, can differ.
    if (!member || (member !== state && member.displayLabel === state?.displayLabel)) return [];
    const { displayLabel: label, displayValue: value, displayType: type } = member;
    const unit = value === NOT_TOLD ? '' : member.unit;
    if (device.deviceType !== 'doorlock' || type !== 'TOGGLE')
      return [{ label, value, type, unit }];
    // A lock's label is its state.
    return [{ label: String(value), value: value === Constants.LOCKED, type, unit }];
  });
}
