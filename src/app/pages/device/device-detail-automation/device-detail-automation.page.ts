import { NgTemplateOutlet } from '@angular/common';
import { Component, type OnInit, inject } from '@angular/core';

import { ColorRow } from '../../../components/color-row/color-row.component';
import { FactGroup } from '../../../components/fact-group/fact-group.component';
import { SwitchRow } from '../../../components/form-field/switch-row.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ValueRange } from '../../../components/value-range/value-range.component';
import { CapitalizePipe } from '../../../pipes/capitalize.pipe';
import { AutomationDescriptionProvider } from '../../../providers/automations/automation-description.provider';
import { AutomationProvider } from '../../../providers/automations/automation.provider';
import type { CommandEntry } from '../../../providers/automations/rule';
import { Constants } from '../../../providers/constants';
import {
  type Device,
  type MemberValue,
  type SetPoint,
  instanceOf,
} from '../../../providers/devices/device';
import { troubleOf } from '../../../providers/devices/kinds/fault';
import {
  LEVELS,
  isLight,
  levelText,
  sentLevel,
  shownLevel,
} from '../../../providers/devices/kinds/lights';
import { isLocked } from '../../../providers/devices/kinds/locks';
import { degrees } from '../../../providers/devices/kinds/sensors';
import { isOn } from '../../../providers/devices/kinds/switches';
import { setPointIndex, setPointLimits } from '../../../providers/devices/kinds/thermostat';
import { stateMember } from '../../../providers/devices/kinds/two-state';
import { pageStack } from '../../../providers/navigation/page-stack';
import { SceneProvider } from '../../../providers/scenes/scene.provider';
import {
  type DisplayRow,
  capabilityRows,
  statusRow,
} from '../../../providers/devices/display-rows';

/**
 * What a rule or a scene tells one device to do. The page starts from the stored command, or else
 * from the state of the device, and sends nothing.
 */
@Component({
  selector: 'page-device-detail-automation',
  templateUrl: './device-detail-automation.page.html',
  styles: `
    .mode {
      text-transform: capitalize;
    }
  `,
  imports: [
    CapitalizePipe,
    ColorRow,
    FactGroup,
    NgTemplateOutlet,
    PageFrame,
    SwitchRow,
    ValueRange,
  ],
})
export class AutomationDeviceDetailPage implements OnInit {
  deviceData!: Device;
  /** What the rule or scene has stored for the device: a list of one. */
  commandData: CommandEntry[] | undefined;
  fromScenes = false;

  /** The controls of a switch or a lock; the command takes the first. */
  _deviceDisplayObj: DisplayRow[] = [];

  /** The level of a dimmer or a bulb, from 0 to 100, and the bulb's colour. */
  _dimValue = 0;
  rgb: string | undefined;
  warmWhite: string | number = 0;
  coolWhite: string | number = 0;

  /** A thermostat's mode and, for a scene, the set point that goes with it. */
  _selectedMode: string | undefined;
  _tempValue: number | undefined;
  _setpointCaps: SetPoint[] = [];
  _minValue = 2;
  _maxValue = 34;
  _disableSlider = false;
  _currentTemp = '';

  readonly levels = LEVELS;
  readonly levelText = levelText;
  readonly isOn = isOn;

  private readonly rules = inject(AutomationProvider);
  private readonly scenes = inject(SceneProvider);
  private readonly sentences = inject(AutomationDescriptionProvider);
  private readonly stack = pageStack();

  private untouched = '';

  get rgbColor(): string | undefined {
    return this.rgb && `rgb(${this.rgb})`;
  }

  /** Rooms can arrive while the page is open; the store's own records know none. */
  get _roomName(): string | undefined {
    return this.deviceData.deviceRoomName ?? this.stored?.roomName;
  }

  private get stored(): CommandEntry | undefined {
    return this.commandData?.[0];
  }

  private get isLock(): boolean {
    return this.deviceData.deviceType === 'doorlock';
  }

  ngOnInit(): void {
    this.displayDeviceStatus(this.deviceData);
    if (this.stored) this.fillExistingValue(this.stored);
    this.untouched = this.choice();
  }

  /** Also on return from the colour wheel, which leaves its colour with the scene. */
  ionViewDidEnter(): void {
    const { endpointclientname } = this.deviceData;
    const picked = this.scenes.lightBulbArray.find(({ uid }) => uid === endpointclientname);
    if (picked && this.fromScenes) this.setColor(picked.rgb, picked.warmWhite, picked.coolWhite);
  }

  displayDeviceStatus(device: Device): void {
    if (statusRow(device)) return;
    if (device.deviceType === 'thermostat') {
      this._setpointCaps = device.capability?.IPSOSetPoint ?? [];
      this._currentTemp = degrees(instanceOf(device, 'IPSOTemperature')?.ipsoMember?.displayValue);
      this.setMode(instanceOf(device, 'ClimateControl')?.controlMode);
    } else if (isLight(device)) {
      const colour = instanceOf(device, 'ColourControl');
      this._dimValue = shownLevel(Number(instanceOf(device, 'IPSOActuation')?.dimmer ?? 0));
      this.setColor(colour?.rgbValue, colour?.warmWhiteValue, colour?.coolWhiteValue);
    }
    this._deviceDisplayObj = capabilityRows(device).filter(({ type }) => type !== 'TEXT');
  }

  /** The stored command goes before the state of the device. */
  fillExistingValue({ memberValue, setPointValue, subCommand }: CommandEntry): void {
    const device = this.deviceData;
    if (device.deviceType === 'thermostat') {
      this.setMode(String(memberValue), Number(setPointValue));
    } else if (isLight(device)) {
      this._dimValue = shownLevel(Number(memberValue) || 0);
      const colour = String(subCommand?.memberValue).split(',');
      if (colour.length >= 5) this.setColor(colour.slice(0, 3).join(), colour[3], colour[4]);
    } else {
      const [row] = this._deviceDisplayObj;
      if (row) row.value = this.isLock ? isLocked(memberValue) : isOn(memberValue);
    }
  }

  labelOf({ label, value }: DisplayRow): string {
    if (!this.isLock) return label;
    return isOn(value) ? Constants.LOCK : Constants.UNLOCK;
  }

  /** A set point has been switched on or off; without any, the thermostat is off. */
  setThermostatStatus(setPoint: SetPoint): void {
    this.setMode(setPoint.selected ? setPoint.applicationType : Constants.OFF);
  }

  goToColorPickerPage(): void {
    if (this._dimValue <= 0) return;
    const { deviceData, rgbColor: rgb = 'rgb(255,255,255)', warmWhite, coolWhite } = this;
    const load = () => import('../../colorwheel/colorwheel.page').then((m) => m.ColorwheelPage);
    const colorWheel = { rgb, warmWhite, coolWhite };
    void this.stack.push(load, { deviceData, fromScenes: true, colorWheel });
  }

  /** Done: the command goes to the scene or the rule. */
  addToDeviceArray(): void {
    const command = this.getCommand();
    if (!command) return;
    if (this.fromScenes) {
      void this.stack.pop(() => {
        if (this._dimValue <= 0) this.forgetColor();
        this.scenes.addDevicesToScenes(command);
      });
      return;
    }
    const handOver = () => {
      this.rules.addCommand(command);
      this.rules.commandModified = true;
      this.rules.changeDoneColor();
    };
    // For a new command the picker lies below, and has nothing left to ask.
    void (this.commandData ? this.stack.pop(handOver) : this.stack.popWithPrevious(handOver));
  }

  /** Back: a colour from the wheel is forgotten. */
  popPage(): void {
    void this.stack.pop(() => this.forgetColor());
  }

  /** The set point is that of the mode, unless the scene has its own. */
  private setMode(mode: string | undefined, setPointValue?: number): void {
    this._selectedMode = mode?.toUpperCase();
    const isOff = this._selectedMode === Constants.OFF;
    this._disableSlider = isOff || troubleOf(this.deviceData) !== undefined;
    for (const setPoint of this._setpointCaps) {
      setPoint.selected = setPoint.applicationType?.toUpperCase() === this._selectedMode;
    }
    const selected = this._setpointCaps.find((setPoint) => setPoint.selected);
    this._tempValue = isOff ? 0 : [setPointValue, selected?.setPointValue].find(Boolean);
    const limits = setPointLimits(this.deviceData);
    this._minValue = limits?.min ?? this._minValue;
    this._maxValue = limits?.max ?? this._maxValue;
  }

  private setColor(
    rgb: string | undefined,
    warmWhite: string | number = 0,
    coolWhite: string | number = 0,
  ): void {
    Object.assign(this, { rgb, warmWhite, coolWhite });
  }

  private forgetColor(): void {
    const { endpointclientname } = this.deviceData;
    const { lightBulbArray } = this.scenes;
    this.scenes.lightBulbArray = lightBulbArray.filter(({ uid }) => uid !== endpointclientname);
  }

  /** Tells whether anything has been set by hand. */
  private choice(): string {
    const { rgb, warmWhite, coolWhite, _dimValue, _selectedMode, _tempValue } = this;
    const value = isOn(this._deviceDisplayObj[0]?.value);
    return [rgb, warmWhite, coolWhite, _dimValue, _selectedMode, _tempValue, value].join();
  }

  /** undefined for a device that takes no command. */
  private getCommand(): CommandEntry | undefined {
    // Of a device that does not answer, the page cannot show all that is stored.
    if (this.stored && this.choice() === this.untouched) {
      return { ...this.stored, roomName: this._roomName };
    }
    if (this.deviceData.deviceType === 'thermostat') return this.setControlMode();
    return this.setDeviceStatus();
  }

  private setControlMode(): CommandEntry | undefined {
    const mode = this._selectedMode;
    if (!mode) return undefined;
    const command = this.setValuesToTempObj('ClimateControl/0/controlMode', mode);
    return this.fromScenes && mode !== Constants.OFF ? this.setSetPointValue(command) : command;
  }

  private setSetPointValue(command: CommandEntry): CommandEntry {
    const { uid, commandType, roomName, type, iconGrey } = command;
    const setPointValue = this._tempValue ?? 0;
    return {
      ...command,
      headingString: `${command.headingString}${Constants.BY}${setPointValue}`,
      setPointValue,
      subCommand: {
        uid,
        memberProperty: `IPSOSetPoint/${setPointIndex(this._selectedMode)}/setPointValue`,
        memberValue: setPointValue,
        commandType,
        roomName,
        type,
        iconGrey,
        commandUid: this.getCommandUID('IPSOSetPoint'),
      },
    };
  }

  /** On or off, locked or unlocked, or the level. */
  private setDeviceStatus(): CommandEntry | undefined {
    const device = this.deviceData;
    const member = stateMember(device);
    const path = member?.property ? member.fullProperty : this.stored?.memberProperty;
    const value = isLight(device) ? sentLevel(this._dimValue) : this.setDeviceValue();
    if (!path || value === undefined) return undefined;

    const command = this.setValuesToTempObj(path, value);
    return this.fromScenes && this.rgb && this._dimValue > 0
      ? this.setLightBulbCommand(command)
      : command;
  }

  private setDeviceValue(): MemberValue | undefined {
    const [row] = this._deviceDisplayObj;
    if (!row) return undefined;
    if (this.isLock) return isOn(row.value) ? Constants.LOCK : Constants.UNLOCK;
    return isOn(row.value) ? Constants.TRUE : Constants.FALSE;
  }

  private setLightBulbCommand(command: CommandEntry): CommandEntry {
    const { uid, commandType } = command;
    return {
      ...command,
      subCommand: {
        uid,
        memberProperty: Constants.LIGHT_BULB_MEMBER_PROPERTY,
        memberValue: `${this.rgb},${this.warmWhite},${this.coolWhite}`,
        commandType,
        commandUid: this.getCommandUID('ColourControl'),
      },
    };
  }

  private setValuesToTempObj(memberProperty: string, memberValue: MemberValue): CommandEntry {
    const { endpointclientname: uid, deviceType, name: type, iconGrey } = this.deviceData;
    return {
      uid,
      memberProperty,
      memberValue,
      commandType: Constants.DEVICE,
      headingString: this.sentences.getDescription(deviceType, memberValue),
      roomName: this._roomName,
      type,
      iconGrey,
      commandUid: this.getCommandUID(memberProperty.slice(0, memberProperty.lastIndexOf('/'))),
    };
  }

  /** A command takes the place of the stored one for the same member. */
  private getCommandUID(capUrl: string): string | undefined {
    const isSame = (command: CommandEntry) => command.memberProperty?.includes(capUrl) === true;
    const stored = this.commandData ?? [];
    const command = stored.find(isSame);
    if (command) return command.commandUid;
    return stored.find(({ subCommand }) => subCommand && isSame(subCommand))?.subCommand
      ?.commandUid;
  }
}
