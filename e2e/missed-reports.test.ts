/*
 * Turns the lock of a front door while the phone is paused, cut off or in the middle of a read,
 * and checks that the screens end up with the latest state. A table of screens gives each one a
 * way to open it and a way to read the lock, and one test runs for each entry. The hardest case is
 * built by a helper that holds back an answer, turns the key and then delivers the old data, so
 * that a late answer competes with a newer report.
 */
import type { Page } from '@playwright/test';

import { type App, button, expect, test } from './fixtures.ts';

const DEVICES = 'odm/smartdevices/';
const ROOMS = 'odm/collections';

const row = (page: Page) => page.locator('page-device-list .list-item', { hasText: 'Front door' });
const openList = ({ page }: App) => button(page, /^Devices/).click();

/** How the front door reads on a screen, and the way there from home. */
const SCREENS: Record<
  string,
  { open(app: App): Promise<void>; reads(page: Page, locked: boolean): Promise<void> }
> = {
  home: {
    // Home is where signing in ends, so there is nothing to open.
    open: async () => undefined,
    reads: (page, locked) => expectTile(page, 'page-home', locked),
  },
  'the device list': {
    open: openList,
    reads: (page, locked) =>
      expect(row(page)).toHaveClass(locked ? /list-item--on/ : /list-item--off/),
  },
  "the lock's own page": {
    open: async (app) => {
      await openList(app);
      await row(app.page).click();
    },
    reads: (page, locked) =>
      expect(
        page.locator('page-device-detail').getByRole('switch', {
          name: locked ? 'LOCKED' : 'UNLOCKED',
          exact: true,
          checked: locked,
        }),
      ).toBeVisible(),
  },
  'its room': {
    open: async ({ page }) => {
      await button(page, /^Rooms/).click();
      await page.locator('.roomListDiv', { hasText: 'Hallway' }).click();
    },
    reads: (page, locked) => expectTile(page, 'page-dark-world', locked),
  },
};

function expectTile(page: Page, screen: string, locked: boolean): Promise<void> {
  const tile = page.locator(`${screen} device-switch`, { hasText: 'Front door' });
  return expect(tile.locator('.switch-state')).toHaveText(locked ? 'LOCKED' : 'UNLOCKED');
}

/** Somebody turns the key; the module tells it to whoever listens. */
function turnKey({ home }: App, lockState: boolean): void {
  home.setDevice('zw:front-door', 'DoorLockKeyPad', { lockState });
}

/** Lets the next read of this path bring what was true before the key was turned. */
async function turnKeyWhileReading(
  app: App,
  path: string,
  lockState: boolean,
  read: () => Promise<unknown>,
): Promise<void> {
  const { model } = app.home;
  // Must be set up before the read starts, or the request could pass by unheld.
  const answer = app.home.next('I', 'GET', path).hold();
  await read();
  await answer.arrived;
  // A deep copy taken before the key turns. Without it the answer would share the changed objects
  // and bring the new state.
  const devices = structuredClone(model.devices);
  // Rooms carry their members inside them, so they are rebuilt from the copied devices to be just
  // as old.
  const rooms = model.rooms.map((room) => ({
    ...room,
    collectionMembers: devices.filter((d) => d.isCollectionMember === room.endpointclientname),
  }));
  turnKey(app, lockState);
  // The report goes out first and the old answer follows. An app that simply took the last arrival
  // would show the lock as it was before.
  answer.release({ body: path === ROOMS ? rooms : devices });
}

for (const [name, { open, reads }] of Object.entries(SCREENS)) {
  test(`a lock worked by hand reads right, whatever the phone has missed: ${name}`, async ({
    app,
    home,
    page,
  }) => {
    await app.signIn();
    await open(app);
    await reads(page, true);
    await expect.poll(() => home.sockets.count).toBe(1);

    await app.phone((phone) => phone.pause());
    // Changed while the app is paused, so the screen can be right only if the app catches up on
    // resuming.
    home.setDevice('zw:front-door', 'DoorLockKeyPad', { lockState: false }, false);
    await app.phone((phone) => phone.resume());
    await reads(page, false);

    await expect.poll(() => home.sockets.count).toBe(1);
    home.sockets.drop();
    // Follows the drop at once, when the app has no socket to hear it on.
    turnKey(app, true);
    await reads(page, true);

    await expect.poll(() => home.sockets.count).toBe(1);
    // Empties the record so that the request awaited below must come from this resume and not from
    // an earlier load.
    home.clearRequests();
    await turnKeyWhileReading(app, DEVICES, false, () => app.phone((phone) => phone.resume()));
    // The live report alone could make the screen read right for a moment. Waiting for this
    // request gives the old answer time to do its harm before the check.
    await expect.poll(() => app.requests()).toContain('I GET odm/stats');
    await reads(page, false);
  });
}

test('a list that opens knows what was told while it was read', async ({ app, home, page }) => {
  await app.signIn();
  await SCREENS['home']!.reads(page, true);
  await expect.poll(() => home.sockets.count).toBe(1);
  // The old answer says locked, the report that overtook it says unlocked, and the list has to
  // show the latter.
  await turnKeyWhileReading(app, DEVICES, false, () => openList(app));
  await SCREENS['the device list']!.reads(page, false);
  await button(page.locator('page-device-list'), 'Back').click();

  // The same race with the values swapped: the rooms arrive with the door unlocked after the key
  // has locked it.
  await turnKeyWhileReading(app, ROOMS, true, () => button(page, /^Rooms/).click());
  const hallway = page.locator('.roomListDiv', { hasText: 'Hallway' });
  await expect(hallway).toBeVisible();
  // The list has been there for a while when the room is opened.
  turnKey(app, false);
  await hallway.click();
  await SCREENS['its room']!.reads(page, false);
});
