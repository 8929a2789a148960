/*
 * Checks the gateway's client list and the page of one client: its name and its internet access,
 * which hangs on the gateway's MAC filter. Tests change the simulated home's model or script its
 * next answer, act on the page, and compare both the display and the exact requests sent. Most
 * start with openTablet, which ends with an emptied request log, so that later lists hold just
 * what the test itself caused. The order of requests matters, because a change may need the
 * filter's list read afresh before it is posted.
 */
import type { Page } from '@playwright/test';

import { type App, GATEWAY_ADMIN, back, expect, spinner, test, title } from './fixtures.ts';
import { asked, row } from './gateway-steps.ts';

const TABLET = 'AA:BB:CC:00:00:02';
const STATUS = 'GET macfilter_status_app.cgi';
/**
 * Form values are percent-encoded, so each colon of the address goes out as %3A.
 */
const BLOCK = `POST macfilter_app.cgi act=Config&Enable=1&excludeMode=BLOCKED&mac_address=${encodeURIComponent(TABLET)}`;

const access = (page: Page) => page.getByRole('switch', { name: 'Internet Access' });
const toggle = (page: Page) => page.locator('ion-toggle').click();

/**
 * Waits for the spinner to go, since opening the page reads the filter's state, and then drops the
 * requests made so far.
 */
async function openTablet(app: App): Promise<void> {
  await app.signIn(GATEWAY_ADMIN);
  await app.page.getByRole('button', { name: 'tablet' }).click();
  await expect(app.page.getByText('Wireless (5GHz)')).toBeVisible();
  await expect(spinner(app.page)).toHaveCount(0);
  asked(app);
}

test('the list shows every client in the gateway’s order and opens one', async ({
  app,
  home,
  page,
}) => {
  // With an empty alias the host name is shown instead, and its tags must appear as plain text:
  // rendered as markup, the row would read just "phone". Both are set before the sign-in loads the
  // list.
  home.model.clients[0]!.HostName = '<b>phone</b>';
  home.model.clients[0]!.Alias = '';
  await app.signIn(GATEWAY_ADMIN);
  const rows = page.locator('.list-item:visible');
  await expect(title(page)).toHaveText('Devices');
  // Given an array, the check compares the number of rows and their order as well as their texts.
  await expect(rows).toHaveText(home.model.clients.map(({ Alias, HostName }) => Alias || HostName));
  const offline = home.model.clients.filter(({ Active }) => Active !== 1);
  await expect(rows.locator('[alt="Not connected"]')).toHaveCount(offline.length);

  await back(page);
  asked(app);
  // Two quick clicks must open one page: the filter is asked once below, and a single step back
  // leads to the list.
  await rows.nth(1).dblclick();
  await expect(access(page)).toBeChecked();
  await expect(page.locator('.rgDetailsDiv:visible')).toHaveText([
    /Internet Access/,
    /UP/,
    /192\.168\.1\.20/,
    /AA:BB:CC:00:00:02/,
    /DHCP/,
    /Wireless \(5GHz\)/,
  ]);
  expect(asked(app)).toEqual([STATUS]);
  await back(page);
  await expect(title(page)).toHaveText('Devices');
  // Each poll empties the log as it looks. That works here because a single request is awaited, so
  // it cannot be split over two looks.
  await expect.poll(() => asked(app)).toEqual(['GET index_app.cgi']);
});

test('a phone cannot cut itself off', async ({ app, page }) => {
  await app.start();
  // Gives the phone the tablet's own address. The app must be running to take it, and it has to
  // outlast the page load that signing in brings.
  await app.phone((phone) => phone.set({ wifiAddress: '192.168.1.20' }));
  await openTablet(app);
  await expect(access(page)).toHaveCount(0);
});

test('a client gets a name', async ({ app, home, page }) => {
  await openTablet(app);
  const save = page.getByRole('button', { name: 'SAVE' });
  const name = page.getByRole('textbox', { name: 'Name' });
  await page.getByRole('button', { name: 'Edit name' }).click();
  await expect(name).toBeFocused();
  await name.press('End');
  // The whole text would be 18 characters long, "tablet & kids room"; the name stops at 16, and
  // the title follows the typing before anything is saved.
  await name.pressSequentially(' & kids room');
  await expect(title(page)).toHaveText('tablet & kids ro');

  // A reply with result 1 counts as a failure even though no error status is given.
  home.next('G', 'POST', 'device_name_app.cgi').answer({ body: { result: 1 } });
  await save.click();
  await expect(app.banner()).toHaveText('Failed to update the device alias name');
  await page.getByRole('button', { name: 'Close' }).click();
  await expect(app.banner()).toHaveCount(0);
  await save.click();
  const post = `POST device_name_app.cgi act=Config&oid=2&hostname=${encodeURIComponent(TABLET)}&hostalias=tablet%20%26%20kids%20ro`;
  // Looks at the log without emptying it, so both posts are still there for the comparison. The
  // retry must send the same body as the refused attempt.
  await expect.poll(() => app.requests()).toHaveLength(2);
  expect(asked(app)).toEqual([post, post]);
  await back(page);
  const tablet = page.getByRole('button', { name: 'tablet & kids ro' });
  await expect(tablet).toBeVisible();

  // What was typed counts once it is taken, also for a page that is opened meanwhile.
  await tablet.click();
  await page.getByRole('button', { name: 'Edit name' }).click();
  await name.fill('radio');
  // While the answer is held, a freshly opened page still shows the old name; on release that page
  // must change too, although the save began on another one.
  const renaming = home.next('G', 'POST', 'device_name_app.cgi').hold();
  await save.click();
  await renaming.arrived;
  await back(page);
  await tablet.click();
  await expect(title(page)).toHaveText('tablet & kids ro');
  renaming.release();
  await expect(title(page)).toHaveText('radio');
});

test('access is cut and given back, with the filter’s fresh list', async ({ app, home, page }) => {
  await openTablet(app);
  await toggle(page);
  await expect(spinner(page)).toHaveCount(0);
  await expect(access(page)).not.toBeChecked();
  // The block goes out without another read, as the state loaded on opening is still good.
  expect(asked(app)).toEqual([BLOCK]);

  // The home gave the new entry its number during the block. Lifting the block deletes by that
  // number, hence the fresh read of the list before the delete.
  const { oid } = home.model.filters.mac.mac_filter_list.at(-1)!;
  await toggle(page);
  await expect(access(page)).toBeChecked();
  await expect(spinner(page)).toHaveCount(0);
  expect(asked(app)).toEqual([STATUS, `POST macfilter_app.cgi act=Del&oid=${oid}`]);
});

test('quick taps end where the last one put the switch', async ({ app, home, page }) => {
  await openTablet(app);
  const block = home.next('G', 'POST', 'macfilter_app.cgi').hold();
  // Three taps in all, starting from on: off, on, off. The last two fall while the first command
  // is still held, and the switch must read off both before and after the release.
  await toggle(page);
  await block.arrived;
  await toggle(page);
  await toggle(page);
  await expect(access(page)).not.toBeChecked();
  block.release();
  await expect(spinner(page)).toHaveCount(0);
  await expect(access(page)).not.toBeChecked();
  expect(home.model.filters.mac.mac_filter_list.map(({ MacAddress }) => MacAddress)).toContain(
    TABLET,
  );
});

test('a change that fails puts the switch back', async ({ app, home, page }) => {
  await openTablet(app);
  // Three kinds of failure are treated alike: an error status, a refusing result and an empty
  // body.
  for (const answer of [{ status: 500 }, { body: { result: 1 } }, { body: '' }]) {
    home.next('G', 'POST', 'macfilter_app.cgi').answer(answer);
    await toggle(page);
    await expect(app.banner()).toHaveText('Connection failed! Please try again.');
    await expect(access(page)).toBeChecked();
    await page.getByRole('button', { name: 'Close' }).click();
  }
  // This block succeeds, so the next tap is a release, which fails already at reading the list. It
  // has a message of its own and leaves the switch off.
  await toggle(page);
  await expect(spinner(page)).toHaveCount(0);
  home.next('G', 'GET', 'macfilter_status_app.cgi').answer({ status: 503 });
  await toggle(page);
  await expect(app.banner()).toHaveText('Access to the Gateway timed out.');
  await expect(access(page)).not.toBeChecked();
});

test('without the filter’s state there is no switch to move', async ({ app, home, page }) => {
  // Scripted before the page opens, because the first read of the filter's state is the one that
  // has to fail.
  home.next('G', 'GET', 'macfilter_status_app.cgi').answer({ status: 500 });
  await openTablet(app);
  await expect(app.banner()).toHaveText('Connection failed! Please try again.');
  await expect(row(page, 'Internet Access')).toBeVisible();
  await expect(access(page)).toHaveCount(0);
});

test('with the filter off, the first block asks before it turns the filter on', async ({
  app,
  home,
  page,
}) => {
  home.model.filters.mac.Enable = 0;
  await openTablet(app);
  const question = page.getByText('Need to enable MAC filter, are you sure?');
  // Both ways out of the question count as a no. The backdrop is clicked near its corner, since
  // its centre lies behind the alert.
  for (const leave of [
    () => page.getByRole('button', { name: 'Cancel' }).click(),
    () => page.locator('ion-alert ion-backdrop').click({ position: { x: 5, y: 5 } }),
  ]) {
    await toggle(page);
    await expect(question).toBeVisible();
    await leave();
    await expect(question).toHaveCount(0);
    await expect(access(page)).toBeChecked();
    await expect(spinner(page)).toHaveCount(0);
  }
  // Covers both rounds: neither refusal sent anything to the gateway.
  expect(asked(app)).toEqual([]);
  await toggle(page);
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(spinner(page)).toHaveCount(0);
  await expect(access(page)).not.toBeChecked();
  expect(asked(app)).toEqual([BLOCK]);
});

test('in allow mode the list names who may go online', async ({ app, home, page }) => {
  // Here the list works the other way round: being on it grants access. Cutting the tablet off
  // therefore deletes entry 4, and giving access back adds the address.
  home.model.filters.mac = {
    Enable: 1,
    ExcludeMode: 'FORWARD',
    mac_filter_list: [{ oid: 4, MacAddress: TABLET }],
  };
  await openTablet(app);
  await expect(access(page)).toBeChecked();
  await toggle(page);
  await expect(access(page)).not.toBeChecked();
  await expect(spinner(page)).toHaveCount(0);
  expect(asked(app)).toEqual(['POST macfilter_app.cgi act=Del&oid=4']);
  await toggle(page);
  await expect(spinner(page)).toHaveCount(0);
  await expect(access(page)).toBeChecked();
  expect(asked(app)).toEqual([
    STATUS,
    `POST macfilter_app.cgi act=Add&mac_address=${encodeURIComponent(TABLET)}`,
  ]);
  // Adding an entry must not switch the filter to blocking, which would turn the meaning of the
  // list around.
  expect(home.model.filters.mac.ExcludeMode).toBe('FORWARD');
});

test('a lapsed session is renewed for the next visit', async ({ app, home, page }) => {
  const refusal = home.next('G', 'GET', 'index_app.cgi').answer({ status: 403 });
  await app.signIn(GATEWAY_ADMIN);
  await refusal.arrived;
  await expect(app.banner()).toHaveText('Too many sessions connected! Please try later.');
  // One login comes from signing in, the other from the renewal after the 403. The list itself is
  // not asked again until the tabs are changed.
  await expect
    .poll(() => app.requests().filter((request) => request === 'G POST login_app.cgi'))
    .toHaveLength(2);
  expect(app.requests().filter((request) => request === 'G GET index_app.cgi')).toHaveLength(1);
  await app.openTab('Profile');
  await app.openTab('Home');
  await expect(page.locator('.list-item:visible')).toHaveCount(home.model.clients.length);
});
