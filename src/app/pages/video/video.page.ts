import {
  Component,
  type ElementRef,
  type OnDestroy,
  type OnInit,
  ViewChild,
  inject,
} from '@angular/core';
import type { Subscription } from 'rxjs';

import { CustomSpinner } from '../../components/custom-spinner/custom-spinner.component';
import { type InAppWindow, PHONE } from '../../phone/phone';
import { AppEvents } from '../../providers/app-events.provider';
import type { StreamDescriptor } from '../../providers/devices/kinds/cameras';
import { pageStack } from '../../providers/navigation/page-stack';
import { pageTabBar } from '../../providers/navigation/page-tab-bar';
import { LoginProvider } from '../../providers/sign-in/login.provider';

type Orientation = 'portrait' | 'landscape';

const ORIENTATION_DELAY = 800;
/** The player turns the screen once more when its full screen has gone. */
const PLAYER_TURN = 500;
/** After each start of loading: nobody can tell when a stream's page stands. */
const STYLE_TIMES = [500, 1000, 2000, 4000, 6000];

/**
 * A camera's live picture or one of its recordings, over the whole screen. Android shows the live
 * picture in a window of its own, which answers the camera's question for its account; on iOS the
 * app signs in to the camera first.
 */
@Component({
  selector: 'page-video',
  templateUrl: './video.page.html',
  styleUrl: './video.page.scss',
  host: { class: 'ion-page' },
  imports: [CustomSpinner],
})
export class VideoPage implements OnInit, OnDestroy {
  parsedData: StreamDescriptor | undefined;
  playBackMode = false;
  /** The recording to play. */
  url: string | undefined;

  _platform_android = false;
  _playbackMode = false;
  showSpinner = false;
  showtempmessage = false;
  hidestreaming = false;
  urldata: string | undefined;

  @ViewChild('playbackVideo') playbackVid: ElementRef<HTMLVideoElement> | undefined;
  @ViewChild('stream') private stream: ElementRef<HTMLImageElement> | undefined;

  private readonly login = inject(LoginProvider);
  private readonly events = inject(AppEvents);
  private readonly phone = inject(PHONE);
  private readonly stack = pageStack();
  private readonly tabBar = pageTabBar();

  private inAppBrowser: InAppWindow | undefined;
  private cameraOffline: Subscription | undefined;
  private orientationTimer: ReturnType<typeof setTimeout> | undefined;
  private hasStarted = false;
  private isShown = false;

  ngOnInit(): void {
    this._platform_android = this.phone.platform.kind === 'android';
    this._playbackMode = this.playBackMode;
    this.showSpinner = !this._playbackMode;
    this.cameraOffline = this.events.subscribe('closeInAppBrowswer', () =>
      this.inAppBrowser?.close(),
    );
  }

  ionViewWillEnter(): void {
    this.isShown = true;
    this.tabBar.hideTabBar();
    this.phone.shell.statusBar('light');
    // Not before: what fails at once has to find the page on its stack to leave it.
    if (!this.hasStarted) this.start();
  }

  ionViewWillLeave(): void {
    this.isShown = false;
    clearTimeout(this.orientationTimer);
    this.phone.shell.statusBar('dark');
    if (this.inAppBrowser) void this.leaveOpenWindow(this.inAppBrowser);
  }

  ngOnDestroy(): void {
    this.cameraOffline?.unsubscribe();
    this.stopStream();
    // Signing out takes the pages away without a word to them.
    clearTimeout(this.orientationTimer);
    this.inAppBrowser?.close();
  }

  openStreamAndroid({ streamingUrl, username, password }: StreamDescriptor): void {
    this.phone.shell.lockOrientation('landscape');
    const credentials = { username, password };
    const window = this.phone.windows.open(streamingUrl, { credentials });
    this.inAppBrowser = window;
    this.controlOpacity(1, 2000);

    window?.loadStart.subscribe(() => {
      for (const time of STYLE_TIMES) this.controlOpacity(1, time);
      this.keepAuthenticated('true');
    });
    window?.loadError.subscribe(() => {
      this.showSpinner = false;
      this.keepAuthenticated('true');
      this.trysilentlogin();
      window.close();
    });
    window?.exit.subscribe(() => {
      this.inAppBrowser = undefined;
      this.keepAuthenticated('true');
      this.phone.shell.lockOrientation('portrait');
      void this.stack.pop();
    });
  }

  async openStreamIOS({ streamingUrl, username, password }: StreamDescriptor): Promise<void> {
    const isSignedIn = await this.phone.httpAuthentication
      .authenticate(streamingUrl, username, password)
      .catch(() => false);
    if (!this.isShown) return;
    this.phone.shell.lockOrientation(isSignedIn ? 'landscape' : 'portrait');
    this.showSpinner = false;
    this.hidestreaming = !isSignedIn;
    if (isSignedIn) this.urldata = streamingUrl;
  }

  /** Shows the picture in the window's page, at its full width. */
  controlOpacity(opacity: number, time: number): void {
    setTimeout(() => {
      this.inAppBrowser?.runScript(`document.body.style.opacity=${opacity}`);
      this.inAppBrowser?.insertStyle('img{width:100%;}');
    }, time);
  }

  videoDone(): void {
    this.stopStream();
    this.hidestreaming = true;
    void this.stack.pop();
  }

  changeOrientation(orientation: Orientation, _pop: 'play' | 'ended'): void {
    clearTimeout(this.orientationTimer);
    this.orientationTimer = setTimeout(
      () => this.phone.shell.lockOrientation(orientation),
      ORIENTATION_DELAY,
    );
  }

  /** The phone's player has closed, or has nothing to play. Android's has a way back of its own. */
  leavePlayback(): void {
    if (this._platform_android) return;
    const turnUpright = () => this.phone.shell.lockOrientation('portrait');
    void this.stack.pop();
    turnUpright();
    setTimeout(turnUpright, PLAYER_TURN);
  }

  /** Watching a camera can cost the sign-in at the home. */
  trysilentlogin(): void {
    this.phone.shell.lockOrientation('portrait');
    this.showtempmessage = true;
    this.login.trySilentLogin().subscribe(() => {
      this.showtempmessage = false;
      if (this._platform_android) this.keepAuthenticated('false');
    });
  }

  private start(): void {
    this.hasStarted = true;
    if (this._playbackMode) {
      this.urldata = this.url;
    } else if (this.parsedData) {
      const { kind } = this.phone.platform;
      if (kind === 'android') this.openStreamAndroid(this.parsedData);
      if (kind === 'ios') void this.openStreamIOS(this.parsedData);
    }
  }

  /** The app has moved on by itself while the picture was showing. */
  private async leaveOpenWindow(window: InAppWindow): Promise<void> {
    this.inAppBrowser = undefined;
    window.close();
    this.hidestreaming = true;
    this.showSpinner = false;
    this.phone.shell.lockOrientation('portrait');
    const due = await this.phone.store.get('cameraAuthenticated').catch(() => undefined);
    if (due === 'true') this.trysilentlogin();
  }

  /** An image that is only removed goes on loading its stream. */
  private stopStream(): void {
    this.stream?.nativeElement.removeAttribute('src');
  }

  /** "true" while a new sign-in is due, for whichever page comes next. */
  private keepAuthenticated(due: 'true' | 'false'): void {
    void this.phone.store.set('cameraAuthenticated', due).catch(() => undefined);
  }
}
