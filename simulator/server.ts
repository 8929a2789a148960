/*
 * Builds one HTTP server of the simulated home on Fastify, with the routes that name it. Each
 * request to a route, known or not, goes through serve: it finds the account, logs the request,
 * lets a rule of the home step in, and only then runs the handler. The handler gets the home and
 * what visit has read from the request. Two servers recognise visitors by a session cookie, the
 * others by Basic credentials; sessions belong to one server and live in memory.
 */
import cookie from '@fastify/cookie';
import cors from '@fastify/cors';
import websocket from '@fastify/websocket';
import fastify, { type FastifyReply, type FastifyRequest } from 'fastify';
import { randomUUID } from 'node:crypto';
import type { Socket } from 'node:net';

import type { LoggedRequest, Method, ServerName } from './exchange.ts';
import type { SimulatedHome } from './home.ts';
import type { Account } from './model.ts';
import { Media, Refusal, type Route } from './route.ts';

const EVENTS_PATH = '/remote/events/com/olvenu/domvaro/odm/ALL';

/** Cookies ignore ports, so each server names its own. */
const COOKIES = { G: 'gateway_session', I: 'iot_session', R: undefined, C: undefined };
/**
 * The status for a request without an account, on a route that is not open.
 */
const NO_SESSION = { G: 403, I: 401, R: 401, C: 401 };

export interface Server {
  /** Gives the address; for port 0 the system chooses one. */
  listen(place: { host: string; port: number }): Promise<string>;
  /** Cuts every connection, new ones too, until told otherwise. */
  setReachable(reachable: boolean): void;
  /**
   * Forgets the accounts behind all session cookies of this server; Basic credentials go on
   * working.
   */
  endSessions(): void;
  close(): Promise<void>;
}

export async function createServer(
  name: ServerName,
  home: SimulatedHome,
  routes: Route[],
): Promise<Server> {
  // Closing the server cuts connections that are still open instead of waiting for them, such as
  // those of requests left in silence.
  const app = fastify({
    forceCloseConnections: true,
    routerOptions: { ignoreTrailingSlash: true, ignoreDuplicateSlashes: true },
  });
  const sessions = new Map<string, Account>();
  let reachable = true;

  // One connection a request, preflights included: when a connection breaks that a browser has used
  // before, it repeats the request by itself.
  app.addHook('onRequest', async (_request, reply) => {
    reply.header('Connection', 'close');
  });

  await app.register(cookie);
  // Browsers refuse a wildcard origin for requests with credentials, so the caller's own origin is
  // sent back.
  await app.register(cors, {
    origin: true,
    credentials: true,
    methods: ['GET', 'POST', 'PUT', 'DELETE'],
    allowedHeaders: ['Authorization', 'Content-Type'],
  });

  // Bodies are logged and read as they came, whatever type they claim.
  app.removeAllContentTypeParsers();
  app.addContentTypeParser('*', { parseAs: 'string' }, (_request, body, done) => done(null, body));

  app.server.on('connection', (socket: Socket) => {
    if (!reachable) socket.destroy();
  });

  // The websocket plugin has to be registered before the routes, or it would not see them.
  if (name === 'I') await addLiveSocket();

  for (const route of routes) {
    if (!route.servers.includes(name)) continue;
    app.route({
      method: route.method,
      url: `/${route.path}`,
      exposeHeadRoute: false,
      // The session check is part of the answer, so a request without a session is still logged
      // and can still meet a rule.
      handler: (request, reply) =>
        serve(request, reply, (account) => {
          if (!account && !route.open) {
            throw new Refusal(NO_SESSION[name], { errorString: 'No session' });
          }
          return route.handler(home, visit(request, reply, account));
        }),
    });
  }
  // The catch-all takes what no route matches through serve too, so unknown paths appear in the
  // log before their 404.
  app.route({
    method: ['GET', 'POST', 'PUT', 'DELETE'],
    url: '/*',
    exposeHeadRoute: false,
    handler: (request, reply) =>
      serve(request, reply, () => {
        throw new Refusal(404, { errorString: 'Unknown resource' });
      }),
  });

  async function addLiveSocket(): Promise<void> {
    await app.register(websocket);
    app.addHook('preValidation', async (request, reply) => {
      // admit counts the attempt even when it refuses. Hijacking tells Fastify that no reply will
      // come from it.
      if (request.ws && !home.sockets.admit()) {
        reply.hijack();
        request.raw.socket.destroy();
      }
    });
    app.get(EVENTS_PATH, { websocket: true }, (socket) => home.sockets.add(socket));
  }

  async function serve(
    request: FastifyRequest,
    reply: FastifyReply,
    answer: (account: Account | undefined) => unknown,
  ): Promise<unknown> {
    const account = visitor(request);
    // The path loses its leading slashes and keeps its query: "//odm/x?y=1" is logged as
    // "odm/x?y=1".
    const entry: LoggedRequest = {
      server: name,
      method: request.method as Method,
      path: request.url.replace(/^\/+/, ''),
      body: text(request),
      headers: request.headers,
      session: account !== undefined,
    };
    // Noted before the wait below. If the home's turn has changed by the time the rule lets go,
    // the request belongs to an earlier turn and is cut off without touching the model.
    const turn = home.turn;
    // Pictures come whenever the browser draws them.
    if (!entry.path.endsWith('.jpg')) home.requests.push(entry);
    const rule = home.rules.find(entry);
    await rule?.catch(entry);

    const outcome = turn === home.turn ? (rule?.outcome ?? 'serve') : 'refuse';
    // Refusing breaks the connection; silence leaves it open without an answer.
    if (outcome === 'refuse' || outcome === 'silence') {
      reply.hijack();
      if (outcome === 'refuse') request.raw.socket.destroy();
      return;
    }
    // A rule with an answer of its own replaces the handler, which then does not run.
    if (outcome !== 'serve') return send(reply, outcome.status, outcome.body, outcome.type);
    try {
      const result = await answer(account);
      if (result instanceof Media) return reply.type(result.type).send(result.content);
      return send(reply, 200, result);
    } catch (error) {
      // A Refusal is an intended answer; other errors go on to Fastify's error handling.
      if (error instanceof Refusal) return send(reply, error.status, error.body);
      throw error;
    }
  }

  function visitor(request: FastifyRequest): Account | undefined {
    const cookieName = COOKIES[name];
    if (cookieName) return sessions.get(request.cookies[cookieName] ?? '');
    const credentials = basicCredentials(request);
    // The bytes are compared in both encodings because clients differ: "ü" is two bytes in UTF-8
    // and one in Latin-1.
    return home.model.accounts.find(({ name, password }) =>
      (['utf8', 'latin1'] as const).some((encoding) =>
        credentials.equals(Buffer.from(`${name}:${password}`, encoding)),
      ),
    );
  }

  function visit(request: FastifyRequest, reply: FastifyReply, account: Account | undefined) {
    const cookieName = COOKIES[name] ?? '';
    // The same text is offered as form and as JSON, whatever its content type; the handler picks
    // the one it expects.
    const body = text(request);
    return {
      params: request.params as Record<string, string>,
      query: new URLSearchParams(request.url.split('?')[1]),
      form: new URLSearchParams(body),
      json: parse(body),
      account,
      credentials: basicCredentials(request).toString(),
      startSession(account: Account) {
        // A new sign-in adds a session and leaves the earlier ones of the account valid.
        const id = randomUUID();
        sessions.set(id, account);
        reply.setCookie(cookieName, id, { path: '/', httpOnly: true });
      },
      endSession() {
        sessions.delete(request.cookies[cookieName] ?? '');
        reply.clearCookie(cookieName, { path: '/' });
      },
    };
  }

  return {
    listen: (place) => app.listen(place),
    setReachable(value) {
      reachable = value;
      if (!value) app.server.closeAllConnections();
    },
    endSessions: () => sessions.clear(),
    close: () => app.close(),
  };
}

function send(reply: FastifyReply, status = 200, body?: unknown, type = 'application/json') {
  reply.code(status).header('Content-Type', type);
  // Strings go out as they are and undefined as an empty body; the rest becomes JSON, so null is
  // sent as "null".
  return reply.send(
    typeof body === 'string' ? body : body === undefined ? '' : JSON.stringify(body),
  );
}

function basicCredentials({ headers }: FastifyRequest): Buffer {
  // "Basic YTpi" gives the bytes of "a:b"; without such a header the buffer is empty.
  const [, code = ''] = /^Basic (.+)$/.exec(headers.authorization ?? '') ?? [];
  return Buffer.from(code, 'base64');
}

function text(request: FastifyRequest): string {
  return typeof request.body === 'string' ? request.body : '';
}

function parse(body: string): Record<string, unknown> {
  try {
    // Object() lets handlers read members without a check: a body of "null" becomes an empty
    // object, as does text that is not JSON.
    return Object(JSON.parse(body)) as Record<string, unknown>;
  } catch {
    return {};
  }
}
