import { NgTemplateOutlet } from '@angular/common';
import { Component, DestroyRef, type OnInit, ViewChild, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonRange } from '@ionic/angular/ion-range';
import { IonToggle } from '@ionic/angular/ion-toggle';

import { MenuRow } from '../../../components/menu-row/menu-row.component';
import { NameField } from '../../../components/name-field/name-field.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { UserRange } from '../../../components/user-range/user-range.directive';
import { PHONE } from '../../../phone/phone';
import { CapitalizePipe } from '../../../pipes/capitalize.pipe';
import { ApiCandy } from '../../../providers/api-candy';
import { Constants } from '../../../providers/constants';
import { DeletionSheet } from '../../../providers/navigation/deletion-sheet';
import {
  type ControlMode,
  type Device,
  type DeviceCommand,
  type MemberValue,
  type SetPoint,
  instanceOf,
} from '../../../providers/devices/device';
import { type StreamDescriptor, liveStream } from '../../../providers/devices/kinds/cameras';
import { isFaultless } from '../../../providers/devices/kinds/fault';
import {
  LEVELS,
  dim,
  isLight,
  levelText,
  shownLevel,
} from '../../../providers/devices/kinds/lights';
import { isOn } from '../../../providers/devices/kinds/switches';
import {
  setMode,
  setPointLimits,
  setTemperature,
} from '../../../providers/devices/kinds/thermostat';
import { turnOver } from '../../../providers/devices/kinds/two-state';
import { canBeFavourite } from '../../../providers/devices/kinds/usable';
import { DeviceProvider } from '../../../providers/devices/device.provider';
import { ErrorParser } from '../../../providers/transport/error-parser';
import { HttpMethod, HttpProvider } from '../../../providers/transport/http.provider';
import { IPSOProvider } from '../../../providers/devices/ipso.provider';
import type { DeviceEvent } from '../../../providers/live-events/live-event';
import { logFailure } from '../../../providers/transport/log-failure';
import { LoginDataProvider } from '../../../providers/login-data.provider';
import { hasNameLength, nameError } from '../../../providers/name-rule';
import { NotificationProvider } from '../../../providers/live-events/notification.provider';
import { pageStack } from '../../../providers/navigation/page-stack';
import { pageTabBar } from '../../../providers/navigation/page-tab-bar';
import { fillPath } from '../../../providers/transport/request-path';
import type { Room } from '../../../providers/rooms/room';
import type { RoomChoice } from '../assign-room-device/assign-room-device.page';
import {
  BatterySource,
  type DisplayRow,
  capabilityRows,
  mergeOwnEvent,
  statusRow,
  waysOut,
} from './device-status';

const FOCUS_DELAY = 100;

const EMPTY_NAME = 'Device Name cannot be empty';
const LONG_NAME = 'Device Name cannot be more than 16 characters';

/** One device: its state and controls, its name and room, and the way out of the home. */
@Component({
  selector: 'page-device-detail',
  templateUrl: './device-detail.page.html',
  styleUrl: './device-detail.page.scss',
  imports: [
    CapitalizePipe,
    IonCheckbox,
    IonRange,
    IonToggle,
    MenuRow,
    NameField,
    NgTemplateOutlet,
    PageFrame,
    UserRange,
  ],
})
export class DeviceDetailPage implements OnInit {
  /** The opener's own record: what happens here shows there too. */
  deviceData!: Device;
  isBusy = false;
  fromAssignRoom = false;
  fromPairing = false;
  roomObj: Room | undefined;

  _deviceData!: Device;
  _deviceEndpointClientname = '';
  _currentDeviceName = '';
  /** While true, the name is locked and can be opened for typing. */
  enableEdit = true;
  _showDone = false;
  _fromAssignRoom = false;
  _roomData: Room | undefined;
  _roomName = '';

  _batteryPower = 100;
  _isBatteryLevelAvailable = false;
  _isUncertifiedDevice = false;
  _uncertifiedDevice: string | undefined;

  _showMainDiv = false;
  _deviceDisplayObj: DisplayRow[] = [];
  _dimValue: number | undefined;
  _dimText: number | string | undefined;
  _rgbValue: string | undefined;
  _rgbForDiv: string | undefined;

  _showThermostatDiv = false;
  _setpointCaps: SetPoint[] = [];
  _selectedMode: ControlMode | undefined;
  _currentTemp: MemberValue = '';
  _tempRange: number | undefined;
  _tempText: number | string | undefined;
  _disableSlider = false;
  _minValue: number | undefined;
  _maxValue: number | undefined;

  _eventEnable = false;
  _isUnpairAvailable = false;
  _isDeleteAvailable = false;
  _showLoader = false;
  _isError = false;
  _errorMsg = '';

  readonly levels = LEVELS;
  readonly isOn = isOn;
  readonly unitSigns = { PERCENT: '%', DEGREE: '°', WATTS: ' W', '': '' } as const;

  @ViewChild(PageFrame) private frame!: PageFrame;
  @ViewChild(NameField) private inputElm!: NameField;

  private readonly stack = pageStack();
  private readonly tabBar = pageTabBar();
  private readonly devices = inject(DeviceProvider);
  private readonly ipso = inject(IPSOProvider);
  private readonly notifications = inject(NotificationProvider);
  private readonly http = inject(HttpProvider);
  private readonly apiCandy = inject(ApiCandy);
  private readonly loginData = inject(LoginDataProvider);
  private readonly errorParser = inject(ErrorParser);
  private readonly phone = inject(PHONE);
  private readonly deletionSheet = inject(DeletionSheet);
  private readonly destroyed = inject(DestroyRef);

  /** Deleted while another page lay over this one, which then has nothing left to show. */
  private isGone = false;

  ngOnInit(): void {
    this.init();

    const ways = waysOut(this._deviceData);
    this._isUnpairAvailable = ways.unpair && !this.loginData.remoteMode;
    this._isDeleteAvailable = ways.delete && !this.loginData.remoteMode;
    this.readAutoRecord();

    this.notifications.deviceNotification
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe((event) => {
        if (event.endpointclientname !== undefined) this.takeEvent(event);
        this.endBusy();
      });
  }

  ionViewWillEnter(): void {
    this.phone.shell.lockOrientation('portrait');
    this.tabBar.showTabBar();
  }

  ionViewDidEnter(): void {
    // Only after this hook does the stack let go of the page that lay over this one.
    if (this.isGone) setTimeout(() => void this.stack.pop());
  }

  init(): void {
    const device = this.deviceData;
    this._deviceData = device;
    device.isBusy = this.isBusy;
    this._deviceEndpointClientname = device.endpointclientname;
    this._currentDeviceName = device.name ?? '';
    this._roomData = this.roomObj ?? device.deviceRoomObj;
    this._roomName = this.roomObj?.name ?? device.deviceRoomName ?? '';
    this._fromAssignRoom = this.fromAssignRoom;
    this._showDone = this.fromPairing;
    this.displayBatterylevel(device);
    this.displayDeviceStatus(device);
  }

  displayBatterylevel(device: Device): void {
    if (device.nonPreferred === true) {
      this._isUncertifiedDevice = true;
      this._isBatteryLevelAvailable = false;
      this._uncertifiedDevice = Constants.UNCERTIFIED_DEVICE;
    } else if (
      device.availablePowerSource === BatterySource.Internal &&
      device.batteryState !== 2
    ) {
      this._isBatteryLevelAvailable = true;
      this._isUncertifiedDevice = false;
      this._batteryPower = device.batteryLevel ?? this._batteryPower;
    }
  }

  displayDeviceStatus(device: Device): void {
    const { deviceType } = device;
    const status = statusRow(device);
    const rows = status ? [status] : capabilityRows(device);
    const hasOwnSection =
      !status && ['thermostat', 'camera', 'lightbulb'].includes(deviceType ?? '');
    this._showThermostatDiv = hasOwnSection && deviceType === 'thermostat' && rows.length > 0;
    this._showMainDiv = !hasOwnSection && rows.length > 0;
    this._deviceDisplayObj = this._showMainDiv ? rows : [];
    if (this._showThermostatDiv) this.displayClimate(device);
    if (isLight(device)) this.displayLight(device);
  }

  /** Merges an event into this page's record, which need not be the store's. */
  setDeviceNotification(device: Device, event: DeviceEvent): void {
    if (!mergeOwnEvent(device, event, this.ipso)) return;
    this.displayBatterylevel(device);
    this.displayDeviceStatus(device);
  }

  isDeviceOffline(): boolean {
    return this._deviceData.status === 'offline';
  }

  isDeviceErrored(): boolean {
    return (this._deviceData.errorCode ?? 0) > 0;
  }

  /** Online and without any fault. */
  isDeviceWell(): boolean {
    return this._deviceData.status === 'online' && isFaultless(this._deviceData);
  }

  isBatteryLow(): boolean {
    return Number(this._deviceData.batteryState) === 1;
  }

  canRename(): boolean {
    return !this.isDeviceOffline() && isFaultless(this._deviceData);
  }

  canBeFavourite(): boolean {
    return canBeFavourite(this._deviceData);
  }

  canAutoRecord(): boolean {
    const device = this._deviceData;
    return this.isDeviceWell() && instanceOf(device, 'Storage')?.status !== 'INVALID';
  }

  showErrorDialog(message: string): void {
    this._errorMsg = message;
    this._isError = true;
  }

  messageDone(): void {
    this.phone.shell.hideKeyboard();
    this._isError = false;
    this._errorMsg = '';
  }

  /** On or off, locked or unlocked, or the level; the device's own report settles it. */
  setDeviceStatus(): void {
    const device = this._deviceData;
    const command = isLight(device) ? dim(device, this._dimValue ?? 0) : turnOver(device);
    if (!command) {
      this.displayDeviceStatus(device);
      return;
    }

    device.isBusy = true;
    if (isLight(device)) this._dimText = levelText(this._dimValue);
    this.command(command);
  }

  /** The set point of the thermostat's current mode. */
  changeDimmerValue(): void {
    const setPoint = this._tempRange ?? 0;
    this._tempText = levelText(setPoint);
    this.command(setTemperature(this._deviceData, setPoint));
  }

  setThermostatStatus(controlMode: string | undefined, selectedMode: boolean): void {
    this._deviceData.isBusy = true;
    const mode = (selectedMode && controlMode?.toUpperCase()) || Constants.OFF;
    this.command(setMode(mode as ControlMode));
  }

  openCameraStream(): void {
    if (!isFaultless(this._deviceData)) return;
    const parsedData = this.getParsedData();
    if (!parsedData) return;
    const load = () => import('../../video/video.page').then((m) => m.VideoPage);
    void this.stack.push(load, { parsedData, playBackMode: false });
  }

  getParsedData(): StreamDescriptor | undefined {
    const access = instanceOf(this._deviceData, 'Camera');
    if (access && !access.password) {
      this.showErrorDialog('Camera password is empty. Please add a password.');
      return undefined;
    }
    return liveStream(this._deviceData, this.loginData.remoteMode === true);
  }

  setAutoRecord(): void {
    const device = this._deviceData;
    const relativeUrl = fillPath(
      this.apiCandy.getApiUrl('setAutoRecord'),
      '<replacewithendpoint>',
      device.endpointclientname,
    );
    const body = {
      eventName: 'MotionRec',
      eventAction: 'VIDEO',
      eventDuration: 10,
      eventMediaFilePrefix:
        instanceOf(device, 'CameraEvent')?.eventMediaFilePrefix || 'default-prfx',
      eventTrigger: 'MOTION',
      eventEnable: this._eventEnable ? 'yes' : 'no',
    };
    this.http.execute({ relativeUrl, method: HttpMethod.PUT, body }).subscribe({
      error: (failure: unknown) => this.showErrorDialog(this.errorParser.parse(failure)),
    });
  }

  enableEditFunc(): void {
    this.enableEdit = !this.enableEdit;
    setTimeout(() => this.inputElm.focus(), FOCUS_DELAY);
  }

  /** The name field has lost the focus. */
  hideKeyboard(): void {
    this.enableEdit = !this.enableEdit;
    this.phone.shell.hideKeyboard();
  }

  /** The name has been edited, by keys or otherwise. */
  onKey(): void {
    const name = this._currentDeviceName.trim();
    this._showDone = false;
    this._isError = false;
    if (name === this.storedName()) return;
    const error = name === '' ? EMPTY_NAME : nameError(name, LONG_NAME);
    if (error) this.showErrorDialog(error);
    else this._showDone = hasNameLength(name);
  }

  /** Done: stores a changed name and leaves. */
  popPage(): void {
    this.enableEdit = !this.enableEdit;
    this.phone.shell.hideKeyboard();
    const name = this._currentDeviceName.trim();
    if (name === this.storedName()) {
      this.leave();
    } else if (name === '') {
      this.showErrorDialog(EMPTY_NAME);
    } else if (!nameError(name, LONG_NAME)) {
      this.messageDone();
      this.devices.changeName(this._currentDeviceName, this._deviceData).subscribe({
        next: () => this.leave(),
        error: (failure: unknown) => logFailure('The new device name was not stored', failure),
      });
    }
  }

  popPageBack(): void {
    void this.stack.pop();
    this.phone.shell.hideKeyboard();
  }

  setFavourites(): void {
    const device = this._deviceData;
    this.devices.setFavourite(device.isFavourite === true, device).subscribe({
      error: (failure: unknown) => logFailure('The favourite was not stored', failure),
    });
  }

  goToRoomListPage(): void {
    const load = () =>
      import('../assign-room-device/assign-room-device.page').then((m) => m.AssignRoomDevicePage);
    void this.stack.push(load, {
      fromDeviceDetailPage: true,
      deviceData: this._deviceData,
      roomObj: this._roomData,
      callback: this._pagePopCallback,
    });
  }

  readonly _pagePopCallback = async (choice?: RoomChoice): Promise<void> => {
    if (!choice) return;
    this._deviceData = choice.deviceData;
    this._roomData = choice.roomObj;
    this._roomName = choice.deviceData.deviceRoomName ?? '';
    this._fromAssignRoom = choice.fromAssignRoom;
  };

  deleteDevice(): void {
    if (!this._showLoader) void this.presentActionSheet();
  }

  async presentActionSheet(): Promise<void> {
    if (await this.deletionSheet.confirm()) this.deleteDeviceCall();
  }

  deleteDeviceCall(): void {
    this._showLoader = true;
    this.frame.scrollToTop();
    this.devices.deleteDevice(this._deviceEndpointClientname).subscribe({
      next: () => {
        this._showLoader = false;
        this.isGone = true;
        void this.stack.pop();
      },
      error: () => {
        this._showLoader = false;
        this.showErrorDialog('Unable to delete device. Please try again.');
      },
    });
  }

  goToColorPickerPage(): void {
    const load = () => import('../../colorwheel/colorwheel.page').then((m) => m.ColorwheelPage);
    void this.stack.push(load, { deviceData: this._deviceData });
  }

  goToNotificationsPage(): void {
    const load = () =>
      import('../../notification-history/notification-history.page').then(
        (m) => m.NotificationHistoryPage,
      );
    void this.stack.push(load, { endPointClientName: this._deviceEndpointClientname });
  }

  goToNotificationsSettingsPage(): void {
    const load = () =>
      import('../../notification-settings/notification-settings.page').then(
        (m) => m.NotificationSettingsPage,
      );
    void this.stack.push(load, { endPointClientName: this._deviceEndpointClientname });
  }

  goToAboutPage(): void {
    const load = () => import('../device-about/device-about.page').then((m) => m.DeviceAboutPage);
    void this.stack.push(load, { deviceData: this._deviceData });
  }

  goToCameraSelectPage(): void {
    if (!isFaultless(this._deviceData)) return;
    const load = () =>
      import('../../camera-file-select/camera-file-select.page').then(
        (m) => m.CameraFileSelectPage,
      );
    void this.stack.push(load, {
      endPointClientName: this._deviceEndpointClientname,
      deviceData: this._deviceData,
    });
  }

  goToUnpairingPage(): void {
    const load = () =>
      import('../../unpairing/unpairing/unpairing.page').then((m) => m.UnpairingPage);
    void this.stack.push(load, { deviceData: this._deviceData });
  }

  private readAutoRecord(): void {
    const recording = instanceOf(this._deviceData, 'CameraEvent');
    if (!recording?.eventEnable || !isFaultless(this._deviceData)) return;
    this._eventEnable = recording._eventEnable = recording.eventEnable === 'yes';
  }

  private displayClimate(device: Device): void {
    this._setpointCaps = device.capability?.IPSOSetPoint ?? [];
    this._selectedMode = instanceOf(device, 'ClimateControl')?.controlMode;
    this._currentTemp = instanceOf(device, 'IPSOTemperature')?.ipsoMember?.displayValue ?? '';
    for (const setPoint of this._setpointCaps) {
      setPoint.selected =
        setPoint.applicationType?.toLowerCase() === this._selectedMode?.toLowerCase();
      if (setPoint.selected) this._tempRange = this._tempText = setPoint.setPointValue;
    }
    this._disableSlider = this._selectedMode === Constants.OFF;
    if (this._disableSlider) {
      this._tempRange = 0;
      this._tempText = Constants.OFF;
    }
    const limits = setPointLimits(device);
    this._minValue = limits?.min ?? this._minValue;
    this._maxValue = limits?.max ?? this._maxValue;
  }

  private displayLight(device: Device): void {
    const actuation = instanceOf(device, 'IPSOActuation');
    this._dimValue = shownLevel(actuation?.dimmer);
    this._dimText = levelText(this._dimValue);
    this._rgbValue = instanceOf(device, 'ColourControl')?.rgbValue;
    this._rgbForDiv = this._rgbValue && `rgb(${this._rgbValue})`;
  }

  private takeEvent(event: DeviceEvent): void {
    this.devices.setNotificationToDevice(event);
    this.setDeviceNotification(this._deviceData, event);
    this.devices.refreshZone();
  }

  /** Any event ends the wait, whichever device it is about. */
  private endBusy(): void {
    const device = this._deviceData;
    device.isBusy = false;
    // A lock that did not obey must not stand as if it had: the next turn of its switch would lock
    // where the user means to unlock.
    if (device.deviceType === 'doorlock') this.displayDeviceStatus(device);
  }

  private command(command: DeviceCommand): void {
    const device = this._deviceData;
    this.devices.command(device, command, (failure) => {
      if (failure) this.displayDeviceStatus(device);
    });
  }

  private storedName(): string {
    return (this._deviceData.name ?? '').trim();
  }

  private leave(): void {
    void (this._fromAssignRoom ? this.stack.popToRoot() : this.stack.pop());
  }
}
