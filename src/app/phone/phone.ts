import { InjectionToken } from '@angular/core';
import type { Observable } from 'rxjs';

/**
 * What the phone offers the app, one small interface a facility.
 *
 * A facility that is missing never throws: it answers "nothing there" (undefined, false, an
 * observable without events). A facility that is there and fails rejects its promise.
 * Every event arrives inside the framework's change detection.
 */
export interface Phone {
  readonly platform: PhonePlatform;
  readonly shell: PhoneShell;
  readonly app: PhoneApp;
  readonly store: KeyValueStore;
  readonly secureStore: SecureStore;
  readonly sqlite: Sqlite;
  readonly network: PhoneNetwork;
  readonly sockets: Sockets;
  readonly push: PushMessaging;
  readonly windows: InAppWindows;
  readonly httpAuthentication: HttpAuthentication;
  readonly outside: Outside;
  readonly files: PhoneFiles;
  readonly photos: PhotoLibrary;
}

export const PHONE = new InjectionToken<Phone>('phone');

export type NativeKind = 'android' | 'ios';
export type PhoneKind = NativeKind | 'other';

export interface PhonePlatform {
  /** Whether the app runs inside the phone's shell; false in a plain browser. */
  readonly isNative: boolean;
  readonly kind: PhoneKind;
  /** Resolves once the facilities can be asked, the first network status included. */
  ready(): Promise<void>;
  readonly pause: Observable<void>;
  readonly resume: Observable<void>;
  /**
   * Android's back button. The handler with the highest priority runs and may hand on to the next
   * one. Returns the function that releases the handler.
   */
  onHardwareBack(priority: number, handler: (next: () => void) => void): () => void;
  /** Puts the app into the background, as Android's back button does on a first screen. */
  minimize(): void;
}

export interface PhoneShell {
  /** "dark" text for light pages (the default look), "light" text for dark ones. */
  statusBar(text: 'dark' | 'light'): void;
  hideSplash(): void;
  hideKeyboard(): void;
  lockOrientation(orientation: 'portrait' | 'landscape'): void;
}

export interface PhoneApp {
  version(): Promise<{ version: string; build: string } | undefined>;
}

export interface KeyValueStore {
  /** undefined when the key is absent, which differs from a stored false. */
  get(key: string): Promise<boolean | string | undefined>;
  set(key: string, value: boolean | string): Promise<void>;
  remove(key: string): Promise<void>;
}

/** Texts kept by the phone's own key store. */
export interface SecureStore {
  get(key: string): Promise<string | undefined>;
  set(key: string, value: string): Promise<void>;
}

export type SqlValue = string | number | null;
export type SqlRow = Record<string, SqlValue>;

export interface Sqlite {
  readonly available: boolean;
  open(name: string): Promise<SqliteDatabase>;
}

export interface SqliteDatabase {
  /** Runs one statement; a select gives its rows, every other statement none. */
  run(statement: string, values?: readonly SqlValue[]): Promise<SqlRow[]>;
}

export type NetworkKind = 'none' | 'unknown' | 'wifi' | 'mobile' | 'ethernet';

export interface PhoneNetwork {
  /** The current kind; undefined when the phone reports none at all. */
  readonly kind: NetworkKind | undefined;
  /** Also fires when the phone goes from one network straight to another. */
  readonly connect: Observable<void>;
  readonly disconnect: Observable<void>;
  /** The phone's own IPv4 address on the Wi-Fi network. */
  wifiAddress(): Promise<string | undefined>;
}

export interface SocketOptions {
  /** The Origin header to announce, where the phone lets the app choose it. */
  origin: string;
  /** Milliseconds after which an attempt that has not connected fails and closes. */
  connectLimit: number;
}

export interface SocketHandlers {
  open?(): void;
  message?(text: string): void;
  error?(): void;
  close?(): void;
}

export interface PhoneSocket {
  readonly state: 'connecting' | 'open' | 'closed';
  close(): void;
}

export interface Sockets {
  /** Whether a socket closes when its other end has gone without a word; a web view can't tell. */
  readonly noticeSilence: boolean;
  open(address: string, options: SocketOptions, handlers: SocketHandlers): PhoneSocket;
}

export interface PushMessaging {
  /** The registration token; undefined where the phone offers no push messages. */
  token(): Promise<string | undefined>;
  /** The phone's own identifier; empty without a phone. */
  deviceIdentifier(): Promise<string>;
  readonly messages: Observable<Record<string, unknown>>;
  /** Keeps the app running for a while after a pause; only iOS has it. */
  readonly backgroundExecution: { enable(): void; disable(): void } | undefined;
}

export interface InAppWindowOptions {
  /** Answers the page's host when it asks for HTTP authentication. */
  credentials?: { username: string; password: string };
  /** Loads the page without showing it. */
  hidden?: boolean;
}

/** A web page over the whole app, without an address bar; the back button closes it. */
export interface InAppWindow {
  readonly loadStart: Observable<void>;
  readonly loadError: Observable<void>;
  /** Once, whoever closed the window; nothing follows it. */
  readonly exit: Observable<void>;
  runScript(code: string): void;
  insertStyle(css: string): void;
  close(): void;
}

export interface InAppWindows {
  /** undefined where no such window can be opened. */
  open(address: string, options?: InAppWindowOptions): InAppWindow | undefined;
}

export interface HttpAuthentication {
  /**
   * Signs the web view in to a device that asks for HTTP authentication, so that its pictures load.
   * Only iOS has it; elsewhere an in-app window takes the credentials.
   */
  authenticate(address: string, username: string, password: string): Promise<boolean>;
}

export interface Outside {
  /** Opens an address in the system's browser or store. */
  open(address: string): void;
  /** Starts another installed app; false when it is not installed. */
  launchApp(app: { iosScheme: string; androidPackage: string }): Promise<boolean>;
}

export interface DownloadRequest {
  address: string;
  /** The download directory followed by the file's name; the phone refuses any other place. */
  path: string;
  headers?: Record<string, string>;
  /**
   * Devices at home, for whose certificates no authority signs: hosts without port. Theirs are
   * accepted unseen, anybody else's is checked, also where the address leads on to.
   */
  selfSigned?: readonly string[];
}

export interface PhoneFiles {
  /** Ends in "/"; empty before the platform is ready and without a phone. */
  readonly downloadDirectory: string;
  /** Resolves to a local address that the web view can show; undefined without a phone. */
  download(request: DownloadRequest): Promise<string | undefined>;
}

export interface PhotoLibrary {
  /** Rejects with a text that begins with "Permission" while access is missing. */
  testRead(): Promise<void>;
  askAccess(): Promise<boolean>;
  /** Takes the address that a download resolved to; makes the album when it is missing. */
  saveVideo(address: string, album: string): Promise<void>;
}
