/*
 * Checks how rooms are listed, made, renamed, filled, emptied and deleted, and how a device gets
 * its room from its own page. Each test starts from the same four rooms and seven devices in a
 * simulated home, signs in and goes through the pages as a user would. It prepares failed or held
 * answers for single requests, and changes the model directly to act as a second phone. Afterwards
 * it compares the writes with the expected ones, whose order matters: devices go to the lobby
 * before their room is changed or deleted. `asked` and `writes` empty the same request log, so
 * either call sets the starting point for the next.
 */
import type { Page } from '@playwright/test';

import { device } from '../simulator/home.ts';
import {
  type App,
  FAMILY,
  back,
  button,
  expect,
  spinner,
  takeRequests,
  test,
  title,
} from './fixtures.ts';

/**
 * The tests tell the state of a button by its colour. They click it in the disabled colour as
 * well, which Playwright would refuse to do on a natively disabled button, to see that nothing
 * happens.
 */
const ENABLED = 'rgb(0, 201, 254)';
const DISABLED = 'rgb(222, 222, 222)';

const INVALID = 'Please enter valid name. Alphanumeric, space and @ symbol are only allowed.';

/**
 * A string in `hasText` matches any part of the text and ignores case, so `Kitchen` would also
 * find a room called `Kitchen 2`.
 */
const room = (page: Page, name: string) => page.locator('.roomListDiv', { hasText: name });
const field = (page: Page) => page.getByRole('textbox', { name: 'Room Name' });

/**
 * The result is compared as a string, so the order of the keys and of the members has to be the
 * one the app sends.
 */
const body = (name: string, ...collectionMembers: string[]) =>
  JSON.stringify({ name, collectionType: 'ROOM', iconType: '', collectionMembers });

/** What the IoT module was asked since the last look, home's own reads left out. */
const asked = (app: App) => takeRequests(app, /^odm\/(collections|smartdevices)/);

/**
 * Reads are dropped from the result, but they are taken from the log as well and cannot be looked
 * at afterwards.
 */
const writes = (app: App) => asked(app).filter((request) => !request.startsWith('GET'));

async function openRooms({ page }: App): Promise<void> {
  await button(page, /^Rooms/).click();
  await expect(title(page)).toHaveText('Rooms');
}

/**
 * Starts from the list of rooms and passes through the view of the room. Waiting for the name
 * makes sure that the editor is filled before a test types into it.
 */
async function openEditor({ page }: App, name: string): Promise<void> {
  await room(page, name).click();
  await button(page, 'Edit').click();
  await expect(field(page)).toHaveValue(name);
}

/**
 * Real key strokes, unlike `fill`, which sets the text without a key. The name page checks a name
 * while it is typed, so the two ways take different paths.
 */
async function retype(page: Page, name: string): Promise<void> {
  await field(page).click();
  await page.keyboard.press('Control+A');
  await page.keyboard.type(name);
}

test.beforeEach(({ app: { home } }) => {
  const at = (isCollectionMember: string) => ({ isCollectionMember });
  home.model.rooms = [
    { endpointclientname: 'r1', name: 'Kitchen' },
    { endpointclientname: 'r2', name: 'Lobby' },
    { endpointclientname: 'r3', name: 'Den' },
    { endpointclientname: 'r4', name: 'Attic' },
  ];
  // `isCollectionMember` holds the id of a room. No room has the id `No`, so New lamp is the one
  // device that starts without a room, and Den is the one room without a device.
  home.model.devices = [
    device('multisensor', 'ms', 'Window sill', at('r1')),
    device('plug', 'pl', 'Coffee maker', at('r1')),
    device('dimmer', 'di', 'Ceiling', at('r1')),
    device('repeater', 're', 'Hall Repeater', at('r2')),
    device('smokedetector', 'sm', 'Smoke', at('r4')),
    device('lampmount', 'la', 'New lamp', at('No')),
  ];
});

test('the rooms are listed with their devices, and read again each time', async ({
  app,
  home,
  page,
}) => {
  await app.signIn();
  home.next('I', 'GET', 'odm/collections').answer({ status: 503 });
  asked(app);
  await openRooms(app);
  await expect(app.banner()).toHaveText('Access to the Gateway timed out.');
  expect(asked(app)).toContain('GET collections?type=room');
  await button(page, 'Close').click();
  await expect(app.banner()).toBeHidden();
  await expect(spinner(page)).toBeHidden();
  // A read that failed says nothing about the number of rooms, so the hint for an empty home must
  // not appear.
  await expect(page.getByText('No Rooms Yet')).toBeHidden();

  await back(page);
  await openRooms(app);
  // The list form also demands exactly these rooms in this order. The `$` keeps the singular from
  // matching `DEVICES`.
  await expect(page.locator('.roomListDiv')).toHaveText([
    /Kitchen\s*3 DEVICES/,
    /Lobby\s*1 DEVICE$/,
    /Den\s*NO DEVICES/,
    /Attic\s*1 DEVICE$/,
  ]);
  await expect(spinner(page)).toBeHidden();
  await expect(button(page, 'Add a room')).toBeVisible();

  home.model.rooms = [];
  await back(page);
  await openRooms(app);
  await expect(page.getByText('No Rooms Yet')).toBeVisible();
  await expect(button(page, 'Add a room')).toBeHidden();
  await button(page, 'ADD ROOM').click();
  await expect(title(page)).toHaveText('Create Room');
});

test('who only uses the home opens rooms and makes none', async ({ app, home, page }) => {
  await app.signIn(FAMILY);
  await openRooms(app);
  // The smoke detector counts here, although the room view does not show it to this user.
  await expect(room(page, 'Attic')).toContainText('1 DEVICE');
  await expect(button(page, 'Add a room')).toBeHidden();
  home.model.rooms = [];
  await back(page);
  await openRooms(app);
  // Without rooms this user gets neither a list nor the hint, which comes with a button for making
  // a room.
  await expect(room(page, 'Attic')).toBeHidden();
  await expect(page.getByText('No Rooms Yet')).toBeHidden();
});

test('a room is made of a name and the devices ticked for it', async ({ app, home, page }) => {
  await app.signIn();
  await openRooms(app);
  await button(page, 'Add a room').click();
  await field(page).click();
  // The spaces around the name are cut before it is saved: the request below says `Study`.
  await page.keyboard.type(' Study ');
  await expect(button(page, 'Next')).toHaveCSS('color', ENABLED);
  asked(app);
  await button(page, 'Next').dblclick();
  await expect(title(page)).toHaveText('ADD TO ROOM');

  const done = button(page, 'Done');
  const row = (name: string) => page.getByRole('checkbox', { name });
  await expect(row('Hall Repeater Lobby')).toBeVisible();
  await expect(row('New lamp Room not assigned')).toBeVisible();
  await expect(done).toHaveCSS('color', DISABLED);
  // Nothing is ticked yet, so this click must send nothing. The check of the requests after the
  // ticking covers it.
  await done.click();
  // Coffee maker is clicked three times and stays ticked; Ceiling is clicked once here and once
  // after the loop and ends up unticked. That leaves two. Coffee maker was ticked again after New
  // lamp, so the members are sent in the order `la`, `pl`.
  for (const name of ['Coffee maker', 'New lamp', 'Ceiling', 'Coffee maker', 'Coffee maker']) {
    await row(name).click();
  }
  await row('Ceiling').click();
  await expect(title(page)).toHaveText('2 SELECTED');
  // The double click on Next opened one checklist, since the devices were read once.
  expect(asked(app)).toEqual(['GET smartdevices/']);

  // The number 10003 has a message of its own. The same code as a string, in the next answer, gets
  // the general one.
  home.next('I', 'POST', 'odm/collections/').answer({ status: 400, body: { errorCode: 10003 } });
  await done.click();
  await expect(app.banner()).toHaveText('Maximum limit reached.');
  home.next('I', 'POST', 'odm/collections/').answer({ status: 400, body: { errorCode: '10003' } });
  await done.click();
  await expect(app.banner()).toHaveText('Error in creating the room.Try again.');
  await expect(title(page)).toHaveText('2 SELECTED');
  asked(app);

  const creation = home.next('I', 'POST', 'odm/collections/').hold();
  // The answer is held back, so the second click falls into the time in which the first request is
  // still open. One POST is expected for both.
  await done.dblclick();
  await creation.arrived;
  creation.release();
  await expect(room(page, 'Study')).toContainText('2 DEVICES');
  // Coffee maker came from the Kitchen, which goes from three devices to two without a write of
  // its own.
  await expect(room(page, 'Kitchen')).toContainText('2 DEVICES');
  expect(writes(app)).toEqual([`POST collections/ ${body('Study', 'la', 'pl')}`]);
  await back(page);
  await expect(button(page, /^Rooms/)).toBeVisible();
});

test('a room that is made after its page was left closes nothing and is not made twice', async ({
  app,
  home,
  page,
}) => {
  await app.signIn();
  await openRooms(app);
  await button(page, 'Add a room').click();
  await field(page).fill('Study');
  await button(page, 'Next').click();
  await page.getByRole('checkbox', { name: 'Ceiling' }).click();
  const creation = home.next('I', 'POST', 'odm/collections/').hold();
  await button(page, 'Done').click();
  await creation.arrived;
  await back(page);
  await expect(field(page)).toHaveValue('Study');
  creation.release();
  // Four rooms from the start and the new one. The home has made it, although the user is back at
  // the name.
  await expect.poll(() => home.model.rooms.length).toBe(5);
  // Nothing is supposed to happen now, so there is no change to wait for. The pause gives the late
  // answer time to close a page by mistake.
  await page.waitForTimeout(500);
  await expect(title(page)).toHaveText('Create Room');

  await button(page, 'Next').click();
  await page.getByRole('checkbox', { name: 'Coffee maker' }).click();
  await button(page, 'Done').click();
  // The room exists by now with Ceiling in it, so the second Done adds Coffee maker to it instead
  // of making another Study.
  await expect(room(page, 'Study')).toContainText('2 DEVICES');
  await expect(room(page, 'Study')).toHaveCount(1);
});

test('what is saved late shows wherever the user is by then', async ({ app, home, page }) => {
  await app.signIn();
  await openRooms(app);
  // Returns with the save still held and the user back in the view of the room, which shows the
  // old name. The caller decides when the answer comes.
  const rename = async (name: string, to: string) => {
    await openEditor(app, name);
    await retype(page, to);
    const saving = home.next('I', 'PUT', 'odm/collections/r3').hold();
    await button(page, 'DONE').click();
    await saving.arrived;
    await back(page);
    await expect(title(page)).toHaveText(name);
    return saving;
  };
  const first = await rename('Den', 'Study');
  // The editor opens with the old name.
  await button(page, 'Edit').click();
  await expect(field(page)).toHaveValue('Den');
  first.release();
  await expect(field(page)).toHaveValue('Study');
  await back(page);
  await expect(title(page)).toHaveText('Study');
  // `rename` opens the editor from the list of rooms, so the room has to be closed first.
  await button(page, 'Close').click();

  const second = await rename('Study', 'Office');
  second.release();
  await expect(title(page)).toHaveText('Office');

  await button(page, 'Edit').click();
  const deletion = home.next('I', 'DELETE', 'odm/collections/r3').hold();
  await button(page, 'Delete Room').click();
  await button(page, 'Delete').click();
  await deletion.arrived;
  await back(page);
  await expect(title(page)).toHaveText('Office');
  await button(page, 'Close').click();
  // The room stays in the list until the home has confirmed the deletion, and then goes without a
  // further step by the user.
  await expect(room(page, 'Office')).toBeVisible();
  deletion.release();
  await expect(room(page, 'Office')).toBeHidden();
});

test('a room that two phones change ends as the last one saw it', async ({ app, home, page }) => {
  const { devices } = home.model;
  const find = (id: string) => devices.find(({ endpointclientname }) => endpointclientname === id)!;
  await app.signIn();
  await openRooms(app);
  await openEditor(app, 'Kitchen');
  const members = page.locator('.list-item.flex-center');
  await expect(members).toHaveText([/Window sill/, /Coffee maker/, /Ceiling/]);
  await button(page, 'Remove Coffee maker').click();
  await button(page, 'Add Device').click();
  await page.getByRole('checkbox', { name: 'Smoke' }).click();
  await button(page, 'Done').click();
  await expect(members).toHaveText([/Window sill/, /Ceiling/, /Smoke/]);

  // The other one takes a device home, moves one and brings one.
  devices.splice(devices.indexOf(find('ms')), 1);
  find('di').isCollectionMember = 'r3';
  find('la').isCollectionMember = 'r1';
  await button(page, 'DONE').click();
  await expect(app.banner()).toHaveText('Error in editing the room.Try again.');
  // The unsaved changes are applied to what the home has now. Coffee maker and New lamp are in the
  // room, Coffee maker was taken out here and Smoke was added, which leaves New lamp and Smoke.
  await expect(members).toHaveText([/New lamp/, /Smoke/]);
  await button(page, 'DONE').click();
  await expect(room(page, 'Kitchen')).toContainText('2 DEVICES');
  await expect(room(page, 'Den')).toContainText('1 DEVICE');

  await openEditor(app, 'Attic');
  await expect(button(page, 'Remove New lamp')).toBeHidden();
  // Smoke went to the Kitchen, so the editor shows an empty Attic while the other phone puts New
  // lamp into it.
  find('la').isCollectionMember = 'r4';
  // The first try finds a device that the user has not seen, shows it and deletes nothing. The
  // second one moves it to the lobby and deletes the room.
  for (const times of [1, 2]) {
    await button(page, 'Delete Room').click();
    await button(page, 'Delete').click();
    if (times === 1) await expect(button(page, 'Remove New lamp')).toBeVisible();
  }
  await expect(room(page, 'Attic')).toBeHidden();
  // Hall Repeater was there from the start, Coffee maker came from the Kitchen, and New lamp from
  // the deleted room.
  await expect(room(page, 'Lobby')).toContainText('3 DEVICES');
});

test('names that a room cannot have lead nowhere', async ({ app, page }) => {
  await app.signIn();
  await openRooms(app);
  await button(page, 'Add a room').click();
  const next = button(page, 'Next');
  // `lobby` is taken whatever its case, and `x` is too short; both just leave the button disabled.
  // The other two also get a message, for a character that is not allowed and for 17 characters.
  for (const [name, message] of [
    ['lobby', ''],
    ['x', ''],
    ['Caf-', INVALID],
    ['a'.repeat(17), 'Room Name cannot be more than 16 characters.'],
  ] as const) {
    await retype(page, name);
    await expect(next).toHaveCSS('color', DISABLED);
    // An empty list demands that there is no banner at all.
    await expect(app.banner()).toHaveText(message ? [message] : []);
    await next.click();
  }
  // Sixteen characters are the most that a name can have, so this one has to pass.
  await retype(page, 'a'.repeat(16));
  await expect(next).toHaveCSS('color', ENABLED);
  await expect(app.banner()).toBeHidden();

  // Pasted text comes without a key.
  await field(page).fill("Anna's");
  // The check comes with the click at the latest, as no key has caused it before.
  await next.click();
  await expect(app.banner()).toHaveText(INVALID);
  await expect(title(page)).toHaveText('Create Room');
  await field(page).fill('Annas');
  await next.click();
  await expect(title(page)).toHaveText('ADD TO ROOM');
});

test('what is taken out of a room goes to the lobby before the room changes', async ({
  app,
  home,
  page,
}) => {
  await app.signIn();
  await openRooms(app);
  await room(page, 'Kitchen').click();
  await expect(button(page, 'Edit')).toBeVisible();
  // Holding the read of the devices shows the editor before it knows its members.
  const read = home.next('I', 'GET', 'odm/smartdevices/').hold();
  await button(page, 'Edit').click();
  await read.arrived;
  // It would move under the finger.
  await expect(button(page, 'Delete Room')).toHaveCount(0);
  read.release();
  await expect(button(page, 'Delete Room')).toBeVisible();
  await expect(page.locator('ion-tab-bar')).toBeHidden();
  const done = button(page, 'DONE');
  const members = page.locator('.list-item.flex-center');
  await expect(members).toHaveText([/Window sill\s*Kitchen/, /Coffee maker/, /Ceiling/]);
  // An image that fails to load has a natural width of 0, so this proves that the icon was found.
  await expect(members.locator('img').first()).toHaveJSProperty('naturalWidth', 24);

  asked(app);
  await expect(done).toHaveCSS('color', DISABLED);
  await done.click();
  // The same name in capitals is not taken as a change, and `Lobby` belongs to another room.
  // Neither click may send anything, which the empty list below confirms.
  await retype(page, 'KITCHEN');
  await done.click();
  await retype(page, 'Lobby');
  await done.click();
  await retype(page, 'Kitchen 2');
  // The next row comes under the finger.
  await button(page, 'Remove Coffee maker').dblclick();
  await expect(done).toHaveCSS('color', ENABLED);
  expect(asked(app)).toEqual([]);

  // The write names just the device that joins, not the repeater that is in the lobby already. The
  // lobby has two devices in the end, so a write adds members and does not replace them.
  const move = `PUT collections/r2 ${body('Lobby', 'pl')}`;
  const update = `PUT collections/r1 ${body('Kitchen 2', 'ms', 'di')}`;
  home.next('I', 'PUT', 'odm/collections/r2').answer({ status: 500 });
  await done.click();
  await expect(app.banner()).toHaveText('Error in editing the room.Try again.');
  // The move failed, so the room itself has not been touched. Changing it first could leave the
  // device without a room.
  expect(writes(app)).toEqual([move]);
  home.next('I', 'PUT', 'odm/collections/r1').answer({ status: 500 });
  await button(page, 'Close').click();
  await done.click();
  await expect(app.banner()).toHaveText('Error in editing the room.Try again.');
  await expect(field(page)).toHaveValue('Kitchen 2');
  await expect(members).toHaveCount(2);
  // The move succeeded this time and the change of the room failed. The next try sends both again,
  // although Coffee maker is in the lobby by then.
  expect(writes(app)).toEqual([move, update]);

  const moving = home.next('I', 'PUT', 'odm/collections/r2').hold();
  // The move is held, so the second click meets a save in progress and must not start another one.
  await done.dblclick();
  await moving.arrived;
  expect(writes(app)).toEqual([move]);
  moving.release();
  await expect(room(page, 'Kitchen 2')).toContainText('2 DEVICES');
  await expect(room(page, 'Lobby')).toContainText('2 DEVICES');
  expect(writes(app)).toEqual([update]);
  await expect(page.locator('ion-tab-bar')).toBeVisible();
  await back(page);
  await expect(button(page, /^Rooms/)).toBeVisible();
});

test('devices are swapped in a room through the checklist', async ({ app, page }) => {
  await app.signIn();
  await openRooms(app);
  await openEditor(app, 'Attic');
  const done = button(page, 'DONE');
  const tick = (name: string) => page.getByRole('checkbox', { name }).click();
  const choose = async (...names: string[]) => {
    await button(page, 'Add Device').click();
    await expect(title(page)).toHaveText('ADD TO ROOM');
    for (const name of names) await tick(name);
  };

  await choose('New lamp');
  // Leaving the checklist with Back drops the ticks, so nothing has changed in the editor.
  await back(page);
  await expect(done).toHaveCSS('color', DISABLED);

  // Out and in again is no change.
  await button(page, 'Remove Smoke').click();
  await choose('Smoke');
  await button(page, 'Done').click();
  await expect(title(page)).toHaveText('Edit Room');
  await expect(done).toHaveCSS('color', DISABLED);

  await button(page, 'Remove Smoke').click();
  await choose('Ceiling');
  await button(page, 'Done').click();
  // Until it is saved, the row goes on naming the room that Ceiling comes from.
  await expect(page.locator('.list-item.flex-center')).toHaveText([/Ceiling\s*Kitchen/]);
  asked(app);
  await done.click();
  await expect(room(page, 'Attic')).toContainText('1 DEVICE');
  await expect(room(page, 'Kitchen')).toContainText('2 DEVICES');
  // Smoke goes to the lobby first, then Ceiling joins. The Kitchen needs no write, as joining one
  // room takes a device out of its old one.
  expect(writes(app)).toEqual([
    `PUT collections/r2 ${body('Lobby', 'sm')}`,
    `PUT collections/r4 ${body('Attic', 'di')}`,
  ]);
});

test('a room saved while the checklist covers it is left with the checklist', async ({
  app,
  home,
  page,
}) => {
  await app.signIn();
  await openRooms(app);
  await openEditor(app, 'Kitchen');
  await button(page, 'Remove Ceiling').click();
  const saving = home.next('I', 'PUT', 'odm/collections/r1').hold();
  await button(page, 'DONE').click();
  await saving.arrived;
  await button(page, 'Add Device').click();
  await expect(title(page)).toHaveText('ADD TO ROOM');
  // The wait has to be set up before the release, or the response could be over before anyone
  // listens.
  const saved = page.waitForResponse(/collections\/r1$/);
  saving.release();
  // With the response complete, the save ends while the checklist still covers the editor. A
  // single Back then has to pass the editor and reach the list.
  await (await saved).finished();
  await back(page);
  await expect(room(page, 'Kitchen')).toContainText('2 DEVICES');
});

test('a room is deleted once its devices are in the lobby', async ({ app, home, page }) => {
  await app.signIn();
  await openRooms(app);
  await openEditor(app, 'Den');
  asked(app);
  await button(page, 'Delete Room').click();
  await expect(page.getByText('Confirm Deletion')).toBeVisible();
  await button(page, 'Cancel').click();
  await expect(page.getByText('Confirm Deletion')).toBeHidden();
  await button(page, 'Delete Room').click();
  await button(page, 'Delete').click();
  // Waiting for another room first makes sure that the list is shown. Before that, `Den` would be
  // hidden in any case.
  await expect(room(page, 'Attic')).toBeVisible();
  await expect(room(page, 'Den')).toBeHidden();
  // An empty room has nothing to move, so the deletion is the one write.
  expect(writes(app)).toEqual(['DELETE collections/r3']);

  await openEditor(app, 'Attic');
  asked(app);
  const deletion = async () => {
    await button(page, 'Delete Room').click();
    await button(page, 'Delete').click();
    await expect(page.getByText('Confirm Deletion')).toBeHidden();
  };
  const move = `PUT collections/r2 ${body('Lobby', 'sm')}`;
  home.next('I', 'PUT', 'odm/collections/r2').answer({ status: 500 });
  await deletion();
  await expect(app.banner()).toHaveText('Error in deleting the room.Try again.');
  // The move failed, so no DELETE may follow: the device would lose its room.
  expect(writes(app)).toEqual([move]);

  // Half done: the device is in the lobby, and DONE can bring it back.
  home.next('I', 'DELETE', 'odm/collections/r4').answer({ status: 500 });
  await deletion();
  await expect(button(page, 'DONE')).toHaveCSS('color', ENABLED);
  expect(writes(app)).toEqual([move, 'DELETE collections/r4']);

  await deletion();
  await expect(room(page, 'Lobby')).toContainText('2 DEVICES');
  await expect(room(page, 'Attic')).toBeHidden();
  // The third try moves the device once more, although it is in the lobby since the second, and
  // then deletes the room.
  expect(writes(app)).toEqual([move, 'DELETE collections/r4']);
});

test('a question takes no answer while it comes in under the finger', async ({ app, page }) => {
  await app.signIn();
  await openRooms(app);
  await openEditor(app, 'Den');
  // Waits until the page has come to rest.
  await button(page, 'Delete Room').hover();
  asked(app);
  const animations = await page.context().newCDPSession(page);
  await animations.send('Animation.enable');
  // At 0.02 the animation takes fifty times as long, which leaves time to click while the dialog
  // is still coming in.
  await animations.send('Animation.setPlaybackRate', { playbackRate: 0.02 });
  await button(page, 'Delete Room').click();
  const yes = button(page, 'Delete');
  await expect(yes).toBeInViewport({ ratio: 1 });
  const { x, y, width, height } = (await yes.boundingBox())!;
  // Clicks by coordinates do not wait for the button to come to rest, as a click on a locator
  // would. The first one aims at Delete and the second beside the dialog.
  await page.mouse.click(x + width / 2, y + height / 2);
  await page.mouse.click(x, 100);
  await animations.send('Animation.setPlaybackRate', { playbackRate: 1 });
  // Works only if the two clicks have neither confirmed nor dismissed the question. The speed has
  // to be back to normal, because this click waits for the dialog to come to rest.
  await button(page, 'Cancel').click();
  await expect(yes).toBeHidden();
  expect(asked(app)).toEqual([]);
  await expect(field(page)).toHaveValue('Den');
});

test('a room gives back the devices that it got since the rooms were read', async ({
  app,
  home,
  page,
}) => {
  await app.signIn();
  await openRooms(app);
  await expect(room(page, 'Attic')).toContainText('1 DEVICE');
  const lamp = home.model.devices.find(({ endpointclientname }) => endpointclientname === 'la')!;
  // The list has been read already and counts one device. The editor reads the devices again and
  // so finds the lamp.
  lamp.isCollectionMember = 'r4';
  await openEditor(app, 'Attic');
  const members = page.locator('.list-item.flex-center');
  await expect(members).toHaveText([/Smoke/, /New lamp\s*Attic/]);

  await button(page, 'Remove Smoke').click();
  asked(app);
  home.next('I', 'PUT', 'odm/collections/r4').answer({ status: 500 });
  await button(page, 'DONE').click();
  await expect(app.banner()).toHaveText('Error in editing the room.Try again.');
  // Smoke has gone to the lobby by now, and the room is left with the lamp that the list did not
  // know of.
  expect(writes(app).at(-1)).toBe(`PUT collections/r4 ${body('Attic', 'la')}`);

  await button(page, 'Delete Room').click();
  await button(page, 'Delete').click();
  await expect(room(page, 'Lobby')).toContainText('3 DEVICES');
  // Smoke is named again, although the failed save has moved it already, and the lamp goes with it
  // before the room is deleted.
  expect(writes(app)).toEqual([
    `PUT collections/r2 ${body('Lobby', 'sm', 'la')}`,
    'DELETE collections/r4',
  ]);
});

test('a room keeps a name that cannot be typed here, and takes no new one', async ({
  app,
  home,
  page,
}) => {
  // This name holds a letter that the rules for new names do not allow. The third room differs
  // from the lobby by a space at the end.
  home.model.rooms[0]!.name = 'Küche';
  home.model.rooms[2]!.name = 'Lobby ';
  await app.signIn();
  await openRooms(app);
  await openEditor(app, 'Küche');
  const done = button(page, 'DONE');
  await retype(page, 'Cellar');
  await expect(done).toHaveCSS('color', ENABLED);
  asked(app);
  // Pasted text comes without a key.
  await field(page).fill('Müll');
  await done.click();
  await expect(app.banner()).toHaveText(INVALID);
  await expect(done).toHaveCSS('color', DISABLED);
  expect(asked(app)).toEqual([]);

  // The name that the room already has is accepted as it is, so the other changes can be saved.
  await field(page).fill('Küche');
  await button(page, 'Remove Ceiling').click();
  await done.click();
  await expect(room(page, 'Küche')).toContainText('2 DEVICES');
  expect(writes(app)).toEqual([
    `PUT collections/r2 ${body('Lobby', 'di')}`,
    `PUT collections/r1 ${body('Küche', 'ms', 'pl')}`,
  ]);

  // Not the lobby, for all that it looks the same.
  await room(page, 'NO DEVICES').click();
  await button(page, 'Edit').click();
  await expect(field(page)).toHaveValue('Lobby ');
});

test('without another room to go to no device leaves its room', async ({ app, home, page }) => {
  // The lobby is found by its name. Without it there is nowhere to put Smoke, so both actions fail
  // before a request is sent.
  home.model.rooms[1]!.name = 'Lounge';
  await app.signIn();
  await openRooms(app);
  await openEditor(app, 'Attic');
  asked(app);
  await button(page, 'Remove Smoke').click();
  await button(page, 'DONE').click();
  await expect(app.banner()).toHaveText('Error in editing the room.Try again.');
  await button(page, 'Delete Room').click();
  await button(page, 'Delete').click();
  await expect(app.banner()).toHaveText('Error in deleting the room.Try again.');
  expect(asked(app)).toEqual([]);
});

test('a device gets its room from its own page', async ({ app, home, page }) => {
  // Names need not be unique.
  home.model.rooms.push({ endpointclientname: 'r5', name: 'Kitchen' });
  await app.signIn();
  await button(page, /^Devices/).click();
  await page.getByText('Ceiling').last().click();
  const roomRow = button(page, /^Room/);
  await roomRow.click();
  await expect(title(page)).toHaveText('Assign Room');
  const choice = (name: string) => page.locator('page-assign-room-device').getByText(name);
  await expect(choice('Den')).toBeVisible();

  asked(app);
  // The first Kitchen is the room the device is in, so choosing it changes nothing and sends
  // nothing.
  await choice('Kitchen').first().click();
  await expect(roomRow).toContainText('Kitchen');
  expect(asked(app)).toEqual([]);

  await roomRow.click();
  home.next('I', 'PUT', 'odm/collections/r5').answer({ status: 500 });
  // The second Kitchen has the same name but another id. A request does go out for it, so rooms
  // are told apart by id.
  await choice('Kitchen').last().click();
  await expect(app.banner()).toHaveText('Unable to assign the Device to Room.Try again.');
  await button(page, 'Close').click();
  await button(page, 'Create Room').click();
  await field(page).click();
  await page.keyboard.type('Study');
  await button(page, 'Done').click();
  await expect(choice('Study')).toBeVisible();
  asked(app);
  await choice('Study').dblclick();
  await expect(roomRow).toContainText('Study');
  const [write, ...others] = writes(app);
  // The home gives the new room its id, which the test does not know, so the check is limited to
  // the body.
  expect(write).toContain(body('Study', 'di'));
  expect(others).toEqual([]);
  expect(home.model.devices.find(({ name }) => name === 'Ceiling')?.isCollectionMember).toBe(
    home.model.rooms.at(-1)?.endpointclientname,
  );

  // The device moves even if its owner does not wait for the answer, and each page shows it.
  const chooser = page.locator('page-assign-room-device');
  // Returns once the request has reached the home and the chooser is closed, with the answer still
  // held. The id has to belong to the named room, or the wait for the request would not end.
  const assignLate = async (name: string, id: string) => {
    await roomRow.click();
    const assignment = home.next('I', 'PUT', `odm/collections/${id}`).hold();
    await choice(name).click();
    await assignment.arrived;
    await back(page);
    await expect(chooser).toHaveCount(0);
    return assignment;
  };
  const toDen = await assignLate('Den', 'r3');
  await expect(roomRow).toContainText('Study');
  toDen.release();
  await expect(roomRow).toContainText('Den');

  const toAttic = await assignLate('Attic', 'r4');
  // Now the device's own page is left as well, before the answer comes. The list beneath it has to
  // take over the new room without being opened again.
  await back(page);
  const row = page.locator('page-device-list .sliding-row', { hasText: 'Ceiling' });
  await expect(row).toContainText('Den');
  toAttic.release();
  await expect(row).toContainText('Attic');
});
