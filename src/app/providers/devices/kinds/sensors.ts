import { Constants } from '../../constants';
import type { CapabilityName, Device, IpsoMember, MemberValue } from '../device';
import { type ConditionParts, type DeviceKind, NOT_TOLD, deviceIcon } from './device-kind';

export interface ShownReading {
  displayValue: MemberValue | undefined;
  valueType: IpsoMember['valueType'];
}

const SENSOR_CAPABILITIES = new Set<CapabilityName>([
  'IPSOTemperature',
  'IPSOHumidity',
  'IPSOOnOffSwitch',
  'SensorAlarm',
]);

export function isSensorCapability(capability: CapabilityName): boolean {
  return SENSOR_CAPABILITIES.has(capability);
}

/** Readings that are compared with a value. */
export function measures(capability: string | undefined): boolean {
  return capability === 'IPSOTemperature' || capability === 'IPSOHumidity';
}

/** A reading in the words of its sensor; the same after a read as after a live event. */
export function shownReading(
  capability: CapabilityName,
  deviceType: Device['deviceType'],
  value: MemberValue | undefined,
): ShownReading {
  if (value === undefined) return { displayValue: NOT_TOLD, valueType: 'TEXT' };
  const text = String(value);
  if (capability === 'IPSOOnOffSwitch' && deviceType === 'contactsensor') {
    const open = text === 'true' || text === '1';
    return { displayValue: open ? Constants.OPEN : Constants.CLOSED, valueType: 'TEXT' };
  }
  if (capability === 'IPSOOnOffSwitch' && deviceType === 'motionsensor') {
    return text === 'true' || text === '1'
      ? { displayValue: Constants.DETECTED, valueType: 'IMAGE' }
      : { displayValue: Constants.NOT_DETECTED, valueType: 'TEXT' };
  }
  if (capability === 'SensorAlarm' && deviceType === 'smokedetector') {
    const alarm = text === 'true' || text === '255';
    return { displayValue: alarm ? Constants.DETECTED : Constants.NOT_DETECTED, valueType: 'TEXT' };
  }
  if (capability === 'IPSOOnOffSwitch' || capability === 'SensorAlarm') {
    return { displayValue: text, valueType: 'TEXT' };
  }
  return { displayValue: value, valueType: 'NUMBER' };
}

export function degrees(temperature: MemberValue | undefined): string {
  return temperature === undefined || temperature === NOT_TOLD ? NOT_TOLD : `${temperature}°`;
}

/** The condition of a sensor that measures. */
export function comparison({ constraint, memberProperty, memberValue }: ConditionParts): string {
  const words =
    constraint === Constants.CONSTRAINT_GT
      ? Constants.IS_MORE_THAN
      : constraint === Constants.CONSTRAINT_LT
        ? Constants.IS_LESS_THAN
        : Constants.IS_EQUAL_TO;
  const sign = memberProperty === Constants.TEMP_MEMBER_PROPERTY ? '&deg;' : '&#37;';
  return words + String(memberValue) + sign;
}

/** Some of these sensors measure as well. */
function twoState(whenTrue: string, otherwise: string): DeviceKind['condition'] {
  return (condition) => {
    const [capability] = (condition.memberProperty ?? '').split('/');
    if (measures(capability)) return comparison(condition);
    return String(condition.memberValue) === Constants.TRUE ? whenTrue : otherwise;
  };
}

const contactsensor: DeviceKind = {
  icon: deviceIcon('contactsensor', 'ios-log-in-outline', 'Open/Close Sensor', 'doorsensor'),
  tile: 'sensor',
  onlyReports: true,
  label: 'Status',
  condition: twoState(Constants.IS_OPENED, Constants.IS_CLOSED),
};
const motionsensor: DeviceKind = {
  icon: deviceIcon('motionsensor', 'ios-eye-outline', 'Motion Detector', 'motionsensor'),
  tile: 'sensor',
  onlyReports: true,
  label: 'Motion',
  condition: twoState(Constants.IS_DETECTED, Constants.IS_UNDETECTED),
};
const smokedetector: DeviceKind = {
  ...motionsensor,
  icon: deviceIcon('smokedetector', 'ios-flame-outline', 'Smoke Detector', 'smokedetector'),
  label: 'Smoke',
};
const multisensor: DeviceKind = {
  icon: deviceIcon('multisensor', 'ios-browsers-outline', 'Multi-Sensor', 'multisensor'),
  tile: 'sensor',
  onlyReports: true,
  condition: comparison,
};
const doorbell: DeviceKind = {
  icon: deviceIcon('doorbell', 'ios-notifications-outline', 'Door Bell', 'doorbell'),
  onlyReports: true,
  label: 'Doorbell',
  condition: twoState(Constants.IS_RINGING, Constants.IS_NOT_RINGING),
};

export const SENSORS = { contactsensor, motionsensor, smokedetector, multisensor, doorbell };
