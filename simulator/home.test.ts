/*
 * Checks the simulated home from outside, over real HTTP and WebSocket connections, and compares
 * the answers with the home's own model and request log. One home serves all tests and is reset
 * before each, together with the cookies, so tests must run one after another and none may rely on
 * what another left behind. Requests go through send, which keeps the sessions; signIn has to come
 * first wherever a session is needed. Rules made with next and always steer how single requests
 * are served.
 */
import { afterAll, beforeAll, beforeEach, describe, expect, test } from 'vitest';

import { device, type SimulatedHome, startHome } from './home.ts';

const ORIGIN = 'http://home.test:8100';
const ADMIN = `Basic ${btoa('admin:p&w=1')}`;
/**
 * Port 0 lets the system pick a free port, so the tests can run beside a started home. The real
 * addresses are in home.urls.
 */
const ANY_PORT = { gateway: 0, iot: 0, remote: 0 };
/**
 * The password contains "&" and "=", which have to be escaped here; a bare "&" would end the field
 * early.
 */
const SIGN_IN = { method: 'POST', body: 'name=admin&pswd=p%26w%3D1' };

let home: SimulatedHome;
let cookies: Record<string, string>;

beforeAll(async () => {
  home = await startHome({ host: '127.0.0.1', ports: ANY_PORT });
});
// Runs before the hooks of the inner groups, so a signIn there acts on the home that was just
// reset.
beforeEach(async () => {
  await home.reset();
  cookies = {};
});
afterAll(() => home.stop());

type Server = 'gateway' | 'iot' | 'remote';
type PageRequest = Omit<RequestInit, 'headers'> & { headers?: Record<string, string> };

/** Sends as the app's page does, each server with its own cookie. */
async function send(server: Server, path: string, init: PageRequest = {}): Promise<Response> {
  // Node's fetch keeps no cookies, so they are added by hand. The caller's headers come last and
  // can replace both defaults.
  const headers = { Origin: ORIGIN, Cookie: cookies[server] ?? '', ...init.headers };
  const answer = await fetch(home.urls[server] + path, { ...init, headers });
  // Keeps "name=value" and drops attributes such as the path. A new cookie replaces the server's
  // former one; an answer without any leaves it in place.
  const cookie = answer.headers.get('set-cookie')?.split(';')[0];
  if (cookie) cookies[server] = cookie;
  return answer;
}

/**
 * Does not look at the status, so it suits only requests that are answered with JSON.
 */
async function read(server: Server, path: string): Promise<unknown> {
  return (await send(server, path)).json();
}

/**
 * Talks to the IoT module only. Without a body the request still names the JSON type.
 */
function write(method: string, path: string, body?: object): Promise<Response> {
  const headers = { 'Content-Type': 'application/json' };
  return send('iot', path, { method, headers, body: body && JSON.stringify(body) });
}

/** Signs in to the gateway and, with the account that it gives, to the IoT module. */
async function signIn(): Promise<void> {
  // The gateway comes first because its answer holds the name and password for the IoT module.
  // fetch marks a URLSearchParams body as a form by itself.
  const answer = await (await send('gateway', 'login_app.cgi', SIGN_IN)).json();
  const { IoTmodLogin: u, IoTmodPswd: p } = answer.ont_response;
  const body = new URLSearchParams({ u, p, referer: '/' });
  // Checked here so that a failed login shows at once and not as a puzzling 401 later in the test.
  expect((await send('iot', 'system/http/login', { method: 'POST', body })).status).toBe(200);
}

/**
 * Resolves once the socket is open and rejects if the home turns it away. It sends no cookie, so a
 * test can open one without signing in.
 */
async function openSocket(): Promise<{ next(): Promise<unknown>; closed: Promise<void> }> {
  const address = `${home.urls.iot.replace('http', 'ws')}remote/events/com/olvenu/domvaro/odm/ALL`;
  const socket = new WebSocket(address);
  const frames: unknown[] = [];
  // Does nothing until next() waits for a frame and puts its own resolve here.
  let arrived = () => {};
  socket.onmessage = ({ data }) => {
    // Unwraps the event from its envelope, taking the first notification of each frame.
    frames.push(JSON.parse(String(data)).properties.notify[0]);
    arrived();
  };
  await new Promise<void>((resolve, reject) => {
    socket.onopen = () => resolve();
    socket.onerror = () => reject(new Error('turned away'));
  });
  return {
    closed: new Promise((resolve) => (socket.onclose = () => resolve())),
    async next() {
      // Frames that came early wait in the list, so none is lost between two calls. Only one call
      // may wait at a time, since a second would take the place of the first in "arrived".
      if (frames.length === 0) await new Promise<void>((resolve) => (arrived = resolve));
      return frames.shift();
    },
  };
}

describe('who may ask', () => {
  // Without a session the gateway says 403 and the IoT module 401. The remote server knows no
  // sign-in here: it judges the account in each request.
  test.each<[Server, string, PageRequest, number]>([
    ['gateway', 'index_app.cgi', {}, 403],
    ['iot', 'odm/smartdevices/', {}, 401],
    ['remote', 'odm/users/self', {}, 401],
    ['remote', 'odm/users/self', { headers: { Authorization: `Basic ${btoa('admin:x')}` } }, 401],
    ['remote', 'odm/users/self?sync=true', { headers: { Authorization: ADMIN } }, 200],
  ])('%s %s', async (server, path, init, status) => {
    const answer = await send(server, path, init);
    expect(answer.status).toBe(status);
    // Without these the page sees no status at all.
    expect(answer.headers.get('access-control-allow-origin')).toBe(ORIGIN);
    expect(answer.headers.get('access-control-allow-credentials')).toBe('true');
    // With this header a browser would open its own password dialog over the app.
    expect(answer.headers.get('www-authenticate')).toBeNull();
  });

  test('a session lasts until it ends, on each server for itself', async () => {
    await signIn();
    expect((await send('gateway', 'index_app.cgi')).status).toBe(200);
    // Signing out ends only the gateway's session, as the 200 from the IoT module below shows.
    expect((await send('gateway', 'login_app.cgi?out')).status).toBe(200);
    expect((await send('gateway', 'index_app.cgi')).status).toBe(403);
    expect((await send('iot', 'odm/stats')).status).toBe(200);
    // Ends the session on the server's side. The cookie is still sent, and 401 shows that it no
    // longer counts.
    home.endSessions('I');
    expect((await send('iot', 'odm/stats')).status).toBe(401);
  });

  test('preflights pass and leave no trace', async () => {
    const headers = {
      'Access-Control-Request-Method': 'PUT',
      'Access-Control-Request-Headers': 'authorization,content-type',
    };
    // This rule would cut a PUT. The preflight that asks about the PUT must get its answer all the
    // same and stay out of the log.
    home.always('R', 'PUT', 'odm/notifications').refuse();
    const answer = await send('remote', 'odm/notifications', { method: 'OPTIONS', headers });
    expect(answer.ok).toBe(true);
    expect(answer.headers.get('access-control-allow-methods')).toContain('PUT');
    expect(answer.headers.get('access-control-allow-headers')).toMatch(/authorization/i);
    expect(home.requests).toEqual([]);
  });
});

describe('the log and the rules', () => {
  test('every request is logged as it came', async () => {
    await send('gateway', 'login_app.cgi', SIGN_IN);
    await send('gateway', 'login_app.cgi?out');
    // The first request came without a cookie; its answer set one, so the second counts as a
    // session. The session is judged on arrival, before the sign-out takes effect.
    expect(home.requests).toMatchObject([
      { server: 'G', method: 'POST', path: 'login_app.cgi', body: SIGN_IN.body, session: false },
      { server: 'G', method: 'GET', path: 'login_app.cgi?out', body: '', session: true },
    ]);
  });

  test('a rule for the next request serves once, in order, before the lasting ones', async () => {
    const lasting = home.always('R', 'GET', /^odm\//).answer({ status: 503 });
    // Has no action, so it serves the request as usual. It still uses itself up and shields that
    // request from the lasting 503.
    home.next('R', 'GET', 'odm/stats');
    home.next('R', 'GET', 'odm/stats').answer({ status: 500, body: { errorString: 'Busy' } });
    const headers = { Authorization: ADMIN };
    const statuses = [];
    for (let count = 0; count < 3; count++) {
      statuses.push((await send('remote', 'odm/stats', { headers })).status);
    }
    lasting.end();
    statuses.push((await send('remote', 'odm/stats', { headers })).status);
    // The two single rules give 200 and 500 in the order they were made, then the lasting one
    // gives 503. After its end the home answers again.
    expect(statuses).toEqual([200, 500, 503, 200]);
  });

  test('a held request waits for its release', async () => {
    const held = home.next('G', 'POST', 'login_app.cgi').hold();
    let answered = false;
    // Not awaited here, because the answer comes only after the release further down.
    const answer = send('gateway', 'login_app.cgi', SIGN_IN).finally(() => (answered = true));
    expect((await held.arrived).body).toBe(SIGN_IN.body);
    // Gives an answer that slipped past the hold time to arrive, so that the next check can notice
    // it.
    await new Promise((done) => setTimeout(done, 20));
    expect(answered).toBe(false);
    held.release();
    expect((await answer).status).toBe(200);
  });

  test('what began before a reset does not touch the new home', async () => {
    await signIn();
    const held = home.next('I', 'POST', 'odm/smartdevices/zw:porch').hold();
    const answer = write('POST', 'odm/smartdevices/zw:porch', { name: 'Terrace' });
    // Set up before the reset, so that the rejection finds a handler when the connection is cut.
    // Otherwise it would count as unhandled and fail the run.
    const cut = expect(answer).rejects.toThrow();
    await held.arrived;
    await home.reset();
    await cut;
    // Lets the old request run on after the reset. The request that follows is only a round trip
    // that gives it time to do its work before the model is checked.
    held.release();
    await send('gateway', 'login_app.cgi?out');
    expect(home.model.devices.some(({ name }) => name === 'Terrace')).toBe(false);
  });

  test('one request or a whole server can be out of reach', async () => {
    home.next('G', 'GET', 'login_app.cgi').refuse();
    await expect(send('gateway', 'login_app.cgi?out')).rejects.toThrow();
    home.refuse('G');
    await expect(send('gateway', 'login_app.cgi?out')).rejects.toThrow();
    home.accept('G');
    // 403 is the gateway's own answer to a sign-out without a session, so the request reached it
    // again.
    expect((await send('gateway', 'login_app.cgi?out')).status).toBe(403);
  });
});

describe('the live socket', () => {
  test('a command changes the device and every socket hears of it', async () => {
    await signIn();
    home.model.reportDelay = 0;
    // Both must be open before the command, for each has to hear of it.
    const sockets = [await openSocket(), await openSocket()];
    await write('POST', 'odm/smartdevices/zw:front-door/DoorLockKeyPad/0', { lockState: 'UNLOCK' });
    for (const socket of sockets) {
      // The event carries just the changed member, with "UNLOCK" turned into false. The full
      // record also holds the instance's number and URN, hence the looser match below.
      expect(await socket.next()).toEqual({
        eventType: 'DEVICE_CAPABILITY_STATUS_CHANGE',
        deviceType: 'doorlock',
        endpointclientname: 'zw:front-door',
        data: { DoorLockKeyPad: [{ lockState: false }] },
      });
    }
    const record = await read('iot', 'odm/smartdevices/zw:front-door');
    expect(record).toMatchObject({ capability: { DoorLockKeyPad: [{ lockState: false }] } });
  });

  test('sockets are counted, dropped and turned away', async () => {
    const socket = await openSocket();
    // Refusing concerns new sockets and dropping the open ones. The test needs both, and waits for
    // the close before it counts.
    home.sockets.refuse();
    home.sockets.drop();
    await socket.closed;
    await expect(openSocket()).rejects.toThrow();
    // The socket that was turned away counts as an attempt but not in the total.
    expect(home.sockets).toMatchObject({ count: 0, total: 1, attempts: 2 });
    home.sockets.accept();
    await openSocket();
    expect(home.sockets.count).toBe(1);
  });
});

describe('the home', () => {
  beforeEach(signIn);

  test('a room takes devices in and loses none', async () => {
    home.model.rooms = [
      { endpointclientname: 'r1', name: 'Kitchen' },
      { endpointclientname: 'r2', name: 'Lobby' },
    ];
    home.model.devices = [
      device('plug', 'a', 'A', { isCollectionMember: 'r1' }),
      device('plug', 'b', 'B', { isCollectionMember: 'r2' }),
    ];
    // Puts each room as its name followed by its devices, so that one comparison covers names and
    // members.
    const rooms = async () => {
      const list = (await read('iot', 'odm/collections?type=room')) as {
        name: string;
        collectionMembers: { endpointclientname: string }[];
      }[];
      return list.map((room) => [
        room.name,
        ...room.collectionMembers.map(({ endpointclientname }) => endpointclientname),
      ]);
    };
    // Names only "a", which moves over from the kitchen; "b" stays in the lobby although the list
    // leaves it out. An empty list likewise removes nobody.
    await write('PUT', 'odm/collections/r2', { name: 'Lobby', collectionMembers: ['a'] });
    expect(await rooms()).toEqual([['Kitchen'], ['Lobby', 'a', 'b']]);
    await write('PUT', 'odm/collections/r2', { name: 'Hall', collectionMembers: [] });
    expect(await rooms()).toEqual([['Kitchen'], ['Hall', 'a', 'b']]);
    // A room that still has devices cannot be deleted. The kitchen lost its only one above, so it
    // can.
    expect((await write('DELETE', 'odm/collections/r2')).status).toBe(400);
    expect((await write('DELETE', 'odm/collections/r1')).status).toBe(200);
    expect(await rooms()).toEqual([['Hall', 'a', 'b']]);
  });

  test('a rule changes only in the parts that come', async () => {
    const rule = home.model.rules.find(({ conditions }) => conditions.length === 2)!;
    const [first, second] = rule.conditions;
    // A copy, because the home may change the rule's objects in place, and comparing them with
    // themselves would prove nothing.
    const action = structuredClone(rule.commands);
    // A condition sent with nothing but its conditionUid is removed, the other takes its new
    // value. The commands are not sent and stay, as does "enable" in the controller.
    await write('POST', `odm/automation/rules/${rule.endpointclientname}`, {
      conditions: [{ ...first, memberValue: false }, { conditionUid: second!.conditionUid }],
      ruleController: { allOranyCondition: 'ANY' },
    });
    expect(rule.conditions).toEqual([{ ...first, memberValue: false }]);
    expect(rule.commands).toEqual(action);
    expect(rule.ruleController).toMatchObject({ enable: 1, allOranyCondition: 'ANY' });
  });

  test('a scene sets its devices', async () => {
    await write('POST', 'odm/automation/scenes/scene:movie/scenecontroller/run');
    const ceiling = home.model.devices.find(({ name }) => name === 'Ceiling')!;
    expect(ceiling.capability).toMatchObject({
      IPSOActuation: [{ dimmer: 20 }],
      ColourControl: [{ rgbValue: '90,40,200', warmWhiteValue: '0', coolWhiteValue: '0' }],
    });
  });

  test('a client is blocked and let in again by the number of its entry', async () => {
    const post = async (form: Record<string, string>) => {
      const body = new URLSearchParams(form);
      return (await send('gateway', 'macfilter_app.cgi', { method: 'POST', body })).json();
    };
    const mac_address = 'AA:BB:CC:00:00:02';
    await post({ act: 'Config', Enable: '1', excludeMode: 'BLOCKED', mac_address });
    const entries = home.model.filters.mac.mac_filter_list;
    // The home gives the number when it adds the entry, so it has to be looked up before the entry
    // can be deleted.
    const entry = entries.find(({ MacAddress }) => MacAddress === mac_address)!;
    expect(await post({ act: 'Del', oid: String(entry.oid) })).toEqual({ result: 0 });
    // The entry is gone by now, and result 1 reports that nothing was deleted.
    expect(await post({ act: 'Del', oid: String(entry.oid) })).toEqual({ result: 1 });
    expect(entries).not.toContain(entry);
  });

  test('an empty body clears all notifications', async () => {
    const headers = { Authorization: ADMIN, 'Content-Type': 'application/json' };
    // write() goes to the IoT module, so this test needs its own way to the remote server.
    const put = (body?: string) =>
      send('remote', 'odm/notifications', { method: 'PUT', headers, body });
    const [first] = home.model.notifications;
    // A list clears only what it names, here one notification, which leaves 44. The identifier
    // goes out as plain text, without its $oid wrapper.
    await put(JSON.stringify({ notificationID: [first!.notificationID.$oid] }));
    expect(home.model.notifications).toHaveLength(44);
    await put();
    expect(home.model.notifications).toHaveLength(0);
  });
});
