import type { Room } from '../rooms/room';
import { readNumber } from '../transport/answer';
import { isOn } from './kinds/switches';

export type DeviceType =
  | 'dimmer'
  | 'doorlock'
  | 'lightbulb'
  | 'camera'
  | 'contactsensor'
  | 'plug'
  | 'plugmeter'
  | 'lampmount'
  | 'siren'
  | 'motionsensor'
  | 'multisensor'
  | 'thermostat'
  | 'smokedetector'
  | 'doorbell'
  | 'repeater'
  | 'unknown';

/** The kind of tile that shows a device. */
export type UiDeviceType = 'switch' | 'slider' | 'sensor' | 'controller';

export type ControlMode = 'OFF' | 'HEAT' | 'COOL';
export type TemperatureUnit = 'Cel' | 'F';
export type MemberValue = string | number | boolean;

/** How the app reads one capability instance. Rebuilt by every fill, never sent. */
export interface IpsoMember {
  /** The instance's member that holds the current value. */
  property: string;
  /** The member that a command carries. */
  settingField: string;
  value: MemberValue | undefined;
  displayValue: MemberValue | undefined;
  displayLabel: string;
  displayType: 'TOGGLE' | 'RANGE' | 'TEXT';
  unit: 'DEGREE' | 'PERCENT' | 'WATTS' | '';
  valueType: 'NUMBER' | 'TEXT' | 'IMAGE';
  capabilityIsSensor: boolean;
  /** The member path that rules use, such as "IPSOTemperature/0/sensorValue". */
  fullProperty: string;
  /** Names, not values; on colour instances only. */
  rgbValue?: 'rgbValue';
  warmWhiteValue?: 'warmWhiteValue';
  coolWhiteValue?: 'coolWhiteValue';
}

export interface CapabilityInstance {
  instanceID?: number;
  capabilityURN?: string;
  applicationType?: string;
  ipsoMember?: IpsoMember;
}

export interface Actuation extends CapabilityInstance {
  onOff?: boolean;
  /** 0 to 99; 99 is full brightness. */
  dimmer?: number;
}

export interface OnOffSwitch extends CapabilityInstance {
  digitalInputState?: boolean;
}

export interface Reading extends CapabilityInstance {
  sensorValue?: number;
  units?: TemperatureUnit;
}

export interface SetPoint extends CapabilityInstance {
  setPointValue?: number;
  units?: TemperatureUnit;
  /** Marks the set point of the current mode on the detail screen and in the command editor. */
  selected?: boolean;
}

export interface ClimateControl extends CapabilityInstance {
  controlMode?: ControlMode;
}

export interface PowerMeasurement extends CapabilityInstance {
  activePower?: number;
  cumulativeActivePower?: number;
}

export interface ColourControl extends CapabilityInstance {
  /** Red, green and blue, such as "20,25,30". */
  rgbValue?: string;
  warmWhiteValue?: string;
  coolWhiteValue?: string;
  supportedColours?: string;
  range?: string;
}

export interface Media extends CapabilityInstance {
  url?: string;
}

/** A camera's addresses and account: never logged, stored or shown. */
export interface CameraAccess extends CapabilityInstance {
  ipAddress?: string;
  nwAddress?: string;
  username?: string;
  password?: string;
}

export interface CameraEvent extends CapabilityInstance {
  eventName?: string;
  eventTrigger?: string;
  eventAction?: string;
  eventMediaFilePrefix?: string;
  eventEnable?: 'yes' | 'no';
  eventDuration?: number;
  /** The detail screen's check box. */
  _eventEnable?: boolean;
}

export interface CameraStorage extends CapabilityInstance {
  type?: string;
  size?: string | number;
  usage?: string | number;
  status?: string;
}

interface CapabilityInstances {
  IPSOActuation: Actuation;
  IPSOOnOffSwitch: OnOffSwitch;
  IPSOTemperature: Reading;
  IPSOHumidity: Reading;
  IPSOSetPoint: SetPoint;
  IPSOPowerMeasurement: PowerMeasurement;
  ClimateControl: ClimateControl;
  ColourControl: ColourControl;
  /** One more member, named by the device, holds the state. */
  DoorLockKeyPad: CapabilityInstance;
  SensorAlarm: CapabilityInstance;
  Media: Media;
  Camera: CameraAccess;
  CameraEvent: CameraEvent;
  RecordFiles: CapabilityInstance;
  Storage: CameraStorage;
  ZwaveBasicControl: CapabilityInstance;
  UnknownCapability: CapabilityInstance;
}

export type CapabilityName = keyof CapabilityInstances;

/** What a tile shows; replaced whole by every new state. */
export interface DeviceDisplay {
  text?: string | number;
  cssClass?: string;
  range?: number;
  /** "rgb(20,25,30)" */
  rgb?: string;
  units?: TemperatureUnit;
}

/**
 * One smart-home device, as the IoT module sends it and with what the app adds. Stores, tiles and
 * screens share these objects and change them in place: never clone one, never send one back.
 */
export interface Device {
  endpointclientname: string;
  name?: string;
  /** The module also lists its own controller, as "Controller" or without a type. */
  deviceType?: DeviceType | 'controller' | 'Controller' | '';
  status?: 'online' | 'offline';
  /** 0 no fault, 10009 asleep, anything else above 0 a fault. */
  errorCode?: number;
  networkType?: 'zwave' | 'zigbee' | 'wifi';
  /** 1 battery, 6 external supply. */
  availablePowerSource?: number;
  batteryLevel?: number;
  /** 0 normal, 1 low, 2 unknown. */
  batteryState?: number;
  /** The id of the device's room, or "No". */
  isCollectionMember?: string;
  isFavourite?: boolean;
  nonPreferred?: boolean;
  /** False for devices that only report. */
  settable?: boolean;
  eventSeverity?: 'Info' | 'Emergency';
  capabilityInfo?: 'single' | 'multi' | 'none';
  /** A name that stands n times has n instances. */
  capabilities?: CapabilityName[] | null;
  capability?: { [Name in CapabilityName]?: CapabilityInstances[Name][] } | null;
  manufacturer?: string;
  modelNumber?: string;
  firmwareVersion?: string;
  softwareVersion?: string;
  protocolVersion?: string;

  // Added by IPSOProvider
  icon?: string;
  iconGrey?: string;
  displayName?: string;
  display?: DeviceDisplay;
  /** From a command until the device reports. */
  isBusy?: boolean;
  uiDeviceType?: UiDeviceType;
  selectedMode?: Lowercase<ControlMode>;
  deviceListCssClass?: string;

  // Added by screens
  deviceRoomObj?: Room;
  deviceRoomName?: string;
  /** What a scene does with the device. */
  description?: string;
  displayStatusText?: string;
  displayStatusCss?: string;
  checked?: boolean;
  tagText?: string;
  deviceSelectedFrom?: string;
}

/** What a device is asked for: one new value for a member of a capability instance. */
export interface DeviceCommand {
  capability: CapabilityName;
  index?: number;
  member: string;
  value: MemberValue;
}

/** One reading of a sensor, or the connection of a repeater. */
export interface SensorTile {
  endpointclientname: string;
  name?: string;
  displayValue?: MemberValue;
  deviceType?: Device['deviceType'];
  unit: IpsoMember['unit'];
  /** Empty for a repeater. */
  capabilityString: CapabilityName | '';
  valueType: IpsoMember['valueType'];
  errorCode?: number;
  status?: Device['status'];
  errorText?: 'offline' | 'SLEEPING' | 'ERROR';
}

/** The instance that the n-th entry of a capability's name stands for. */
export function instanceOf<Name extends CapabilityName>(
  device: Device,
  capability: Name,
  index = 0,
): CapabilityInstances[Name] | undefined {
  return device.capability?.[capability]?.[index];
}

/** The device with one of its readings alone, as a rule's conditions know it; both share the reading. */
export function reducedTo(
  device: Device,
  capability: CapabilityName,
  instance: CapabilityInstance,
): Device {
  return { ...device, capabilities: [capability], capability: { [capability]: [instance] } };
}

/** Some devices report these members in another form than the documented one. */
const FORMS = new Map<string, (value: MemberValue) => MemberValue | undefined>([
  ['onOff', isOn],
  ...['dimmer', 'setPointValue'].map((name) => [name, readNumber] as const),
  ...[
    'applicationType',
    'controlMode',
    'rgbValue',
    'warmWhiteValue',
    'coolWhiteValue',
    'url',
    'ipAddress',
    'nwAddress',
    'username',
    'password',
  ].map((name) => [name, String] as const),
]);

/** For members whose names the device or its `ipsoMember` gives. */
export function readMember(instance: object, name: string): MemberValue | undefined {
  const value: unknown = Object.hasOwn(instance, name) ? Reflect.get(instance, name) : undefined;
  if (typeof value !== 'string' && typeof value !== 'number' && typeof value !== 'boolean') {
    return undefined;
  }
  const inForm = FORMS.get(name);
  return inForm ? inForm(value) : value;
}

/** What every instance has beside its values. */
const DESCRIPTION = new Set(['instanceID', 'capabilityURN', 'applicationType', 'ipsoMember']);

/** The names of the members that hold an instance's values. */
export function valueNames(instance: object): string[] {
  return Object.keys(instance).filter((name) => !DESCRIPTION.has(name));
}

/** Takes over the values that are told of an instance; what is left out stays. */
export function takeMembers(instance: CapabilityInstance, told: object): void {
  for (const name of valueNames(told)) {
    const value = readMember(told, name);
    if (value !== undefined) Reflect.set(instance, name, value);
  }
}
