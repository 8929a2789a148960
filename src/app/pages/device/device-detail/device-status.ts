import { Constants } from '../../../providers/constants';
import {
  type Device,
  type IpsoMember,
  type MemberValue,
  instanceOf,
  takeMembers,
} from '../../../providers/devices/device';
import { isAbout, takeBattery } from '../../../providers/devices/device-event';
import { troubleOf } from '../../../providers/devices/kinds/fault';
import type { IPSOProvider } from '../../../providers/devices/ipso.provider';
import type { DeviceEvent } from '../../../providers/live-events/live-event';

/** One row of the device's state: something to read, to switch or to set. */
export interface DisplayRow {
  label: string;
  value: MemberValue | undefined;
  type: IpsoMember['displayType'];
  unit: IpsoMember['unit'];
}

export enum BatterySource {
  Internal = 1,
  External = 6,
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

/** Which ways out of the home a device has: a Z-Wave device is to be unpaired while it answers. */
export function waysOut({ status, networkType, errorCode }: Device) {
  if (status === 'offline') return { unpair: false, delete: true };
  if (status !== 'online') return { unpair: false, delete: false };
  const staysUntilUnpaired = networkType === 'zwave' || networkType === 'wifi';
  return {
    unpair: networkType === 'zwave',
    delete: errorCode !== 0 || !staysUntilUnpaired,
  };
}

/** Brings the record to what an event says of it. True when its capabilities may have changed. */
export function mergeOwnEvent(device: Device, event: DeviceEvent, ipso: IPSOProvider): boolean {
  if (!isAbout(device, event)) return false;
  if (event.eventType === Constants.DEVICE_ALARM) {
    takeBattery(device, event);
    return false;
  }

  const named = device.capabilities?.filter((name) => event.data[name]) ?? [];
  const capability = named.at(-1);
  const reported = capability && event.data[capability]?.[0];
  if (!capability || !reported) return false;

  // The event does not say which of a thermostat's set points it means: it is the one in use.
  const ofCurrentMode = device.deviceType === 'thermostat' && named.includes('IPSOSetPoint');
  const index = ofCurrentMode ? ipso.getCapIndexForThermostat(device) : 0;
  const instance = instanceOf(device, capability, index);
  if (!instance?.ipsoMember) return false;
  takeMembers(instance, reported, instance.ipsoMember.property);
  ipso.fillDevicesWithIPSOValues([device]);
  return true;
}
