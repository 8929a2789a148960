import { Injectable } from '@angular/core';

import { Constants } from '../constants';
import {
  type CapabilityInstance,
  type CapabilityName,
  type Device,
  type DeviceDisplay,
  type IpsoMember,
  type MemberValue,
  instanceOf,
  readMember,
  valueNames,
} from './device';
import { kindOf } from './kinds';
import { type Fault, faultOf } from './kinds/fault';
import { isLight } from './kinds/lights';
import { lockText } from './kinds/locks';
import { isSensorCapability, shownReading } from './kinds/sensors';
import { noteMode } from './kinds/thermostat';
import { reportedState } from './kinds/two-state';
import { getIconType } from './icon.provider';

export interface RankEntry {
  capability: CapabilityName;
  /** How many earlier entries bear the same name. */
  occurence: number;
}

/** Reads capability instances: what they hold, how it shows, and how it is commanded. */
@Injectable({ providedIn: 'root' })
export class IPSOProvider {
  /** Completes records in place: they show what their devices last reported. */
  fillDevicesWithIPSOValues(devices: readonly Device[]): void {
    for (const device of devices) this.fill(device);
  }

  toRankArray(capabilities: readonly CapabilityName[] | null | undefined): RankEntry[] {
    const seen = new Map<CapabilityName, number>();
    return (capabilities ?? []).map((capability) => {
      const occurence = seen.get(capability) ?? 0;
      seen.set(capability, occurence + 1);
      return { capability, occurence };
    });
  }

  /** The position is that of the capability's entry in the device's list. */
  getMemberPropValue(device: Device, occurence: number, position: number): IpsoMember {
    const capability = device.capabilities?.[position] ?? 'UnknownCapability';
    const instance: CapabilityInstance = instanceOf(device, capability, occurence) ?? {};
    const traits = traitsOf(capability, device, instance);
    const value = readMember(instance, traits.property);
    return {
      settingField: traits.property,
      value,
      displayValue: value,
      displayType: 'TEXT',
      unit: '',
      valueType: 'TEXT',
      ...traits,
      ...(isSensorCapability(capability) && shownReading(capability, device.deviceType, value)),
      ...(capability === 'DoorLockKeyPad' && { displayValue: lockText(value) }),
      capabilityIsSensor: isSensorCapability(capability),
      fullProperty: `${capability}/${occurence}/${traits.property}`,
    };
  }

  /** Shows the value as the device's state; a thermostat without a number shows its set point. */
  setDisplayProperties(device: Device, value?: MemberValue, progress = false): void {
    const fault = faultOf(device);
    const display = fault
      ? faultDisplay(fault)
      : kindOf(device.deviceType).display?.(device, value);
    if (!display) return;
    if (progress && !fault)
      display.cssClass = (display.cssClass ?? '') + Constants.BINARY_ANIMATE_CLASS;
    device.display = display;
  }

  setDisplayPropertiesDeviceList(device: Device, value?: MemberValue, progress = false): void {
    device.deviceListCssClass = progress
      ? Constants.STATUS_CSS_ANIMATE
      : device.status === 'offline'
        ? Constants.STATUS_CSS_OFFLINE
        : kindOf(device.deviceType).isOn?.(value)
          ? Constants.STATUS_CSS_ON
          : Constants.STATUS_CSS_OFF;
  }

  getCapIndexForThermostat(device: Device, selMode?: string): 0 | 1 {
    return noteMode(device, selMode);
  }

  private fill(device: Device): void {
    const { icon, iconGrey, displayName } = getIconType(device.deviceType);
    Object.assign(device, { icon, iconGrey, displayName, display: {}, isBusy: false });
    const { tile } = kindOf(device.deviceType);
    if (tile && device.capabilityInfo !== 'none') device.uiDeviceType = tile;

    const entries = this.toRankArray(device.capabilities);
    for (const [position, { capability, occurence }] of entries.entries()) {
      const instance = instanceOf(device, capability, occurence);
      if (instance) instance.ipsoMember = this.getMemberPropValue(device, occurence, position);
    }

    // Whatever else a device lists, and in whichever order: its state is where its commands go.
    const state = reportedState(device);
    this.setDisplayProperties(device, state);
    this.setDisplayPropertiesDeviceList(device, state);
  }
}

type Traits = Pick<IpsoMember, 'property' | 'displayLabel'> & Partial<IpsoMember>;

function traitsOf(
  capability: CapabilityName,
  device: Device,
  instance: CapabilityInstance,
): Traits {
  const displayLabel = kindOf(device.deviceType).label ?? Constants.STATUS;
  switch (capability) {
    case 'IPSOActuation':
      return isLight(device)
        ? { property: 'dimmer', displayLabel, displayType: 'RANGE', valueType: 'NUMBER' }
        : { property: 'onOff', displayLabel, displayType: 'TOGGLE' };
    case 'DoorLockKeyPad': {
      const property = ownMember(instance);
      return { property, displayLabel, displayType: property ? 'TOGGLE' : 'TEXT' };
    }
    case 'IPSOOnOffSwitch':
      return { property: 'digitalInputState', displayLabel };
    case 'IPSOTemperature':
      return { property: 'sensorValue', displayLabel: 'Temperature', unit: 'DEGREE' };
    case 'IPSOHumidity':
      return { property: 'sensorValue', displayLabel: 'Humidity', unit: 'PERCENT' };
    case 'IPSOSetPoint':
      return {
        property: Constants.SETPOINT_VALUE,
        displayLabel: 'Set Point',
        displayType: 'RANGE',
        unit: 'DEGREE',
        valueType: 'NUMBER',
      };
    case 'ClimateControl':
      return { property: Constants.CONTROL_MODE, displayLabel: 'Mode' };
    case 'IPSOPowerMeasurement':
      return {
        property: 'activePower',
        displayLabel: 'Consumption',
        unit: 'WATTS',
        valueType: 'NUMBER',
      };
    case 'ColourControl':
      return {
        property: 'rgbValue',
        displayLabel: 'Color',
        rgbValue: 'rgbValue',
        warmWhiteValue: 'warmWhiteValue',
        coolWhiteValue: 'coolWhiteValue',
      };
    case 'SensorAlarm':
    case 'ZwaveBasicControl':
    case 'UnknownCapability':
      return { property: ownMember(instance), displayLabel };
    default:
      // What cameras hold is read by their own screens; their accounts never get this far.
      return { property: '', displayLabel: '' };
  }
}

/**
 * Locks and alarms name the one member that holds their state themselves: none does before the first
 * report.
 */
function ownMember(instance: CapabilityInstance): string {
  const names = valueNames(instance);
  return names.find((name) => typeof readMember(instance, name) === 'boolean') ?? names[0] ?? '';
}

function faultDisplay(text: Fault): DeviceDisplay {
  return { text, cssClass: `${Constants.BINARY_OFF_CLASS} ${Constants.BINARY_ERROR_CLASS}` };
}
