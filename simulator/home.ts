import { createAppPage } from './app-page.ts';
import { type LoggedRequest, type Method, type Rule, Rules, type ServerName } from './exchange.ts';
import { applyValues, type DeviceRecord, type Values } from './devices.ts';
import { createHome } from './house.ts';
import type { HomeModel } from './model.ts';
import { known, Refusal, type Route } from './route.ts';
import { automationRoutes } from './routes/automations.ts';
import { cameraRoutes } from './routes/cameras.ts';
import { deviceRoutes } from './routes/devices.ts';
import { dnsRoutes } from './routes/dns.ts';
import { exposureRoutes } from './routes/exposure.ts';
import { gatewayRoutes } from './routes/gateway.ts';
import { ipFilterRoutes } from './routes/ip-filter.ts';
import { macFilterRoutes } from './routes/mac-filter.ts';
import { networkRoutes } from './routes/network.ts';
import { notificationRoutes } from './routes/notifications.ts';
import { pairingRoutes } from './routes/pairing.ts';
import { portMappingRoutes } from './routes/port-mappings.ts';
import { roomRoutes } from './routes/rooms.ts';
import { sceneRoutes } from './routes/scenes.ts';
import { signInRoutes } from './routes/sign-in.ts';
import { urlFilterRoutes } from './routes/url-filter.ts';
import { wifiRoutes } from './routes/wifi.ts';
import { createServer, type Server } from './server.ts';
import { Sockets } from './sockets.ts';

export { device } from './devices.ts';
export type { DeviceRecord } from './devices.ts';
export { createBigHome, createHome, sampleAccounts, wirelessNetwork } from './house.ts';
export type { HomeModel } from './model.ts';
export type { Answer, LoggedRequest, Method, Rule, ServerName } from './exchange.ts';

const ROUTES: Route[] = [
  ...signInRoutes,
  ...deviceRoutes,
  ...roomRoutes,
  ...sceneRoutes,
  ...automationRoutes,
  ...notificationRoutes,
  ...cameraRoutes,
  ...pairingRoutes,
  ...gatewayRoutes,
  ...networkRoutes,
  ...exposureRoutes,
  ...macFilterRoutes,
  ...urlFilterRoutes,
  ...ipFilterRoutes,
  ...dnsRoutes,
  ...portMappingRoutes,
  ...wifiRoutes,
];

const PORTS = { app: 8100, gateway: 8080, iot: 7580, remote: 8090, camera: 8070 };

type Part = keyof typeof PORTS;

export interface HomeOptions {
  /** Where the servers listen, as browsers and phones call it. */
  host?: string;
  ports?: Partial<Record<Part, number>>;
  /**
   * Takes free ports instead, so that many homes run side by side. A browser started with the
   * home's `resolverRules` finds it under this name at the usual ports.
   */
  mappedName?: string;
  /** The built app; without it there is no page. */
  appFolder?: string;
}

/** Starts the servers of one simulated home. */
export async function startHome(options: HomeOptions = {}): Promise<SimulatedHome> {
  const { host = 'localhost', mappedName, appFolder } = options;
  const home = new SimulatedHome();
  const open = async (part: Part, server: Pick<Server, 'listen'>) => {
    const usual = String(PORTS[part]);
    const place = mappedName
      ? { host: '127.0.0.1', port: 0 }
      : { host, port: options.ports?.[part] ?? PORTS[part] };
    const { port } = new URL(await server.listen(place));
    if (mappedName) home.mappedPorts.set(usual, port);
    home.urls[part] = new URL(`http://${mappedName ?? host}:${mappedName ? usual : port}/`).href;
  };
  const page = appFolder === undefined ? undefined : createAppPage(appFolder);
  home.onStop = async () => page?.close();
  try {
    for (const [name, key] of [
      ['G', 'gateway'],
      ['I', 'iot'],
      ['R', 'remote'],
      ['C', 'camera'],
    ] as const) {
      const server = await createServer(name, home, ROUTES);
      home.servers.set(name, server);
      await open(key, server);
    }
    if (page) await open('app', page);
  } catch (error) {
    await home.stop();
    throw error;
  }
  return home;
}

export class SimulatedHome {
  readonly urls = { app: '', gateway: '', iot: '', remote: '', camera: '' };
  readonly model: HomeModel = createHome();
  /** Every request in the order of its arrival, preflights left out. */
  readonly requests: LoggedRequest[] = [];
  readonly sockets = new Sockets();

  readonly servers = new Map<ServerName, Server>();
  readonly rules = new Rules();
  /** The usual ports and those that stand in for them. */
  readonly mappedPorts = new Map<string, string>();
  /** Counts the resets: what began before one must not touch the home after it. */
  turn = 0;
  onStop = async () => {};

  /** The parameter with which Chromium finds a home that has taken free ports, and its cameras. */
  get resolverRules(): string {
    const { hostname } = new URL(this.urls.gateway);
    const ports = [...this.mappedPorts].map(
      ([usual, port]) => `MAP ${hostname}:${usual} 127.0.0.1:${port}`,
    );
    // Where a browser asks for a certificate it is refused at once and can try without.
    const cameras = [80, 443].map(
      (port) => `MAP 192.168.1.*:${port} 127.0.0.1:${this.mappedPorts.get(String(PORTS.camera))}`,
    );
    return `--host-resolver-rules=${[...ports, ...cameras, `MAP ${hostname} 127.0.0.1`].join(',')}`;
  }

  clearRequests(): void {
    this.requests.length = 0;
  }

  /** Catches the next request of this path, given without or with its query. */
  next(server: ServerName, method: Method, path: string | RegExp): Rule {
    return this.rules.add(true, server, method, path);
  }

  /** Catches every request of this path until the rule ends. */
  always(server: ServerName, method: Method, path: string | RegExp): Rule {
    return this.rules.add(false, server, method, path);
  }

  /** Makes a whole server unreachable. */
  refuse(server: ServerName): void {
    this.servers.get(server)?.setReachable(false);
    if (server === 'I') this.sockets.drop();
  }

  accept(server: ServerName): void {
    this.servers.get(server)?.setReachable(true);
  }

  /** Lets every session lapse. */
  endSessions(server: ServerName): void {
    this.servers.get(server)?.endSessions();
  }

  send(event: object): void {
    this.sendRaw(JSON.stringify({ properties: { notify: [event] } }));
  }

  sendRaw(text: string): void {
    this.sockets.send(text);
  }

  /**
   * Changes a device as if by hand or by itself and, unless told otherwise, reports it. A set point
   * is the one of the thermostat's current mode.
   */
  setDevice(id: string, capability: string, values: Values, event = true): void {
    const device = known(this.model.devices, id);
    const cooling = device.capability['ClimateControl']?.[0]?.['controlMode'] === 'COOL';
    const index = capability === 'IPSOSetPoint' && cooling ? 1 : 0;
    const applied = applyValues(instanceOf(device, capability, index), values);
    if (event) this.report(device, capability, applied);
  }

  /** What the IoT module does with a command: it changes the device, which then reports itself. */
  command(id: string, capability: string, index: number, values: Values): void {
    const device = known(this.model.devices, id);
    const instance = instanceOf(device, capability, index);
    if (device.status === 'offline') {
      throw new Refusal(500, { errorString: 'Device is not reachable' });
    }
    const applied = applyValues(instance, values);
    this.later(this.model.reportDelay, () => this.report(device, capability, applied));
  }

  /** A device joins the home and is reported. */
  addDevice(device: DeviceRecord): void {
    this.model.devices.push(device);
    const { deviceType, endpointclientname, name } = device;
    this.send({ eventType: 'NEW_DEVICE_ADDED', deviceType, endpointclientname, name });
  }

  /** Does something after so many milliseconds, unless the home has been reset by then. */
  later(milliseconds: number | 'never', action: () => void): void {
    if (milliseconds === 'never') return;
    const { turn } = this;
    setTimeout(() => turn === this.turn && action(), milliseconds).unref();
  }

  /** A fresh home in the same objects, as nobody has ever touched it. */
  async reset(): Promise<void> {
    this.turn++;
    Object.assign(this.model, createHome());
    this.rules.clear();
    this.sockets.reset();
    for (const server of this.servers.values()) {
      server.endSessions();
      // Ends what still waits for an answer.
      server.setReachable(false);
      server.setReachable(true);
    }
    this.clearRequests();
  }

  async stop(): Promise<void> {
    this.turn++;
    this.sockets.drop();
    await Promise.all([this.onStop(), ...[...this.servers.values()].map((s) => s.close())]);
  }

  private report(device: DeviceRecord, capability: string, values: Values): void {
    const { deviceType, endpointclientname } = device;
    this.send({
      eventType: 'DEVICE_CAPABILITY_STATUS_CHANGE',
      deviceType,
      endpointclientname,
      data: { [capability]: [values] },
    });
  }
}

function instanceOf(device: DeviceRecord, capability: string, index: number): Values {
  const instance = device.capability[capability]?.[index];
  if (!instance) throw new Refusal(404, { errorString: `Unknown: ${capability}/${index}` });
  return instance;
}
