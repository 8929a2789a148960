/*
 * Covers the notification history and the notification settings against a simulated server that
 * keeps the records. The tests change the simulator's model or queue a failing or held answer, act
 * on the page, and then compare both the rows shown and the exact requests sent. The request check
 * empties the record after each look, so every call covers just what happened since the one
 * before. Held answers let a test leave a page while a request is still open.
 */
import type { Page } from '@playwright/test';

import { type App, button, expect, slide, test } from './fixtures.ts';

const NONE = 'You will see more notifications here as your devices become active';
const LOAD_FAILED = 'Unable to load notifications. Please try later.';
const DELETE_FAILED = 'Unable to delete the notification. Please try later.';
const HISTORY = 'odm/notifications';

const history = (page: Page) => page.locator('page-notification-history');
const rows = (page: Page) => history(page).locator('.sliding-row');

/** What the history asked for since the last look, in any order, as "GET ?start=1&end=20". */
async function expectAsked({ home }: App, ...requests: string[]): Promise<void> {
  // The pattern takes the history itself, its count and its pages, but leaves out longer paths
  // such as those under notifications/device. The checks inside run for each matching request, so
  // one sent to the wrong server or without credentials fails here.
  const asked = () =>
    home.requests
      .filter(({ path }) => /^odm\/notifications(\/count|\?|$)/.test(path))
      .map(({ server, method, path, body, headers }) => {
        expect(server).toBe('R');
        expect(headers['authorization']).toMatch(/^Basic /);
        return `${method} ${path.replace(HISTORY, '')} ${body}`.trim();
      });
  // Both sides are sorted because the count and the page may be asked in either order. The lists
  // must be equal, so a surplus request fails as well as a missing one.
  await expect.poll(() => asked().sort()).toEqual(requests.sort());
  home.clearRequests();
}

async function open(app: App): Promise<void> {
  await app.signIn();
  app.home.clearRequests();
  await app.openTab('Notifications');
}

async function remove(page: Page, row = rows(page).first()): Promise<void> {
  // A drag of 90 pixels to the left uncovers the Delete button of the row.
  await slide(page, row, -90);
  await row.getByRole('button', { name: 'Delete' }).click();
}

test('the history reads on as the finger comes near its end', async ({ app, page, home }) => {
  Object.assign(home.model.notifications[0]!, {
    name: 'Hall',
    message: '',
    deviceType: 'fridge',
    timestamp: '1512507900',
    timeZone: 'GMT+00:00',
  });
  await open(app);
  await expect(rows(page)).toHaveCount(20);
  await expect(rows(page).first()).toContainText('HallNo message09:05 PM Dec 05');
  await expect(rows(page).first().locator('img')).toHaveAttribute('src', /unknown-devices-grey/);
  await expectAsked(app, 'GET /count', 'GET ?start=1&end=20');

  await rows(page).last().scrollIntoViewIfNeeded();
  await expect(rows(page)).toHaveCount(40);
  await expectAsked(app, 'GET ?start=21&end=40', 'GET /count');
  // The third page fails once. The answer is used up by that request, so the next try gets the
  // real records.
  home.next('R', 'GET', /start=41/).answer({ status: 500 });
  await rows(page).last().scrollIntoViewIfNeeded();
  await expect(app.banner()).toHaveText(LOAD_FAILED);
  await expectAsked(app, 'GET ?start=41&end=60', 'GET /count');
  await rows(page).last().hover();
  // A small move back up is enough to ask again for the page that failed, with the same range.
  await page.mouse.wheel(0, -20);
  // The last page is short: 20, 20 and then 5 rows. With all 45 there the marker for more to come
  // is gone.
  await expect(rows(page)).toHaveCount(45);
  await expectAsked(app, 'GET ?start=41&end=60', 'GET /count');
  await rows(page).last().scrollIntoViewIfNeeded();
  await expect(history(page).locator('list-end')).toHaveCount(0);

  // Every visit begins anew, and shows what has come in meanwhile.
  home.model.notifications.unshift({
    ...home.model.notifications[0]!,
    notificationID: { $oid: 'new' },
    message: 'Just now',
  });
  await app.openTab('Profile');
  await app.openTab('Notifications');
  await expect(rows(page).first()).toContainText('Just now');
  await expectAsked(app, 'GET /count', 'GET ?start=1&end=20');
});

test('of a long history only the rows within reach exist', async ({ app, page, home }) => {
  const [some] = home.model.notifications;
  // The ids must differ, since all 400 are copies of one record. Numbering starts at 0, so the
  // last is Event 399.
  home.model.notifications = Array.from({ length: 400 }, (_, index) => {
    return { ...some!, notificationID: { $oid: `n${index}` }, message: `Event ${index}` };
  });
  await open(app);
  await expect(rows(page).first()).toBeVisible();
  // Each scroll to the last row may bring in more rows and so a new last one. The step is repeated
  // until the true end is reached, with a tiny timeout so that a wrong row costs hardly any time.
  await expect(async () => {
    await rows(page).last().scrollIntoViewIfNeeded();
    await expect(rows(page).last()).toContainText('Event 399', { timeout: 1 });
  }).toPass({ intervals: [50] });
  // With 400 records read, fewer than half may be in the page at once, and the first row present
  // is no longer Event 0.
  expect(await rows(page).count()).toBeLessThan(200);
  await expect(rows(page).first()).not.toContainText('Event 0');

  const list = history(page).locator('.list-overlay');
  // The list keeps the height of all its rows, at more than 70 pixels each over 28000, though most
  // of them are not in the page.
  expect((await list.boundingBox())!.height).toBeGreaterThan(400 * 70);
  await list.evaluate((element) => element.scrollIntoView());
  await expect(rows(page).first()).toContainText('Event 0');
  await expect(rows(page).first()).toBeInViewport();
});

test('a home without notifications says so', async ({ app, page, home }) => {
  home.model.notifications = [];
  await open(app);
  await expect(history(page).getByRole('heading', { name: 'No Notifications' })).toBeVisible();
  await expect(history(page).getByText(NONE, { exact: true })).toBeVisible();
  await expect(button(page, 'Clear')).toHaveCount(0);
  // A count of zero settles it, so no page is asked for.
  await expectAsked(app, 'GET /count');
});

test('one notification goes by its row, all by the button above', async ({ app, page, home }) => {
  // Cuts the model to 25 records: one full page and five more.
  home.model.notifications.length = 25;
  const [first] = home.model.notifications;
  await open(app);
  await expect(rows(page)).toHaveCount(20);
  home.clearRequests();
  home.next('R', 'PUT', HISTORY).answer({ status: 500 });
  await remove(page);
  await expect(app.banner()).toHaveText(DELETE_FAILED);
  await expect(rows(page)).toHaveCount(20);
  await remove(page);
  await expect(rows(page)).toHaveCount(19);
  // The path is empty once the common part is cut off, hence the two spaces. The body appears
  // twice, for the failed try and the one that worked, and names the same record both times.
  const body = `PUT  {"notificationID":["${first!.notificationID.$oid}"]}`;
  await expectAsked(app, body, body);

  await rows(page).last().scrollIntoViewIfNeeded();
  await expect(rows(page)).toHaveCount(24);
  // Positions have moved up by one after the deletion. With 19 rows shown the next is number 20,
  // not 21; asking from 21 would skip a record.
  await expectAsked(app, 'GET ?start=20&end=39', 'GET /count');

  await button(page, 'Clear').click();
  await button(page.getByRole('dialog', { name: 'Clear All' }), 'Cancel').click();
  // The sheet has to be gone before Clear is pressed again. Cancelling sends nothing, as the two
  // requests counted further down confirm.
  await expect(page.locator('ion-action-sheet')).toHaveCount(0);
  home.next('R', 'PUT', HISTORY).answer({ status: 403 });
  // The first round is refused and leaves all 24 rows, the second succeeds and leaves none.
  for (const count of [24, 0]) {
    await button(page, 'Clear').click();
    await button(page, 'Clear All').click();
    await expect(page.locator('ion-action-sheet')).toHaveCount(0);
    await expect(rows(page)).toHaveCount(count);
  }
  await expect(app.banner()).toHaveText('Too many sessions connected! Please try later.');
  // Clearing everything is a PUT without a body, whereas a single deletion lists its id.
  await expectAsked(app, 'PUT', 'PUT');
  await expect(
    history(page).getByText(`Your Notifications are cleared. ${NONE}`, { exact: true }),
  ).toBeVisible();
  await expect(button(page, 'Clear')).toHaveCount(0);
});

test('keys delete a notification too', async ({ app, page, home }) => {
  home.model.notifications.length = 3;
  await open(app);
  await expect(rows(page)).toHaveCount(3);
  const [, second] = home.model.notifications;
  await button(page, 'Clear').focus();
  // Four steps from Clear lead to the Delete button of the second row, which is hidden until focus
  // reaches it.
  for (let key = 0; key < 4; key++) await page.keyboard.press('Tab');
  const remaining = rows(page).nth(1).getByRole('button', { name: 'Delete' });
  await expect(remaining).toBeFocused();
  // Focus slides the row open, and the row passed on the way has closed again.
  await expect(rows(page).nth(1)).toHaveAttribute('data-open', 'end');
  await expect(rows(page).nth(0)).not.toHaveAttribute('data-open');
  await page.keyboard.press('Enter');
  await expect(rows(page)).toHaveCount(2);
  // Compared by identity, so this shows that the focused row was deleted and not a neighbour.
  expect(home.model.notifications).not.toContain(second);
});

test('the last row shown is not the last one while the server holds more', async ({
  app,
  page,
  home,
}) => {
  home.model.notifications.length = 3;
  // The ampersand ends the number in the pattern, so start=1 does not also match start=10 or
  // start=11.
  home.next('R', 'GET', /start=1&/).answer({ body: home.model.notifications.slice(0, 1) });
  // One of three records has arrived, so the app asks on from the second, and that fails.
  home.next('R', 'GET', /start=2&/).answer({ status: 500 });
  await open(app);
  await expect(app.banner()).toHaveText(LOAD_FAILED);
  await expect(rows(page)).toHaveCount(1);
  await remove(page);
  // Deleting the sole row shown must lead to another read, which brings the two records still on
  // the server. An empty-history text here would be untrue.
  await expect(rows(page)).toHaveCount(2);
  await expect(history(page)).not.toContainText(NONE);
});

test('what is under way when the history is left is finished', async ({ app, page, home }) => {
  home.model.notifications.length = 3;
  await open(app);
  await expect(rows(page)).toHaveCount(3);
  const deletion = home.next('R', 'PUT', HISTORY).hold();
  await remove(page);
  await deletion.arrived;
  await app.openTab('Profile');
  // Back on a fresh visit while the deletion is still open. The row must go from this visit too
  // once the answer comes.
  await app.openTab('Notifications');
  deletion.release();
  await expect(rows(page)).toHaveCount(2);

  const failure = home.next('R', 'PUT', HISTORY).hold();
  await remove(page);
  await failure.arrived;
  await app.openTab('Profile');
  await app.openTab('Notifications');
  failure.release({ status: 500 });
  // The page that asked has been left, yet the failure is still reported and both rows stay.
  await expect(app.banner()).toHaveText(DELETE_FAILED);
  await expect(rows(page)).toHaveCount(2);

  const clearing = home.next('R', 'PUT', HISTORY).hold();
  await button(page, 'Clear').click();
  await button(page, 'Clear All').click();
  await clearing.arrived;
  await app.openTab('Profile');
  // This time the answer comes while another tab is open, and the message still has to be seen.
  clearing.release({ status: 500 });
  await app.openTab('Notifications');
  await expect(app.banner()).toHaveText('Connection failed! Please try again.');
  for (const left of [1, 0]) {
    await remove(page);
    await expect(rows(page)).toHaveCount(left);
  }
  // Removing the last row by itself ends in the same text as clearing all at once.
  await expect(history(page)).toContainText('Your Notifications are cleared.');
});

test('pulling the list reads it again', async ({ app, page, home }) => {
  home.next('R', 'GET', /notifications\/count/).answer({ status: 500 });
  await open(app);
  await expect(app.banner()).toHaveText(LOAD_FAILED);
  // A failed count says nothing about how many there are, so the page must not claim to be empty.
  await expect(history(page)).not.toContainText(NONE);
  home.clearRequests();

  // Touches are sent through the browser's debugging protocol, as the pull needs a finger that
  // moves in steps.
  const screen = await page.context().newCDPSession(page);
  // Lifting the finger is an event without touch points, so y is left out for it.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    screen.send('Input.dispatchTouchEvent', { type, touchPoints: y ? [{ x: 200, y }] : [] });
  await touch('touchStart', 200);
  // From 210 to 490 in 15 small moves, a pull of 290 pixels from the start at 200.
  for (let y = 210; y <= 500; y += 20) await touch('touchMove', y);
  await touch('touchEnd');
  await expect(rows(page)).toHaveCount(20);
  await expectAsked(app, 'GET /count', 'GET ?start=1&end=20');
  await expect(app.banner()).toBeVisible();
  await expect(history(page).locator('ion-refresher')).not.toHaveClass(/refresher-active/);
});

test('a device has its own history and its own way to notify', async ({ app, page, home }) => {
  const door = home.model.devices.find(({ name }) => name === 'Front door')!;
  // Set before signing in, so the app reads this id. The plus and the ampersand have a meaning of
  // their own in a query and must arrive as %2B and %26; raw, they would become a space and the
  // start of another parameter.
  door.endpointclientname = 'zw:a+b&c';
  await app.signIn();
  await page.getByRole('button', { name: 'Devices' }).click();
  await page.locator('page-device-list .list-item', { hasText: 'Front door' }).click();
  home.clearRequests();
  await button(page, 'Notification History').click();
  await expect(history(page)).toContainText(NONE);
  await expectAsked(app, 'GET /count?q=zw:a%2Bb%26c');
  // Pages lie on top of each other and may each have a Back button; the last belongs to the
  // topmost.
  await button(page, 'Back').last().click();

  await button(page, 'Notification Settings').click();
  const push = page.getByRole('switch', { name: 'Push Notifications' });
  const emergency = page.getByRole('switch', { name: 'Emergency Notifications' });
  // The severity in each PUT body, in the order sent.
  const written = () =>
    home.requests
      .filter(({ method }) => method === 'PUT')
      .map(({ body }) => (JSON.parse(body) as typeof door).eventSeverity);
  await expect(push).toBeChecked();
  await expect(emergency).not.toBeChecked();
  // Opening the settings must show the present level without writing it back.
  expect(written()).toEqual([]);

  // Two switches stand for one level. Turning Emergency on brings Push along, turning Push off
  // takes both down, and turning Emergency off falls back to Info, which leaves Push on.
  for (const [turned, level, states] of [
    [emergency, 'Emergency', [true, true]],
    [push, 'No Alert', [false, false]],
    [emergency, 'Emergency', [true, true]],
    [emergency, 'Info', [true, false]],
  ] as const) {
    await turned.click();
    await expect.poll(() => written().at(-1)).toBe(level);
    await expect(push).toBeChecked({ checked: states[0] });
    await expect(emergency).toBeChecked({ checked: states[1] });
  }
  // Four turns, four writes: the switch that moves along must not send a write of its own.
  expect(written()).toHaveLength(4);

  home.next('I', 'PUT', /smartdevices/).answer({ status: 500, body: { errorString: 'Busy' } });
  await push.click();
  await expect(app.banner()).toHaveText('Unable to change the settings. Busy');
  // The refused change is taken back, so the switch shows what the server still holds.
  await expect(push).toBeChecked();

  // Two quick turns, and the page is left: both are written, in their order.
  const first = home.next('I', 'PUT', /smartdevices/).hold();
  await emergency.click();
  await first.arrived;
  await push.click();
  await button(page, 'Back').last().click();
  await expect(push).toHaveCount(0);
  // Whoever comes back at once finds what will be, not what was.
  await button(page, 'Notification Settings').click();
  await expect(page.getByText('Push Notifications')).toBeVisible();
  // The page is open but holds back its switches while the writes are under way.
  await expect(push).toHaveCount(0);
  first.release();
  await expect(push).not.toBeChecked();
  expect(door.eventSeverity).toBe('No Alert');
  // Starting from Info, the first turn writes Emergency and the second No Alert. In the other
  // order the door would be left at Emergency.
  expect(written().slice(-2)).toEqual(['Emergency', 'No Alert']);
});

test('a rule says by itself how it notifies', async ({ app, page, home }) => {
  // The rule object is the simulator's own, so the poll at the end sees what the app has written
  // to it.
  const [rule] = home.model.rules;
  await app.signIn();
  await app.openTab('Automations');
  await page.locator('page-automation-list').getByText(rule!.name).click();
  await button(page, 'Notification Settings').click();
  const emergency = page.getByRole('switch', { name: 'Emergency Notifications' });
  await expect(page.getByRole('switch', { name: 'Push Notifications' })).toBeChecked();
  await emergency.click();
  await expect.poll(() => rule!.eventSeverity).toBe('Emergency');
});
