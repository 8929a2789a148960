import { type JsonRecord, isRecord, readEntries, readNumber, readText } from '../transport/answer';
import { type Device, readMember } from './device';

const TEXTS = ['name', 'deviceType', 'networkType', 'isCollectionMember'];
const NUMBERS = ['availablePowerSource', 'batteryLevel', 'batteryState'];

/**
 * A device as the IoT module tells it, made to keep what its type promises. What cannot be read is
 * left out, so that one odd member takes neither the device nor its neighbours from the screens.
 */
export function readDevice(record: JsonRecord): Device {
  const { capabilities, capability } = record;
  return {
    ...record,
    endpointclientname: readText(record['endpointclientname']) ?? '',
    ...Object.fromEntries(TEXTS.map((name) => [name, readText(record[name])])),
    ...Object.fromEntries(NUMBERS.map((name) => [name, readNumber(record[name])])),
    capabilities: Array.isArray(capabilities) ? capabilities.filter(isText) : undefined,
    capability: isRecord(capability) ? readCapabilities(capability) : undefined,
  } as object as Device;
}

/** The devices of a room, or of another record that may lack its list. */
export function readDevices(list: unknown): Device[] {
  return readEntries(list).map(readDevice);
}

function readCapabilities(capability: JsonRecord) {
  const lists = Object.entries(capability).map(([name, list]) => [name, readInstances(list)]);
  return Object.fromEntries(lists.filter(([, instances]) => instances?.length)) as JsonRecord;
}

/** An instance is known by its place: an unreadable one leaves an empty one before others. */
function readInstances(list: unknown): JsonRecord[] {
  if (!Array.isArray(list)) return [];
  const count = list.map(isRecord).lastIndexOf(true) + 1;
  return list.slice(0, count).map((instance) => (isRecord(instance) ? readInstance(instance) : {}));
}

function readInstance(instance: JsonRecord): JsonRecord {
  const members = Object.keys(instance).map((name) => [name, readMember(instance, name)] as const);
  return Object.fromEntries(members.filter(([, value]) => value !== undefined));
}

function isText(value: unknown): value is string {
  return typeof value === 'string';
}
