/*
 * Drives the app in a browser against a simulated home and checks what a user learns about the
 * gateway, and how its password is changed. The tests compare two things: what the screen shows
 * and which requests went out. The request log is shared by all steps and emptied at each look, so
 * a bare call of asked marks where the next comparison begins. Changes to home.model alter what
 * the simulated gateway reports from then on, while home.next bends or holds a single answer and
 * must be set before the step that sends the request.
 */
import { type App, GATEWAY_ADMIN, back, button, expect, spinner, test, title } from './fixtures.ts';
import { asked, choose, openSetting, row } from './gateway-steps.ts';

const DEVICE = 'GET device_status_app.cgi';
const MENU = ['Overview', 'Device Information', 'LAN Status', 'Optical Module Status'];

/**
 * Must start where the Profile tab shows its own list, so callers go back from the page first. The
 * bare asked call drops what the sign-in and the tab requested; a later look therefore begins with
 * the tap on About.
 */
async function openAbout(app: App): Promise<void> {
  await app.openTab('Profile');
  asked(app);
  await row(app.page, 'About').click();
  await expect(title(app.page)).toHaveText('About');
  await expect(spinner(app.page)).toHaveCount(0);
}

test('the about page leads to what the gateway has to tell', async ({ app, home, page }) => {
  const menu = page.locator('page-about .rgDetailsDiv');
  await app.signIn(GATEWAY_ADMIN);
  await openAbout(app);
  // A list in toHaveText checks the number and the order of the rows as well as their text.
  await expect(menu).toHaveText(MENU);
  await expect(page.locator('page-about')).toContainText('Version 1.0.0');
  expect(asked(app)).toEqual([DEVICE]);

  await back(page);
  // Changed after the page was left, so that opening it again has to read the new class. For this
  // class the fourth entry goes and slice(0, 3) is what remains.
  home.model.gateway.device['ProductClass'] = 'K-710Q-R';
  await openAbout(app);
  await expect(menu).toHaveText(MENU.slice(0, 3));
  await row(page, 'Overview').click();
  await expect(page.getByText('LAN_1')).toBeVisible();
  await expect(page.getByText('PON Status')).toBeHidden();
  await back(page);

  // The call above left the overview; this one leaves the about page, so that openAbout finds the
  // About row again.
  await back(page);
  home.next('G', 'GET', 'device_status_app.cgi').answer({ status: 500 });
  await openAbout(app);
  await expect(app.banner()).toHaveText('Unable to retrieve Optical Module Status');
  await expect(menu).toHaveText(MENU.slice(0, 3));
});

test('away from home and to who only uses it the gateway tells nothing', async ({ app, page }) => {
  const menu = page.locator('page-about .rgDetailsDiv');
  await app.signIn();
  // The network changes before the restart, so that the app already starts away from home.
  await app.setNetwork('mobile');
  await app.restart();
  await openAbout(app);
  // Proves that the page is drawn. Without it the count of zero below would also hold for a page
  // that is still empty.
  await expect(page.getByText('Build 1')).toBeVisible();
  await expect(menu).toHaveCount(0);
  expect(asked(app)).not.toContain(DEVICE);
});

test('LAN and optical module are read once', async ({ app, home, page }) => {
  await app.signIn(GATEWAY_ADMIN);
  await openAbout(app);
  const facts = page.locator('fact-group:visible .rgDetailsDiv');
  asked(app);
  await row(page, 'LAN Status').click();
  await expect(facts).toHaveText([
    /Status\s*ON/,
    /IP Address\s*192\.168\.1\.1/,
    /Subnet Mask\s*255\.255\.255\.0/,
    /MAC Address\s*AA:BB:CC:00:00:01/,
  ]);
  // A change of tab leaves the page open, and its facts must stay without being asked for again.
  // The filter would also catch a repeated read of device_status_app.cgi, as its name holds the
  // same part.
  await app.openTab('Home');
  await app.openTab('Profile');
  await expect(facts).toHaveCount(4);
  expect(asked(app).filter((request) => request.includes('_status_'))).toEqual([
    'GET eth_status_app.cgi',
  ]);
  await back(page);
  // Opening the page again does read again. This answer has no status, which counts as OFF, a null
  // address and a MAC address that is not shown. The regular expression needs its anchors, because
  // it would otherwise accept a value after the label; plain strings are compared as a whole.
  home
    .next('G', 'GET', 'eth_status_app.cgi')
    .answer({ body: { MACAddress: 'A', IPInterfaceIPAddress: null } });
  await row(page, 'LAN Status').click();
  await expect(facts).toHaveText([
    /Status\s*OFF/,
    /^\s*IP Address\s*$/,
    'Subnet Mask',
    'MAC Address',
  ]);
  await back(page);

  await row(page, 'Optical Module Status').click();
  await expect(facts).toHaveText([
    /Bias Current\s*12\.00uA/,
    /Supply Voltage\s*3\.30V/,
    /Temperature\s*41\.50°C/,
    /RX Power\s*-13\.02 dBm/,
    /TX Power\s*3\.01 dBm/,
  ]);
  await back(page);
  // The text null is valid JSON but holds no facts, so it has to end like a failed connection and
  // not with a spinner that stays.
  home.next('G', 'GET', 'pon_status_app.cgi').answer({ body: 'null' });
  await row(page, 'Optical Module Status').click();
  await expect(app.banner()).toHaveText('Connection failed! Please try again.');
  await expect(spinner(page)).toHaveCount(0);
});

test('the time since the start runs on while it is looked at', async ({ app, home, page }) => {
  home.model.gateway.device['UpTime'] = 3662;
  await app.signIn(GATEWAY_ADMIN);
  await openAbout(app);
  asked(app);
  await row(page, 'Device Information').click();
  await expect(row(page, 'Product Class')).toContainText('HG-4');
  const upTime = row(page, 'Up Time');
  await expect(upTime).toContainText('1 hour 1 minute 1 second');
  expect(asked(app)).toEqual([DEVICE]);

  await app.openTab('Home');
  // Text this time, where the first value was a number: the page has to take both.
  home.model.gateway.device['UpTime'] = '62';
  // The answer is held while the tab is left and comes in when the page is out of sight. Waiting
  // for arrived makes sure that the read is under way before the tab changes. Until the release
  // the old time must stay on the screen.
  const read = home.next('G', 'GET', 'device_status_app.cgi').hold();
  await app.openTab('Profile');
  await read.arrived;
  // Read once and without waiting, to catch the moment when the answer is still held. The check
  // below leaves out the seconds, as they may have moved on.
  const stopped = await upTime.textContent();
  await app.openTab('Home');
  read.release();
  await app.openTab('Profile');
  await expect(upTime).toContainText('1 minute 1 second');
  expect(stopped).toContain('1 hour 1 minute');
});

test('the overview tells of each network and port', async ({ app, home, page }) => {
  // The first network serves as a pattern: both copies keep its other fields and differ in name
  // and state.
  const [first] = home.model.wifi;
  home.model.wifi = [
    { ...first!, SSID: 'home', Enable: 1 },
    { ...first!, SSID: 'guest', Enable: 0 },
  ];
  // The ports are named by their place in this list: Up makes LAN_1 UP, NoLink makes LAN_2 DOWN.
  home.model.lan = [{ Status: 'Up' }, { Status: 'NoLink' }];
  await app.signIn(GATEWAY_ADMIN);
  await openAbout(app);
  asked(app);
  await row(page, 'Overview').click();
  await expect(row(page, 'PON Status')).toContainText('UP');
  await expect(row(page, 'LAN_1')).toContainText('UP');
  await expect(row(page, 'LAN_2')).toContainText('DOWN');
  await expect(row(page, 'Wi-Fi Status')).toContainText('UP');
  await expect(page.locator('ion-select:visible')).toContainText('home');
  // The other network is shown from what was already read; the single request checked below proves
  // it.
  await choose(page, 'Wi-Fi', 'guest');
  await expect(row(page, 'Wi-Fi Status')).toContainText('DOWN');
  expect(asked(app)).toEqual(['GET index_app.cgi']);

  await back(page);
  // An answer without any facts leaves the labels without values and is no reason for a message.
  home.next('G', 'GET', 'index_app.cgi').answer({ body: {} });
  await row(page, 'Overview').click();
  await expect(row(page, 'PON Status')).toHaveText('PON Status');
  await expect(row(page, 'Wi-Fi Status')).toHaveText('Wi-Fi Status');
  await expect(app.banner()).toBeHidden();
});

test.describe('The password', () => {
  // The values are sent form-encoded: old&1 becomes old%261 and new=12 becomes new%3D12.
  // Unencoded, the & would end the old password early.
  const POST = 'POST pswd_app.cgi act=Config&pswdOld=old%261&pswdNew=new%3D12&swdMsg=';

  async function type({ page }: App, ...values: string[]): Promise<void> {
    const labels = ['Old Password', 'New Password', 'Re-enter Password'];
    for (const [index, value] of values.entries()) {
      await page.getByLabel(labels[index]!).fill(value);
    }
  }

  // Without an answer it returns after the click, for input that is refused before the question
  // appears. With one it waits until the question is gone, so that it cannot catch the next click.
  async function save({ page }: App, answer?: 'OK' | 'Cancel'): Promise<void> {
    await page.getByRole('button', { name: 'SAVE', exact: true }).click();
    if (!answer) return;
    await expect(page.locator('ion-alert')).toContainText('Restart App');
    await page.getByRole('button', { name: answer, exact: true }).click();
    await expect(page.locator('ion-alert')).toHaveCount(0);
  }

  test.beforeEach(({ app: { home } }) => {
    for (const account of home.model.accounts) account.password = 'old&1';
  });

  test('is checked before it goes out', async ({ app, home, page }) => {
    await openSetting(app, 'Gateway password', { ...GATEWAY_ADMIN, password: 'old&1' });
    await save(app);
    await expect(app.banner()).toHaveText('Please input old password!');
    // Four characters are too few. Six blanks would be enough by number and are refused all the
    // same. The single blank as old password gets past the check for an empty one.
    for (const password of ['abcd', '      ']) {
      await type(app, ' ', password, password);
      await save(app);
      await expect(app.banner()).toHaveText('Length of new password should be 5~24');
      // Closed so that the next round cannot pass on the message of this one.
      await button(page, 'Close').click();
    }
    await type(app, 'wrong', 'new=12', 'New=12');
    await save(app);
    await expect(app.banner()).toHaveText('Please confirm password!');

    // The fields hold text by now, but fill sets it without pressing keys, and SHOW stays away. A
    // key press in a field that holds something brings it, even End, which changes no text.
    const show = page.getByRole('button', { name: 'SHOW', exact: true });
    await expect(show).toHaveCount(0);
    const old = page.getByLabel('Old Password');
    await old.fill('');
    await old.press('Space');
    await expect(show).toBeVisible();
    await old.press('Backspace');
    await expect(show).toHaveCount(0);
    await page.getByLabel('Re-enter Password').press('End');
    await show.click();
    await expect(page.getByLabel('Re-enter Password')).toHaveAttribute('type', 'text');

    await type(app, 'wrong', 'new=12', 'new=12');
    await save(app, 'Cancel');
    // Covers everything since the setting was opened: neither the refused input nor Cancel sent a
    // request.
    expect(asked(app)).toEqual([]);
    await save(app, 'OK');
    await expect(app.banner()).toHaveText('Set Password failed');
    await expect(page.getByLabel('Old Password')).toHaveValue('wrong');
    home.next('G', 'POST', 'pswd_app.cgi').answer({ body: {} });
    await save(app, 'OK');
    await expect(spinner(page)).toHaveCount(0);
    // Neither the refusal nor the empty answer may sign the user out, so nothing but the password
    // itself was sent.
    expect(asked(app).filter((request) => !request.startsWith('POST pswd'))).toEqual([]);
  });

  for (const [name, signOut] of [
    ['ends the session once it is taken', 'served'],
    ['ends the session of a gateway that says no more', 'silent'],
  ] as const) {
    test(name, async ({ app, home, page }) => {
      await openSetting(app, 'Gateway password', { username: 'admin', password: 'old&1' });
      expect(home.sockets.count).toBe(1);
      // The gateway takes the new password but never answers the sign-out; the app must reach the
      // login all the same.
      if (signOut === 'silent') home.next('G', 'GET', 'login_app.cgi').silence();
      await type(app, 'old&1', 'new=12', 'new=12');
      // The page is left while the change is under way, so the session has to end even if nobody
      // looks at the form any more.
      const change = home.next('G', 'POST', 'pswd_app.cgi').hold();
      await save(app, 'OK');
      await change.arrived;
      await back(page);
      change.release();

      await expect(page.getByLabel('Username')).toHaveValue('');
      await expect(page.getByLabel('Password')).toHaveValue('');
      await expect.poll(() => home.sockets.count).toBe(0);
      expect(asked(app)).toEqual(expect.arrayContaining([POST, 'GET login_app.cgi?out']));

      // A new start must find no login to use by itself: the form appears and no login request
      // goes out. Signing in with new=12 then proves that the gateway decoded and took the
      // password.
      await app.restart();
      await expect(page.getByRole('button', { name: 'LOGIN', exact: true })).toBeVisible();
      expect(asked(app).filter((request) => request.includes('login'))).toEqual([]);
      await app.fill({ username: 'admin', password: 'new=12' });
      await page.getByRole('button', { name: 'LOGIN', exact: true }).click();
      await expect(page.locator('ion-tab-bar')).toBeVisible();
    });
  }
});
