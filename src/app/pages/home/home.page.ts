import { SlicePipe } from '@angular/common';
import { Component, DestroyRef, type OnInit, ViewChild, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { type Observable, map, merge } from 'rxjs';

import { CustomSpinner } from '../../components/custom-spinner/custom-spinner.component';
import { CameraComponent } from '../../components/device-camera/device-camera.component';
import { DeviceSlider } from '../../components/device-slider/device-slider.component';
import { DeviceSwitch } from '../../components/device-switch/device-switch.component';
import { DeviceThermostat } from '../../components/device-thermostat/device-thermostat.component';
import { MessageBanner } from '../../components/message-banner/message-banner.component';
import { type Message, ScreenTasks } from '../../components/page-frame/screen-tasks';
import { Scene } from '../../components/scene/scene.component';
import { PHONE } from '../../phone/phone';
import { readRecord } from '../../providers/transport/answer';
import { ApiCandy } from '../../providers/api-candy';
import { AppEvents } from '../../providers/app-events.provider';
import { Constants } from '../../providers/constants';
import type { Device } from '../../providers/devices/device';
import { DeviceProvider } from '../../providers/devices/device.provider';
import {
  HttpMethod,
  HttpProvider,
  TransportFailure,
} from '../../providers/transport/http.provider';
import { LoginDataProvider } from '../../providers/login-data.provider';
import { renewAfterCamera } from '../../providers/sign-in/camera-renewal';
import { LoginProvider } from '../../providers/sign-in/login.provider';
import { moduleMessage } from '../../providers/transport/module-message';
import { pageStack } from '../../providers/navigation/page-stack';
import { pageTabBar } from '../../providers/navigation/page-tab-bar';
import { RoomProvider } from '../../providers/rooms/room.provider';
import type { Scene as SceneRecord } from '../../providers/scenes/scene';
import { SceneProvider } from '../../providers/scenes/scene.provider';
import { CoveredTiles } from './covered-tiles.directive';

/** Ranges take long to build: those of a big house come frame by frame, the first ones at once. */
const RANGES_A_FRAME = 8;

/** How many things the home has; a member is missing until the home has told it. */
interface HomeStats {
  totalDevices?: number;
  totalRooms?: number;
  totalScenes?: number;
}

/** Favourites as tiles, and the drawer that leads to all devices, rooms and scenes. */
@Component({
  selector: 'page-home',
  templateUrl: './home.page.html',
  styleUrl: './home.page.scss',
  imports: [
    CameraComponent,
    CoveredTiles,
    CustomSpinner,
    DeviceSlider,
    DeviceSwitch,
    DeviceThermostat,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonIcon,
    IonTitle,
    IonToolbar,
    MessageBanner,
    Scene,
    SlicePipe,
  ],
  providers: [ScreenTasks],
})
export class HomePage implements OnInit {
  _isDeviceAvailable = false;
  _isPairingPage = false;
  stats: HomeStats = {};
  _scenesFavorite: SceneRecord[] = [];

  ranges = 0;

  /** The drawer: up, down, or up without having moved there. */
  animateClass: 'slideOutReset' | 'slideOutDown' | '' = 'slideOutReset';
  animatedClass: 'animate' | '' = 'animate';
  noScroll: 'noscroll' | '' = 'noscroll';
  readonly dv_swipe = { threshold: 30, y1: 0, y2: 0 };

  @ViewChild(IonContent) content: IonContent | undefined;

  readonly tasks = inject(ScreenTasks);
  readonly loginDataProvider = inject(LoginDataProvider);
  readonly _deviceProvider = inject(DeviceProvider);
  private readonly rooms = inject(RoomProvider);
  private readonly scenes = inject(SceneProvider);
  private readonly login = inject(LoginProvider);
  private readonly http = inject(HttpProvider);
  private readonly apiCandy = inject(ApiCandy);
  private readonly events = inject(AppEvents);
  private readonly phone = inject(PHONE);
  private readonly stack = pageStack();
  private readonly tabBar = pageTabBar();
  private readonly destroyed = inject(DestroyRef);

  private reads = 0;
  private shownRead = 0;

  ngOnInit(): void {
    const refresh = this.events.subscribe(Constants.EVENT_PAGE_REFRESH_SUBSCRIBE, () =>
      this.loadDevices(),
    );
    refresh.add(this.events.subscribe('homeTapped', () => this.tryAgain()));
    this.destroyed.onDestroy(() => refresh.unsubscribe());
    const counted = merge(this.rooms.changed, this.scenes.changed);
    this.tasks.rereadOn(counted, () => this.updateCount());
    this.phone.shell.hideKeyboard();
  }

  ionViewWillEnter(): void {
    this.phone.shell.lockOrientation('portrait');
    if (this.animateClass !== 'slideOutDown') this.tabBar.showTabBar();
    this._isDeviceAvailable = false;
    this._isPairingPage = false;
    this._scenesFavorite = [];
    this.loadDevices();
  }

  /** The tab of this page was tapped while it was in view, and a failed read has left it empty. */
  private tryAgain(): void {
    if (this._isDeviceAvailable || this._isPairingPage || this.tasks._showLoader) return;
    this.tasks.messageDone();
    this.loadDevices();
  }

  /** Also beneath other pages and while a finger is on the tiles: they stay until the answer. */
  private loadDevices(): void {
    const read = ++this.reads;
    const show = (devices: Device[]) => {
      this.shownRead = read;
      this.showDevices(devices);
      this.updateCount();
    };
    this.tasks.load(this._deviceProvider.getAll(), show, (failure) => {
      // It comes late and says nothing against what a later read has brought.
      if (read < this.shownRead) return undefined;
      this._isDeviceAvailable = false;
      this.keepWayOut();
      return moduleMessage(failure);
    });
  }

  ionViewDidEnter(): void {
    void renewAfterCamera(this.login, this.phone.store);
    this.phone.shell.lockOrientation('portrait');
    this.noScroll = 'noscroll';
  }

  ionViewWillLeave(): void {
    this.animatedClass = '';
    this.animateClass = '';
  }

  updateCount(): void {
    const read = this.http.execute({
      relativeUrl: this.apiCandy.getApiUrl('statsInfo'),
      method: HttpMethod.GET,
    });
    this.loadQuietly(read.pipe(map(readRecord)), (stats) => {
      this.stats = stats;
      this.getFavoriteScenes();
    });
  }

  getFavoriteScenes(): void {
    this.loadQuietly(this.scenes.getAllFavScenes(), (favourites) => {
      this._scenesFavorite = favourites ?? [];
      if (this.loginDataProvider.remoteMode) this.isONTAvailable();
    });
  }

  isONTAvailable(): void {
    this.loadQuietly(
      this.login.getONTInfo(),
      () => undefined,
      (failure) => {
        const { kind, status } = failure instanceof TransportFailure ? failure : {};
        return kind === 'timeout' || status === 504 ? Constants.GENERIC_MESSAGE : undefined;
      },
    );
  }

  swipeStart({ changedTouches: [touch] }: TouchEvent): void {
    if (touch) this.dv_swipe.y1 = touch.clientY;
  }

  swipeEnd({ changedTouches: [touch] }: TouchEvent): void {
    if (!touch) return;
    this.dv_swipe.y2 = touch.clientY;
    if (this.dv_swipe.y2 - this.dv_swipe.y1 > this.dv_swipe.threshold) this.clickDown();
  }

  /** Puts the drawer away, which frees the favourites. */
  clickDown(): void {
    this.animateClass = 'slideOutDown';
    this.noScroll = '';
    this.tabBar.hideTabBar();
  }

  dismissFav(): void {
    void this.content?.scrollToTop();
    this.animateClass = 'slideOutReset';
    this.noScroll = 'noscroll';
    this.tabBar.showTabBar();
  }

  loadDeviceList(event: Event): void {
    event.stopPropagation();
    void this.stack.push(() =>
      import('../device/device-list/device-list.page').then((m) => m.DeviceListPage),
    );
  }

  goToRoomListPage(event: Event): void {
    event.stopPropagation();
    void this.stack.push(() =>
      import('../rooms/room-list/room-list.page').then((m) => m.RoomListPage),
    );
  }

  goToSceneListPage(event: Event): void {
    event.stopPropagation();
    void this.stack.push(() =>
      import('../scenes/scene-list/scene-list.page').then((m) => m.SceneListPage),
    );
  }

  startPair(): void {
    void this.stack.push(() =>
      import('../pair-mode-selection/pair-mode-selection.page').then(
        (m) => m.PairModeSelectionPage,
      ),
    );
  }

  countLabel(count: number | undefined, none: string, belowNone = ''): string {
    const total = Number(count ?? NaN);
    if (total > 0) return `${total} Total`;
    if (total === 0) return none;
    return total < 0 ? belowNone : '';
  }

  private showDevices(devices: Device[]): void {
    const shown = devices.filter(
      (device) => device.uiDeviceType !== 'controller' && this.loginDataProvider.maySee(device),
    );
    // Loads can overlap: the last answer decides alone.
    this._isDeviceAvailable = shown.length > 0;
    this._isPairingPage = !this._isDeviceAvailable;
    this._deviceProvider.categorizeDevices(shown);
    this.ranges = 0;
    this.addRanges();
    this.keepWayOut();
  }

  private addRanges(): void {
    this.ranges += RANGES_A_FRAME;
    const { devicesSlider_Favorite, devicesThermostat_Favorite } = this._deviceProvider;
    if (this.ranges >= Math.max(devicesSlider_Favorite.length, devicesThermostat_Favorite.length)) {
      return;
    }
    requestAnimationFrame(() => setTimeout(() => this.addRanges()));
  }

  /** With the drawer down, only the dashboard has a control that leads back to the tabs. */
  private keepWayOut(): void {
    if (!this._isDeviceAvailable && this.animateClass === 'slideOutDown') this.dismissFav();
  }

  /** What comes after the devices leaves the screen to them. */
  private loadQuietly<Answer>(
    read: Observable<Answer>,
    show: (answer: Answer) => void,
    message: Message = Constants.GENERIC_MESSAGE,
  ): void {
    this.tasks.load(read, show, message, { quiet: true });
  }
}
