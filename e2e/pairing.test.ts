/*
 * Drives the pages for pairing and unpairing a device in a browser, against a simulated home that
 * the test itself controls. A test walks from sign-in to the start page with one of the two open
 * helpers, starts a search, and then plays the controller's part: it adds devices, sends events,
 * drops sockets, or holds and fails single requests. It then checks the page shown, the
 * controller's mode, the open sockets and the requests sent. The request log is shared state that
 * `sent` empties on reading, so the checks depend on their order.
 */
import type { Page } from '@playwright/test';

import { device } from '../simulator/home.ts';
import { type App, expect, test } from './fixtures.ts';

/**
 * Ionic keeps covered pages in the DOM, so without `:visible` those would match too. Checks with
 * `toHaveCount(0)` use the bare tag name instead, because they ask whether a page is gone and not
 * merely hidden.
 */
const screen = (page: Page, name: string) => page.locator(`page-${name}:visible`);
/** Taps a button of the page that has just come; while it slides in, both pages show. */
const tap = (page: Page, name: string, label: string | RegExp) =>
  screen(page, name).last().getByRole('button', { name: label, exact: true }).click();
const ERROR = 'Error in pairing the device. Try again';

/** The requests to the IoT module since the last look, with the bodies of writes. */
function sent({ home }: App): string[] {
  // The `trim` removes the space that an empty body leaves at the end, so a read comes out as `GET
  // smartdevices/zb:new`.
  const lines = home.requests
    .filter(({ server }) => server === 'I')
    .map(({ method, path, body }) => `${method} ${path.replace('odm/', '')} ${body}`.trim());
  // Emptying the log makes the next call start from here. The check on `home.requests.length`
  // further down counts from such a call, too.
  home.clearRequests();
  return lines;
}

async function openPairing(app: App): Promise<void> {
  const { page, home } = app;
  home.model.pairingDelay = 'never';
  await app.signIn();
  await tap(page, 'home', /^Devices/);
  await tap(page, 'device-list', 'Add a device');
  await expect(screen(page, 'pair-mode-selection').locator('ion-title')).toHaveText('Pair Device');
  await expect(page.locator('ion-tab-bar')).toBeHidden();
  home.clearRequests();
}

async function search({ page, home }: App, kind: string): Promise<void> {
  const sockets = home.sockets.total;
  await tap(page, 'pair-mode-selection', kind);
  await expect(screen(page, 'pairing')).toContainText(
    `Press the hardware button on your ${kind} device at this time.`,
  );
  // This check does not wait, so the socket must have been opened by the time the prompt to press
  // the button shows. Otherwise a device could join unheard.
  expect(home.sockets.total).toBe(sockets + 1);
}

test('a new device gets its name and its room', async ({ app, page, home }) => {
  await openPairing(app);
  await search(app, 'Zigbee');
  expect(sent(app)).toEqual(['POST smartcontroller/zigbeeinclusion']);

  // Only the first one counts, and other news say nothing.
  home.setDevice('zw:coffee-maker', 'IPSOActuation', { onOff: true });
  // At 17 characters this name is one over the limit of the naming page. `nonPreferred` is there
  // for the Uncertified Device note.
  home.addDevice(device('lightbulb', 'zb:new', 'Bulb 2000 of 17 W', { nonPreferred: true }));
  home.addDevice(device('plug', 'zb:other', 'Other'));
  const found = screen(page, 'device-found');
  await expect(found).toContainText('Light Bulb Found');
  await expect(found).toContainText('Your Light Bulb is paired.Press Next to continue.');
  await expect(found).toContainText('Uncertified Device');
  // The order counts: the device is read, the rooms are looked up, the device is filed in the
  // lobby, and the search is ended last. `zb:other` joined right after it and appears in no line.
  expect(sent(app)).toEqual([
    'GET smartdevices/zb:new',
    'GET collections?type=room',
    'PUT collections/room:lobby ' +
      '{"name":"Lobby","collectionType":"ROOM","iconType":"","collectionMembers":["zb:new"]}',
    'POST smartcontroller/zigbeeidle',
  ]);
  // A socket that stays open would be the second one.
  await expect.poll(() => home.sockets.count).toBe(1);

  await tap(page, 'device-found', 'Next');
  const name = page.getByLabel('Device Name');
  await name.press('End');
  await name.press('s');
  await expect(app.banner()).toHaveText('Device Name cannot be more than 16 characters.');
  await tap(page, 'name-device', 'NEXT');
  await name.fill('');
  await name.pressSequentially('Porch');
  // Covers the tap on NEXT with the overlong name as well, which sent nothing and left the page
  // open.
  expect(sent(app)).toEqual([]);
  await tap(page, 'name-device', 'NEXT');
  await expect(screen(page, 'assign-room-device')).toContainText('Kitchen');
  expect(sent(app)).toEqual([
    'POST smartdevices/zb:new {"name":"Porch"}',
    'GET collections?type=room',
  ]);

  await tap(page, 'assign-room-device', 'Lobby');
  await expect(screen(page, 'device-detail').getByRole('textbox')).toHaveValue('Porch');
  await expect(screen(page, 'device-detail')).toContainText('Lobby');
  // The device has been in the lobby since it was found, so choosing that room needs no write.
  expect(sent(app).filter((line) => line.startsWith('PUT'))).toEqual([]);
  await tap(page, 'device-detail', /done/i);
  await expect(screen(page, 'home')).toBeVisible();
  await expect(page.locator('ion-tab-bar')).toBeVisible();
  await expect(page.locator('page-pairing')).toHaveCount(0);
});

test('a search that finds nothing leads on to another one, to help and home', async ({
  app,
  page,
  home,
}) => {
  await openPairing(app);
  await search(app, 'Z-Wave');
  home.send({ eventType: 'Error', message: 'Nobody there' });
  const notFound = screen(page, 'device-not-found');
  await expect(notFound).toContainText('Device Not Found');
  await expect(notFound).not.toContainText('Nobody there');
  expect(sent(app)).toEqual([
    'POST smartcontroller/zwaveinclusion',
    'POST smartcontroller/zwaveidle',
  ]);
  await tap(page, 'device-not-found', 'Need Help?');
  await expect(screen(page, 'device-faq')).toContainText('FAQ');
  await tap(page, 'device-faq', 'Back');

  // Another search that is given up leaves everything as it was.
  await tap(page, 'device-not-found', 'Search again');
  await expect(screen(page, 'pair-mode-selection')).toBeVisible();
  await tap(page, 'pair-mode-selection', 'Back');
  await expect(notFound).toBeVisible();
  // Back removes the page that Search again opened. The one that remains is from the start of the
  // test and lies beneath the result page.
  await expect(page.locator('page-pair-mode-selection')).toHaveCount(1);
  await expect(page.locator('ion-tab-bar')).toBeHidden();

  // The ground beside the button counts as the button.
  await notFound.locator('.device-not-found').click({ position: { x: 4, y: 30 } });
  await search(app, 'WiFi-Camera');
  // A camera search opens a socket, as `search` has checked, but sets no mode in the controller,
  // so there is none to take back after the error either.
  expect(sent(app)).toEqual([]);
  // This message is shown, while `Nobody there` was not. Taken with the two errors in the
  // unpairing test below, the word controller in the message makes the difference, in capitals or
  // not, and the error code does not.
  home.send({ eventType: 'ERROR', message: 'Controller is busy', data: { errorCode: 10014 } });
  await expect(notFound).toContainText('Controller is busy');
  expect(sent(app)).toEqual([]);
  await tap(page, 'device-not-found', 'Back');
  await expect(screen(page, 'home')).toBeVisible();
  await expect(page.locator('ion-tab-bar')).toBeVisible();
});

test('a controller that refuses says why on the page before', async ({ app, page, home }) => {
  await openPairing(app);
  // An `errorString` in the answer is shown as it stands, and an answer without one gets the
  // general text.
  const answers = [
    [{ status: 500, body: { errorString: 'Controller in use' } }, 'Controller in use'],
    [{ status: 503, body: '' }, 'Connection failed! Please try again.'],
  ] as const;
  for (const [answer, message] of answers) {
    home.next('I', 'POST', /inclusion/).answer(answer);
    await tap(page, 'pair-mode-selection', 'Zigbee');
    await expect(app.banner()).toHaveText(message);
    await expect(page.locator('page-pairing')).toHaveCount(0);
    // A mode that was refused needs no taking back, so no idle request follows.
    expect(sent(app)).toEqual(['POST smartcontroller/zigbeeinclusion']);
  }
  await tap(page, 'pair-mode-selection', 'Close');
  await expect(app.banner()).toBeHidden();
});

test('leaving half-way ends the search and lets nothing follow', async ({ app, page, home }) => {
  await openPairing(app);
  await search(app, 'Zigbee');
  // A resume in the middle of a search must not start it again: the list below holds a single
  // inclusion.
  await app.phone((phone) => phone.resume());
  await tap(page, 'pairing', 'CANCEL');
  await expect(page.locator('page-pairing')).toHaveCount(0);
  await expect.poll(() => home.sockets.count).toBe(1);
  expect(sent(app)).toEqual([
    'POST smartcontroller/zigbeeinclusion',
    'POST smartcontroller/zigbeeidle',
  ]);

  // A mode that is set only after the page has gone is taken back.
  const start = home.next('I', 'POST', /inclusion/).hold();
  await tap(page, 'pair-mode-selection', 'Z-Wave');
  await start.arrived;
  await expect(screen(page, 'pairing')).toContainText('Initializing');
  await app.phone((phone) => phone.back());
  await expect(page.locator('page-pairing')).toHaveCount(0);
  await expect.poll(() => home.model.controllerMode).toBe('zwaveidle');
  start.release();
  // The three are the inclusion, the idle sent on leaving, and a second idle after the late
  // answer. The count has to be awaited first, because the mode is `zwaveidle` even before the
  // release and the next poll alone could pass at once.
  await expect.poll(() => home.requests.length).toBe(3);
  await expect.poll(() => home.model.controllerMode).toBe('zwaveidle');
  expect(home.sockets.count).toBe(1);

  // So it is while another search runs, unless that one would end by it.
  for (const [next, last] of [
    ['Z-Wave', 'zigbeeidle'],
    ['Zigbee', 'zigbeeinclusion'],
  ] as const) {
    const late = home.next('I', 'POST', /zigbeeinclusion/).hold();
    await tap(page, 'pair-mode-selection', 'Zigbee');
    await late.arrived;
    await tap(page, 'pairing', 'CANCEL');
    await expect(page.locator('page-pairing')).toHaveCount(0);
    await search(app, next);
    late.release();
    await expect.poll(() => home.model.controllerMode).toBe(last);
    await tap(page, 'pairing', 'CANCEL');
    await expect(page.locator('page-pairing')).toHaveCount(0);
  }

  // A device that comes in while the user goes finds its room.
  home.model.rooms = home.model.rooms.filter(({ name }) => name !== 'Lobby');
  // The user leaves at two moments: while the new device is being read, and while the missing
  // lobby is being created.
  for (const step of ['GET odm/smartdevices/zw:late', 'POST odm/collections/']) {
    // The first round makes the app create the lobby, so the second has to remove it again.
    home.model.rooms = home.model.rooms.filter(({ name }) => name !== 'Lobby');
    await search(app, 'Z-Wave');
    const [method, path] = step.split(' ') as ['GET' | 'POST', string];
    const filing = home.next('I', method, path).hold();
    home.addDevice(device('plug', 'zw:late', 'Late'));
    await filing.arrived;
    await tap(page, 'pairing', 'CANCEL');
    await expect(page.locator('page-pairing')).toHaveCount(0);
    filing.release();
    // A new room comes last in the list, so this is the lobby created for the device after the
    // page had gone.
    await expect.poll(() => home.model.rooms.at(-1)?.name).toBe('Lobby');
    await expect(screen(page, 'pair-mode-selection')).toBeVisible();
    await expect(page.locator('page-device-found')).toHaveCount(0);
  }
});

test('a device that cannot be taken in says so', async ({ app, page, home }) => {
  await openPairing(app);
  await search(app, 'Z-Wave');
  home.next('I', 'GET', /smartdevices/).answer({ status: 500 });
  home.addDevice(device('plug', 'zw:new', 'New'));
  await expect(app.banner()).toHaveText(ERROR);
  await expect.poll(() => home.model.controllerMode).toBe('zwaveidle');
  await tap(page, 'pairing', 'Close');
  await expect(app.banner()).toBeHidden();
  await tap(page, 'pairing', 'CANCEL');
  await expect(screen(page, 'pair-mode-selection')).toBeVisible();
});

test('a search that can hear nothing any more ends', async ({ app, page, home }) => {
  await openPairing(app);
  await search(app, 'Zigbee');
  home.sockets.drop();
  await expect(app.banner()).toHaveText(ERROR);
  // Unlike after a failed read, the page closes by itself, since no event could reach it any more.
  // The idle request still goes out, as it does not need the socket.
  await expect(page.locator('page-pairing')).toHaveCount(0);
  await expect.poll(() => home.model.controllerMode).toBe('zigbeeidle');
  await search(app, 'Zigbee');
});

test('a device that joins in spite of an error is shown', async ({ app, page, home }) => {
  await openPairing(app);
  await search(app, 'Zigbee');
  const reading = home.next('I', 'GET', /smartdevices/).hold();
  home.addDevice(device('plug', 'zb:new', 'New'));
  await reading.arrived;
  home.send({ eventType: 'ERROR', message: 'Lost for a moment' });
  await expect(screen(page, 'device-not-found')).toBeVisible();
  await expect.poll(() => home.model.controllerMode).toBe('zigbeeidle');
  // It does not end the next search.
  home.model.controllerMode = 'zigbeeinclusion';
  reading.release();
  await expect(screen(page, 'device-found')).toContainText('Smart Plug Found');

  // The phone's own button leads back from a page without a back control, too.
  await app.phone((phone) => phone.back());
  await expect(page.locator('page-device-found')).toHaveCount(0);
  await tap(page, 'device-not-found', 'Back');
  await expect(screen(page, 'home')).toBeVisible();
  // The mode was set by hand above, as if another search were running. An idle request after the
  // late read would have overwritten it.
  expect(home.model.controllerMode).toBe('zigbeeinclusion');
});

async function openUnpairing(app: App): Promise<void> {
  const { page, home } = app;
  home.model.pairingDelay = 'never';
  await app.signIn();
  await tap(page, 'home', /^Devices/);
  await tap(page, 'device-list', /^Coffee maker/);
  await tap(page, 'device-detail', /Unpair/);
  const start = screen(page, 'unpairing');
  await expect(start.locator('ion-title')).toHaveText('Confirm Device');
  await expect(start).toContainText('Coffee maker');
  home.clearRequests();
}

const WAITING = 'You may need to press a button on your device to unpair';

test('a device is unpaired and the list goes on without it', async ({ app, page, home }) => {
  await openUnpairing(app);
  home.next('I', 'POST', /exclusion/).answer({ status: 500, body: { errorString: 'Not now' } });
  await tap(page, 'unpairing', 'UnPair');
  await expect(app.banner()).toHaveText('Not now');
  await expect(page.locator('page-unpairing-confirm')).toHaveCount(0);
  expect(sent(app)).toEqual(['POST smartcontroller/zwaveexclusion']);

  await tap(page, 'unpairing', 'UnPair');
  await expect(screen(page, 'unpairing-confirm')).toContainText(WAITING);
  home.sockets.drop();
  await expect(app.banner()).toHaveText('Connection failed! Please try again.');
  await expect(page.locator('page-unpairing-confirm')).toHaveCount(0);

  await tap(page, 'unpairing', 'UnPair');
  await expect(screen(page, 'unpairing-confirm')).toContainText(WAITING);
  // A search goes on behind another tab.
  await app.openTab('Profile');
  // The device has to leave the model before the event is sent, so that a device list read
  // afterwards no longer contains it.
  const { devices } = home.model;
  const gone = devices.findIndex(({ name }) => name === 'Coffee maker');
  devices.splice(gone, 1);
  home.send({ eventType: 'error' });
  // The name differs from the one in the list on purpose of the check below: the success page
  // shows the event's name, with the tag as plain text and not as markup.
  home.send({ eventType: 'DEVICE_REMOVED', name: 'Coffee <b>maker' });
  await expect.poll(() => home.model.controllerMode).toBe('zwaveidle');
  await app.openTab('Home');
  const success = screen(page, 'unpairing-success');
  await expect(success).toContainText('Coffee <b>maker has been Successfully Unpaired');
  await expect.poll(() => home.sockets.count).toBe(1);

  await tap(page, 'unpairing-success', 'DONE');
  await expect(screen(page, 'device-list')).toContainText('Reading lamp');
  await expect(screen(page, 'device-list')).not.toContainText('Coffee maker');
  await tap(page, 'device-list', 'Back');
  await expect(screen(page, 'home')).toBeVisible();
  await expect(page.locator('page-unpairing')).toHaveCount(0);
});

test('unpairing that fails can be tried again or given up', async ({ app, page, home }) => {
  await openUnpairing(app);
  await tap(page, 'unpairing', 'UnPair');
  await expect(screen(page, 'unpairing-confirm')).toContainText(WAITING);
  home.send({ eventType: 'ERROR', message: 'Radio silence', data: { errorCode: 10014 } });
  // A further failed try can add another page of this kind. The locator is evaluated anew at each
  // use, so `last` moves on to the newest.
  const failed = screen(page, 'unpairing-failed').last();
  await expect(failed).toContainText('Unpairing Failed');
  await expect(failed).not.toContainText('Radio silence');

  // Without a page that could say why, a refused try ends where it began.
  home.next('I', 'POST', /exclusion/).answer({ status: 500 });
  await tap(page, 'unpairing-failed', 'Try Again');
  // The one left belongs to the first try and lies beneath the failure page, while the page of the
  // refused try is gone.
  await expect(page.locator('page-unpairing-confirm')).toHaveCount(1);
  await expect(failed).toBeVisible();

  await tap(page, 'unpairing-failed', 'Try Again');
  await expect(screen(page, 'unpairing-confirm')).toContainText(WAITING);
  home.send({ eventType: 'ERROR', message: 'CONTROLLER is busy' });
  await expect(failed).toContainText('CONTROLLER is busy');
  await tap(page, 'unpairing-failed', 'Cancel');
  await expect(screen(page, 'home')).toBeVisible();
  await expect(page.locator('page-unpairing-failed')).toHaveCount(0);
  expect(home.model.controllerMode).toBe('zwaveidle');
});
