/*
 * Lets the app's phone build run in a browser page while Node plays the native half. A call leaves
 * the page as JSON through postMessage, is settled there (sockets, the closing of a window) or
 * goes over callPhone to answer, and comes back through port.onmessage with its own callbackId.
 * Plain reads take another way, the interceptor route of the server that start opens; both ways
 * end in send. A test has to call attach before it opens the page, since that sets the page that
 * send uses and the scripts that the app finds. The database exists once start has run.
 */
import type { Page } from '@playwright/test';
import { readFileSync } from 'node:fs';
import { basename, extname, join } from 'node:path';
import startSql, { type Database } from 'sql.js';

import { createAppPage } from '../simulator/app-page.ts';
import type { SimulatedHome } from '../simulator/home.ts';

/**
 * Both paths are relative to the working directory, so the tests have to run from the project's
 * root.
 */
const CAPACITOR = 'node_modules/@capacitor/android/capacitor/src/main';
const OWN = 'android/app/src/main';

interface Call {
  callbackId: string;
  pluginId: string;
  methodName: string;
  options: Record<string, string> & { headers?: Record<string, string>; values?: string[] };
}

/**
 * Runs the app's build for phones: the bridge's own script in the page, and the Android side of the
 * plug-ins that matter here played after their Java sources. What the phone keeps outlives a page.
 */
export class AndroidBridge {
  /**
   * Answers for Preferences. It is public so that a test can put values in before the app first
   * reads them.
   */
  readonly store = new Map<string, string>();
  /** What the app has asked of its own plug-in. */
  readonly extras: [method: string, options: object][] = [];
  /**
   * Kept apart from the store, so that the same key in both plug-ins does not clash.
   */
  private readonly keys = new Map<string, string>();
  private readonly app = createAppPage(process.env['PHONE_APP_FOLDER'] ?? 'dist/app');
  private database!: Database;
  private page!: Page;

  constructor(private readonly home: SimulatedHome) {}

  /** Gives the address of the app. */
  async start(): Promise<string> {
    this.database = new (await startSql()).Database();
    // What the app only reads, its web view fetches by way of the shell.
    this.app.get('/_capacitor_http_interceptor_', async (request, reply) => {
      const { u: address } = request.query as { u: string };
      // The page's request context adds the browser's cookies by itself, so the header is not
      // passed on.
      const { cookie: _, ...headers } = request.headers as Record<string, string>;
      const answer = await this.send(address, 'GET', headers);
      if (!answer) {
        // The server must not answer here: a broken connection shows the web view a network
        // failure, where any status would look like a gateway that replied.
        reply.hijack();
        request.raw.destroy();
        return;
      }
      const type = answer.headers()['content-type'] ?? '';
      return reply
        .code(answer.status())
        .type(type)
        .send(await answer.body());
    });
    // Port 0 lets the system pick a free one. The address pairs it with the gateway's host name,
    // which the browser has to resolve to this machine.
    const { port } = new URL(await this.app.listen({ host: '127.0.0.1', port: 0 }));
    const { hostname } = new URL(this.home.urls.gateway);
    return `http://${hostname}:${port}`;
  }

  /** The app's web view, before it opens the app. */
  async attach(page: Page): Promise<void> {
    this.page = page;
    // The exposed function and the script below are put into each document that the page loads, so
    // one call also covers reloads. In the script, androidBridge has to stand before the bridge's
    // own code, which tells the platform by it.
    await page.exposeFunction('callPhone', (call: Call) => this.answer(call));
    // The benchmark's compiler leaves calls of __name in the function's text.
    await page.addInitScript(`
      window.__name = (part) => part;
      window.WEBVIEW_SERVER_URL = location.origin;
      window.CapacitorHttpAndroidInterface = { isEnabled: () => true };
      window.androidBridge = (${bridge.toString()})();
      window.Capacitor = { Plugins: {} };
      ${readFileSync(`${CAPACITOR}/assets/native-bridge.js`, 'utf8')}
      window.Capacitor.PluginHeaders = ${JSON.stringify(pluginHeaders())};
    `);
  }

  async stop(): Promise<void> {
    await this.app.close();
  }

  /** Every value that the app's database holds. */
  stored(): unknown[] {
    // Rows [1, 'a'] and [2, 'b'] come out as [1, 'a', 2, 'b']. It throws while the app has not
    // created the table.
    return this.database.exec('select * from loginData').flatMap(({ values }) => values.flat());
  }

  private send(address: string, method: string, headers: Record<string, string>, data?: string) {
    const url = new URL(address);
    // Only the browser knows the home's name and usual ports.
    url.hostname = '127.0.0.1';
    url.port = this.home.mappedPorts.get(url.port) ?? url.port;
    // It names the old host and port; the fetch sets one that fits the new address.
    delete headers['host'];
    // A redirect goes back as it is, because following it would skip the exchange of host and port
    // above. An error status is an answer too; undefined means that none came.
    return this.page.request
      .fetch(url.href, { method, headers, data, maxRedirects: 0 })
      .catch(() => undefined);
  }

  private async answer({ pluginId, methodName, options }: Call): Promise<object> {
    // Noted before the switch, so methods without a case count too. What the page settles itself,
    // such as closeWindow, does not get here.
    if (pluginId === 'PhoneExtras') this.extras.push([methodName, options]);
    const { key = '', prefixedKey = '', value = '', statement = '', values } = options;
    switch (`${pluginId}.${methodName}`) {
      case 'CapacitorHttp.request': {
        const { url = '', method = '', headers = {}, data } = options;
        const answer = await this.send(url, method, headers, data);
        if (!answer) throw new Error('ConnectException');
        const text = await answer.text();
        const type = answer.headers()['content-type'] ?? '';
        return {
          status: answer.status(),
          headers: answer.headers(),
          data: type.includes('application/json') && text ? JSON.parse(text) : text,
        };
      }
      case 'CapacitorSQLite.query': {
        const [rows] = this.database.exec(statement, values);
        // Columns ['id', 'name'] and the row [1, 'a'] make { id: 1, name: 'a' }. Without a row,
        // exec gives no result set, and the answer is an empty list.
        const record = (row: unknown[]) =>
          Object.fromEntries(row.map((cell, index) => [rows?.columns[index], cell]));
        return { values: rows?.values.map(record) ?? [] };
      }
      case 'CapacitorSQLite.run':
        this.database.run(statement, values);
        return {};
      case 'Preferences.get':
        return { value: this.store.get(key) ?? null };
      case 'Preferences.set':
        this.store.set(key, value);
        return {};
      case 'SecureStorage.internalGetItem':
        return { data: this.keys.get(prefixedKey) ?? null };
      case 'SecureStorage.internalSetItem':
        this.keys.set(prefixedKey, options['data'] ?? '');
        return {};
      case 'Network.getStatus':
        return { connectionType: 'wifi' };
      case 'StatusBar.getInfo':
        return { height: 24 };
      case 'PhoneExtras.downloadDirectory':
        return { path: '/storage' };
      default:
        return {};
    }
  }
}

/** Stands in the page, where the bridge's script finds it. */
function bridge() {
  // This function reaches the page as text, so it can use nothing of this module but types;
  // whatever it needs comes from window.
  const { callPhone } = window as unknown as { callPhone(call: Call): Promise<object> };
  const sockets = new Map<string, WebSocket>();
  const windows = new Map<string, (event: object, save?: boolean) => void>();
  const port = {
    onmessage: undefined as ((event: { data: string }) => void) | undefined,
    postMessage(text: string) {
      const call = JSON.parse(text) as Call;
      // The call's own fields go back with the result, as callbackId finds the waiting callback.
      // With save the callback stays for further answers.
      const reply = (result: object, save = false) =>
        port.onmessage?.({ data: JSON.stringify({ ...call, save, ...result }) });

      if (call.methodName === 'openSocket') {
        const socket = new WebSocket(call.options['address']!);
        // A socket's events all answer the one call that opened it, and close is the last of them.
        const tell = (type: string) => (event: Event | MessageEvent) =>
          reply(
            { success: true, data: { type, text: 'data' in event ? event.data : undefined } },
            type !== 'close',
          );
        socket.onopen = tell('open');
        socket.onmessage = tell('message');
        socket.onerror = tell('error');
        socket.onclose = tell('close');
        sockets.set(call.callbackId, socket);
      } else if (call.methodName === 'closeSocket') {
        // The opening call gets its close event from the socket itself; this call is answered at
        // once.
        sockets.get(call.options['socket']!)?.close();
        reply({ success: true });
      } else if (call.methodName === 'openWindow') {
        windows.set(call.callbackId, reply);
        // Passed on just to be noted in extras; the answer below does not wait for it.
        void callPhone(call);
        reply({ success: true, data: { type: 'loadStart' } }, true);
      } else if (call.methodName === 'closeWindow') {
        // Sent through the reply of the opening call and without save, which ends that call.
        windows.get(call.options['window']!)?.({ success: true, data: { type: 'exit' } });
        reply({ success: true });
      } else if (!call.methodName.endsWith('Listener')) {
        // Calls whose name ends in Listener get no answer. An error thrown in Node arrives as
        // success: false with its text.
        callPhone(call).then(
          (data) => reply({ success: true, data }),
          (error: unknown) => reply({ success: false, error: { message: String(error) } }),
        );
      }
    },
  };
  return port;
}

/** What the shell tells the page of its plug-ins: the methods that their Java classes mark. */
function pluginHeaders(): object[] {
  const registered = JSON.parse(readFileSync(`${OWN}/assets/capacitor.plugins.json`, 'utf8')) as {
    pkg: string;
    classpath: string;
  }[];
  // The first two are not in the synced list: one belongs to Capacitor itself, the other to the
  // app.
  const files = [
    `${CAPACITOR}/java/com/getcapacitor/plugin/CapacitorHttp.java`,
    `${OWN}/java/com/olvenu/domvaro/PhoneExtrasPlugin.java`,
    ...registered.map(({ pkg, classpath }) => {
      const root = `node_modules/${pkg}/android/src/main/java`;
      return join(root, `${classpath.replaceAll('.', '/')}.java`);
    }),
  ];
  // Each plug-in inherits the marked methods of this class, so its source is searched along with
  // their own.
  const common = readFileSync(`${CAPACITOR}/java/com/getcapacitor/Plugin.java`, 'utf8');
  return files.map((file) => {
    const source = readFileSync(file, 'utf8');
    const methods = (source + common).matchAll(
      /@PluginMethod(\(.*(?:CALLBACK|NONE)\))?\s+public void (\w+)/g,
    );
    return {
      name:
        /@CapacitorPlugin\([^)]*?name = "(\w+)"/.exec(source)?.[1] ?? basename(file, extname(file)),
      methods: [...methods].map(([, callback, name]) => ({
        name,
        rtype: callback ? 'callback' : 'promise',
      })),
    };
  });
}
