/** The members of one capability instance. */
export type Values = Record<string, unknown>;
/** Instances by capability, as records and events carry them. */
export type Capabilities = Record<string, Values[]>;

/** A device as the IoT module tells it. */
export interface DeviceRecord {
  endpointclientname: string;
  name: string;
  deviceType: string;
  status: 'online' | 'offline';
  /** 0 when all is well, 10009 while the device sleeps. */
  errorCode: number;
  networkType: 'zwave' | 'zigbee' | 'wifi';
  /** 1: a battery inside, 6: the mains. */
  availablePowerSource: 1 | 6;
  batteryLevel: number;
  /** 0: normal, 1: low, 2: not known. */
  batteryState: number;
  /** The room's identifier or "No". */
  isCollectionMember: string;
  isFavourite: boolean;
  nonPreferred: boolean;
  settable: boolean;
  eventSeverity: string;
  /**
   * Follows from the length of the capabilities list: 0 gives "none", 1 "single", more "multi".
   */
  capabilityInfo: 'single' | 'multi' | 'none';
  /**
   * One entry for each instance, so a thermostat names IPSOSetPoint twice, while its capability
   * member has that key once with two instances.
   */
  capabilities: string[];
  capability: Capabilities;
  manufacturer: string;
  modelNumber: string;
  firmwareVersion: string;
  softwareVersion: string;
  protocolVersion: string;
  serialNumber: string;
  vendorInfo: string;
  iconType: string;
  type: 'DEVICE';
  error: null;
}

/**
 * What sets one kind apart. device() fills in the rest, so an empty kind still gives a complete
 * record.
 */
interface Kind {
  /** In the device's own order, which starts with what it can be told. */
  capabilities?: [name: string, values: Values][];
  /**
   * Left out, it becomes "zwave".
   */
  network?: DeviceRecord['networkType'];
  /**
   * Gives power source 1 and level 82; without it the record says 6 and 100.
   */
  battery?: true;
  /** Only reports and takes no commands. */
  sensor?: true;
}

/**
 * "satisfies" checks each entry against Kind yet keeps the exact keys, from which DeviceKind is
 * made. With a plain Record annotation, DeviceKind would be just string and a misspelt kind would
 * compile.
 */
const KINDS = {
  dimmer: { capabilities: [['IPSOActuation', { onOff: true, dimmer: 99 }]] },
  doorlock: { capabilities: [['DoorLockKeyPad', { lockState: true }]], battery: true },
  lightbulb: {
    capabilities: [
      ['IPSOActuation', { onOff: true, dimmer: 63 }],
      [
        'ColourControl',
        {
          rgbValue: '255,170,80',
          warmWhiteValue: '0',
          coolWhiteValue: '0',
          supportedColours: 'RED,GREEN,BLUE,COOL_WHITE,WARM_WHITE',
          range: '0,255',
        },
      ],
    ],
    network: 'zigbee',
  },
  camera: {
    capabilities: [
      ['Media', { url: 'http://video/mjpg.cgi' }],
      [
        'Camera',
        {
          ipAddress: '192.168.1.40',
          nwAddress: 'camera.example:8443',
          username: 'viewer',
          password: 'view&1',
        },
      ],
      [
        'CameraEvent',
        {
          eventName: 'MotionRec',
          eventTrigger: 'MOTION',
          eventAction: 'VIDEO',
          eventMediaFilePrefix: 'motion',
          eventEnable: 'no',
          eventDuration: 10,
        },
      ],
      ['Storage', { type: 'SD', size: '32000', usage: '5400', status: 'OK' }],
    ],
    network: 'wifi',
    sensor: true,
  },
  contactsensor: {
    capabilities: [['IPSOOnOffSwitch', { digitalInputState: false }]],
    battery: true,
    sensor: true,
  },
  plug: { capabilities: [['IPSOActuation', { onOff: false }]] },
  plugmeter: {
    capabilities: [
      ['IPSOActuation', { onOff: true }],
      ['IPSOPowerMeasurement', { activePower: 84, cumulativeActivePower: 3.2 }],
    ],
  },
  lampmount: { capabilities: [['IPSOActuation', { onOff: true }]] },
  siren: { capabilities: [['IPSOActuation', { onOff: false }]] },
  motionsensor: {
    capabilities: [['IPSOOnOffSwitch', { digitalInputState: false }]],
    battery: true,
    sensor: true,
  },
  multisensor: {
    capabilities: [
      ['IPSOTemperature', { sensorValue: 21.5, units: 'Cel' }],
      ['IPSOHumidity', { sensorValue: 48 }],
    ],
    battery: true,
    sensor: true,
  },
  thermostat: {
    capabilities: [
      ['IPSOTemperature', { sensorValue: 19.5, units: 'Cel' }],
      ['IPSOSetPoint', { setPointValue: 21, units: 'Cel', applicationType: 'heat' }],
      ['IPSOSetPoint', { setPointValue: 25, units: 'Cel', applicationType: 'cool' }],
      ['ClimateControl', { controlMode: 'HEAT' }],
    ],
    battery: true,
  },
  smokedetector: {
    capabilities: [['SensorAlarm', { alarmState: 0 }]],
    battery: true,
    sensor: true,
  },
  doorbell: {
    capabilities: [['IPSOOnOffSwitch', { digitalInputState: false }]],
    network: 'zigbee',
    battery: true,
    sensor: true,
  },
  repeater: { sensor: true },
  unknown: { capabilities: [['UnknownCapability', {}]] },
  /** The module's own radio, listed among the devices. */
  Controller: {},
  '': {},
} satisfies Record<string, Kind>;

export type DeviceKind = keyof typeof KINDS;

/** A healthy device of this kind; the last two arguments change its record and its readings. */
export function device(
  deviceType: DeviceKind,
  endpointclientname: string,
  name: string,
  record: Partial<DeviceRecord> = {},
  readings: Capabilities = {},
): DeviceRecord {
  // Widened to Kind, because the exact types in KINDS lack the optional members that an entry
  // leaves out.
  const kind: Kind = KINDS[deviceType];
  const capability: Capabilities = {};
  for (const [capabilityName, values] of kind.capabilities ?? []) {
    // A name that comes again adds to the same list. For the thermostat, the set point 21 for
    // "heat" becomes instance 0 and 25 for "cool" instance 1.
    const instances = (capability[capabilityName] ??= []);
    // The length is read before the push, so it is the index of the new instance, both as its
    // instanceID and to pick its readings. Readings come last and win over the kind's values;
    // those for a capability that the kind lacks are ignored. The spread copies the values, so a
    // later change to one device leaves KINDS and its other devices alone.
    instances.push({
      instanceID: instances.length,
      capabilityURN: `com.olvenu.domvaro.model.capabilities.${capabilityName}`,
      ...values,
      ...readings[capabilityName]?.[instances.length],
    });
  }
  const capabilities = (kind.capabilities ?? []).map(([capabilityName]) => capabilityName);
  // The given record is spread last and member by member: a capability in it replaces the whole
  // one built above, and the lists derived from the kind are not worked out again.
  return {
    endpointclientname,
    name,
    deviceType,
    status: 'online',
    errorCode: 0,
    networkType: kind.network ?? 'zwave',
    availablePowerSource: kind.battery ? 1 : 6,
    batteryLevel: kind.battery ? 82 : 100,
    batteryState: 0,
    isCollectionMember: 'No',
    isFavourite: false,
    nonPreferred: false,
    settable: !kind.sensor,
    eventSeverity: 'Info',
    capabilityInfo: (['none', 'single'] as const)[capabilities.length] ?? 'multi',
    capabilities,
    capability,
    manufacturer: 'Acme',
    modelNumber: `AC ${deviceType}`,
    firmwareVersion: '2.4',
    softwareVersion: '1.10',
    protocolVersion: 'NA',
    serialNumber: 'NA',
    vendorInfo: '',
    iconType: '',
    type: 'DEVICE',
    error: null,
    ...record,
  };
}

/** Puts new values into an instance, in the form in which the instance holds them. */
export function applyValues(instance: Values, values: Values): Values {
  // Collects only the members that came, converted. The caller gets these back, not the whole
  // instance.
  const applied: Values = {};
  for (const [member, value] of Object.entries(values)) {
    // The form is taken from the value held before the change, so this has to come before the
    // assignment below.
    applied[member] = inFormOf(instance[member], value);
  }
  Object.assign(instance, applied);
  // The dimmer decides over the switch, even over an onOff in the same call. Sending dimmer "0" to
  // a lamp at 63 stores 0 and turns onOff to false; 20 turns it to true. The returned values do
  // not mention an onOff that changed only here.
  if ('dimmer' in applied && 'onOff' in instance) instance['onOff'] = applied['dimmer'] !== 0;
  return applied;
}

function inFormOf(held: unknown, value: unknown): unknown {
  // Commands may carry words or digits for a boolean: "LOCK", "1" and true give true; "UNLOCK",
  // "0" and any other spelling, "TRUE" among them, give false.
  if (typeof held === 'boolean') return ['true', '1', 'LOCK'].includes(String(value));
  if (typeof held === 'number') return Number(value);
  // Texts stay as they come, and so do members that the instance did not hold before.
  return value;
}
