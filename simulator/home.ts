import { createAppPage } from './app-page.ts';
import { type LoggedRequest, type Method, type Rule, Rules, type ServerName } from './exchange.ts';
import { createHome, type HomeModel } from './model.ts';
import type { Route } from './route.ts';
import { createServer, type Server } from './server.ts';
import { signInRoutes } from './sign-in.ts';
import { Sockets } from './sockets.ts';

export { sampleAccounts } from './model.ts';
export type { Answer, LoggedRequest, Method, Rule, ServerName } from './exchange.ts';

const ROUTES: Route[] = [...signInRoutes];

export interface HomeOptions {
  /** Where the servers listen. */
  address?: string;
  /** What a browser calls that address. */
  hostName?: string;
  /** The built app; without it there is no page. */
  appFolder?: string;
  ports?: Partial<Record<'app' | 'gateway' | 'iot' | 'remote', number>>;
}

/** Starts the servers of one simulated home. */
export async function startHome(options: HomeOptions = {}): Promise<SimulatedHome> {
  const { address = '127.0.0.1', hostName = 'localhost', appFolder } = options;
  const ports = { app: 8100, gateway: 8080, iot: 7580, remote: 8090, ...options.ports };
  const home = new SimulatedHome();
  const page = appFolder === undefined ? undefined : createAppPage(appFolder);
  home.onStop = async () => page?.close();
  try {
    for (const [name, key] of [
      ['G', 'gateway'],
      ['I', 'iot'],
      ['R', 'remote'],
    ] as const) {
      const server = await createServer(name, home, ROUTES);
      home.servers.set(name, server);
      home.urls[key] = url(hostName, await server.listen(address, ports[key]));
    }
    if (page) {
      const { port } = new URL(await page.listen({ host: address, port: ports.app }));
      home.urls.app = url(hostName, port);
    }
  } catch (error) {
    await home.stop();
    throw error;
  }
  return home;
}

function url(hostName: string, port: string): string {
  return new URL(`http://${hostName}:${port}/`).href;
}

export class SimulatedHome {
  readonly urls = { app: '', gateway: '', iot: '', remote: '' };
  readonly model: HomeModel = createHome();
  /** Every request in the order of its arrival, preflights left out. */
  readonly requests: LoggedRequest[] = [];
  readonly sockets = new Sockets();

  readonly servers = new Map<ServerName, Server>();
  readonly rules = new Rules();
  /** Counts the resets: what began before one must not touch the home after it. */
  turn = 0;
  onStop = async () => {};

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

  async reset(): Promise<void> {
    this.turn++;
    Object.assign(this.model, createHome());
    this.rules.clear();
    this.sockets.reset();
    for (const server of this.servers.values()) {
      server.endSessions();
      server.setReachable(true);
    }
    this.clearRequests();
  }

  async stop(): Promise<void> {
    this.turn++;
    this.sockets.drop();
    await Promise.all([this.onStop(), ...[...this.servers.values()].map((s) => s.close())]);
  }
}
