/*
 * Checks the home page against a simulated home: its tiles, the drawer above them, and how it
 * loads, fails and renews itself. A load reads the devices, then the counts, then the scenes, and
 * away from home also asks whether the gateway is there; many tests rely on that order. Answers
 * are held or replaced to catch the states in between, and home.requests is cleared before a step
 * whose requests matter. Where a test proves that something does not happen, it first waits a
 * short while, because such a check would otherwise pass at once.
 */
import type { Page } from '@playwright/test';

import { device } from '../simulator/home.ts';
import { type App, FAMILY, button, drag, expect, test } from './fixtures.ts';

const FAILED = 'Connection failed! Please try again.';

/**
 * Matches a part of the text in any kind of tile, so a name shared by several things finds all of
 * them.
 */
const tile = (page: Page, name: string) =>
  page
    .locator('device-switch, device-slider, device-thermostat, device-camera, scene')
    .filter({ hasText: name });
const drawer = (page: Page) => page.locator('.pull-down');
const tabBar = (page: Page) => page.locator('ion-tab-bar');

/** What the IoT module and the remote server were asked since the last look. */
async function expectAsked(app: App, ...requests: string[]): Promise<void> {
  // Keeps the order, drops the odm/ prefix and adds the body; trim removes the blank that a
  // request without a body would leave at the end. Requests for notifications are left out, as are
  // those outside odm/.
  const asked = () =>
    app.home.requests
      .filter(({ path }) => path.startsWith('odm/') && !path.startsWith('odm/notifications'))
      .map(({ method, path, body }) => `${method} ${path.replace('odm/', '')} ${body}`.trim());
  // Stops at the first match and then empties the log. An empty list matches at once, so callers
  // that expect nothing have to wait beforehand.
  await expect.poll(asked).toEqual(requests);
  app.home.clearRequests();
}

/** Draws a finger over the screen from the middle of something. */
async function draw(page: Page, from: ReturnType<Page['locator']>, down: number): Promise<void> {
  // Waits until it has come to rest.
  await from.click({ trial: true });
  const box = (await from.boundingBox())!;
  const [x, y] = [Math.round(box.x + box.width / 2), Math.round(box.y + box.height / 2)];
  // Speaks the browser's debugging protocol, which Playwright offers for Chromium alone, to send
  // touches that move.
  const screen = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: object[]) =>
    screen.send('Input.dispatchTouchEvent', { type, touchPoints: touchPoints as [] });
  await touch('touchStart', { x, y });
  // Half the way first, so that the page sees a movement and not a jump: for 31 pixels the moves
  // end at 16 and 31.
  await touch('touchMove', { x, y: y + Math.round(down / 2) });
  await touch('touchMove', { x, y: y + down });
  await touch('touchEnd');
}

test('a long name without a blank keeps to its tile', async ({ app, page, home }) => {
  const name = 'Wohnzimmerdeckenbeleuchtungssteuerung';
  for (const thing of [...home.model.devices, ...home.model.scenes]) thing.name = name;
  await app.signIn();
  // evaluateAll does not wait for elements, so the last tile has to be there before the measuring
  // starts.
  await expect(tile(page, name).last()).toBeVisible();
  const reach = await page
    .locator('.dashboard :is(.binary-controller, .slider-section, .cameraDiv)')
    .evaluateAll((tiles) =>
      tiles.map((each) => [
        each.scrollWidth - each.clientWidth,
        each.getBoundingClientRect().right,
      ]),
    );
  for (const [beyond, right] of reach) {
    expect(beyond).toBeLessThanOrEqual(0);
    expect(right).toBeLessThanOrEqual(390);
  }
});

test('home asks one thing after the other and shows what it has', async ({ app, page, home }) => {
  // While the counts are held, the devices already have their tiles, the counts show labels alone,
  // and the scenes have not been asked for.
  const counts = home.next('I', 'GET', 'odm/stats').hold();
  await app.signIn();
  await counts.arrived;
  await expect(tile(page, 'Reading lamp')).toContainText('ON');
  await expect(page.locator('.counts')).toHaveText(/^\s*Devices\s*Rooms\s*Scenes\s*$/);
  await expect(tile(page, 'Good night')).toBeHidden();
  await expectAsked(app, 'GET smartdevices/', 'GET stats');

  // The counts are shown as this answer gives them: zero becomes No Scenes, although the scenes,
  // read separately, do have tiles.
  counts.release({ body: { totalDevices: 7, totalRooms: 2, totalScenes: 0 } });
  await expect(button(page, /^Devices/)).toContainText('7 Total');
  await expect(button(page, /^Rooms/)).toContainText('2 Total');
  await expect(button(page, /^Scenes/)).toContainText('No Scenes');
  await expect(tile(page, 'Good night')).toBeVisible();
  await expectAsked(app, 'GET automation/scenes/');

  // Only favourites have tiles, in the order of their kinds.
  await expect(
    page.locator('.dashboard').locator('.switch-label, .slider-label, .camera-name'),
  ).toHaveText([
    ...['Reading lamp', 'Coffee maker', 'Front door', 'Dining table', 'Porch light', 'Radiator'],
    ...['Driveway', 'Good night', 'Movie time'],
  ]);
});

test('a tile does once what it is told and waits for the report', async ({ app, page, home }) => {
  // The simulated devices now never report by themselves, so a tile goes on waiting until the test
  // sends the report with setDevice.
  home.model.reportDelay = 'never';
  home.model.devices.push(
    device('lampmount', 'zw:bed', 'Bed lamp', { isFavourite: true, errorCode: 10009 }),
  );
  await app.signIn();
  await expect(tile(page, 'Good night')).toBeVisible();
  home.clearRequests();

  const plug = tile(page, 'Coffee maker');
  // Two quick taps must lead to one command; a second one would switch the plug off again.
  await plug.dblclick();
  await expect(plug).toContainText('ON');
  await expect(plug.locator('.binary-flicker')).toBeVisible();
  await expectAsked(app, 'POST smartdevices/zw:coffee-maker/IPSOActuation/0 {"onOff":true}');
  home.setDevice('zw:coffee-maker', 'IPSOActuation', { onOff: true });
  await expect(plug.locator('.binary-flicker')).toBeHidden();

  const door = tile(page, 'Front door');
  await expect(door).toContainText('LOCKED');
  await door.click();
  await expect(door).toContainText('UNLOCKED');
  await expectAsked(app, 'POST smartdevices/zw:front-door/DoorLockKeyPad/0 {"lockState":"UNLOCK"}');

  const asleep = tile(page, 'Bed lamp');
  await expect(asleep).toContainText('SLEEPING');
  await asleep.click();
  await expect(tile(page, 'Porch light')).toContainText('offline');
  await expect(tile(page, 'Porch light')).toContainText('NA');

  const dimmer = tile(page, 'Dining table');
  // Each case drags the knob to one end. The top sends 99 but reads 100%, the bottom sends 0 and
  // reads OFF.
  for (const [part, sent, shown] of [
    [1, 99, '100%'],
    [0, 0, 'OFF'],
  ] as const) {
    await drag(page, dimmer.locator('ion-range'), part);
    await expect(dimmer).toContainText(shown);
    // On a busy machine the finger rests on its way, which tells a level too.
    await expect.poll(() => home.requests.at(-1)?.body).toBe(`{"dimmer":${sent}}`);
  }
  home.clearRequests();
  // A level reported by the device moves the knob as a finger would. It must not go out again as a
  // command, and the wait gives such an echo time to appear.
  home.setDevice('zw:dining-table', 'IPSOActuation', { dimmer: 40 });
  await expect(dimmer).toContainText('40%');
  await page.waitForTimeout(300);
  await expectAsked(app);

  // Held to see that the scene shows its line exactly as long as the request runs.
  const scene = home.next('I', 'POST', /scenecontroller/).hold();
  await button(page, 'Show favorites').click();
  await tile(page, 'Movie time').click();
  await scene.arrived;
  await expect(tile(page, 'Movie time').locator('.scene-line')).toBeVisible();
  await expectAsked(app, 'POST automation/scenes/scene:movie/scenecontroller/run');
  scene.release();
  await expect(tile(page, 'Movie time').locator('.scene-line')).toBeHidden();
});

test('a tile that goes under the finger sends nothing', async ({ app, page, home }) => {
  await app.signIn();
  const dimmer = tile(page, 'Dining table');
  await dimmer.getByRole('slider').hover();
  // Measured beforehand, because the tile is replaced during the drag and its bar could no longer
  // be relied on.
  const { x, y, width, height } = (await dimmer.locator('.range-bar').first().boundingBox())!;
  // Resuming the app renews the sign-in, which loads home again. Holding the sign-in leaves time
  // to press the knob before that load starts.
  const signIn = home.next('I', 'POST', 'system/http/login').hold();
  await app.phone((phone) => phone.resume());
  await signIn.arrived;
  home.clearRequests();

  // A knob that rests would tell its level, also while it is held.
  await page.mouse.down();
  signIn.release();
  // Keeps the knob moving between 30% and 49% of the bar until the devices are read again. Should
  // that never happen, the time limit of the test ends the loop.
  for (let step = 0; !app.requests().includes('I GET odm/smartdevices/'); step++) {
    await page.mouse.move(x + width * (0.3 + (step % 20) / 100), y + height / 2);
  }
  // The level from the fresh load, not one from the drag, which shows that the tile was replaced
  // under the finger.
  await expect(dimmer).toContainText('64%');
  await page.mouse.up();
  await page.waitForTimeout(300);
  expect(app.requests().filter((request) => request.includes('POST odm/smartdevices'))).toEqual([]);
});

test('the drawer gives way to a drag, a tap or a long press and comes back by the cross', async ({
  app,
  page,
  home,
}) => {
  await app.signIn();
  const rooms = button(page, /^Rooms/);
  // Functions, so that each way starts only after the checks that the drawer is up. 31 pixels are
  // just enough for a drag, as 30 are refused further down.
  const ways = [
    () => draw(page, rooms, 31),
    () => button(page, 'Show favorites').tap(),
    () => button(page, 'Show favorites').click({ delay: 700 }),
  ];
  for (const putDown of ways) {
    await expect(rooms).toBeVisible();
    await expect(button(page, 'Close')).toBeHidden();
    await putDown();
    await expect(drawer(page)).toBeHidden();
    await expect(tabBar(page)).toBeHidden();
    await expect(page.locator('page-home ion-title:visible')).toHaveText('Favorites');

    await expect(tile(page, 'Movie time')).not.toBeInViewport();
    await tile(page, 'Movie time').scrollIntoViewIfNeeded();
    await button(page, 'Close').click();
    await expect(tabBar(page)).toBeVisible();
    // Before closing, the page was scrolled to its last tile. The first one must be in full view
    // again, so closing also scrolls back to the top.
    await expect(tile(page, 'Reading lamp')).toBeInViewport({ ratio: 1 });
  }

  for (const tooShort of [30, -60]) await draw(page, rooms, tooShort);
  await page.waitForTimeout(300);
  await expect(rooms).toBeVisible();
  // The drags began on the button for the rooms. One that is too short, or goes upwards, must not
  // count as a tap on it either.
  await expect(page.locator('page-room-list')).toHaveCount(0);

  // A renewed sign-in loads home again and leaves the drawer where it is.
  await button(page, 'Show favorites').click();
  home.clearRequests();
  await app.phone((phone) => phone.resume());
  // The scenes are the last thing a load reads, so the reload has got that far before the drawer
  // is checked.
  await expect.poll(() => app.requests()).toContain('I GET odm/automation/scenes/');
  await expect(button(page, 'Close')).toBeVisible();
  await expect(tabBar(page)).toBeHidden();
});

test('a drawer that is down does not lock anybody in', async ({ app, page, home }) => {
  await app.signIn();
  // An error and an empty list both take away the tiles and with them the cross that brings the
  // tab bar back. The bar must therefore return by itself. The change of tabs afterwards loads a
  // good home for the next round.
  for (const answer of [{ status: 500, body: '{"errorString":"Busy"}' }, { body: [] }]) {
    await expect(tile(page, 'Reading lamp')).toBeVisible();
    await button(page, 'Show favorites').click();
    await expect(tabBar(page)).toBeHidden();
    home.next('I', 'GET', 'odm/smartdevices/').answer(answer);
    await app.phone((phone) => phone.resume());
    await expect(tabBar(page)).toBeVisible();
    await app.openTab('Profile');
    await app.openTab('Home');
  }
});

test('a home that cannot be read says why and asks no more', async ({ app, page, home }) => {
  // A reason in the body is shown as it is; a body that is no JSON leads to the general message,
  // whatever the status.
  const cases = [
    [{ status: 500, body: '{"errorString":"Busy"}' }, 'Busy'],
    [{ status: 500, body: '<b>?</b>' }, FAILED],
    [{ body: 'no JSON' }, FAILED],
  ] as const;
  // Set before the sign-in, as that starts the first load. The loop then sets the answer for the
  // following round; after the last case none is set, and home loads normally.
  home.next('I', 'GET', 'odm/smartdevices/').answer(cases[0][0]);
  await app.signIn();
  for (const [index, [, message]] of cases.entries()) {
    await expect(app.banner()).toHaveText(message);
    await expect(page.locator('page-home custom-spinner')).toBeHidden();
    await expect(drawer(page)).toHaveCount(0);
    await expect(page.locator('page-home ion-title:visible')).toHaveCount(0);
    // After a failed read of the devices neither the counts nor the scenes are asked for.
    await expectAsked(app, 'GET smartdevices/');

    const next = cases[index + 1];
    if (next) home.next('I', 'GET', 'odm/smartdevices/').answer(next[0]);
    await app.openTab('Profile');
    await app.openTab('Home');
  }
  // The message stays until it is closed.
  await expect(tile(page, 'Reading lamp')).toBeVisible();
  await expect(app.banner()).toHaveText(FAILED);
  await button(page, 'Close').click();
  await expect(app.banner()).toBeHidden();

  // A tap on the tab in view tries again, as long as there is nothing.
  await app.openTab('Profile');
  // Fails once. The first step to the tab uses it up, and the second tap, with the tab already in
  // view, gets the devices.
  home.next('I', 'GET', 'odm/smartdevices/').answer({ status: 500 });
  await app.openTab('Home');
  await expect(app.banner()).toHaveText(FAILED);
  await app.openTab('Home');
  await expect(tile(page, 'Reading lamp')).toBeVisible();
  await expect(app.banner()).toBeHidden();
});

test('a home without devices asks for the first one', async ({ app, page, home }) => {
  // The controller is no device to show to anybody: even the administrator is asked to add a first
  // one when it is all there is.
  home.model.devices = [
    device('Controller', 'controller', 'Controller'),
    device('smokedetector', 'zw:smoke', 'Smoke', { eventSeverity: 'Emergency' }),
  ];
  const prompt = page.getByText('Add your first device to get started.');
  const add = button(page, 'Add a device');

  // What is the administrator's alone does not count for others.
  await app.signIn(FAMILY);
  await expect(prompt).toBeVisible();
  await expect(add).toBeHidden();

  // Without the smoke detector, which the administrator would see, the prompt has to appear for
  // that account too, now with the button to add a device.
  home.model.devices.pop();
  await app.openTab('Profile');
  await page.getByText('Log Out').click();
  home.clearRequests();
  await app.fill({ username: 'admin', password: 'p&w=1' });
  await button(page, 'LOGIN').click();
  await expect(prompt).toBeVisible();
  await expectAsked(app, 'GET smartdevices/', 'GET stats', 'GET automation/scenes/');
  await add.click();
  await expect(page.locator('ion-title:visible')).toHaveText('Pair Device');
});

test('of two loads at once the last answer decides alone', async ({ app, page, home }) => {
  await app.signIn();
  await expect(tile(page, 'Good night')).toBeVisible();
  // Held across the restart, so that the renewed sign-in starts a second load while the first is
  // still waiting.
  const first = home.next('I', 'GET', 'odm/smartdevices/').hold();
  await app.restart();
  await first.arrived;
  home.clearRequests();
  await app.phone((phone) => phone.resume());
  await expect.poll(() => app.requests()).toContain('I POST system/http/login');
  await expect(page.locator('ov-loading')).toBeHidden();
  // The browser sends the second request when the first, which is the same, has its answer.
  first.release({ body: [] });
  await expect(tile(page, 'Reading lamp')).toBeVisible();
  await expect(button(page, 'Add a device')).toBeHidden();
});

test('away from home the gateway is asked whether it is there', async ({ app, page, home }) => {
  await app.signIn();
  await expect(tile(page, 'Good night')).toBeVisible();
  await app.setNetwork('mobile');
  const status = 'GET gw/status';
  const reads = ['GET smartdevices/', 'GET stats', 'GET automation/scenes/'];
  // Of the two failures just the 504 brings up a message; a 500 to the same question is passed
  // over in silence.
  home.next('R', 'GET', 'odm/gw/status').answer({ status: 500 });
  home.clearRequests();
  await app.restart();
  await expectAsked(app, 'GET users/self', ...reads, status);
  await page.waitForTimeout(200);
  await expect(app.banner()).toBeHidden();

  home.next('R', 'GET', 'odm/gw/status').answer({ status: 504 });
  await app.openTab('Profile');
  await app.openTab('Home');
  await expect(app.banner()).toHaveText(FAILED);
  // A return to the tab repeats the reads and the question, but not the one for the user, which
  // belongs to the start.
  await expectAsked(app, ...reads, status);

  // Away from home an empty home shows a picture without words, where at home it asks for a first
  // device.
  home.model.devices = [];
  await app.openTab('Profile');
  await app.openTab('Home');
  await expect(page.locator('.ov-empty img')).toBeVisible();
  await expect(page.locator('.ov-empty')).toHaveText('');
});

test('after a camera was watched, home renews the sign-in once', async ({ app, page, home }) => {
  await app.signIn();
  await expect(tile(page, 'Good night')).toBeVisible();
  // Written before the restart, so that the new start finds the mark a watched camera leaves
  // behind.
  await page.evaluate(() => localStorage.setItem('phone.store.cameraAuthenticated', '"true"'));
  home.clearRequests();
  await app.restart();
  const signIns = () => app.requests().filter((request) => request === 'G POST login_app.cgi');
  await expect.poll(() => app.phone((phone) => phone.store['cameraAuthenticated'])).toBe('false');
  // One sign-in comes from the restart and one from home, which then sets the mark to false.
  // Coming back to the tab must therefore add no third.
  expect(signIns()).toHaveLength(2);

  await app.openTab('Profile');
  await app.openTab('Home');
  await expect(tile(page, 'Good night')).toBeVisible();
  expect(signIns()).toHaveLength(2);
});
