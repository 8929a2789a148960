import {
  type AfterViewInit,
  Component,
  DestroyRef,
  ElementRef,
  type OnInit,
  ViewChild,
  inject,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonRange } from '@ionic/angular/ion-range';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { delay } from 'rxjs';

import { CustomSpinner } from '../../components/custom-spinner/custom-spinner.component';
import { type Device, instanceOf } from '../../providers/devices/device';
import { tellsValues } from '../../providers/devices/device-event';
import { DeviceNews } from '../../providers/devices/device-news';
import { DeviceProvider, capabilityPath } from '../../providers/devices/device.provider';
import { logFailure } from '../../providers/transport/log-failure';
import { NotificationProvider } from '../../providers/live-events/notification.provider';
import { pageStack } from '../../providers/navigation/page-stack';
import { pageTabBar } from '../../providers/navigation/page-tab-bar';
import type { BulbColour } from '../../providers/scenes/scene';
import { SceneProvider } from '../../providers/scenes/scene.provider';

const WHEEL_PICTURE = 'assets/img/image-small.png';
/** The bulb takes its time to change; the page shows that it is at it. */
const TIME_TO_CHANGE = 2000;

/** The colour of a bulb and its two whites, sent to the bulb or handed to the scene being built. */
@Component({
  selector: 'page-colorwheel',
  templateUrl: './colorwheel.page.html',
  styleUrl: './colorwheel.page.scss',
  imports: [
    CustomSpinner,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonIcon,
    IonRange,
    IonTitle,
    IonToolbar,
  ],
})
export class ColorwheelPage implements OnInit, AfterViewInit {
  deviceData!: Device;
  fromScenes = false;
  /** The scene's own choice, its colour as "rgb(20,25,30)". */
  colorWheel: Pick<BulbColour, 'rgb' | 'warmWhite' | 'coolWhite'> | undefined;

  rgb = '255,255,255';
  _warmDimValue: string | number = 0;
  _coolDimValue: string | number = 0;
  showLoader = false;

  zoomShow = false;
  zoomLeft = '';
  zoomTop = '';
  bgPos = '';
  readonly zoomSize = 50;
  /** How far above the finger the lens stands. */
  readonly touchOffset = 70;

  @ViewChild('baseImage') private baseImage!: ElementRef<HTMLCanvasElement>;

  private readonly devices = inject(DeviceProvider);
  private readonly scenes = inject(SceneProvider);
  private readonly notifications = inject(NotificationProvider);
  private readonly stack = pageStack();
  private readonly tabBar = pageTabBar();
  private readonly destroyed = inject(DestroyRef);

  constructor() {
    inject(DeviceNews).follow(() => [this.deviceData]);
  }

  get _rgbForDiv(): string {
    return `rgb(${this.rgb})`;
  }

  ngOnInit(): void {
    this.getDeviceData(this.deviceData);
    this.notifications.deviceNotification
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe((event) => {
        // What the bulb reports replaces a colour that was picked and not sent.
        if (event.endpointclientname !== undefined && tellsValues(event, this.deviceData)) {
          this.getDeviceData(this.deviceData);
        }
        this.deviceData.isBusy = false;
      });
    if (this.fromScenes) this.setSelectedColor();
  }

  ngAfterViewInit(): void {
    this.drawWheel();
  }

  ionViewWillEnter(): void {
    this.tabBar.hideTabBar();
  }

  dismiss(): void {
    void this.stack.pop();
  }

  setColor(): void {
    if (this.showLoader) return;
    this.showLoader = true;
    const { deviceData: device, rgb, _warmDimValue: warm, _coolDimValue: cool } = this;
    if (this.fromScenes) {
      this.scenes.setLightBulbData(device.endpointclientname, rgb, warm, cool);
      this.dismiss();
      return;
    }
    const url = capabilityPath(device, 'ColourControl');
    const fields = ['rgbValue', 'coolWhiteValue', 'warmWhiteValue'];
    this.devices
      .operateMultiple(device, url, fields, [rgb, String(cool), String(warm)])
      .pipe(delay(TIME_TO_CHANGE))
      .subscribe({
        next: () => this.dismiss(),
        error: (failure: unknown) => {
          this.showLoader = false;
          logFailure('Color wheel update failed', failure);
        },
      });
  }

  setWarmDimValue(level: number): void {
    this._warmDimValue = level;
  }

  setCoolDimValue(level: number): void {
    this._coolDimValue = level;
  }

  tchStart(event: TouchEvent): void {
    this.movement(event, false);
  }

  tchMove(event: TouchEvent): void {
    this.movement(event, false);
  }

  tchEnd(event: TouchEvent): void {
    this.movement(event, true);
  }

  /** The lens follows the finger over the wheel; where the finger lifts, it picks. */
  movement(event: TouchEvent, pick: boolean): void {
    const [touch] = event.changedTouches;
    if (!touch) return;
    const { clientX: x, clientY: y } = touch;
    if (this.isIncircle(x, y)) {
      if (event.cancelable) event.preventDefault();
      this.moveLens(x, y);
    }
    if (pick) this.processResults(x, y);
  }

  isIncircle(x: number, y: number): boolean {
    const { left, top, width } = this.wheelPlace();
    return Math.hypot(x - left - width / 2, y - top - width / 2) <= this.radius - 3;
  }

  processResults(x: number, y: number): void {
    this.zoomShow = false;
    const { left, top } = this.wheelPlace();
    const pixel = this.drawing()?.getImageData(Math.floor(x - left), Math.floor(y - top), 1, 1);
    const [red, green, blue] = pixel?.data ?? [];
    // Beside the wheel there is no colour.
    if (red && green && blue) this.rgb = [red, green, blue].join();
  }

  getDeviceData(device: Device): void {
    const colour = instanceOf(device, 'ColourControl');
    if (!colour) return;
    this.rgb = colour.rgbValue ?? this.rgb;
    this._coolDimValue = colour.coolWhiteValue ?? this._coolDimValue;
    this._warmDimValue = colour.warmWhiteValue ?? this._warmDimValue;
  }

  setSelectedColor(): void {
    if (!this.colorWheel) return;
    const { rgb, coolWhite, warmWhite } = this.colorWheel;
    this.rgb = /\(([^)]*)\)/.exec(rgb)?.[1] ?? this.rgb;
    this._coolDimValue = coolWhite;
    this._warmDimValue = warmWhite;
  }

  private get radius(): number {
    return this.baseImage.nativeElement.width / 2 - 2;
  }

  private wheelPlace(): DOMRect {
    return this.baseImage.nativeElement.getBoundingClientRect();
  }

  private drawing(): CanvasRenderingContext2D | null {
    return this.baseImage.nativeElement.getContext('2d', { willReadFrequently: true });
  }

  private drawWheel(): void {
    const picture = new Image();
    picture.addEventListener('load', () => {
      const drawing = this.drawing();
      const centre = this.baseImage.nativeElement.width / 2;
      if (!drawing) return;
      drawing.fillStyle = drawing.createPattern(picture, 'repeat') ?? '';
      drawing.arc(centre, centre, this.radius, 0, 2 * Math.PI);
      drawing.fill();
    });
    picture.src = WHEEL_PICTURE;
  }

  private moveLens(x: number, y: number): void {
    const { left, top } = this.wheelPlace();
    const half = this.zoomSize / 2;
    this.zoomLeft = `${x - half}px`;
    this.zoomTop = `${y - half - this.touchOffset}px`;
    this.bgPos = `${left + half - x}px ${top + half - y}px`;
    this.zoomShow = true;
  }
}
