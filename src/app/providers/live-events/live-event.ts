import { type JsonRecord, asRecord, isRecord, readNumber } from '../transport/answer';
import { Constants } from '../constants';

/**
 * One event of the home. The IoT module sends them over its live socket, in `properties.notify` of
 * a JSON frame; push messages carry the same members flat, with `data` as JSON text.
 */
export interface LiveEvent {
  eventType?: string;
  deviceType?: string;
  /** Names the device, as the member of the same name does in the device's record. */
  endpointclientname?: string | number;
  name?: string;
  message?: string;
  /** "Info" and "Emergency" raise an alert. */
  eventSeverity?: string;
  /** Its members depend on `eventType`; empty when the event came without any. */
  data: JsonRecord;
}

/** The changed members of a capability's instances, by the capability's name. */
export type CapabilityChanges = Readonly<Record<string, readonly JsonRecord[]>>;

export interface CapabilityEvent extends LiveEvent {
  eventType:
    typeof Constants.DEVICE_STATUS_CHANGE | typeof Constants.DEVICE_CAPABILITY_STATUS_CHANGE;
  data: CapabilityChanges;
}

export interface BatteryEvent extends LiveEvent {
  eventType: typeof Constants.DEVICE_ALARM;
  data: Readonly<{ batteryLevel?: number; batteryState?: number }>;
}

export type DeviceEvent = CapabilityEvent | BatteryEvent;

export interface AutomationEvent extends LiveEvent {
  eventType:
    typeof Constants.SCENE_EVENT | typeof Constants.RULE_EVENT | typeof Constants.SCHEDULE_EVENT;
}

/** What the event streams hold while there is nothing to tell. */
export interface NoEvent {
  eventType?: undefined;
  endpointclientname?: undefined;
}

/** The one event that a parsed frame of the live socket tells; further ones do not count. */
export function firstEvent(frame: unknown): LiveEvent | undefined {
  const notify = asRecord(asRecord(frame)['properties'])['notify'];
  const first: unknown = Array.isArray(notify) ? notify[0] : undefined;
  return isRecord(first) ? readEvent(first) : undefined;
}

export function readEvent(source: JsonRecord): LiveEvent {
  const event: LiveEvent = { data: asRecord(source['data']) };
  for (const member of ['eventType', 'deviceType', 'name', 'message', 'eventSeverity'] as const) {
    const value = source[member];
    if (typeof value === 'string') event[member] = value;
  }
  const id = source['endpointclientname'];
  if (typeof id === 'string' || typeof id === 'number') event.endpointclientname = id;
  return event;
}

/** The event as the screens that show devices take it; undefined when it does not concern them. */
export function asDeviceEvent(event: LiveEvent): DeviceEvent | undefined {
  const { eventType, data } = event;
  if (event.deviceType === 'controller') return undefined;
  switch (eventType) {
    case Constants.DEVICE_STATUS_CHANGE:
    case Constants.DEVICE_CAPABILITY_STATUS_CHANGE:
      return { ...event, eventType, data: capabilityChanges(data) };
    case Constants.DEVICE_ALARM: {
      const batteryLevel = readNumber(data['batteryLevel']);
      const batteryState = readNumber(data['batteryState']);
      return {
        ...event,
        eventType,
        data: {
          ...(batteryLevel !== undefined && { batteryLevel }),
          ...(batteryState !== undefined && { batteryState }),
        },
      };
    }
    default:
      return undefined;
  }
}

export function isAutomationEvent(event: LiveEvent): event is AutomationEvent {
  return (
    event.eventType === Constants.SCENE_EVENT ||
    event.eventType === Constants.RULE_EVENT ||
    event.eventType === Constants.SCHEDULE_EVENT
  );
}

function capabilityChanges(data: JsonRecord): CapabilityChanges {
  const changes: [string, JsonRecord[]][] = [];
  for (const [capability, instances] of Object.entries(data)) {
    if (Array.isArray(instances)) changes.push([capability, instances.map(asRecord)]);
  }
  return Object.fromEntries(changes);
}
