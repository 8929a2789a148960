/*
 * Turns a stored condition or command back into a device that a page can show and change. Both
 * update functions go through preset, which finds an online, faultless match, copies it and writes
 * the entry's value into the copy. For a condition the copy is then cut down to the one reading;
 * for a command it stays whole. isUnwell uses the same matching but looks for a device with a
 * fault.
 */
import type { SelectedCommand, SelectedCondition } from '../../../providers/automations/rule';
import { Constants } from '../../../providers/constants';
import {
  type CapabilityInstance,
  type CapabilityName,
  type Device,
  instanceOf,
  reducedTo,
} from '../../../providers/devices/device';
import { isFaultless } from '../../../providers/devices/kinds/fault';

type Entry = SelectedCondition | SelectedCommand;

/** The condition's device with that one reading alone, ready to be changed. */
export function updateDeviceWithSelectedCondition(
  devices: readonly Device[],
  condition: SelectedCondition,
  kind: 'WHEN' | 'BUT ONLY',
): Device | undefined {
  const found = preset(devices, condition, kind);
  return found && reducedTo(found.device, found.capability, found.instance);
}

export function updateDeviceWithSelectedCommand(
  devices: readonly Device[],
  command: SelectedCommand,
): Device | undefined {
  return preset(devices, command, Constants.DO)?.device;
}

/** Whether the device is there but cannot be asked now. */
export function isUnwell(devices: readonly Device[], entry: Entry): boolean {
  return devices.some((device) => isMeant(device, entry) && !isFaultless(device));
}

/** The next page shows what it gets as the device: the entry's value stands for the device's own. */
function preset(devices: readonly Device[], entry: Entry, kind: string) {
  // The copy keeps the writes below out of the caller's list. Without a match
  // structuredClone(undefined) gives undefined, and the check below ends the search.
  const device = structuredClone(
    devices.find(
      (other) => isMeant(other, entry) && other.status === 'online' && isFaultless(other),
    ),
  );
  const { capability, index, member } = pathOf(entry);
  const instance: CapabilityInstance | undefined = device && instanceOf(device, capability, index);
  if (!device || !instance?.ipsoMember) return undefined;
  device.deviceSelectedFrom = kind;
  // The value has to go to both places that hold it: for "IPSOTemperature/0/sensorValue" and 18.5,
  // sensorValue and ipsoMember.value both become 18.5.
  Reflect.set(instance, member, entry.memberValue);
  instance.ipsoMember.value = entry.memberValue;
  return { device, capability, instance };
}

function isMeant(device: Device, entry: Entry): boolean {
  const { capability } = pathOf(entry);
  return (
    device.endpointclientname === entry.uid && device.capabilities?.includes(capability) === true
  );
}

/** "IPSOTemperature/0/sensorValue" */
function pathOf({ memberProperty = '' }: Entry) {
  // Without a memberProperty the capability is '' and the index NaN.
  const [capability, index, member = ''] = memberProperty.split(Constants.BACK_SLASH);
  return { capability: capability as CapabilityName, index: Number(index), member };
}
