/*
 * Checks the view of a single room: what its card and tiles show, how a finger moves between rooms
 * or sets a range, and what differs by user. Before each test the simulated home gets five rooms
 * and a fixed set of devices; a test that needs others changes the model before it signs in.
 * `openRoom` then leads to a room, `drag` and `swipe` send touch events, and `setDevice` makes a
 * device report a change. `commands` reads the request log without emptying it, so tests clear the
 * log themselves.
 */
import type { Page } from '@playwright/test';

import { device } from '../simulator/home.ts';
import { type App, FAMILY, button, expect, test } from './fixtures.ts';

const title = (page: Page) => page.locator('page-dark-world ion-title');
const inView = (page: Page, text: string) => page.getByText(text).filter({ visible: true });
const card = (page: Page) => page.locator('.dv-sensors-temp:visible');
/** A tile of the room in view. */
const tile = (page: Page, name: string) =>
  page
    .locator('device-sensor, device-switch, device-slider, device-thermostat, device-camera')
    .filter({ hasText: name, visible: true });

async function openRoom({ page }: App, name: string): Promise<void> {
  await page.getByRole('button', { name: /^Rooms/ }).click();
  await page.locator('.roomListDiv', { hasText: name }).click();
  await expect(title(page)).toHaveText(name);
  // The room has come to rest.
  await expect(page.locator('room-list')).toBeHidden();
}

/** Moves a finger across the screen. It stays there until the returned function lifts it. */
async function drag(page: Page, from: number, to: number, y = 700): Promise<() => Promise<void>> {
  // Playwright's own touchscreen offers taps but no drags, so the touch events go to Chromium
  // through its DevTools protocol.
  const screen = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: object[]) =>
    screen.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: touchPoints as { x: number; y: number }[],
    });
  await touch('touchStart', { x: from, y });
  // Five even moves: from 60 to 330 the finger passes 114, 168, 222, 276 and 330.
  for (let step = 1; step <= 5; step++) {
    await touch('touchMove', { x: from + ((to - from) * step) / 5, y });
  }
  // The session has to outlive the drag, because the same one sends the end of the touch. A caller
  // that drops this function leaves the finger down.
  return async () => {
    await touch('touchEnd');
    await screen.detach();
  };
}

async function swipe(page: Page, direction: 'next' | 'previous'): Promise<void> {
  const [from, to] = direction === 'next' ? [330, 60] : [60, 330];
  await (
    await drag(page, from, to)
  )();
}

function commands({ home }: App): string[] {
  return home.requests.map(({ path, body }) => `${path} ${body}`);
}

test.beforeEach(({ app: { home } }) => {
  const at = (room: string, more = {}) => ({ isCollectionMember: room, ...more });
  // The ids follow the order: Kitchen is r1, Lobby r2, Den r3, Attic r4 and Porch r5. Den gets no
  // device.
  home.model.rooms = ['Kitchen', 'Lobby', 'Den', 'Attic', 'Porch'].map((name, index) => ({
    endpointclientname: `r${index + 1}`,
    name,
  }));
  const yard = device('multisensor', 'ya', 'Yard', at('r5', { status: 'offline' }));
  yard.capabilities = ['IPSOTemperature'];
  home.model.devices = [
    device('multisensor', 'ms', 'Window sill', at('r1'), {
      IPSOTemperature: [{ sensorValue: 21 }],
      IPSOHumidity: [{ sensorValue: 40 }],
    }),
    device('plug', 'pl', 'Coffee maker', at('r1')),
    device('dimmer', 'di', 'Ceiling', at('r1'), { IPSOActuation: [{ dimmer: 40 }] }),
    device('repeater', 're', 'Hall Repeater', at('r2')),
    device('smokedetector', 'sm', 'Smoke', at('r4', { eventSeverity: 'Emergency' })),
    device('contactsensor', 'bd', 'Back Door', at('r5')),
    yard,
  ];
});

test('a room shows what its devices report and passes on what they are told', async ({
  app,
  home,
  page,
}) => {
  // Without reports of its own accord, the plug keeps waiting until the test reports the change.
  home.model.reportDelay = 'never';
  await app.signIn();
  await openRoom(app, 'Kitchen');
  await expect(card(page)).toHaveText('21°Temperature');
  await expect(tile(page, 'Humidity')).toContainText('40%');
  await expect(tile(page, 'Ceiling')).toContainText('40%');
  const plug = tile(page, 'Coffee maker').getByRole('button');
  await expect(plug).toContainText('OFF');

  home.clearRequests();
  home.setDevice('ms', 'IPSOTemperature', { sensorValue: 23 });
  home.setDevice('ms', 'IPSOHumidity', { sensorValue: 45 });
  await expect(card(page)).toContainText('23°');
  await expect(tile(page, 'Humidity')).toContainText('45%');
  // What a report leaves out stays, be it everything.
  home.setDevice('di', 'IPSOActuation', { onOff: true });
  const report = { eventType: 'DEVICE_CAPABILITY_STATUS_CHANGE', endpointclientname: 'di' };
  for (const data of [undefined, {}, { IPSOActuation: [] }]) home.send({ ...report, data });
  await expect(tile(page, 'Ceiling')).toContainText('40%');

  // The double click must lead to one command, as the last check shows. ON appears at once, while
  // the flicker stays until the device has reported the new state.
  await plug.dblclick();
  await expect(plug).toContainText('ON');
  await expect(plug).toHaveClass(/binary-flicker/);
  home.setDevice('pl', 'IPSOActuation', { onOff: true });
  await expect(plug).not.toHaveClass(/binary-flicker/);
  await expect(plug).toContainText('ON');
  expect(commands(app)).toEqual(['odm/smartdevices/pl/IPSOActuation/0 {"onOff":true}']);
});

test('the finger leads around all rooms, and each is up to date', async ({ app, home, page }) => {
  await app.signIn();
  await openRoom(app, 'Kitchen');
  // Back Door belongs to the Porch, which is not the room in view, so the change has to be there
  // when that room comes in.
  home.setDevice('bd', 'IPSOOnOffSwitch', { digitalInputState: true });

  // The last room waits before the first, and has come in before the finger lets go.
  const lift = await drag(page, 60, 330);
  await expect(tile(page, 'Back Door')).toContainText('Open');
  await expect(tile(page, 'Back Door')).toBeInViewport({ ratio: 1 });
  await expect(title(page)).toHaveText('Kitchen');
  await lift();
  await expect(title(page)).toHaveText('Porch');
  await expect(tile(page, 'Ceiling')).toBeHidden();
  // The parts of the card run together in its text: NA in place of a value, the label, and the
  // state.
  await expect(card(page)).toHaveText('NATemperatureoffline');
  await expect(card(page)).toHaveClass(/dv-sensors-temp--error/);

  // Starting from the Porch, the first swipe leads past the end to the first room, and the fifth
  // comes back to the Porch. Lobby is the one room here without an Edit button.
  for (const [name, content] of [
    ['Kitchen', 'Ceiling'],
    ['Lobby', 'Connected'],
    ['Den', 'No devices are assigned yet.'],
    ['Attic', 'Undetected'],
    ['Porch', 'Back Door'],
  ] as const) {
    await swipe(page, 'next');
    await expect(title(page)).toHaveText(name);
    await expect(inView(page, content)).toBeInViewport({ ratio: 1 });
    await expect(button(page, 'Edit')).toBeVisible({ visible: name !== 'Lobby' });
  }

  await swipe(page, 'previous');
  home.setDevice('sm', 'SensorAlarm', { alarmState: 255 });
  // The comparison heeds case, so the Undetected shown before does not satisfy this check.
  await expect(tile(page, 'Smoke')).toContainText('Detected');
  await button(page, 'Edit').click();
  await expect(page.getByLabel('Room Name')).toHaveValue('Attic');
  await button(page, 'Back').click();
  await expect(title(page)).toHaveText('Attic');
  await expect(tile(page, 'Smoke')).toContainText('Detected');
});

test('a finger on a range sets the range, and one on a tile may swipe', async ({
  app,
  home,
  page,
}) => {
  home.model.rooms.splice(2);
  await app.signIn();
  await openRoom(app, 'Kitchen');
  home.clearRequests();
  const range = (await tile(page, 'Ceiling').locator('ion-range').boundingBox())!;
  // The dimmer stands at 40, so the knob is found at 0.4 of the width, and the finger has to start
  // there.
  const knob = range.x + range.width * 0.4;
  await (
    await drag(page, knob, range.x + range.width, range.y + range.height / 2)
  )();
  await expect(tile(page, 'Ceiling')).toContainText('100%');
  // The top of the range shows as 100% but is sent as 99, and the five moves of the finger make
  // one command.
  await expect
    .poll(() => commands(app))
    .toEqual(['odm/smartdevices/di/IPSOActuation/0 {"dimmer":99}']);
  await expect(title(page)).toHaveText('Kitchen');

  const plug = tile(page, 'Coffee maker').getByRole('button');
  await plug.click();
  await expect(plug).toContainText('ON');
  const { y, height } = (await plug.boundingBox())!;
  // With two rooms the other one is on either side.
  for (const [from, to] of [
    [150, 20],
    [20, 150],
  ] as const) {
    await (
      await drag(page, from, to, y + height / 2)
    )();
    await expect(title(page)).toHaveText('Lobby');
    await swipe(page, 'next');
    await expect(title(page)).toHaveText('Kitchen');
  }
  // The two are the dimmer value and the single click on the plug. The drags that began on the
  // plug have not switched it.
  expect(commands(app)).toHaveLength(2);
});

test('who only uses the home sees no emergency devices and edits no room', async ({
  app,
  page,
}) => {
  await app.signIn(FAMILY);
  await openRoom(app, 'Attic');
  // The smoke detector is the one device in the Attic, so the room counts as empty for a user who
  // does not see it.
  await expect(inView(page, 'No devices are assigned yet.')).toBeVisible();
  await expect(tile(page, 'Smoke')).toBeHidden();
  await expect(button(page, 'Edit')).toBeHidden();
  await swipe(page, 'next');
  await expect(title(page)).toHaveText('Porch');
  await expect(button(page, 'Edit')).toBeHidden();
});

test('the room has the whole screen, whatever closes above it', async ({ app, home, page }) => {
  home.model.rooms.splice(1);
  home.model.devices.push(device('lightbulb', 'lb', 'Counter', { isCollectionMember: 'r1' }));
  const tabs = page.locator('ion-tab-bar');
  const asked = () =>
    app.phone((phone) =>
      phone.calls.filter((call) => call.facility === 'shell').map((call) => call.arguments[0]),
    );
  await app.signIn();
  await openRoom(app, 'Kitchen');
  await expect(tabs).toBeHidden();
  await expect.poll(async () => (await asked()).slice(-2)).toEqual(['light', 'portrait']);
  // With a single room the swipe has nowhere else to go, and the view has to come to rest on the
  // same room.
  await swipe(page, 'next');
  await expect(title(page)).toHaveText('Kitchen');
  await expect(card(page)).toBeInViewport({ ratio: 1 });

  await tile(page, 'Counter').getByRole('button', { name: 'Color' }).click();
  await expect(page.locator('page-colorwheel')).toBeVisible();
  await expect.poll(asked).toContain('dark');
  await page.locator('page-colorwheel ion-header').getByRole('button').first().click();
  await expect(page.locator('page-colorwheel')).toBeHidden();
  await expect(tabs).toBeHidden();

  // A later read that fails takes nothing back.
  home.setDevice('ms', 'IPSOTemperature', { sensorValue: 25 });
  await expect(card(page)).toContainText('25°');
  // Closing the room reads the rooms again, so the failure has to be prepared before the click.
  home.next('I', 'GET', 'odm/collections').answer({ status: 503 });
  await button(page, 'Close').click();
  await expect(tabs).toBeVisible();
  await page.locator('.roomListDiv', { hasText: 'Kitchen' }).click();
  await expect(card(page)).toContainText('25°');
});
