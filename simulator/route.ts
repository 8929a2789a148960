import type { Method, ServerName } from './exchange.ts';
import type { SimulatedHome } from './home.ts';
import type { Account } from './model.ts';

export interface Visit {
  /** The parts of the path that the route names with ":". */
  params: Record<string, string>;
  query: URLSearchParams;
  form: URLSearchParams;
  /** The body read as JSON; undefined when it is none. */
  json: unknown;
  /** Who asks. Routes that are open to everybody may get nobody. */
  account: Account | undefined;
  startSession(account: Account): void;
  endSession(): void;
}

/** What a route returns goes out as JSON with the status 200. */
export type Handler = (home: SimulatedHome, visit: Visit) => unknown;

export interface Route {
  servers: ServerName[];
  method: Method;
  path: string;
  handler: Handler;
  open: boolean;
}

/**
 * One line of a server's table: route('G', 'GET', 'eth_status_app.cgi', (home) => …). 'IR' stands
 * for the IoT module and the remote server, which offers the same resources.
 */
export function route(
  servers: ServerName | 'IR',
  method: Method,
  path: string,
  handler: Handler,
  { open = false } = {},
): Route {
  return { servers: servers.split('') as ServerName[], method, path, handler, open };
}

/** Thrown by a route that does not do what it is asked. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly body: unknown = {},
  ) {
    super(`Refused with ${status}`);
  }
}
