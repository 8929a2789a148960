/*
 * Drives the login page from outside: the introduction, the checks of the form, signing in at home
 * and from away, refusals, the sign-in after a restart and the link for a forgotten password. A
 * test acts through app and page, while home plays the servers, and the outcome is read from the
 * page and from the requests home has recorded. That record grows until clearRequests empties it,
 * so a test about a later phase clears it first. An answer set with home.next has to be in place
 * before the step that causes the request.
 */
import { ADMIN, HOST, button, expect, test } from './fixtures.ts';

test('the first start introduces the app, every later one begins at the login', async ({
  app,
  page,
}) => {
  await app.start({ firstStart: true });
  // Nothing is tapped or swiped between the titles, so each has to come into view by itself.
  for (const title of ['All Your Devices', 'Optimize Your Network', 'Automate Everything']) {
    await expect(page.getByText(title)).toBeVisible();
  }
  // Focus must reach the first title without any input, and the missing outline keeps that focus
  // from being drawn as a frame around it.
  await expect(page.locator(':focus')).toHaveText('All Your Devices');
  await expect(page.locator(':focus')).toHaveCSS('outline-style', 'none');
  await page.getByRole('button', { name: 'DONE' }).click();
  await expect(page.getByRole('button', { name: 'LOGIN', exact: true })).toBeVisible();
  await expect(app.banner()).toBeHidden();
  await page.getByRole('button', { name: 'ADVANCED SETTINGS' }).click();
  // The address field is filled in before anybody has typed, port included.
  await expect(page.getByLabel('URL')).toHaveValue(`${HOST}:8080`);

  await app.restart();
  // The username field is awaited before the absence of the introduction is checked: on a page
  // that is still blank, toBeHidden would pass at once and prove nothing.
  await expect(page.getByLabel('Username')).toBeVisible();
  await expect(page.getByText('All Your Devices')).toBeHidden();
  // The record was not cleared in between, so this covers both starts: with no earlier sign-in
  // there is nothing to try by itself.
  expect(app.requests()).toEqual([]);
});

test('the form tells what is missing and sends nothing', async ({ app, page }) => {
  await app.start();
  const login = page.getByRole('button', { name: 'LOGIN', exact: true });
  // The steps build on each other. Fields that a step does not name keep their content, so the
  // last one sets just the password and relies on "admin" from the step before. A username made of
  // a blank counts as missing, while the single letter "a" counts as invalid.
  const steps = [
    [{ username: ' ' }, 'Please enter username!'],
    [{ username: 'a' }, 'Please enter a valid username!'],
    [{ username: 'admin' }, 'Please enter password!'],
    [{ password: 'x' }, 'Please enter a valid password!'],
  ] as const;
  for (const [values, message] of steps) {
    await app.fill(values);
    await login.click();
    await expect(app.banner()).toHaveText(message);
  }
  // Once the field is left, the mark must sit on the field at fault alone: the password "x" was
  // refused, while "admin" had passed.
  await page.getByLabel('Password').blur();
  await expect(page.getByLabel('Password')).toHaveAttribute('aria-invalid', 'true');
  await expect(page.getByLabel('Username')).toHaveAttribute('aria-invalid', 'false');

  await app.fill({ password: 'xy' });
  await page.getByRole('button', { name: 'SHOW', exact: true }).click();
  await expect(page.getByLabel('Password')).toHaveAttribute('type', 'text');
  // Showing the password may change the type of the field but not what was typed.
  await expect(page.getByLabel('Password')).toHaveValue('xy');
  await page.getByRole('button', { name: 'HIDE', exact: true }).click();
  await expect(page.getByLabel('Password')).toHaveAttribute('type', 'password');

  await page.getByRole('button', { name: 'ADVANCED SETTINGS' }).click();
  // The address is emptied and its section folded away again, so the check has to cover a field
  // that is out of sight. Enter in the password field submits the form just as the button does.
  await app.fill({ address: '' });
  await page.getByRole('button', { name: 'HIDE ADVANCED SETTINGS' }).click();
  await page.getByLabel('Password').press('Enter');
  await expect(app.banner()).toHaveText('Please enter URL or IP Address of the Gateway!');
  await page.getByRole('button', { name: 'Close' }).click();
  await expect(app.banner()).toBeHidden();
  // Nothing was cleared since the start, so none of the refused attempts above may have sent a
  // request.
  expect(app.requests()).toEqual([]);
});

test('an administrator signs in, and a restart signs in again without input', async ({
  app,
  page,
  home,
}) => {
  await app.signIn();
  const push = 'R POST odm/notifications/device/desk-phone';
  // The registration for push messages follows the sign-in by itself, so it is polled for. Once it
  // is there, the lookup of its body below has something to find.
  await expect.poll(() => app.requests()).toContain(push);
  expect(app.requests().slice(0, 2)).toEqual(['G POST login_app.cgi', 'I POST system/http/login']);
  // The password holds "&" and "=", which would break the body into wrong fields if sent as they
  // are. Encoded as %26 and %3D, it arrives as the one field pswd.
  expect(home.requests[0]?.body).toBe('name=admin&pswd=p%26w%3D1');
  // The two values are not fixed here. The pattern asks that both are present, hold no bare "&"
  // and are followed by the referer.
  expect(home.requests[1]?.body).toMatch(/^u=[^&]+&p=[^&]+&referer=\/$/);
  // Since find returns the first match, the registration must also be the first request that R
  // receives.
  expect(JSON.parse(home.requests.find((r) => r.server === 'R')?.body ?? '')).toEqual({
    notificationToken: 'desk-push-token',
    appStatus: 'foreground',
  });
  expect(home.sockets.count).toBe(1);
  expect(await app.tabs()).toEqual(['Home', 'Gateway', 'Automations', 'Notifications', 'Profile']);
  await expect.poll(() => app.requests()).toContain('I GET odm/smartdevices/');

  const rows = await app.phone((phone) => phone.rows('loginData'));
  expect(rows).toHaveLength(1);
  expect(rows[0]).toMatchObject({ username: 'admin', userType: '3' });
  // The whole row is searched as text, so a readable password would be noticed in whichever column
  // it stood.
  expect(JSON.stringify(rows)).not.toContain(ADMIN.password);

  home.clearRequests();
  // Holding the answer back keeps the app in the middle of its sign-in, long enough to see the
  // welcome text that disappears again once the tabs are there.
  const answer = home.next('G', 'POST', 'login_app.cgi').hold();
  await app.restart();
  await expect(page.getByText('The easiest way to manage all your smart devices')).toBeVisible();
  answer.release();
  await expect(page.locator('ion-tab-bar')).toBeVisible();
  await expect(page.getByText('The easiest way to manage all your smart devices')).toBeHidden();
  // What the app asked before its restart may arrive first.
  const signIn = home.requests.find(({ path }) => path === 'login_app.cgi');
  // The body equals that of the first sign-in although nobody typed, so the stored password came
  // back in full and was encoded anew.
  expect(signIn?.body).toBe('name=admin&pswd=p%26w%3D1');
});

// Each account becomes a test of its own. The lists are compared whole and in order, so an extra
// tab fails as much as a missing one.
for (const [name, tabs] of [
  ['family', ['Home', 'Profile']],
  ['gateway', ['Home', 'Gateway', 'Profile']],
  ['guest', ['Home', 'Gateway', 'Profile']],
] as const) {
  test(`the account "${name}" finds its own tabs`, async ({ app, page, home }) => {
    // The password comes from the simulated home, so this table need not repeat it.
    const account = home.model.accounts.find((one) => one.name === name);
    await app.signIn({ username: name, password: account?.password ?? '' });
    expect(await app.tabs()).toEqual(tabs);
    await expect(app.selectedTab()).toHaveAttribute('aria-label', 'Home');
    // Of these three accounts, family alone opens a socket, although it has no Gateway tab.
    expect(home.sockets.count).toBe(name === 'family' ? 1 : 0);
    await app.openTab('Profile');
    await expect(page.locator('page-profile .name')).toHaveText(name);
    await expect(page.getByText('Refresh Network')).toBeHidden();
  });
}

test('each refusal has its message, and the form keeps its values', async ({ app, page, home }) => {
  await app.start();
  // The form is filled once, before the loop. Each later pass therefore depends on the previous
  // refusal having left both values in place.
  await app.fill(ADMIN);
  // No two neighbouring cases share a message, so a banner left from the pass before cannot
  // satisfy the next check. A result of 1 in the body reads like status 401, and a body that is no
  // JSON reads like status 500.
  const cases = [
    [{ body: { ont_response: { result: 1 } } }, 'User is not authorized'],
    [{ body: '<html>' }, 'Connection failed! Please try again.'],
    [{ status: 401 }, 'User is not authorized'],
    [{ status: 403 }, 'Too many sessions connected! Please try later.'],
    [{ status: 503 }, 'Access to the Gateway timed out.'],
    [{ status: 500 }, 'Connection failed! Please try again.'],
  ] as const;
  for (const [answer, message] of cases) {
    home.next('G', 'POST', 'login_app.cgi').answer(answer);
    await page.getByRole('button', { name: 'LOGIN', exact: true }).click();
    await expect(app.banner()).toHaveText(message);
    await expect(page.getByLabel('Username')).toHaveValue(ADMIN.username);
    await expect(page.getByLabel('Password')).toHaveValue(ADMIN.password);
  }
  // A refused sign-in must stop at its first request, whereas a successful one would go on to I.
  expect(app.requests().every((request) => request === 'G POST login_app.cgi')).toBe(true);
});

test('away from home an administrator comes in through the remote server', async ({
  app,
  page,
  home,
}) => {
  // The sign-in at home comes first because the remote way depends on it: without one, the app
  // asks for a connection to the gateway, as the next test shows.
  await app.signIn();
  await app.setNetwork('mobile');
  // Only a closed app asks nothing more.
  await page.goto('about:blank');
  home.clearRequests();
  await app.start();
  await expect(page.locator('ion-tab-bar')).toBeVisible();
  const signIn = home.requests.find(({ path }) => path === 'odm/users/self');
  // The remote server gets name and password in a Basic header, where "&" and "=" need no
  // escaping, unlike in the form body used at home.
  expect(signIn?.headers['authorization']).toBe(`Basic ${btoa('admin:p&w=1')}`);
  await expect.poll(() => app.requests()).toContain('R GET odm/smartdevices/');
  // The device request through R was awaited first, so an attempt at home would have been recorded
  // by now. The pattern looks at the letter that begins each entry, as in "G POST login_app.cgi".
  expect(app.requests().filter((request) => /^[GI]/.test(request))).toEqual([]);
  expect(home.sockets.count).toBe(0);
  // Compared with the tabs at home, Gateway is missing.
  expect(await app.tabs()).toEqual(['Home', 'Automations', 'Notifications', 'Profile']);

  // The same on a foreign Wi-Fi, where nobody answers at the gateway's address.
  home.refuse('G');
  await app.setNetwork('wifi');
  await app.restart();
  await expect(page.locator('ion-tab-bar')).toBeVisible();
  expect(await app.tabs()).toEqual(['Home', 'Automations', 'Notifications', 'Profile']);
});

test('whoever cannot come in from away is told why', async ({ app, page, home }) => {
  await app.start();
  // Nobody has signed in during this test yet, so the app has to explain itself without asking any
  // server.
  await app.setNetwork('mobile');
  await app.fill(ADMIN);
  await page.getByRole('button', { name: 'LOGIN', exact: true }).click();
  await expect(app.banner()).toHaveText(
    'First time access to Domvaro needs connection to the Gateway! Please connect to the Gateway.',
  );
  expect(app.requests()).toEqual([]);

  await app.setNetwork('wifi');
  // The guest signs in at home and so has a stored login. With the gateway refusing, the restart
  // still ends in an error instead of the remote way that the administrator above was given.
  await app.fill({ username: 'guest', password: 'guest1' });
  await page.getByRole('button', { name: 'LOGIN', exact: true }).click();
  await expect(page.locator('ion-tab-bar')).toBeVisible();
  home.refuse('G');
  await app.restart();
  await expect(app.banner()).toHaveText('Connection failed! Please try again.');
  // Having no network at all has a message of its own, apart from a gateway that does not answer.
  await app.setNetwork('none');
  await app.restart();
  await expect(app.banner()).toHaveText(
    'Unable to connect to the Gateway! Please check your connection.',
  );
});

test('a start without a network signs in once there is one, unless somebody types', async ({
  app,
  page,
}) => {
  const login = button(page, 'LOGIN');
  await app.signIn();
  // The first pass leaves it to the app to notice the network, the second brings the app back to
  // the foreground. Each must end signed in, which the next restart builds on.
  for (const comeBack of ['connect', 'resume']) {
    await app.setNetwork('none');
    await app.restart();
    await expect(app.banner()).toContainText('Please check your connection.');
    // The clock has to be in place before the network returns, so that the delay the app then
    // starts can be run forward. It must end within the 3100 ms used here.
    await page.clock.install();
    await app.setNetwork('wifi');
    if (comeBack === 'resume') await app.phone((phone) => phone.resume());
    else await page.clock.runFor(3100);
    await expect(page.locator('ion-tab-bar')).toBeVisible();
  }

  await app.setNetwork('none');
  await app.restart();
  await expect(app.banner()).toBeVisible();
  // Two typed letters are enough to call off the automatic sign-in. Both ways of coming back are
  // then tried together, and neither may replace the text, keep the button disabled or open the
  // tabs.
  await app.fill({ username: 'gu' });
  await app.setNetwork('wifi');
  await app.phone((phone) => phone.resume());
  await page.clock.runFor(3100);
  await expect(page.getByLabel('Username')).toHaveValue('gu');
  await expect(login).toBeEnabled();
  await expect(page.locator('ion-tab-bar')).toHaveCount(0);
});

test('a stored password that was refused is tried once a start', async ({ app, home, page }) => {
  await app.signIn();
  // Changing the password in the simulated home makes the stored one wrong without the app being
  // told.
  home.model.accounts.find(({ name }) => name === ADMIN.username)!.password = 'new';
  await app.restart();
  await expect(app.banner()).toHaveText('User is not authorized');
  await button(page, 'Close').click();
  home.clearRequests();
  await app.phone((phone) => phone.resume());
  // An absence cannot be awaited, so a fixed pause gives an unwanted second attempt the time to be
  // recorded.
  await page.waitForTimeout(300);
  expect(app.requests()).toEqual([]);
});

test('a typed web address still reaches the gateway', async ({ app, page, home }) => {
  await app.start();
  await app.fill(ADMIN);
  await page.getByRole('button', { name: 'ADVANCED SETTINGS' }).click();
  // Blanks around the address, a scheme and the path of a page must not keep the sign-in or the
  // socket from reaching the gateway.
  await app.fill({ address: ` http://${HOST}:8080/login.html ` });
  await page.getByRole('button', { name: 'LOGIN', exact: true }).click();
  await expect(page.locator('ion-tab-bar')).toBeVisible();
  expect(home.sockets.count).toBe(1);
});

test('a forgotten password leads to the remote server, outside the app', async ({ app, page }) => {
  await app.start();
  await expect(page.getByText('I forgot my username or password')).toBeHidden();
  await app.signIn();
  // From the first address the host is kept, while port 8443 and path /x are dropped. The second
  // is no web address and must not give a link.
  for (const [remoteUrl, link] of [
    ['https://r.example:8443/x', 'https://r.example/user/#/requestPasswordReset'],
    ['javascript:alert(1)', undefined],
  ] as const) {
    // The row is changed directly in the phone's database. Setting loggedout makes the next start
    // stop at the form instead of signing in with the stored password, which would take the link
    // out of sight.
    await page.evaluate(
      (url) =>
        window.deskPhone?.sql("UPDATE loginData SET remoteUrl = ?, loggedout = 'true'", [url]),
      remoteUrl,
    );
    await app.restart();
    await expect(page.getByRole('button', { name: 'LOGIN', exact: true })).toBeVisible();
    const forgotten = page.getByText('I forgot my username or password');
    if (!link) {
      await expect(forgotten).toBeHidden();
      continue;
    }
    await forgotten.click();
    // The page itself does not move to the link. That it was handed over for opening outside shows
    // in the calls the phone has recorded.
    const calls = await app.phone((phone) => phone.calls);
    expect(calls).toContainEqual({ facility: 'outside', operation: 'open', arguments: [link] });
  }
});
