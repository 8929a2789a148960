/*
 * Builds the `Phone` the app works with from Capacitor plug-ins and the app's own `PhoneExtras`.
 * `nativePhone` registers its listeners and starts reading the network state and the download
 * folder; `ready` resolves when both reads have ended, even if they failed. The first read, later
 * changes and each wake all report to the same `NetworkWatch`. The calls under `shell` drop their
 * failures through `attempt`, while those of the stores and downloads reach the caller.
 */
import type { NgZone } from '@angular/core';
import { SecureStorage } from '@aparajita/capacitor-secure-storage';
import { App } from '@capacitor/app';
import { AppLauncher } from '@capacitor/app-launcher';
import { Capacitor } from '@capacitor/core';
import { Keyboard } from '@capacitor/keyboard';
import { type ConnectionStatus, Network } from '@capacitor/network';
import { Preferences } from '@capacitor/preferences';
import { ScreenOrientation } from '@capacitor/screen-orientation';
import { SplashScreen } from '@capacitor/splash-screen';
import { StatusBar, Style } from '@capacitor/status-bar';

import { onHardwareBack } from '../hardware-back';
import { NetworkWatch } from '../network-watch';
import type { NetworkKind, Phone } from '../phone';
import { webSockets } from '../web-sockets';
import { AppWatch } from './app-watch';
import { type HttpBridge, keepAnswersWithoutData } from './http-answers';
import { androidWindows } from './in-app-windows';
import { PhoneExtras } from './phone-extras';
import { nativePhotoLibrary } from './photo-library';
import { nativePush } from './push';
import { connectNative } from './socket';
import { nativeSqlite } from './sqlite';

/**
 * The record type demands an entry for each connection type of the plug-in, so a new one shows up
 * when compiling.
 */
const NETWORK_KINDS: Readonly<Record<ConnectionStatus['connectionType'], NetworkKind>> = {
  none: 'none',
  unknown: 'unknown',
  wifi: 'wifi',
  cellular: 'mobile',
};

/** The phone behind the app's web view. */
export function nativePhone(zone: NgZone): Phone {
  const kind = Capacitor.getPlatform() === 'ios' ? 'ios' : 'android';
  keepAnswersWithoutData(Capacitor as unknown as HttpBridge);

  // No change of network is told while the app sleeps, and what follows a resume depends on it.
  const app = new AppWatch(zone, () => readNetwork());
  void App.addListener('pause', () => app.sleep());
  void App.addListener('resume', () => void app.wake());
  // Without a listener of its own the plug-in walks back through the web view's history.
  void App.addListener('backButton', () => undefined);

  if (kind === 'android') attempt(leaveRoomForStatusBar());

  const network = new NetworkWatch(zone);
  const report = ({ connectionType }: ConnectionStatus) =>
    network.report(NETWORK_KINDS[connectionType]);
  // `AppWatch` above gets this through an arrow function, which looks it up only on a wake, when
  // it has long been assigned. A failed read resolves too; otherwise `wake` would reject and the
  // resume would never be told.
  const readNetwork = () => Network.getStatus().then(report, () => undefined);
  void Network.addListener('networkStatusChange', report);

  // Stays empty until the plug-in answers, and for good if it fails. The getter under `files`
  // reads it anew each time, so callers should wait for `ready` first.
  let downloadDirectory = '';
  const directory = PhoneExtras.downloadDirectory().then(
    ({ path }) => void (downloadDirectory = `${path}/`),
    () => undefined,
  );
  const ready = Promise.all([readNetwork(), directory]).then(() => undefined);

  return {
    platform: {
      isNative: true,
      kind,
      ready: () => ready,
      pause: app.pause,
      resume: app.resume,
      onHardwareBack: (priority, handler) => onHardwareBack(zone, priority, handler),
      minimize: () => attempt(App.minimizeApp()),
    },
    shell: {
      // Capacitor names a style after the background it suits: `Style.Light` means dark text on a
      // light bar, hence the apparent swap.
      statusBar: (text) =>
        attempt(StatusBar.setStyle({ style: text === 'dark' ? Style.Light : Style.Dark })),
      hideSplash: () => attempt(SplashScreen.hide()),
      hideKeyboard: () => attempt(Keyboard.hide()),
      lockOrientation: (orientation) => attempt(ScreenOrientation.lock({ orientation })),
    },
    app: { version: () => App.getInfo() },
    store: {
      get: async (key) => {
        const { value } = await Preferences.get({ key });
        // Preferences hold only text, and JSON keeps the types apart: the boolean is stored as
        // true, the string as "true" with its quotes. A missing key comes as null and leaves as
        // undefined.
        return value === null ? undefined : (JSON.parse(value) as boolean | string);
      },
      set: (key, value) => Preferences.set({ key, value: JSON.stringify(value) }),
      remove: (key) => Preferences.remove({ key }),
    },
    secureStore: {
      get: async (key) => (await SecureStorage.getItem(key)) ?? undefined,
      set: (key, value) => SecureStorage.setItem(key, value),
    },
    sqlite: nativeSqlite(kind),
    network: Object.assign(network, {
      wifiAddress: async () => (await PhoneExtras.wifiAddress()).address,
    }),
    sockets: webSockets(zone, connectNative),
    push: nativePush(zone, kind),
    windows: kind === 'android' ? androidWindows(zone) : { open: () => undefined },
    httpAuthentication: {
      // On Android this resolves to false without asking the plug-in, whose method exists for iOS.
      authenticate: async (address, username, password) =>
        kind === 'ios' &&
        (await PhoneExtras.authenticate({ address, username, password })).authenticated,
    },
    outside: {
      open: (address) => attempt(AppLauncher.openUrl({ url: address })),
      launchApp: async ({ iosScheme, androidPackage }) => {
        const url = kind === 'ios' ? `${iosScheme}://` : androidPackage;
        return (await AppLauncher.openUrl({ url })).completed;
      },
    },
    files: {
      get downloadDirectory() {
        return downloadDirectory;
      },
      // The web view can't load a plain file address, so it gets a translated one, which
      // `saveVideo` of the photo library turns back.
      download: async (request) =>
        Capacitor.convertFileSrc((await PhoneExtras.download(request)).address),
    },
    photos: nativePhotoLibrary(kind),
  };
}

/** Older web views of Android don't tell pages how much of them the status bar covers. */
async function leaveRoomForStatusBar(): Promise<void> {
  const { height } = await StatusBar.getInfo();
  // The larger value wins: with a status bar of 24, a web view that reports 0px gets 24px, and one
  // that reports 30px keeps its 30px, so the space is not added twice.
  const inset = `max(env(safe-area-inset-top), ${height}px)`;
  document.documentElement.style.setProperty('--ion-safe-area-top', inset);
}

/** For what only changes the phone's look: a phone that can't do it stays as it is. */
function attempt(action: Promise<unknown>): void {
  action.catch(() => undefined);
}
