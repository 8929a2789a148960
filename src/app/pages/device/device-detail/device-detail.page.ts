import { Component, DestroyRef, type OnInit, ViewChild, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { catchError, tap } from 'rxjs';

import { CheckRow } from '../../../components/form-field/check-row.component';
import { MenuRow } from '../../../components/menu-row/menu-row.component';
import { PageFrame } from '../../../components/page-frame/page-frame.component';
import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { PHONE } from '../../../phone/phone';
import { CapitalizePipe } from '../../../pipes/capitalize.pipe';
import type { Device } from '../../../providers/devices/device';
import { DeviceNews } from '../../../providers/devices/device-news';
import { DeviceProvider } from '../../../providers/devices/device.provider';
import { statusRow } from '../../../providers/devices/display-rows';
import { IPSOProvider } from '../../../providers/devices/ipso.provider';
import { canBeFavourite } from '../../../providers/devices/kinds/usable';
import { NotificationProvider } from '../../../providers/live-events/notification.provider';
import { LoginDataProvider } from '../../../providers/login-data.provider';
import { DeletionSheet } from '../../../providers/navigation/deletion-sheet';
import { pageStack } from '../../../providers/navigation/page-stack';
import { pageTabBar } from '../../../providers/navigation/page-tab-bar';
import { type Room, noteRoom, roomWith } from '../../../providers/rooms/room';
import { RoomProvider } from '../../../providers/rooms/room.provider';
import { logFailure } from '../../../providers/transport/log-failure';
import type { RoomChoice } from '../assign-room-device/assign-room-device.page';
import { CameraSection } from './camera-section.component';
import { ClimateSection } from './climate-section.component';
import { DeviceHeading } from './device-heading.component';
import { waysOut } from './device-status';
import { StateSection } from './state-section.component';

/**
 * One device: its name and state, its room, and the way out of the home. The sections work the
 * device; the page keeps its record up to date and leads on.
 */
@Component({
  selector: 'page-device-detail',
  templateUrl: './device-detail.page.html',
  imports: [
    CameraSection,
    CapitalizePipe,
    CheckRow,
    ClimateSection,
    DeviceHeading,
    MenuRow,
    PageFrame,
    StateSection,
  ],
  providers: [ScreenTasks],
})
export class DeviceDetailPage implements OnInit {
  /** The opener's own record: what happens here shows there too. */
  deviceData!: Device;
  fromAssignRoom = false;
  fromPairing = false;
  roomObj: Room | undefined;

  _deviceData!: Device;
  _roomName = '';
  _showDone = false;
  /** As the device was when the page opened. */
  waysOut = { unpair: false, delete: false };

  readonly canBeFavourite = canBeFavourite;
  readonly phone = inject(PHONE);

  @ViewChild(PageFrame) private frame!: PageFrame;

  private readonly stack = pageStack();
  private readonly tabBar = pageTabBar();
  private readonly tasks = inject(ScreenTasks);
  private readonly devices = inject(DeviceProvider);
  private readonly rooms = inject(RoomProvider);
  private readonly ipso = inject(IPSOProvider);
  private readonly notifications = inject(NotificationProvider);
  private readonly loginData = inject(LoginDataProvider);
  private readonly deletionSheet = inject(DeletionSheet);
  private readonly destroyed = inject(DestroyRef);

  /** Deleted while another page lay over this one, which then has nothing left to show. */
  private isGone = false;

  constructor() {
    inject(DeviceNews).follow(() => [this._deviceData]);
    this.tasks.rereadOn(this.rooms.changed, () => this.loadRoom());
  }

  /** The type whose section stands in the place of the plain rows. */
  get controls(): Device['deviceType'] {
    return statusRow(this._deviceData) ? undefined : this._deviceData.deviceType;
  }

  ngOnInit(): void {
    const { deviceData: device, roomObj, fromPairing } = this;
    this._deviceData = device;
    this._roomName = roomObj?.name ?? device.deviceRoomName ?? '';
    this._showDone = fromPairing;
    if (!this.loginData.remoteMode) this.waysOut = waysOut(device);

    this.notifications.deviceNotification
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe(() => this.endBusy());
  }

  ionViewWillEnter(): void {
    this.phone.shell.lockOrientation('portrait');
    this.tabBar.showTabBar();
  }

  ionViewDidEnter(): void {
    // Only after this hook does the stack let go of the page that lay over this one.
    if (this.isGone) setTimeout(() => void this.stack.pop());
  }

  /** Done with the name. */
  leave(): void {
    void (this.fromAssignRoom ? this.stack.popToRoot() : this.stack.pop());
  }

  popPageBack(): void {
    void this.stack.pop();
    this.phone.shell.hideKeyboard();
  }

  /** The box has moved already: after a failure every record of the device gets what is stored. */
  setFavourites(): void {
    const device = this._deviceData;
    const note = (failure: unknown) => logFailure('The favorite was not stored', failure);
    this.devices
      .setFavourite(device.isFavourite === true, device)
      .pipe(
        tap({ error: note }),
        catchError(() => this.devices.getAll()),
      )
      .subscribe({ error: note });
  }

  goToRoomListPage(): void {
    const load = () =>
      import('../assign-room-device/assign-room-device.page').then((m) => m.AssignRoomDevicePage);
    void this.stack.push(load, {
      fromDeviceDetailPage: true,
      deviceData: this._deviceData,
      callback: this._pagePopCallback,
    });
  }

  readonly _pagePopCallback = async (choice?: RoomChoice): Promise<void> => {
    if (!choice) return;
    this._deviceData = choice.deviceData;
    this._roomName = choice.deviceData.deviceRoomName ?? '';
    this.fromAssignRoom = choice.fromAssignRoom;
  };

  /** It can get its room after that choice was left. */
  private loadRoom(): void {
    const show = (rooms: Room[]) => {
      const room = roomWith(this._deviceData, rooms);
      noteRoom(this._deviceData, room);
      this._roomName = this._deviceData.deviceRoomName ?? '';
    };
    this.tasks.load(this.rooms.getAll(), show, () => undefined, { quiet: true });
  }

  deleteDevice(): void {
    if (!this.tasks._showLoader) void this.presentActionSheet();
  }

  async presentActionSheet(): Promise<void> {
    if (await this.deletionSheet.confirm()) this.deleteDeviceCall();
  }

  deleteDeviceCall(): void {
    this.frame.scrollToTop();
    this.tasks.send(
      this.devices.deleteDevice(this._deviceData.endpointclientname),
      () => {
        this.isGone = true;
        void this.stack.pop();
      },
      'Unable to delete device. Please try again.',
    );
  }

  goToNotificationsPage(): void {
    const load = () =>
      import('../../notification-history/notification-history.page').then(
        (m) => m.NotificationHistoryPage,
      );
    void this.stack.push(load, { endPointClientName: this._deviceData.endpointclientname });
  }

  goToNotificationsSettingsPage(): void {
    const load = () =>
      import('../../notification-settings/notification-settings.page').then(
        (m) => m.NotificationSettingsPage,
      );
    void this.stack.push(load, { endPointClientName: this._deviceData.endpointclientname });
  }

  goToAboutPage(): void {
    const load = () => import('../device-about/device-about.page').then((m) => m.DeviceAboutPage);
    void this.stack.push(load, { deviceData: this._deviceData });
  }

  goToUnpairingPage(): void {
    const load = () =>
      import('../../unpairing/unpairing/unpairing.page').then((m) => m.UnpairingPage);
    void this.stack.push(load, { deviceData: this._deviceData });
  }

  /**
   * Any event ends the wait, whichever device it is about. A lock or a siren that did not obey must
   * not stand as if it had: the next turn of its switch would lock where the user means to unlock.
   */
  private endBusy(): void {
    const device = this._deviceData;
    const isGuard = device.deviceType === 'doorlock' || device.deviceType === 'siren';
    if (device.isBusy && isGuard) this.ipso.fillDevicesWithIPSOValues([device]);
    device.isBusy = false;
  }
}
