/*
 * Runs requests through `HttpProvider` against Angular's mock backend and checks where they go,
 * what they carry and what the subscriber gets. The tests start from the same login data and
 * change it to switch between the local and the remote road. `send` subscribes and takes the open
 * request off the backend; the test then answers it, and the outcome list it already holds fills
 * up.
 */
import { provideHttpClient } from '@angular/common/http';
import {
  HttpTestingController,
  type TestRequest,
  provideHttpClientTesting,
} from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import {
  ConnectionUrl,
  HttpMethod,
  HttpProvider,
  type RequestRecord,
  Stream,
  TransportFailure,
} from './http.provider';
import { LoginDataProvider } from '../login-data.provider';

const { GET, POST, PUT, DELETE, GETWITHOUTMAP } = HttpMethod;
const FORM = 'application/x-www-form-urlencoded';

describe('HttpProvider', () => {
  let http: HttpProvider;
  let loginData: LoginDataProvider;
  let server: HttpTestingController;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    http = TestBed.inject(HttpProvider);
    loginData = TestBed.inject(LoginDataProvider);
    server = TestBed.inject(HttpTestingController);
    // The address has spaces, a scheme, a port and a path on purpose: requests must still go to
    // port 8080 for the gateway and 7580 for the module. The euro sign does not fit in one byte,
    // which forces the UTF-8 form of the authorization header.
    Object.assign(loginData, {
      ontIP: ' http://gw.home:8080/start ',
      remoteUrl: 'https://remote.example',
      username: 'anna',
      password: 'pässword€',
    });
  });

  // Real timers come back here and not at the end of the test, so that a failed expectation there
  // does not leave the fake clock to the next one.
  afterEach(() => {
    server.verify();
    vi.useRealTimers();
  });

  // Without `stream` and `connectionUrl` a request takes the IoT branch. The cast only satisfies
  // the overloads; other methods pass through it too. `sent` is undefined when nothing went out.
  function send(request: Partial<RequestRecord>): {
    outcome: unknown[];
    sent: TestRequest | undefined;
  } {
    const outcome: unknown[] = [];
    http
      .execute({ method: GET, relativeUrl: 'x', ...request } as RequestRecord<HttpMethod.GET>)
      .subscribe({ next: (value) => outcome.push(value), error: (error) => outcome.push(error) });
    return { outcome, sent: server.match(() => true)[0] };
  }

  // The two fields act separately: `stream` picks the branch and `connectionUrl` the local base.
  // The module sign-in sets only the first, so it goes out as a form but to port 7580.
  const gateway = { stream: Stream.RG, connectionUrl: ConnectionUrl.RG };
  const local = 'http://gw.home:7580/x';
  it.each([
    ['gateway read', { ...gateway, method: GET }, 'GET', 'http://gw.home:8080/x', FORM],
    [
      'gateway post',
      { ...gateway, method: POST, body: 'a=1' },
      'POST',
      'http://gw.home:8080/x',
      FORM,
    ],
    [
      'gateway read, undecoded',
      { ...gateway, method: GETWITHOUTMAP },
      'GET',
      'http://gw.home:8080/x',
      FORM,
    ],
    ['module sign-in', { stream: Stream.RG, method: POST, body: 'u=1' }, 'POST', local, FORM],
    ['module read', { method: GET }, 'GET', local, FORM],
    ['module post', { method: POST, body: { a: 1 } }, 'POST', local, 'application/json'],
    ['module put', { method: PUT }, 'PUT', local, 'application/json'],
    ['module delete', { method: DELETE }, 'DELETE', local, null],
  ] as const)('sends a %s to its place', (_, request, method, url, type) => {
    const { sent } = send(request);
    expect(sent?.request).toMatchObject({ method, url, withCredentials: true });
    expect(sent?.request.headers.get('Content-Type')).toBe(type);
    expect(sent?.request.headers.has('Authorization')).toBe(false);
    if ('body' in request)
      expect(sent?.request.body).toBe(typeof request.body === 'string' ? request.body : '{"a":1}');
  });

  it('takes the remote road when away or when told to, but never for the gateway', () => {
    const url = 'https://remote.example/x';
    expect(send({ callingMode: 'CALL_REMOTE' }).sent?.request.url).toBe(url);
    loginData.remoteMode = true;
    const { sent } = send({});
    expect(sent?.request.url).toBe(url);
    // `atob` gives one character for each byte, so the bytes have to be decoded as UTF-8 before
    // the umlaut and the euro sign can be compared.
    const account = Uint8Array.from(
      atob(sent?.request.headers.get('Authorization')?.slice('Basic '.length) ?? ''),
      (c) => c.charCodeAt(0),
    );
    expect(new TextDecoder().decode(account)).toBe('anna:pässword€');
    const other = send({ account: { username: 'bo', password: 'b' } }).sent;
    expect(other?.request.headers.get('Authorization')).toBe(`Basic ${btoa('bo:b')}`);
    // Remote mode is still on here; the RG stream alone keeps the request local.
    expect(send({ ...gateway }).sent?.request.url).toBe('http://gw.home:8080/x');
  });

  it('sends nothing where no address, or no safe one, is known', () => {
    for (const state of [
      { remoteMode: true, remoteUrl: '' },
      { remoteMode: true, remoteUrl: 'javascript:alert(1)//' },
      { remoteMode: false, ontIP: ' ' },
    ]) {
      // The states pile up on the same login data, so the last one must turn remote mode off again
      // for the blank local address to be tried.
      Object.assign(loginData, state);
      const { outcome, sent } = send({});
      expect(sent).toBeUndefined();
      expect(outcome).toEqual([new TransportFailure('http', 0)]);
    }
  });

  it('tells the kinds of answers and failures apart', () => {
    // The text null is valid JSON and is delivered as a value, while an empty body fails to
    // decode. A POST is not decoded at all, so its text arrives as it is.
    const answers = [
      [{ method: GET }, 'null', [null]],
      [{ method: GET }, '', [new TransportFailure('decoding')]],
      [{ method: POST }, 'no JSON', [expect.objectContaining({ status: 200, body: 'no JSON' })]],
    ] as const;
    for (const [request, body, expected] of answers) {
      const { outcome, sent } = send(request);
      sent?.flush(body);
      expect(outcome).toEqual(expected);
    }
    const refused = send({ method: PUT });
    // Where an answer has no status text, the framework's client puts "OK".
    refused.sent?.flush('{"errorString":"Busy"}', { status: 409, statusText: 'OK' });
    expect(refused.outcome).toMatchObject([
      { kind: 'http', status: 409, statusText: 'Conflict', body: '{"errorString":"Busy"}' },
    ]);
  });

  it('gives the module 60 seconds and the gateway all the time', () => {
    // The fake clock has to be in place before `send`, because the time limit starts at
    // subscription.
    vi.useFakeTimers();
    const iot = send({});
    const rg = send({ ...gateway });
    vi.advanceTimersByTime(60_000);
    expect(iot.outcome).toMatchObject([{ kind: 'timeout' }]);
    expect(iot.sent?.cancelled).toBe(true);
    expect(rg.outcome).toEqual([]);
    rg.sent?.flush('{}');
  });
});
