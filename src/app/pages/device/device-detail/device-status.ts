import { Constants } from '../../../providers/constants';
import { type Device, instanceOf, takeMembers } from '../../../providers/devices/device';
import { isAbout, takeBattery } from '../../../providers/devices/device-event';
import type { IPSOProvider } from '../../../providers/devices/ipso.provider';
import type { DeviceEvent } from '../../../providers/live-events/live-event';

export enum BatterySource {
  Internal = 1,
  External = 6,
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

/** Brings the record to what an event says of it. */
export function mergeOwnEvent(device: Device, event: DeviceEvent, ipso: IPSOProvider): void {
  if (!isAbout(device, event)) return;
  if (event.eventType === Constants.DEVICE_ALARM) {
    takeBattery(device, event);
    return;
  }

  const named = device.capabilities?.filter((name) => event.data[name]) ?? [];
  const capability = named.at(-1);
  const reported = capability && event.data[capability]?.[0];
  if (!capability || !reported) return;

  // The event does not say which of a thermostat's set points it means: it is the one in use.
  const ofCurrentMode = device.deviceType === 'thermostat' && named.includes('IPSOSetPoint');
  const index = ofCurrentMode ? ipso.getCapIndexForThermostat(device) : 0;
  const instance = instanceOf(device, capability, index);
  if (!instance?.ipsoMember) return;
  takeMembers(instance, reported, instance.ipsoMember.property);
  ipso.fillDevicesWithIPSOValues([device]);
}
