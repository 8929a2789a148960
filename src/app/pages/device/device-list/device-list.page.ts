import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { switchMap, tap } from 'rxjs';

import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { SlidingRows } from '../../../components/sliding-rows/sliding-rows.component';
import { Constants } from '../../../providers/constants';
import type { Device } from '../../../providers/devices/device';
import { DeviceNews } from '../../../providers/devices/device-news';
import { isFaultless } from '../../../providers/devices/kinds/fault';
import { oppositeState, turnOver } from '../../../providers/devices/kinds/two-state';
import { DeviceProvider } from '../../../providers/devices/device.provider';
import { ErrorParser } from '../../../providers/transport/error-parser';
import { IPSOProvider } from '../../../providers/devices/ipso.provider';
import { LoginDataProvider } from '../../../providers/login-data.provider';
import { pageStack } from '../../../providers/navigation/page-stack';
import { pageTabBar } from '../../../providers/navigation/page-tab-bar';
import { type Room, noteRoom, roomOf } from '../../../providers/rooms/room';
import { RoomProvider } from '../../../providers/rooms/room.provider';
import { DeviceRow } from './device-row.component';

/** The slide button names what it does, by the value that it sends. */
const SLIDE_BUTTONS = {
  true: [Constants.STATUS_TEXT_ON, Constants.STATUS_DISPLAY_CSS_ON],
  false: [Constants.STATUS_TEXT_OFF, Constants.STATUS_DISPLAY_CSS_OFF],
  LOCK: [Constants.STATUS_TEXT_LOCK, Constants.STATUS_DISPLAY_CSS_ON],
  UNLOCK: [Constants.STATUS_TEXT_UNLOCK, Constants.STATUS_DISPLAY_CSS_UNLOCK],
} as const;

/** Every device with its room and its troubles; what can be switched is switched from its row. */
@Component({
  selector: 'page-device-list',
  templateUrl: './device-list.page.html',
  imports: [DeviceRow, IonButton, IonIcon, PageFrame, SlidingRows],
  providers: [ScreenTasks],
})
export class DeviceListPage {
  fromUnpairingSuccessPage = false;

  devicesObj: Device[] = [];
  roomsObj: Room[] = [];

  private readonly tasks = inject(ScreenTasks);
  private readonly devices = inject(DeviceProvider);
  private readonly rooms = inject(RoomProvider);
  private readonly ipso = inject(IPSOProvider);
  readonly loginData = inject(LoginDataProvider);
  private readonly errorParser = inject(ErrorParser);
  private readonly stack = pageStack();
  private readonly tabBar = pageTabBar();

  constructor() {
    inject(DeviceNews).follow(
      () => this.devicesObj,
      (changed) => changed.forEach((device) => this.deviceSwipeButtonStatus(device)),
    );
    this.tasks.rereadOn(this.rooms.changed, () => this.loadDevices());
  }

  ionViewDidEnter(): void {
    this.tabBar.showTabBar();
    this.loadDevices();
  }

  /** The rows of the last load stay until the new ones are ready. */
  loadDevices(): void {
    this.tasks.endReads();
    const read = this.rooms.getAll().pipe(
      tap((rooms) => (this.roomsObj = rooms)),
      switchMap(() => this.devices.getAll()),
    );
    this.tasks.load(read, (devices) => {
      const shown = devices.filter((device) => this.loginData.maySee(device));
      for (const device of shown) {
        this.deviceSwipeButtonStatus(device);
        noteRoom(device, roomOf(device, this.roomsObj));
      }
      this.devicesObj = shown;
    });
  }

  deviceSwipeButtonStatus(device: Device): void {
    if (!turnOver(device)) return;
    const [text, css] = SLIDE_BUTTONS[`${oppositeState(device)}`];
    device.displayStatusText = text;
    device.displayStatusCss = css;
  }

  /** Without its actuator a device has nothing to name. */
  hasSlideButton(device: Device): boolean {
    const { uiDeviceType, status, isBusy, displayStatusText } = device;
    const isWell = status !== 'offline' && isFaultless(device);
    return uiDeviceType === 'switch' && isWell && !isBusy && displayStatusText !== undefined;
  }

  onButtonClick(device: Device, rows: SlidingRows): void {
    rows.close();
    const command = turnOver(device);
    if (!command || device.isBusy) return;

    device.isBusy = true;
    this.ipso.setDisplayPropertiesDeviceList(device, command.value, true);
    this.devices.command(device, command, (failure) => {
      if (failure) this.tasks.showErrorDialog(this.errorParser.parse(failure));
    });
  }

  goToDevicePage(device: Device): void {
    if (!this.loginData.isIotAdmin) return;
    void this.stack.push(
      () => import('../device-detail/device-detail.page').then((m) => m.DeviceDetailPage),
      { deviceData: device },
    );
  }

  addDevice(): void {
    void this.stack.push(() =>
      import('../../pair-mode-selection/pair-mode-selection.page').then(
        (m) => m.PairModeSelectionPage,
      ),
    );
  }

  popPage(): void {
    void (this.fromUnpairingSuccessPage ? this.stack.popToRoot() : this.stack.pop());
  }
}
