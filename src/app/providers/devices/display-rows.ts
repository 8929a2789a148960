import { Constants } from '../constants';
import { type Device, type IpsoMember, type MemberValue, instanceOf } from './device';
import { troubleOf } from './kinds/fault';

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
  return (device.capabilities ?? []).flatMap((capability): DisplayRow[] => {
    const member = instanceOf(device, capability)?.ipsoMember;
    if (!member) return [];
    const { displayLabel, displayValue, displayType: type, unit } = member;
    if (device.deviceType !== 'doorlock') {
      return [{ label: displayLabel, value: displayValue, type, unit }];
    }
    // A lock's label is its state.
    const value = displayValue === Constants.LOCKED ? Constants.TRUE : Constants.FALSE;
    return [{ label: String(displayValue), value, type, unit }];
  });
}
