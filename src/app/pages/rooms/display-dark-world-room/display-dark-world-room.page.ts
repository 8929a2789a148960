import {
  type AfterViewInit,
  CUSTOM_ELEMENTS_SCHEMA,
  Component,
  ElementRef,
  NgZone,
  type OnInit,
  ViewChild,
  inject,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import type Swiper from 'swiper';
import { type SwiperContainer, register } from 'swiper/element';

import { ScreenTasks } from '../../../components/page-frame/screen-tasks';
import { PHONE } from '../../../phone/phone';
import { Constants } from '../../../providers/constants';
import { DeviceNews } from '../../../providers/devices/device-news';
import { sortIntoTiles } from '../../../providers/devices/device-tiles';
import { IPSOProvider } from '../../../providers/devices/ipso.provider';
import { LoginDataProvider } from '../../../providers/login-data.provider';
import { pageStack } from '../../../providers/navigation/page-stack';
import { pageTabBar } from '../../../providers/navigation/page-tab-bar';
import { type Room, sameRoom } from '../../../providers/rooms/room';
import { RoomProvider } from '../../../providers/rooms/room.provider';
import { isDefaultRoomName } from '../room-name';
import { RoomSlide, type ShownRoom } from './room-slide.component';

register();

/** Each room as a dashboard of its own; the finger leads from one to the next. */
@Component({
  selector: 'page-dark-world',
  templateUrl: './display-dark-world-room.page.html',
  styleUrl: './display-dark-world-room.page.scss',
  imports: [IonButton, IonButtons, IonContent, IonHeader, IonIcon, IonTitle, IonToolbar, RoomSlide],
  providers: [ScreenTasks],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
})
export class DisplayDarkWorldRoomPage implements OnInit, AfterViewInit {
  selectedRoom = 0;
  roomsList: Room[] = [];

  _roomsList: ShownRoom[] = [];
  _currentIndex = 0;
  /** After the last room comes the first. */
  _loop = true;
  /** Milliseconds from one room to the next once the finger lets go. */
  readonly _speed = 0;
  /** The rooms that the finger can reach from the current one. */
  neighbours: number[] = [];

  @ViewChild('mySlider') private slider!: ElementRef<SwiperContainer>;

  private readonly tasks = inject(ScreenTasks);
  private readonly rooms = inject(RoomProvider);
  private readonly _loginDataProvider = inject(LoginDataProvider);
  private readonly ipso = inject(IPSOProvider);
  private readonly shell = inject(PHONE).shell;
  private readonly stack = pageStack();
  private readonly tabBar = pageTabBar();
  private readonly zone = inject(NgZone);

  constructor() {
    this.tasks.rereadOn(this.rooms.changed, () => this.readRooms(), { readsOnce: true });
    inject(DeviceNews).follow(
      () => this._roomsList.flatMap((room) => room.allDevices),
      (changed) => {
        for (const room of this._roomsList) {
          // The tiles of the readings are made from the records, and do not change with them.
          const isAffected = room.allDevices.some((device) => changed.includes(device));
          if (isAffected) Object.assign(room, sortIntoTiles(room.allDevices));
        }
      },
    );
  }

  get _currentRoomObj(): ShownRoom | undefined {
    return this._roomsList[this._currentIndex];
  }

  get isEditable(): boolean {
    const isDefault = isDefaultRoomName(this._currentRoomObj?.name ?? '');
    return !isDefault && Number(this._loginDataProvider.userType) !== Constants.IOT_USER;
  }

  ngOnInit(): void {
    this._currentIndex = this.selectedRoom;
    this._loop = this.roomsList.length > 1;
    this._roomsList = this.roomsList.map((room) => this.categorizeDevices(room));
  }

  ngAfterViewInit(): void {
    // A moving finger needs no redraw; a change of room does.
    this.zone.runOutsideAngular(() => {
      const slider = this.slider.nativeElement;
      Object.assign(slider, {
        initialSlide: this._currentIndex,
        speed: this._speed,
        enabled: this._loop,
        rewind: true,
        resistance: false,
        // A slow finger decides for the room that fills more of the screen.
        longSwipesRatio: 0.2,
        runCallbacksOnInit: false,
        virtualTranslate: true,
        noSwipingSelector: 'ion-range',
        // A tile that was tapped keeps the focus, and a swipe may begin on it.
        focusableElements: 'input',
        on: {
          setTranslate: placeRooms,
          slideChange: () => this.zone.run(() => this.ionSlideChanged()),
        },
      } satisfies Partial<SwiperContainer>);
      slider.initialize();
      placeRooms(slider.swiper);
    });
  }

  ionViewWillEnter(): void {
    this.shell.statusBar('light');
    this.tabBar.hideTabBar();
  }

  ionViewDidEnter(): void {
    this.shell.lockOrientation('portrait');
    this.prepareNeighbours();
  }

  ionViewWillLeave(): void {
    this.shell.statusBar('dark');
  }

  /** Adds to the room's own record what its slide shows. */
  categorizeDevices(room: Room): ShownRoom {
    const devices = room.collectionMembers.filter((device) =>
      this._loginDataProvider.maySee(device),
    );
    this.ipso.fillDevicesWithIPSOValues(devices);
    return Object.assign(room, sortIntoTiles(devices));
  }

  ionSlideChanged(): void {
    this._currentIndex = this.slider.nativeElement.swiper.activeIndex;
    // Building the next room must not hold up the one that the finger has just brought.
    setTimeout(() => this.prepareNeighbours(), 50);
  }

  editRoom(room: Room): void {
    const load = () => import('../edit-room/edit-room.page').then((m) => m.EditRoomPage);
    void this.stack.push(load, { roomObj: { ...room }, roomsList: this.roomsList });
  }

  dismiss(): void {
    void this.stack.pop();
  }

  private readRooms(): void {
    const show = (rooms: Room[]) => {
      for (const room of this._roomsList) {
        const now = sameRoom(room, rooms);
        if (now) this.categorizeDevices(Object.assign(room, now));
        else if (room === this._currentRoomObj) this.dismiss();
      }
    };
    this.tasks.endReads();
    this.tasks.load(this.rooms.getAll(), show, () => undefined, { quiet: true });
  }

  private prepareNeighbours(): void {
    const { length } = this._roomsList;
    this.neighbours = [this._currentIndex + 1, this._currentIndex - 1 + length].map(
      (index) => index % length,
    );
  }
}

/**
 * Closes the row of slides to a ring without copies: each one stands where it is nearest to the
 * finger, so that the first room waits beyond the last. What is out of sight is out of reach.
 */
function placeRooms({ activeIndex, slides, translate, width, wrapperEl }: Swiper): void {
  const lapsTo = (distance: number) => Math.round(distance / slides.length) * slides.length;
  const finger = -translate / (width || 1) - activeIndex;
  const view = activeIndex + broughtIn(finger - lapsTo(finger));
  wrapperEl.style.transform = `translate3d(${-view * 100}%, 0, 0)`;
  slides.forEach((slide, index) => {
    const lap = lapsTo(view - index);
    slide.style.transform = `translateX(${lap * 100}%)`;
    slide.style.visibility = Math.abs(index + lap - view) < 1 ? '' : 'hidden';
  });
}

/**
 * How much of the next room a finger brings in, both as shares of the screen's width. Nothing moves
 * by itself once the finger lets go, so the room hurries ahead of it and has arrived before.
 */
function broughtIn(finger: number): number {
  const reach = 0.45;
  const way = Math.min(Math.abs(finger) / reach, 1);
  return Math.sign(finger) * (reach * way * (1 - way) ** 2 + way ** 2 * (3 - 2 * way));
}
