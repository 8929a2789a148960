import { Component, type OnInit, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToggle } from '@ionic/angular/ion-toggle';

import { FactGroup } from '../../../components/fact-group/fact-group.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ValueRange } from '../../../components/value-range/value-range.component';
import { CapitalizePipe } from '../../../pipes/capitalize.pipe';
import { AutomationDescriptionProvider } from '../../../providers/automations/automation-description.provider';
import { AutomationProvider } from '../../../providers/automations/automation.provider';
import type {
  ConditionEntry,
  Constraint,
  SelectedCondition,
} from '../../../providers/automations/rule';
import { Constants } from '../../../providers/constants';
import {
  type CapabilityName,
  type Device,
  type IpsoMember,
  type MemberValue,
  instanceOf,
} from '../../../providers/devices/device';
import { measures } from '../../../providers/devices/kinds/sensors';
import { isOn } from '../../../providers/devices/kinds/switches';
import { pageStack } from '../../../providers/navigation/page-stack';

/** What a sensor with two states says of them. */
const STATES: Partial<Record<string, readonly [on: string, off: string]>> = {
  contactsensor: [Constants.OPEN, Constants.CLOSED],
  motionsensor: [Constants.DETECTED, Constants.NOT_DETECTED],
  smokedetector: [Constants.DETECTED, Constants.NOT_DETECTED],
  doorbell: [Constants.RINGING, Constants.NOT_RINGING],
};

const BOUNDS = {
  humidity: { min: 20, max: 100 },
  celsius: { min: -20, max: 50 },
  fahrenheit: { min: -4, max: 122 },
};

/** What a sensor has to report for a rule to start, or to go on. */
@Component({
  selector: 'page-automation-device-value',
  templateUrl: './automation-device-value.page.html',
  imports: [CapitalizePipe, FactGroup, IonIcon, IonToggle, PageFrame, ValueRange],
})
export class AutomationDeviceValuePage implements OnInit {
  /** Reduced to the one instance that the condition watches. */
  deviceData!: Device;
  /** The condition that is changed; none for a new one. */
  conditionData: SelectedCondition | undefined;

  constraint: Constraint = Constants.CONSTRAINT_EQ;
  actualValue: MemberValue = false;
  /** A reading is compared; a state is as the condition wants it or is not. */
  isReading = false;
  headerText = '';
  bounds = BOUNDS.celsius;
  sign = '';
  /** Devices with several readings are introduced by the reading, others by name and room. */
  constraintSelector = false;

  readonly constraints = [
    { value: Constants.CONSTRAINT_EQ, label: 'Equal to' },
    { value: Constants.CONSTRAINT_GT, label: 'Greater than' },
    { value: Constants.CONSTRAINT_LT, label: 'Less than' },
  ];
  readonly isOn = isOn;
  readonly toNumber = Number;

  private readonly rules = inject(AutomationProvider);
  private readonly sentences = inject(AutomationDescriptionProvider);
  private readonly stack = pageStack();

  get _roomName(): string | undefined {
    return this.deviceData.deviceRoomName ?? this.conditionData?.roomName;
  }

  private get states() {
    return STATES[this.deviceData.deviceType ?? ''];
  }

  private get capability(): CapabilityName {
    return this.deviceData.capabilities?.[0] ?? 'UnknownCapability';
  }

  private get member(): IpsoMember | undefined {
    return instanceOf(this.deviceData, this.capability)?.ipsoMember;
  }

  ngOnInit(): void {
    const { deviceType } = this.deviceData;
    this.constraintSelector = deviceType === 'multisensor' || deviceType === 'thermostat';
    this.isReading = measures(this.capability);
    if (this.isReading) this.displayReading();
    this.actualValue = this.startValue(this.conditionData?.memberValue ?? this.member?.value);
    this.constraint = this.conditionData?.constraint ?? this.constraint;
  }

  /** The word for the state that the condition waits for. */
  getDisplayValue(): string | undefined {
    const [on, off] = this.states ?? [];
    return isOn(this.actualValue) ? on : off;
  }

  /** Done: the rule gets the condition. */
  addToConditionArray(): void {
    const condition = this.getCondition();
    void this.stack.pop(() => this.rules.addConditionDevice(condition));
  }

  popPage(): void {
    void this.stack.pop();
  }

  private displayReading(): void {
    const { deviceType, display } = this.deviceData;
    const isHumidity = this.capability === 'IPSOHumidity';
    const ownUnit = instanceOf(this.deviceData, 'IPSOTemperature')?.units;
    const unit = deviceType === 'thermostat' ? (display?.units ?? ownUnit) : ownUnit;
    this.headerText = isHumidity ? Constants.HUMIDITY : Constants.TEMPERATURE;
    this.sign = isHumidity ? '%' : '°';
    if (isHumidity) this.bounds = BOUNDS.humidity;
    else if (unit === 'F') this.bounds = BOUNDS.fahrenheit;
  }

  /**
   * What the controls show is what a rule gets, also when nobody touches them: alarms report their
   * state as a number, and some sensors have not reported at all.
   */
  private startValue(value: MemberValue | undefined): MemberValue {
    if (this.isReading) {
      const isNumber = typeof value === 'number' || (value && !isNaN(Number(value)));
      return isNumber ? value : this.bounds.min;
    }
    if (!this.states) return value ?? false;
    const raised = this.capability === 'SensorAlarm' ? ['1', '255'] : ['1'];
    return raised.includes(String(value)) || (value ?? false);
  }

  private getCondition(): ConditionEntry {
    const { deviceData: device, actualValue: memberValue, constraint } = this;
    const condition = { memberProperty: this.member?.fullProperty ?? '', memberValue, constraint };
    return {
      uid: device.endpointclientname,
      ...condition,
      capability: this.capability,
      headingString: this.sentences.getDescriptionForCondition(condition, device),
      roomName: this._roomName,
      conditionType: device.name,
      iconGrey: device.iconGrey,
      deviceSelectedFrom: device.deviceSelectedFrom === Constants.WHEN ? 'WHEN' : 'BUT ONLY',
      conditionUid: this.conditionData?.conditionUid,
    };
  }
}
