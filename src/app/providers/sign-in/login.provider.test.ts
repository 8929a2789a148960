/*
 * Follows a sign-in from the stored row or the form through the gateway, the IoT module and the
 * remote server, with each of them played by the test. `setUp` replaces the phone, the table, HTTP
 * and both kinds of notification, and records what reaches them. An attempt stays pending until
 * the test answers its requests, so the tests start it, answer in order and then await the result.
 * LoginDataProvider and SignInTurn are the real ones, shared by the providers of one test.
 */
import { TestBed } from '@angular/core/testing';
import { type Observable, Subject, firstValueFrom, of, take } from 'rxjs';

import type { NetworkKind } from '../../phone/phone';
import { PHONE } from '../../phone/phone';
import { DataBaseProvider, type LoginRow, type StatementResult } from './data-base.provider';
import {
  HttpProvider,
  RawAnswer,
  type RequestRecord,
  TransportFailure,
} from '../transport/http.provider';
import { LoginDataProvider } from '../login-data.provider';
import { LoginProvider, type SignInResult } from './login.provider';
import { NotificationProvider } from '../live-events/notification.provider';
import { PushNotificationProvider } from '../live-events/push-notification.provider';
import { SignInTurn } from './sign-in-attempt';

/**
 * The & in the password shows whether the posted body is encoded: it has to arrive as p%26w.
 */
const FORM = { username: 'anna', password: 'p&w', ontIp: 'gw.home' };
/**
 * Differs from FORM and ANSWER in each value they share, so an expectation tells where a value
 * came from.
 */
const STORED: LoginRow = {
  ont_ip: 'old.home',
  username: 'old',
  password: 'old-pass',
  remoteUrl: 'https://old.example',
  iotUsername: 'old-iot',
  iotPassword: 'old-iot-pass',
  userType: '3',
  loggedout: 'false',
};

/** A login table that can refuse its writes and its reads. */
class FakeDataBase {
  /**
   * Makes writes fail while reads go on; the row stays as it was.
   */
  refuses = false;
  unreadable = false;
  /**
   * The names of the writes in order, refused ones included.
   */
  writes: string[] = [];

  constructor(public row: LoginRow | undefined) {}

  /**
   * Hands out a copy, so that a caller can't change the table through the row it has read. An
   * unreadable table gives a failure without rows, unlike an empty one, which gives an empty list.
   */
  getAll = (): Observable<StatementResult> =>
    of(this.unreadable ? { failure: 'locked' } : { rows: this.row ? [{ ...this.row }] : [] });

  private write(name: string, values: Partial<LoginRow>): Observable<StatementResult> {
    this.writes.push(name);
    if (this.refuses) return of({ failure: 'refused' });
    // Reads as row ?? (name === 'insert'): an update of an empty table changes nothing, as in SQL,
    // while an insert creates the row.
    if (this.row ?? name === 'insert') this.row = { ...STORED, ...this.row, ...values };
    return of({ rows: [] });
  }

  /**
   * Builds a write that takes over just the given columns, as text. `ont_ip` is the one column
   * whose property has another name, `ontIP`; a value that the record lacks becomes ''.
   */
  private named(name: string, columns: readonly (keyof LoginRow)[]) {
    return (record: Record<string, string | number | boolean | undefined>) =>
      this.write(
        name,
        Object.fromEntries(
          columns.map((c) => [c, String(record[c === 'ont_ip' ? 'ontIP' : c] ?? '')]),
        ),
      );
  }

  insertLoginData = this.named('insert', Object.keys(STORED) as (keyof LoginRow)[]);
  updateLoginData = this.named('update', Object.keys(STORED) as (keyof LoginRow)[]);
  updateLoginDataWithoutRemoteUrl = this.named('withoutRemoteUrl', [
    'ont_ip',
    'username',
    'password',
    'userType',
    'loggedout',
  ]);
  updateLoginDataRemoteMode = this.named('remote', [
    'username',
    'password',
    'userType',
    'loggedout',
  ]);
}

/**
 * Without a row the table is empty; {} stands for STORED as it is, and other values replace single
 * columns of it.
 */
function setUp(row?: Partial<LoginRow>, kind: NetworkKind = 'wifi') {
  const database = new FakeDataBase(row && { ...STORED, ...row });
  const network = { kind, connect: new Subject<void>(), disconnect: new Subject<void>() };
  // Holds the requests that wait for an answer. Answering takes a request out, so an empty list at
  // the end of a test means that nothing more was sent.
  const requests: { request: RequestRecord; answer: Subject<unknown> }[] = [];
  const sockets: string[] = [];
  const push: string[] = [];
  const send = (request: RequestRecord) => {
    const answer = new Subject<unknown>();
    requests.push({ request, answer });
    // One answer completes the request, like a real HTTP call.
    return answer.pipe(take(1));
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: PHONE, useValue: { network } },
      { provide: DataBaseProvider, useValue: database },
      {
        provide: HttpProvider,
        useValue: { execute: send },
      },
      {
        provide: NotificationProvider,
        useValue: {
          initializeWebSocket: (url: string) => sockets.push(url),
          // Closing empties the list, so its length tells how many sockets are open.
          closeWebSocket: () => sockets.splice(0),
        },
      },
      {
        provide: PushNotificationProvider,
        useValue: {
          registerForPushNotifService: () => push.push('register'),
          unSubscribePushNotification: (account: LoginRow) =>
            push.push(`withdraw ${account.username}`),
        },
      },
    ],
  });
  const login = TestBed.inject(LoginProvider);
  const loginData = TestBed.inject(LoginDataProvider);
  /** Waits for the next request to a path and answers it. */
  const answer = async (path: string, body: unknown) => {
    // The request can go out some turns after the attempt began, so this tries again until it is
    // there, and fails the test if it doesn't come.
    await vi.waitFor(() => expect(requests.map((r) => r.request.relativeUrl)).toContain(path));
    const index = requests.findIndex((r) => r.request.relativeUrl === path);
    const [sent] = requests.splice(index, 1);
    // A failure has to arrive as an error of the stream; anything else is delivered as the answer.
    if (body instanceof TransportFailure) sent?.answer.error(body);
    else sent?.answer.next(body);
    // Returned so that a test can check the body that was posted.
    return sent?.request;
  };
  const gateway = (response: object) =>
    answer('login_app.cgi', new RawAnswer(200, 'OK', JSON.stringify({ ont_response: response })));
  const iot = () => answer('system/http/login', new RawAnswer(200, 'OK', ''));
  // Subscribes at once. Without a form the attempt goes by what is stored.
  const attempt = (form?: typeof FORM): Promise<SignInResult> =>
    firstValueFrom(login.trySilentLogin(form));
  const turn = TestBed.inject(SignInTurn);
  return {
    login,
    loginData,
    turn,
    database,
    network,
    requests,
    sockets,
    push,
    answer,
    gateway,
    iot,
    attempt,
  };
}

/**
 * Lacks the priority, which each test adds, because the rights depend on it.
 */
const ANSWER = {
  result: 0,
  IoTAppServerURL: 'https://new.example',
  IoTmodLogin: 'new-iot',
  IoTmodPswd: 'new-iot-pass',
};

describe('LoginProvider', () => {
  // Priority 11, for example, gives type '4': the module's account is replaced, the remote address
  // stays old, and push messages are withdrawn for the stored user, not for the one signing in.
  // The text '10' is not taken for the number 10 and gives no type at all.
  it.each([
    // prio, type, write, remote address and module account afterwards, push, sockets
    [10, '3', 'update', 'https://new.example', 'new-iot', ['register'], 1],
    [11, '4', 'update', 'https://old.example', 'new-iot', ['withdraw old'], 1],
    [1, '1', 'withoutRemoteUrl', 'https://old.example', 'old-iot', ['withdraw old'], 0],
    [0, '2', 'withoutRemoteUrl', 'https://old.example', 'old-iot', ['withdraw old'], 0],
    ['10', '', 'withoutRemoteUrl', 'https://old.example', 'old-iot', ['withdraw old'], 0],
  ] as const)(
    'gives an account of priority %o its rights',
    async (prio, userType, write, remoteUrl, iotUsername, pushed, opened) => {
      const { attempt, gateway, iot, database, loginData, push, sockets } = setUp({});
      // A socket left open by someone else has to be closed for an account that gets none of its
      // own.
      if (!opened) sockets.push('of an earlier user');
      const result = attempt(FORM);
      expect((await gateway({ ...ANSWER, prio }))?.body).toBe('name=anna&pswd=p%26w');
      // The module is asked only for accounts with a socket; waiting for that request in the other
      // cases would fail the test.
      if (opened) await iot();
      expect(await result).toEqual({});
      expect(database.writes).toEqual([write]);
      expect(database.row).toMatchObject({ ont_ip: 'gw.home', userType, remoteUrl, iotUsername });
      // An unknown type is undefined in memory and '' in the table, so both are compared as text.
      expect(String(loginData.userType ?? '')).toBe(userType);
      expect(loginData).toMatchObject({ remoteMode: false, loggedout: false });
      expect(push).toEqual(pushed);
      expect(sockets).toHaveLength(opened);
    },
  );

  it('keeps what an answer lacks of the module account', async () => {
    const { attempt, gateway, iot, database } = setUp({});
    const result = attempt(FORM);
    // The answer names a module user without a password, so the stored password stays beside the
    // new name.
    await gateway({ result: 0, prio: 11, IoTmodLogin: 'new-iot' });
    await iot();
    await result;
    expect(database.row).toMatchObject({ iotUsername: 'new-iot', iotPassword: 'old-iot-pass' });
  });

  it('takes the rights from the answer when the table refuses the write', async () => {
    const later = setUp({});
    // With a row present a refused write doesn't stop the sign-in: priority 0 still gives type 2
    // in memory.
    later.database.refuses = true;
    const result = later.attempt(FORM);
    await later.gateway({ ...ANSWER, prio: 0 });
    expect(await result).toEqual({});
    expect(later.loginData.userType).toBe(2);

    // A second `setUp` in one test needs a new test bed, because providers can't be configured
    // once something was injected.
    TestBed.resetTestingModule();
    const first = setUp();
    first.database.refuses = true;
    const refused = first.attempt(FORM);
    await first.gateway({ ...ANSWER, prio: 10 });
    // With an empty table the refused insert ends the attempt, before push messages or the module
    // are touched.
    expect(await refused).toEqual({ errorMessage: 'Connection failed! Please try again.' });
    expect(first.push).toEqual([]);
    expect(first.requests).toEqual([]);
  });

  // Each row gives a reason, the stored row, the network, the form and the outcome. {} as the
  // outcome is a quiet end without a message; a text is the message shown.
  it.each([
    ['nothing stored', undefined, 'wifi', undefined, {}],
    ['signed out', { loggedout: 'true' }, 'wifi', undefined, {}],
    ['an empty name', { username: '' }, 'wifi', undefined, 'Connection failed! Please try again.'],
    [
      'no network',
      {},
      'none',
      undefined,
      'Unable to connect to the Gateway! Please check your connection.',
    ],
    ['a cable', {}, 'ethernet', undefined, 'Unknown connection'],
    [
      'a first time away',
      undefined,
      'mobile',
      FORM,
      'First time access to Domvaro needs connection to the Gateway! Please connect to the Gateway.',
    ],
    [
      'a gateway user away',
      { userType: '1' },
      'mobile',
      undefined,
      'Connection failed! Please try again.',
    ],
  ] as const)('sends nothing with %s', async (_, row, kind, form, expected) => {
    const { attempt, requests } = setUp(row, kind);
    const message = typeof expected === 'string' ? { errorMessage: expected } : expected;
    expect(await attempt(form)).toEqual(message);
    expect(requests).toEqual([]);
  });

  it('comes in remotely only when the gateway cannot be reached', async () => {
    // A timeout, status 0 and status 409 lead on to the remote server. Status 503 further down is
    // an answer of the gateway and ends the attempt with its own text.
    for (const failure of [
      new TransportFailure('timeout'),
      new TransportFailure('http', 0),
      new TransportFailure('http', 409),
    ]) {
      TestBed.resetTestingModule();
      const { attempt, answer, loginData, database, push, sockets } = setUp({});
      // Stands for the socket opened at home, which has to be closed once the sign-in is remote.
      sockets.push('at home');
      const result = attempt();
      await answer('login_app.cgi', failure);
      await answer('odm/users/self', {});
      expect(await result).toEqual({});
      expect(loginData.remoteMode).toBe(true);
      // The narrow write: the gateway's address stays as stored.
      expect(database.writes).toEqual(['remote']);
      expect(push).toEqual(['register']);
      expect(sockets).toEqual([]);
    }

    TestBed.resetTestingModule();
    const refused = setUp({});
    const error = new TransportFailure('http', 503, 'Service Unavailable');
    const result = refused.attempt();
    await refused.answer('login_app.cgi', error);
    expect(await result).toEqual({ error, errorMessage: 'Service Unavailable' });

    const unknown = refused.attempt();
    await refused.answer('login_app.cgi', new TransportFailure('http', 0));
    // The remote server answers, but without a user, which counts as a refusal.
    await refused.answer('odm/users/self', null);
    expect(await unknown).toEqual({ errorMessage: 'User is not authorized' });
  });

  it('lets silent attempts that overlap share one sign-in', async () => {
    const { attempt, gateway, iot, requests } = setUp({});
    const results = [attempt(), attempt()];
    // Answers one request for two attempts. A second post to the gateway would still be in the
    // list at the end.
    await gateway({ ...ANSWER, prio: 10 });
    await iot();
    expect(await Promise.all(results)).toEqual([{}, {}]);
    expect(requests).toEqual([]);
  });

  it('stores the account that it posted, whatever the shared state holds by then', async () => {
    const { attempt, gateway, iot, loginData, database } = setUp({});
    const result = attempt();
    // The stored name has reached the shared state by now, so the change below comes while the
    // attempt is under way.
    await vi.waitFor(() => expect(loginData.username).toBe('old'));
    loginData.username = 'somebody';
    await gateway({ ...ANSWER, prio: 10 });
    await iot();
    await result;
    expect(database.row?.username).toBe('old');
  });

  it('gives way to a sign-out, at once and for good', async () => {
    const { attempt, gateway, iot, loginData, turn, database, requests, sockets, push } = setUp({});
    const overtaken = attempt();
    await vi.waitFor(() => expect(requests).toHaveLength(1));
    loginData.loggedout = true;
    // Ends the waiting attempt without an error, and the attempt after it finishes without sending
    // anything.
    turn.beginSignOut();
    expect(await overtaken).toEqual({});
    expect(await attempt()).toEqual({});
    // The gateway's answer comes too late: it must not write, open a socket, register or undo the
    // sign-out.
    await gateway({ ...ANSWER, prio: 10 });
    expect([database.writes, requests, sockets, push]).toEqual([[], [], [], []]);
    expect(loginData.loggedout).toBe(true);

    // Both flags are cleared, since a sign-in is to be possible again.
    turn.signingOut = loginData.loggedout = false;
    const again = attempt();
    await gateway({ ...ANSWER, prio: 10 });
    await iot();
    await again;
    expect(sockets).toHaveLength(1);
  });

  /** The administrator of the stored row is followed by a guest, who signs in on the login screen. */
  async function guestAfterAdministrator() {
    const given = setUp({});
    const { attempt, gateway, iot, loginData, database } = given;
    const resumed = attempt();
    await gateway({ ...ANSWER, prio: 10 });
    await iot();
    await resumed;
    loginData.loggedout = true;
    // Marks the row by hand, as the sign-out itself is not run here.
    database.row!.loggedout = 'true';
    const signInGuest = async () => {
      // A LoginProvider of its own beside the injected one, with the same shared services. What it
      // learns has to reach the injected one, which makes the next silent attempt.
      const own = TestBed.runInInjectionContext(() => new LoginProvider());
      const guest = firstValueFrom(own.trySilentLogin({ ...FORM, username: 'guest' }));
      await gateway({ ...ANSWER, prio: 0 });
      expect(await guest).toEqual({});
    };
    return { ...given, signInGuest };
  }

  it('never brings back an earlier account when the row cannot be read', async () => {
    const { attempt, gateway, loginData, database, signInGuest } = await guestAfterAdministrator();
    await signInGuest();
    // Set after the guest's sign-in was stored, so only the later silent attempt meets the
    // failure.
    database.unreadable = true;
    const resumed = attempt();
    // Name and password are the guest's, although no row could be read.
    expect((await gateway({ ...ANSWER, prio: 0 }))?.body).toBe('name=guest&pswd=p%26w');
    expect(await resumed).toEqual({});
    expect(loginData).toMatchObject({ username: 'guest', userType: 2 });
  });

  it.each(['true', 'false'])(
    'takes no rights from a row that could not be replaced (signed out: %s)',
    async (loggedout) => {
      const given = await guestAfterAdministrator();
      const { attempt, gateway, loginData, database, requests, signInGuest } = given;
      database.refuses = true;
      // The refused write leaves the administrator's row in place, and this decides whether that
      // row says signed out.
      database.row!.loggedout = loggedout;
      await signInGuest();
      const resumed = attempt();
      // A row that says signed out ends the attempt without a request, so there is nothing to
      // answer. Otherwise the guest is posted, not the administrator of the row.
      if (loggedout === 'false') {
        expect((await gateway({ ...ANSWER, prio: 0 }))?.body).toContain('name=guest');
      }
      expect(await resumed).toEqual({});
      expect(requests).toEqual([]);
      expect(loginData).toMatchObject({ username: 'guest', userType: 2 });
      // The flag in memory follows the row, while name and type remain the guest's.
      expect(String(loginData.loggedout)).toBe(loggedout);
    },
  );

  it('starts anew when the network has changed, and the older attempt follows', async () => {
    const { attempt, gateway, iot, network, loginData, requests } = setUp({}, 'mobile');
    const away = attempt();
    // On a mobile network the first request is the remote one. It is left unanswered, so it stays
    // first in the list.
    await vi.waitFor(() => expect(requests).toHaveLength(1));
    expect(loginData.remoteMode).toBe(true);

    network.kind = 'wifi';
    // The kind has to change before the event, so that it already holds when the event is heard.
    network.connect.next();
    const atHome = attempt();
    await gateway({ ...ANSWER, prio: 10 });
    await iot();
    // The attempt begun away ends with the result of the one at home.
    expect(await Promise.all([away, atHome])).toEqual([{}, {}]);
    // Nobody listens to the remote request any longer, so a late answer can't switch back to
    // remote mode.
    expect(requests[0]!.answer.observed).toBe(false);
    expect(loginData.remoteMode).toBe(false);
  });
});
