/*
 * Plays a module session that lapses, is renewed or changes hands, with the interceptor in place
 * and the mock backend as the module. A read that gets a 401 leads to a sign-in request and then
 * to its own repetition, and the tests answer these one by one in that order. Each test calls
 * `setUp` first, since the login data and the session are created there.
 */
import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { LoginDataProvider } from '../login-data.provider';
import { HttpMethod, HttpProvider } from './http.provider';
import { ModuleSession, inModuleSession } from './module-session';

/**
 * 401 is the one status that `keep` takes for a lapsed session.
 */
const LAPSED = { status: 401, statusText: 'Unauthorized' };

function setUp() {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(withInterceptors([inModuleSession])), provideHttpClientTesting()],
  });
  const loginData = TestBed.inject(LoginDataProvider);
  Object.assign(loginData, { ontIP: 'gw.home', loggedout: false, usernameIOT: 'anna' });
  const server = TestBed.inject(HttpTestingController);
  const http = TestBed.inject(HttpProvider);
  const read = (relativeUrl: string) => {
    const outcome: unknown[] = [];
    http.execute({ relativeUrl, method: HttpMethod.GET }).subscribe({
      next: (answer) => outcome.push(answer),
      error: (failure) => outcome.push(failure),
    });
    return outcome;
  };
  // Fails unless exactly one open request has this address, so each call also proves that the step
  // before it caused one request and not two.
  const next = (path: string) => server.expectOne(`http://gw.home:7580/${path}`);
  return { loginData, server, read, next, session: TestBed.inject(ModuleSession) };
}

describe('ModuleSession', () => {
  it('is renewed once for all requests that it has lapsed for, and they go out again', () => {
    const { server, read, next, session } = setUp();
    let renewals = 0;
    session.renewed.subscribe(() => renewals++);
    const outcomes = [read('odm/a'), read('odm/b'), read('odm/late')];
    // Sent in the old session but answered after the renewal: its count is 0 while the session's
    // is 1, so it is repeated at once without another sign-in.
    const late = next('odm/late');
    next('odm/a').flush('', LAPSED);
    next('odm/b').flush('', LAPSED);
    next('system/http/login').flush('');
    late.flush('', LAPSED);
    for (const path of ['odm/a', 'odm/b', 'odm/late']) next(path).flush(`"${path}"`);
    expect(outcomes).toEqual([['odm/a'], ['odm/b'], ['odm/late']]);
    expect(renewals).toBe(1);
    server.verify();
  });

  it('leaves a refusal that a new session does not change', () => {
    const { server, read, next } = setUp();
    const refused = read('odm/a');
    next('odm/a').flush('', LAPSED);
    next('system/http/login').flush('');
    // A request is repeated only once, so the second 401 reaches the reader.
    next('odm/a').flush('', LAPSED);
    expect(refused).toMatchObject([{ status: 401 }]);

    const unrenewed = read('odm/b');
    next('odm/b').flush('', LAPSED);
    next('system/http/login').flush('', { status: 500, statusText: 'Down' });
    // The reader gets the 401 of its own request, not the 500 of the failed sign-in.
    expect(unrenewed).toMatchObject([{ status: 401 }]);
    server.verify();
  });

  it('repeats nothing in the name of the next user', () => {
    const { loginData, server, read, next } = setUp();
    const outcome = read('odm/a');
    next('odm/a').flush('', LAPSED);
    // The user changes while the sign-in is open. Its answer is then dropped, the renewal fails,
    // and the first 401 is handed on.
    loginData.usernameIOT = 'bo';
    next('system/http/login').flush('');
    expect(outcome).toMatchObject([{ status: 401 }]);
    server.verify();
  });

  it('begins only after the one before has ended', () => {
    const { server, next, session } = setUp();
    session.signOut().subscribe();
    session.signIn().subscribe();
    const end = next('system/console/logout');
    server.verify();
    // The sign-out is a GET, whose answer is decoded, so the body has to be JSON.
    end.flush('{}');
    next('system/http/login').flush('');
    server.verify();
  });

  it('is not given to the next user by a late answer to the last one', () => {
    vi.useFakeTimers();
    const { loginData, server, next, session } = setUp();
    const outcomes: string[] = [];
    const signIn = (usernameIOT: string) => {
      loginData.usernameIOT = usernameIOT;
      session.signIn().subscribe({
        next: () => outcomes.push(`${usernameIOT} in`),
        error: () => outcomes.push(`${usernameIOT} out`),
      });
    };
    signIn('anna');
    signIn('bo');
    // The first answer is anna's and comes when bo is already the user, so it counts for nothing.
    // Only its end lets bo's request go out, which the second line answers.
    next('system/http/login').flush('');
    next('system/http/login').flush('');
    expect(outcomes).toEqual(['anna out', 'bo in']);

    // Nobody waits for it longer than for a sign-out, and then it has no effect any more.
    signIn('anna');
    const late = next('system/http/login');
    signIn('bo');
    // This is `SIGN_OUT_LIMIT`, well below the 30 seconds a sign-in may take. Bo's sign-in stops
    // waiting and begins, and that start is what cancels anna's.
    vi.advanceTimersByTime(5_000);
    expect(late.cancelled).toBe(true);
    next('system/http/login').flush('');
    expect(outcomes.slice(2)).toEqual(['anna out', 'bo in']);
    server.verify();
    vi.useRealTimers();
  });
});
