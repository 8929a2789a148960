import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { type Observable, defer, of, throwError } from 'rxjs';

import { SETTINGS, type Settings } from '../../settings';
import { Refusal, type SuccessRule, failWhenRefused, readList } from '../transport/answer';
import { RawAnswer, TransportFailure } from '../transport/http.provider';
import { LoginDataProvider } from '../login-data.provider';
import { RootNavigation } from '../navigation/root-navigation.provider';
import { LoginProvider } from '../sign-in/login.provider';
import { type FormRecord, RGProvider } from './rg.provider';

function setUp(settings: Partial<Settings> = {}) {
  const signIns: string[] = [];
  const signIn = (name: string) =>
    defer(() => {
      signIns.push(name);
      return throwError(() => new TransportFailure('http', 0));
    });
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      { provide: SETTINGS, useValue: { env: 'live', mode: 'live', ...settings } },
      {
        provide: LoginProvider,
        useValue: {
          trySilentLogin: () => signIn('stored'),
          loginApiRG: (name: string, password: string) => signIn(`${name}/${password}`),
        },
      },
    ],
  });
  TestBed.inject(LoginDataProvider).ontIP = '192.168.1.1:8080';
  return {
    rg: TestBed.inject(RGProvider),
    server: TestBed.inject(HttpTestingController),
    signIns,
  };
}

/** What a request delivers: answers, then how it ended. */
function follow(request: Observable<unknown>): unknown[] {
  const events: unknown[] = [];
  request.subscribe({
    next: (value) => events.push(value),
    error: (failure) => events.push(failure),
    complete: () => events.push('complete'),
  });
  return events;
}

describe('RGProvider', () => {
  it.each<[FormRecord, string]>([
    [{}, ''],
    [{ act: 'Del', oid: 5 }, 'act=Del&oid=5'],
    [{ hostalias: 'a b&c=d/é' }, 'hostalias=a%20b%26c%3Dd%2F%C3%A9'],
    [{ url: "%2F-_.!~*'()" }, "url=%252F-_.!~*'()"],
    [{ mac_address: undefined, x: null, n: 0 }, 'mac_address=&x=&n=0'],
    [{ hostalias: 'cut\ud83d' }, 'hostalias=cut%EF%BF%BD'],
  ])('writes the form %o', (fields, text) => {
    expect(setUp().rg.transformRequest(fields)).toBe(text);
  });

  it('sends once for each subscription, in the order in which the fields were first set', () => {
    const { rg, server } = setUp();
    const fields: FormRecord = { act: 'Add', oid: 1 };
    fields['act'] = 'Del';
    const post = rg.operate('macfilter_app.cgi', fields);
    server.expectNone(() => true);

    const events = follow(post);
    const { request } = server.expectOne('http://192.168.1.1:8080/macfilter_app.cgi');
    expect(request).toMatchObject({ method: 'POST', body: 'act=Del&oid=1', withCredentials: true });
    expect(request.headers.get('Content-Type')).toBe('application/x-www-form-urlencoded');
    expect(events).toEqual([]);
  });

  it('hands on text that is not JSON only where it is asked to', () => {
    const { rg, server } = setUp();
    const raw = follow(rg.getWithoutMap('dns_status_app.cgi'));
    const parsed = follow(rg.get('dns_status_app.cgi'));
    for (const request of server.match(() => true)) request.flush("{'a'}");
    expect(raw).toEqual([expect.objectContaining({ body: "{'a'}" }), 'complete']);
    expect(parsed).toEqual([expect.objectContaining({ kind: 'decoding', status: undefined })]);
  });

  it('reads after the changes under way, whichever page began them', () => {
    const { rg, server } = setUp();
    follow(rg.change('macFilter', { act: 'Del' }));
    const post = server.expectOne(() => true);
    const events = follow(rg.read('macFilterStatus'));
    server.expectNone(() => true);
    post.flush('{"result":0}');
    server.expectOne(() => true).flush('{}');
    expect(events).toEqual([{}, 'complete']);

    // A gateway that has moved to another address never answers; the next user does not wait.
    follow(rg.change('postLanDetails', { act: 'Config' }));
    TestBed.inject(RootNavigation).loginShown.next();
    follow(rg.read('getWifiStatus', 3));
    server.expectOne('http://192.168.1.1:8080/wlan_status_app.cgi?oid=3');
  });

  it('sends changes in the order in which they were made, and none of an earlier user', () => {
    const { rg, server } = setUp();
    const bodies = () => server.match(() => true).map(({ request }) => request.body);
    follow(rg.change('macFilter', { Enable: 0 }));
    const first = server.expectOne(() => true);
    follow(rg.change('macFilter', { Enable: 1 }));
    expect(bodies()).toEqual([]);
    first.flush('', { status: 500, statusText: 'No' });
    const second = server.expectOne(({ body }) => body === 'Enable=1');

    follow(rg.change('macFilter', { Enable: 0 }));
    TestBed.inject(RootNavigation).loginShown.next();
    second.flush('{}');
    expect(bodies()).toEqual([]);
    follow(rg.change('macFilter', { act: 'Del' }));
    expect(bodies()).toEqual(['act=Del']);
  });

  it('gives up on a silent gateway', () => {
    vi.useFakeTimers();
    try {
      const { rg } = setUp();
      const events = [rg.read('indexCgi'), rg.change('macFilter', {})].map((each) => follow(each));
      vi.advanceTimersByTime(120_000);
      const given = [new TransportFailure('timeout')];
      expect(events).toEqual([given, given]);
    } finally {
      vi.useRealTimers();
    }
  });

  describe('with a lapsed sign-in', () => {
    const developer = { username: 'dev', password: 'secret' };
    it.each<[string, number, Partial<Settings>, string[]]>([
      ['renews it', 403, {}, ['stored']],
      ['leaves other failures alone', 500, {}, []],
      ['uses the developer account', 403, { mode: 'dev', developer }, ['dev/secret']],
      ['sends no empty account', 403, { mode: 'dev' }, []],
      ['knows no developer in a delivered build', 403, { developer }, ['stored']],
    ])('%s', (_, status, settings, expected) => {
      const { rg, server, signIns } = setUp(settings);
      const requests = [rg.get('a'), rg.getWithoutMap('a'), rg.operate('a')];
      for (const request of requests) {
        const events = follow(request);
        server.expectOne('http://192.168.1.1:8080/a').flush('', { status, statusText: 'No' });
        expect(events).toEqual([expect.objectContaining({ status })]);
      }
      server.verify();
      expect(signIns).toEqual(requests.flatMap(() => expected));
    });
  });
});

describe('an answer to a post', () => {
  it.each<[string, Record<SuccessRule, boolean>]>([
    ['{"result":0}', { 'unless refused': true, json: true, zero: true, 'zero or nothing': true }],
    [
      '{"result":2}',
      { 'unless refused': false, json: false, zero: false, 'zero or nothing': false },
    ],
    [
      '{"result":"0"}',
      { 'unless refused': true, json: true, zero: false, 'zero or nothing': false },
    ],
    ['{}', { 'unless refused': true, json: true, zero: false, 'zero or nothing': false }],
    ['null', { 'unless refused': true, json: true, zero: false, 'zero or nothing': false }],
    ['', { 'unless refused': true, json: false, zero: false, 'zero or nothing': true }],
    ['<html>', { 'unless refused': true, json: false, zero: false, 'zero or nothing': false }],
  ])('%s', (body, expected) => {
    for (const [rule, success] of Object.entries(expected)) {
      const answer = new RawAnswer(200, 'OK', body);
      const events = follow(of(answer).pipe(failWhenRefused(rule as SuccessRule)));
      expect(events).toEqual(success ? [answer, 'complete'] : [expect.any(Error)]);
    }
  });

  it('tells why it is a refusal', () => {
    const answer = of(new RawAnswer(200, 'OK', '{"result":2}')).pipe(failWhenRefused());
    expect(follow(answer)).toEqual([new Refusal(2)]);
  });
});

it('reads lists that are missing or hold odd entries, and no answer of another kind', () => {
  expect(readList({}, 'devices_list')).toEqual([]);
  expect(readList({ devices_list: null }, 'devices_list')).toEqual([]);
  expect(readList({ devices_list: [null, 1, { oid: 2 }, []] }, 'devices_list')).toEqual([
    { oid: 2 },
  ]);
  for (const answer of [null, 'text', [], { devices_list: 'text' }]) {
    expect(() => readList(answer, 'devices_list')).toThrow(TransportFailure);
  }
});
