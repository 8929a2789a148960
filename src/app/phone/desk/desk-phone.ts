import type { NgZone } from '@angular/core';
import { Subject, firstValueFrom } from 'rxjs';

import { onHardwareBack } from '../hardware-back';
import { NetworkWatch } from '../network-watch';
import type { NetworkKind, Phone, NativeKind, SqlRow, SqlValue, SqliteDatabase } from '../phone';
import { webSockets } from '../web-sockets';
import { downloadAtDesk, showCameraPictures, signInToCamera } from './desk-cameras';
import { openDeskDatabase } from './desk-sqlite';
import { DeskStorage } from './desk-storage';
import { type WindowEvent, deskWindows } from './desk-windows';

interface DeskSettings {
  kind: NativeKind;
  network: NetworkKind;
  /** null on a phone that does not know it. */
  wifiAddress: string | null;
  deviceIdentifier: string;
  /** null holds the answer back until there is a token. */
  pushToken: string | null;
  /** Schemes and packages of the other apps on this phone. */
  installedApps: string[];
  /** "open" is granted as soon as the app asks. */
  photoAccess: 'granted' | 'open' | 'refused';
  /** Operations that fail, such as "store.set". */
  failing: string[];
}

const SETTINGS: DeskSettings = {
  kind: 'android',
  network: 'wifi',
  wifiAddress: '192.168.1.64',
  deviceIdentifier: 'desk-phone',
  pushToken: 'desk-push-token',
  installedApps: [],
  photoAccess: 'granted',
  failing: [],
};

const DIALOGS = 'ion-alert, ion-action-sheet, ion-modal, ion-popover, ion-loading';

/** What the app asked of the phone and the outside world cannot see otherwise. */
interface DeskCall {
  facility: string;
  operation: string;
  arguments: unknown[];
}

/** The hand on the phone: `window.deskPhone` in the browser's console and in tests. */
export interface DeskControls {
  readonly calls: DeskCall[];
  /** What the app keeps in its key-value store. */
  readonly store: Record<string, unknown>;
  /** The rows of a table of the app's database. */
  rows(table: string): Promise<SqlRow[]>;
  sql(statement: string, values?: SqlValue[]): Promise<SqlRow[]>;
  /** Settings outlive a reload, which is this phone's restart. */
  set(settings: Partial<DeskSettings>): void;
  setNetwork(kind: NetworkKind): void;
  pause(): void;
  resume(): void;
  /** Esc and the browser's way back do the same. */
  back(): void;
  push(payload: Record<string, unknown>): void;
  /** Lets the newest in-app window begin to load once more, or fail to. */
  tellWindow(event: WindowEvent): void;
  /** Makes an operation, such as "store.set" or "push.token", fail until it is repaired. */
  fail(operation: string): void;
  repair(operation: string): void;
}

declare global {
  interface Window {
    deskPhone?: DeskControls;
  }
}

/** The browser plays a phone, so that every screen can be used and tested at a desk. */
export function deskPhone(zone: NgZone): Phone {
  const settingsKept = new DeskStorage('phone.settings.');
  const store = new DeskStorage('phone.store.');
  const secure = new DeskStorage('phone.secure.');
  const files = new DeskStorage('phone.database.');

  const settings: DeskSettings = { ...SETTINGS, ...settingsKept.all() };
  const calls: DeskCall[] = [];
  const network = new NetworkWatch(zone);
  const pause = new Subject<void>();
  const resume = new Subject<void>();
  const messages = new Subject<Record<string, unknown>>();
  const settingsChange = new Subject<void>();

  // Even at a desk without a network: the simulated home runs beside the browser.
  network.report(settings.network);

  /** Runs an operation as the phone's shell would: later, and not always with success. */
  const answer = async <T>(operation: string, value: () => T): Promise<Awaited<T>> => {
    await Promise.resolve();
    if (settings.failing.includes(operation)) throw new Error(`${operation} fails at this desk.`);
    return await value();
  };
  const record = (facility: string, operation: string, ...given: unknown[]) => {
    calls.push({ facility, operation, arguments: given });
  };

  const windows = deskWindows(zone, (...call) => record('windows', ...call));

  const databases = new Map<string, Promise<SqliteDatabase>>();
  const openDatabase = (name: string) => {
    const database = databases.get(name) ?? openDeskDatabase(name, files);
    databases.set(name, database);
    return database;
  };

  const backgroundExecution = {
    enable: () => record('push', 'backgroundExecution.enable'),
    disable: () => record('push', 'backgroundExecution.disable'),
  };

  const set = (changes: Partial<DeskSettings>) => {
    Object.assign(settings, changes);
    for (const [key, value] of Object.entries(changes)) settingsKept.set(key, value);
    network.report(settings.network);
    settingsChange.next();
  };
  const sql = async (statement: string, values?: SqlValue[]) =>
    (await openDatabase('odv.db')).run(statement, values);

  const back = () => {
    if (!windows.closeTop()) document.dispatchEvent(new Event('backbutton'));
  };
  document.addEventListener('keydown', ({ key }) => {
    // Dialogs close by that key themselves.
    if (key === 'Escape' && !document.querySelector(DIALOGS)) back();
  });
  // So does the browser's own way back, which would leave the app.
  history.pushState(null, '');
  window.addEventListener('popstate', () => {
    history.pushState(null, '');
    back();
  });
  showCameraPictures();

  window.deskPhone = {
    calls,
    get store() {
      return store.all();
    },
    rows: (table) => sql(`select * from "${table.replaceAll('"', '""')}"`),
    sql,
    set,
    setNetwork: (kind) => set({ network: kind }),
    pause: () => zone.run(() => pause.next()),
    resume: () => zone.run(() => resume.next()),
    back,
    push: (payload) => zone.run(() => messages.next(payload)),
    tellWindow: (event) => windows.tell(event),
    fail: (operation) => set({ failing: [...settings.failing, operation] }),
    repair: (operation) => set({ failing: settings.failing.filter((one) => one !== operation) }),
  };

  return {
    platform: {
      isNative: true,
      get kind() {
        return settings.kind;
      },
      ready: async () => undefined,
      pause,
      resume,
      onHardwareBack: (priority, handler) => onHardwareBack(zone, priority, handler),
      minimize: () => record('platform', 'minimize'),
    },
    shell: {
      statusBar: (text) => record('shell', 'statusBar', text),
      hideSplash: () => record('shell', 'hideSplash'),
      hideKeyboard: () => record('shell', 'hideKeyboard'),
      lockOrientation: (orientation) => record('shell', 'lockOrientation', orientation),
    },
    app: { version: () => answer('app.version', () => ({ version: '1.0.0', build: '1' })) },
    store: {
      get: (key) => answer('store.get', () => store.get(key) as boolean | string | undefined),
      set: (key, value) => answer('store.set', () => store.set(key, value)),
      remove: (key) => answer('store.remove', () => store.remove(key)),
    },
    secureStore: {
      get: (key) => answer('secureStore.get', () => secure.get(key) as string | undefined),
      set: (key, value) => answer('secureStore.set', () => secure.set(key, value)),
    },
    sqlite: {
      available: true,
      open: (name) =>
        answer('sqlite.open', async () => {
          const database = await openDatabase(name);
          return {
            run: (statement, values) => answer('sqlite.run', () => database.run(statement, values)),
          };
        }),
    },
    network: Object.assign(network, {
      wifiAddress: () =>
        answer('network.wifiAddress', () =>
          network.kind === 'wifi' ? (settings.wifiAddress ?? undefined) : undefined,
        ),
    }),
    sockets: webSockets(zone),
    push: {
      token: () =>
        answer('push.token', async () => {
          while (settings.pushToken === null) await firstValueFrom(settingsChange);
          return settings.pushToken;
        }),
      deviceIdentifier: () => answer('push.deviceIdentifier', () => settings.deviceIdentifier),
      messages,
      get backgroundExecution() {
        return settings.kind === 'ios' ? backgroundExecution : undefined;
      },
    },
    windows: {
      open: (address, options = {}) => {
        record('windows', 'open', address, options);
        return windows.open(address, options, !settings.failing.includes('windows.open'));
      },
    },
    httpAuthentication: {
      authenticate: (address, username, password) => {
        record('httpAuthentication', 'authenticate', address, username, password);
        return answer('httpAuthentication.authenticate', () =>
          signInToCamera(address, { username, password }),
        );
      },
    },
    outside: {
      open: (address) => {
        record('outside', 'open', address);
        window.open(address, '_blank', 'noopener');
      },
      launchApp: (app) => {
        record('outside', 'launchApp', app);
        const name = settings.kind === 'ios' ? app.iosScheme : app.androidPackage;
        return answer('outside.launchApp', () => settings.installedApps.includes(name));
      },
    },
    files: {
      downloadDirectory: 'desk-files/',
      download: (request) => {
        record('files', 'download', request);
        return answer('files.download', () => downloadAtDesk(request));
      },
    },
    photos: {
      testRead: () =>
        answer('photos.testRead', () => {
          if (settings.photoAccess !== 'granted') throw new Error('Permission is missing.');
        }),
      askAccess: () =>
        answer('photos.askAccess', () => {
          if (settings.photoAccess === 'open') set({ photoAccess: 'granted' });
          return settings.photoAccess === 'granted';
        }),
      saveVideo: (address, album) => {
        record('photos', 'saveVideo', address, album);
        return answer('photos.saveVideo', () => undefined);
      },
    },
  };
}
