import {
  Component,
  EventEmitter,
  Input,
  type OnChanges,
  type OnInit,
  Output,
  ViewChild,
  inject,
} from '@angular/core';

import { NameField } from '../../../components/name-field/name-field.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { PHONE } from '../../../phone/phone';
import { Constants } from '../../../providers/constants';
import type { Device, DeviceDisplay } from '../../../providers/devices/device';
import { DeviceProvider } from '../../../providers/devices/device.provider';
import { isFaultless } from '../../../providers/devices/kinds/fault';
import { hasNameLength, nameError } from '../../../providers/name-rule';
import { logFailure } from '../../../providers/transport/log-failure';
import { BatterySource } from './device-status';

const FOCUS_DELAY = 100;

const EMPTY_NAME = 'Device Name cannot be empty';
const LONG_NAME = 'Device Name cannot be more than 16 characters';

/** A device's picture, its name, which can be changed here, and its battery. */
@Component({
  selector: 'section[deviceHeading]',
  template: `
    <img [src]="device.iconGrey" alt="" />
    <name-field
      [(name)]="_currentDeviceName"
      [locked]="enableEdit"
      [editable]="canRename"
      [wrong]="tasks._errorField === 'name'"
      (nameChange)="onKey()"
      (edit)="enableEditFunc()"
      (leave)="hideKeyboard()"
    />
    @if (device.nonPreferred === true) {
      <span id="divUncertifiedDevice">{{ uncertified }}</span>
    } @else if (_batteryPower !== undefined) {
      <span id="divBatteryStatus" [class.errorText]="device.batteryState === 1"
        >{{ _batteryPower }}% BATTERY LEVEL</span
      >
    }
  `,
  host: { class: 'ov-identity' },
  imports: [NameField],
})
export class DeviceHeading implements OnInit, OnChanges {
  @Input({ required: true }) device!: Device;
  /** The device's own: it comes anew with every state. */
  @Input({ required: true }) display: DeviceDisplay | undefined;
  /** Whether there is a name to store. */
  @Output() readonly changed = new EventEmitter<boolean>();
  /** The name is the stored one. */
  @Output() readonly done = new EventEmitter<void>();

  _currentDeviceName = '';
  /** While true, the name is locked and can be opened for typing. */
  enableEdit = true;
  _batteryPower: number | undefined;

  readonly uncertified = Constants.UNCERTIFIED_DEVICE;

  @ViewChild(NameField) private inputElm!: NameField;

  private readonly devices = inject(DeviceProvider);
  private readonly shell = inject(PHONE).shell;
  readonly tasks = inject(ScreenTasks);

  get canRename(): boolean {
    return this.device.status !== 'offline' && isFaultless(this.device);
  }

  ngOnInit(): void {
    this._currentDeviceName = this.device.name ?? '';
  }

  /** Once known, the level stays: a battery that tells none is not a device on the mains. */
  ngOnChanges(): void {
    const { availablePowerSource, batteryState, batteryLevel } = this.device;
    if (availablePowerSource !== BatterySource.Internal || batteryState === 2) return;
    this._batteryPower = batteryLevel ?? this._batteryPower ?? 100;
  }

  enableEditFunc(): void {
    this.enableEdit = !this.enableEdit;
    setTimeout(() => this.inputElm.focus(), FOCUS_DELAY);
  }

  /** The name field has lost the focus. */
  hideKeyboard(): void {
    this.enableEdit = !this.enableEdit;
    this.shell.hideKeyboard();
  }

  /** The name has been edited, by keys or otherwise. */
  onKey(): void {
    const name = this._currentDeviceName.trim();
    this.tasks.messageDone();
    const error = this.isStored(name) ? '' : name === '' ? EMPTY_NAME : nameError(name, LONG_NAME);
    if (error) this.tasks.showErrorDialog(error, 'name');
    this.changed.emit(!error && !this.isStored(name) && hasNameLength(name));
  }

  /** Stores a changed name. */
  save(): void {
    this.enableEdit = !this.enableEdit;
    this.shell.hideKeyboard();
    const name = this._currentDeviceName.trim();
    if (this.isStored(name)) {
      this.done.emit();
    } else if (name === '') {
      this.tasks.showErrorDialog(EMPTY_NAME, 'name');
    } else if (!nameError(name, LONG_NAME)) {
      this.tasks.messageDone();
      this.devices.changeName(this._currentDeviceName, this.device).subscribe({
        next: () => this.done.emit(),
        error: (failure: unknown) => logFailure('The new device name was not stored', failure),
      });
    }
  }

  private isStored(name: string): boolean {
    return name === (this.device.name ?? '').trim();
  }
}
