/*
 * Checks how a session lives and ends: network lost and regained, the app resumed, the user signed
 * out, and the phone moving between home and away. Logged requests begin with a letter for the
 * server asked, and a test can refuse, hold or answer a server's requests to choose the outcome.
 * Tests about delays install a fake clock before signing in and wind it forward instead of
 * waiting. Where nothing may happen, they pause briefly and then require an empty log, since an
 * absence cannot be polled for.
 */
import { expect, test } from './fixtures.ts';

const LOST = 'Unable to connect to the Gateway! Please check your connection.';
/**
 * Stands on the screen while a sign-in is running, so the tests use its presence and absence to
 * tell when one is under way.
 */
const TAGLINE = 'The easiest way to manage all your smart devices';

test('a lost network shows, and its return signs in again', async ({ app, page, home }) => {
  // Installed before the sign-in, so that timers the app starts from then on can be wound forward.
  await page.clock.install();
  await app.signIn();
  await app.openTab('Profile');
  await app.setNetwork('none');
  await expect(app.banner()).toHaveText(LOST);
  await page.getByRole('button', { name: 'Close' }).click();
  await expect(app.banner()).toBeHidden();
  // The message was closed by hand. A second loss must show it again, so the closing holds for one
  // loss only.
  await app.setNetwork('wifi');
  await app.setNetwork('none');
  await expect(app.banner()).toHaveText(LOST);

  home.clearRequests();
  const answer = home.next('G', 'POST', 'login_app.cgi').hold();
  await app.setNetwork('wifi');
  // The sign-in waits for the network to settle: nothing is sent after 2.5 seconds, and the
  // request is out after 3.5. Other tests wind on by 3.1 seconds to get past this delay.
  await page.clock.runFor(2500);
  expect(app.requests()).toEqual([]);
  await page.clock.runFor(1000);
  await answer.arrived;
  await expect(page.getByText(TAGLINE)).toBeVisible();
  answer.release();
  await expect(page.getByText(TAGLINE)).toBeHidden();
  await expect(app.banner()).toBeHidden();
  // The test left from Profile, so this shows that signing in again after a loss leads to Home.
  await expect(app.selectedTab()).toHaveAttribute('aria-label', 'Home');
  await expect.poll(() => app.requests()).toContain('I GET odm/smartdevices/');
});

test('any good sign-in after the return of the network ends the message', async ({
  app,
  home,
  page,
}) => {
  await page.clock.install();
  await app.signIn();
  await app.setNetwork('none');
  await expect(app.banner()).toHaveText(LOST);
  await app.setNetwork('wifi');
  // The 403 makes the app sign in at once when the tab is opened. The clock is not wound on, so
  // the message ends without relying on the delayed sign-in.
  home.next('G', 'GET', 'dashboard_status_app.cgi').answer({ status: 403 });
  await app.openTab('Gateway');
  await expect(page.getByText(LOST)).toHaveCount(0);
});

test('a resume signs in again; the account may have lost its rights meanwhile', async ({
  app,
  page,
  home,
}) => {
  await app.signIn();
  await expect.poll(() => app.requests()).toContain('I GET odm/smartdevices/');
  home.clearRequests();
  await app.phone((phone) => {
    phone.pause();
    phone.resume();
  });
  await expect.poll(() => app.requests()).toContain('G POST login_app.cgi');
  await expect(page.getByText(TAGLINE)).toBeHidden();

  // The refusals differ: 403 leaves the user in the app with a banner, while 401 leads back to the
  // login page.
  home.next('G', 'POST', 'login_app.cgi').answer({ status: 403 });
  await app.phone((phone) => phone.resume());
  await expect(app.banner()).toHaveText('Too many sessions connected! Please try later.');

  // An alarm dialog is opened first, to show that the fall back to the login page also clears what
  // lies on top.
  home.send({ eventType: 'DEVICE_ALARM', name: 'Hall', message: 'Low', eventSeverity: 'Info' });
  await expect(page.getByRole('alertdialog')).toBeVisible();
  home.next('G', 'POST', 'login_app.cgi').answer({ status: 401 });
  await app.phone((phone) => phone.resume());
  await expect(page.getByRole('button', { name: 'LOGIN', exact: true })).toBeVisible();
  await expect(page.getByRole('alertdialog')).toBeHidden();
});

test('a re-sign-in that ends up away hides the gateway tab, the others stay usable', async ({
  app,
  page,
  home,
}) => {
  await app.signIn();
  await app.openTab('Gateway');
  // With both servers refusing, the sign-in can still succeed through R. That is the state in
  // which the Gateway tab is missing.
  home.refuse('G');
  home.refuse('I');
  await app.phone((phone) => phone.resume());
  await expect.poll(() => app.tabs()).toEqual(['Home', 'Automations', 'Notifications', 'Profile']);
  await expect(page.getByText(TAGLINE)).toBeHidden();
  await app.openTab('Profile');
  await expect(page.getByText('Refresh Connections')).toBeVisible();
});

test('signing out ends everything and lasts', async ({ app, page, home }) => {
  await app.signIn();
  // Waits for the phone's registration, so that it cannot slip into the log of the sign-out
  // further down.
  await expect.poll(() => app.requests()).toContain('R POST odm/notifications/device/desk-phone');
  await app.openTab('Profile');

  // This request gets no reply at all. The app must give up by itself within 8 seconds and keep
  // the session, as the open socket shows; the second tap falls within the wait.
  const silent = home.next('G', 'GET', 'login_app.cgi').silence();
  await page.getByText('Log Out').click();
  await silent.arrived;
  await page.getByText('Log Out').click();
  await expect(page.locator('page-profile custom-spinner')).toBeVisible();
  await expect(page.locator('page-profile custom-spinner')).toBeHidden({ timeout: 8000 });
  await expect(page.getByText('Log Out')).toBeVisible();
  expect(home.sockets.count).toBe(1);

  home.clearRequests();
  await page.getByText('Log Out').click();
  await expect(page.getByRole('button', { name: 'LOGIN', exact: true })).toBeVisible();
  await expect(page.getByLabel('Username')).toHaveValue('');
  await expect(page.getByLabel('Password')).toHaveValue('');
  expect(home.sockets.count).toBe(0);
  // Sorted because the order in which the three requests leave is not fixed.
  await expect
    .poll(() => app.requests().sort())
    .toEqual([
      'G GET login_app.cgi?out',
      'I GET system/console/logout',
      'R POST odm/notifications/device/desk-phone',
    ]);
  // Registering and withdrawing use the same path, so only the empty token in the body tells that
  // the phone was taken off.
  const push = home.requests.find((request) => request.server === 'R');
  expect(JSON.parse(push?.body ?? '')).toMatchObject({ notificationToken: '' });

  home.clearRequests();
  await app.phone((phone) => phone.pause());
  // A restart would sign in again if credentials had remained stored. The short wait gives such a
  // request time to show.
  await app.restart();
  await expect(page.getByRole('button', { name: 'LOGIN', exact: true })).toBeVisible();
  await page.waitForTimeout(300);
  expect(app.requests()).toEqual([]);
});

test('a lapsed session can still be signed out', async ({ app, page, home }) => {
  await app.signIn();
  await app.openTab('Profile');
  // A 403 here means that the session is already gone, which counts as signed out. A 500 is
  // treated differently, as a later test shows.
  home.next('G', 'GET', 'login_app.cgi').answer({ status: 403 });
  await page.getByText('Log Out').click();
  await expect(page.getByRole('button', { name: 'LOGIN', exact: true })).toBeVisible();
});

test('a sign-in that a sign-out has overtaken changes nothing any more', async ({
  app,
  page,
  home,
}) => {
  await app.signIn();
  home.next('G', 'GET', 'dashboard_status_app.cgi').answer({ status: 403 });
  // Held so that the sign-out can overtake it. Released afterwards, its good answer must neither
  // open a socket nor store anything that the restart could use.
  const again = home.next('G', 'POST', 'login_app.cgi').hold();
  await app.openTab('Gateway');
  await again.arrived;
  await app.openTab('Profile');
  await page.getByText('Log Out').click();
  await expect(page.getByRole('button', { name: 'LOGIN', exact: true })).toBeVisible();

  home.clearRequests();
  again.release();
  await page.waitForTimeout(500);
  await expect(page.getByRole('button', { name: 'LOGIN', exact: true })).toBeVisible();
  expect(home.sockets.count).toBe(0);
  expect(app.requests()).toEqual([]);
  await app.restart();
  await expect(page.getByRole('button', { name: 'LOGIN', exact: true })).toBeVisible();
  await page.waitForTimeout(300);
  expect(app.requests()).toEqual([]);
});

test('a log-out that the gateway refuses leaves a whole session', async ({ app, page, home }) => {
  await app.signIn();
  await expect.poll(() => home.sockets.count).toBe(1);
  await app.openTab('Profile');
  const answer = home.next('G', 'GET', 'login_app.cgi').hold();
  await page.getByText('Log Out').click();
  await answer.arrived;
  // One server has already ended its session while the other is still to answer. The refusal
  // therefore leaves half a session, which the app has to make whole again.
  await expect.poll(() => app.requests()).toContain('I GET system/console/logout');
  home.sockets.drop();
  // Cleared before the release, so the first entry polled below is the app's first reaction to the
  // refusal.
  home.clearRequests();
  answer.release({ status: 500 });
  await expect.poll(() => app.requests()[0]).toBe('I POST system/http/login');
  await expect.poll(() => home.sockets.count).toBe(1);
  await expect(page.getByText('Log Out')).toBeVisible();
  await app.phone((phone) => phone.resume());
  await expect.poll(() => app.requests()).toContain('I GET odm/smartdevices/');
});

test('whoever signs in next keeps to their own rights, whatever the phone stores', async ({
  app,
  page,
  home,
}) => {
  const resume = async () => {
    await app.phone((phone) => phone.resume());
    await expect(page.getByText(TAGLINE)).toBeHidden();
  };
  await app.signIn();
  await resume();
  await app.openTab('Profile');
  await page.getByText('Log Out').click();
  await expect(page.getByRole('button', { name: 'LOGIN', exact: true })).toBeVisible();

  // Nothing can be written or read while the guest signs in and comes back.
  await app.phone((phone) => phone.fail('sqlite.run'));
  // Storage fails from here on, so the guest's credentials cannot replace stored ones. The app has
  // to go by the account that signed in, both during the failure and after the repair.
  await app.fill({ username: 'guest', password: 'guest1' });
  await page.getByRole('button', { name: 'LOGIN', exact: true }).click();
  await expect(page.locator('ion-tab-bar')).toBeVisible();
  home.clearRequests();
  await resume();
  await app.phone((phone) => phone.repair('sqlite.run'));
  await resume();
  await page.waitForTimeout(300);
  // The guest's own set, without Automations and Notifications.
  expect(await app.tabs()).toEqual(['Home', 'Gateway', 'Profile']);
  await app.openTab('Profile');
  await expect(page.locator('page-profile .name')).toHaveText('guest');
  expect(home.requests.filter(({ body }) => body.includes('admin'))).toEqual([]);
});

test('home again while a sign-in from away still runs', async ({ app, page, home }) => {
  await page.clock.install();
  await app.signIn();
  // The sign-in from away hangs while the phone comes home and signs in there. Its late answer
  // must not take the Gateway tab away again.
  const away = home.next('R', 'GET', 'odm/users/self').hold();
  await app.setNetwork('mobile');
  await page.clock.runFor(3100);
  await away.arrived;
  await app.setNetwork('wifi');
  await page.clock.runFor(3100);
  await expect(page.getByText(TAGLINE)).toBeHidden();
  away.release();
  await expect
    .poll(() => app.tabs())
    .toEqual(['Home', 'Gateway', 'Automations', 'Notifications', 'Profile']);
});

test('one lost request on the way home keeps nobody away', async ({ app, page, home }) => {
  await page.clock.install();
  await app.signIn();
  await app.setNetwork('mobile');
  await page.clock.runFor(3100);
  await expect.poll(() => app.tabs()).not.toContain('Gateway');

  // Just one request is lost. The resume then ends up away, as the request to R shows, and the
  // delayed sign-in for the network change brings the Gateway tab back.
  home.next('G', 'POST', 'login_app.cgi').refuse();
  home.clearRequests();
  await app.phone((phone) => {
    phone.setNetwork('wifi');
    phone.resume();
  });
  await expect.poll(() => app.requests()).toContain('R GET odm/users/self');
  await expect(page.getByText(TAGLINE)).toBeHidden();
  await page.clock.runFor(3100);
  await expect.poll(() => app.tabs()).toContain('Gateway');
});

test('coming home leaves the user where they are', async ({ app, page }) => {
  await page.clock.install();
  await app.signIn();
  await app.setNetwork('mobile');
  await page.clock.runFor(3100);
  await expect.poll(() => app.tabs()).not.toContain('Gateway');

  // The phone tells both as it wakes.
  await app.phone((phone) => {
    phone.setNetwork('wifi');
    phone.resume();
  });
  await expect.poll(() => app.tabs()).toContain('Gateway');
  await expect(page.getByText(TAGLINE)).toBeHidden();
  await app.openTab('Profile');
  // Goes past the delay that follows a network change. The resume has already signed in, so a
  // second sign-in must not cover the screen or move the user from Profile.
  await page.clock.runFor(5000);
  await expect(page.getByText(TAGLINE)).toBeHidden();
  await expect(app.selectedTab()).toHaveAttribute('aria-label', 'Profile');
});

test('refreshing the network takes a minute, whatever the answer', async ({ app, page, home }) => {
  await page.clock.install();
  await app.signIn();
  await app.openTab('Profile');
  await page.getByText('Refresh Network').click();
  await expect(page.getByText('Refreshing Your Network')).toBeVisible();
  await expect.poll(() => app.requests()).toContain('G GET iotnw_refresh_status_app.cgi');
  await expect(page.locator('page-profile')).toBeHidden();
  // The answer does not shorten the wait: DONE is missing after 58 seconds and there after 61.
  await page.clock.runFor(58_000);
  const done = page.getByRole('button', { name: 'DONE' });
  await expect(done).toBeHidden();
  await page.clock.runFor(3_000);
  await done.click();
  await expect(page.getByText('Refreshing Your Network')).toBeHidden();

  // Without this server the same page offers Refresh Connections instead, which asks R.
  home.refuse('G');
  await app.phone((phone) => phone.resume());
  await expect(page.getByText('Refresh Connections')).toBeAttached();
  await expect(page.getByText(TAGLINE)).toBeHidden();
  await app.openTab('Profile');
  // Even a failure is kept back until the minute is over; the banner is checked after DONE.
  home.next('R', 'GET', 'odm/users/self').answer({ status: 500 });
  await page.getByText('Refresh Connections').click();
  await expect.poll(() => app.requests()).toContain('R GET odm/users/self?sync=true');
  await expect(page.locator('page-profile')).toBeHidden();
  await page.clock.runFor(61_000);
  await done.click();
  await expect(app.banner()).toHaveText('Something went wrong. Please try later.');
});
