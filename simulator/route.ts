import { randomUUID } from 'node:crypto';

import type { Readable } from 'node:stream';

import type { Method, ServerName } from './exchange.ts';
import type { SimulatedHome } from './home.ts';
import type { Account } from './model.ts';

export interface Visit {
  /** The parts of the path that the route names with ":". */
  params: Record<string, string>;
  query: URLSearchParams;
  form: URLSearchParams;
  /** The body read as a JSON object; empty when it is none. */
  json: Record<string, unknown>;
  /** Who asks. Routes that are open to everybody may get nobody. */
  account: Account | undefined;
  /** "name:password", as the request's header gives it. */
  credentials: string;
  startSession(account: Account): void;
  endSession(): void;
}

/** What a route returns in place of data. */
export class Media {
  constructor(
    readonly type: string,
    readonly content: Buffer | Readable,
  ) {}
}

/** What a route returns goes out with the status 200, as JSON unless it is `Media`. */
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

/** How the gateway answers a form. */
export const TAKEN = { result: 0 };
export const REFUSED = { result: 1 };

interface Entry {
  oid: number;
}

/** Adds to one of the gateway's lists, which numbers its entries itself. */
export function addEntry<T extends Entry>(entries: T[], entry: Omit<T, 'oid'>): void {
  entries.push({ ...entry, oid: Math.max(0, ...entries.map(({ oid }) => oid)) + 1 } as T);
}

/** Takes the entry out that the form names; a stranger is refused. */
export function removeEntry(entries: Entry[], oid: string | null | undefined): unknown {
  const index = entries.findIndex((entry) => String(entry.oid) === oid);
  if (index < 0) return REFUSED;
  entries.splice(index, 1);
  return TAKEN;
}

/** The record with this identifier; without one the request is refused. */
export function known<T extends { endpointclientname: string }>(records: T[], id: unknown): T {
  const record = records.find(({ endpointclientname }) => endpointclientname === id);
  if (!record) throw new Refusal(404, { errorString: `Unknown: ${String(id)}` });
  return record;
}

export function newId(kind: string): string {
  return `${kind}:${randomUUID().slice(0, 8)}`;
}

/**
 * Changes a stored list as the app asks: an entry with its identifier alone goes, one with more
 * members takes the stored one's place, one without identifier comes at the end.
 */
export function amend<T extends object>(stored: T[], idMember: keyof T, changes: unknown): T[] {
  const list = [...stored];
  for (const change of Array.isArray(changes) ? (changes as T[]) : []) {
    const id = change[idMember];
    const index = list.findIndex((entry) => entry[idMember] === id);
    if (id === undefined) list.push({ ...change, [idMember]: newId('entry') });
    else if (index < 0) throw new Refusal(400, { status: `Unknown: ${String(id)}` });
    else if (Object.keys(change).length === 1) list.splice(index, 1);
    else list[index] = change;
  }
  return list;
}
