/*
 * Drives the scene screens in a browser against a simulated home: listing, running, viewing,
 * creating, editing and deleting scenes, plus what happens when an answer arrives after its page
 * has gone. Before each test the simulator's model is filled anew, and the tests then compare
 * three things with each other: what the screen shows, which requests were sent, and what the
 * model holds afterwards. Answers can be queued ahead of a tap, either canned or held back, so the
 * action that triggers the request has to come after the line that queues its answer. The request
 * log is emptied by looking at it, which is why several calls throw their result away just before
 * the step under test.
 */
import type { Page } from '@playwright/test';

import { device } from '../simulator/home.ts';
import {
  type App,
  FAMILY,
  back,
  button,
  drag,
  expect,
  slide,
  spinner,
  takeRequests,
  test,
  title,
} from './fixtures.ts';

/**
 * Computed colours, in the form the browser reports them. The tests also click NEXT and DONE while
 * they are grey, and Playwright waits for a disabled element to become enabled before clicking, so
 * colour is the sign checked here rather than a disabled attribute.
 */
const ENABLED = 'rgb(0, 201, 254)';
const DISABLED = 'rgb(222, 222, 222)';
const INVALID = 'Please enter valid name. Alphanumeric, space and @ symbol are only allowed.';

/**
 * Paths have the form type/index/property and mirror the nested device data: dimmer in the first
 * IPSOActuation entry of a device becomes IPSOActuation/0/dimmer.
 */
const DIM = 'IPSOActuation/0/dimmer';
const ON = 'IPSOActuation/0/onOff';
const MODE = 'ClimateControl/0/controlMode';
const SET_POINT = 'IPSOSetPoint/0/setPointValue';

/**
 * The visible filter matters because a page lower in the navigation stack can stay in the DOM with
 * rows of the same text. The text match is a substring match that ignores case.
 */
const row = (page: Page, name: string) => page.locator('.list-item:visible', { hasText: name });
/**
 * Without a visible filter, so a tile counts as soon as it is in the DOM. Checks on it therefore
 * use toBeAttached or a count, not visibility.
 */
const tile = (page: Page, name: string) => page.locator('scene', { hasText: name });

/** What the IoT module was asked since the last look, home's own reads left out. */
const asked = (app: App) => takeRequests(app, /^odm\/(auto|coll|smart)/);

/**
 * Key order is part of the contract: expected bodies are compared as JSON strings, so these keys
 * must stay in the order the app sends them. An undefined commandUid is dropped by JSON.stringify,
 * which is how a command that has not been stored yet looks.
 */
const command = (
  uid: string,
  memberProperty: string,
  memberValue: unknown,
  commandUid?: string,
) => ({
  uid,
  memberProperty,
  memberValue,
  commandUid,
});

/** Opens the list and waits for its rows, if it has any. */
async function openScenes({ page, home }: App): Promise<void> {
  // Matched by its beginning, since the button also carries a count such as "2 Total".
  await button(page, /^Scenes/).click();
  await expect(title(page)).toHaveText('Scenes');
  // The expected count is read from the model at this moment, so a test must change
  // home.model.scenes before calling this. With an empty model the count of 0 holds at once,
  // before the read has ended, and the caller has to wait for something else.
  await expect(page.locator('.sliding-row')).toHaveCount(home.model.scenes.length);
}

/** Slides a row aside and gives the button beneath it. */
async function uncover(page: Page, name: string) {
  await slide(page, row(page, name), -150);
  // The button lies beside the list item, not within it, so the search starts from the enclosing
  // sliding row. The locator finds the row by name again at each use, even if the row has moved in
  // the meantime.
  return page.locator('.sliding-row', { hasText: name }).locator('[data-side=end]');
}

// Each test gets fresh rooms, devices and scenes, so it may alter or empty them freely. Only the
// dimmer has a room; the others are the case without one. The offline plug, the multisensor and
// the doorbell are there to be missing from the list of devices a scene can use.
test.beforeEach(({ app: { home } }) => {
  home.model.rooms = [{ endpointclientname: 'r1', name: 'Kitchen' }];
  home.model.devices = [
    device(
      'dimmer',
      'dim',
      'Hall Dimmer',
      { isCollectionMember: 'r1' },
      { IPSOActuation: [{ dimmer: 50 }] },
    ),
    device('thermostat', 'th', 'Thermo'),
    device('plug', 'pl', 'Desk Plug', { isFavourite: true }),
    device('siren', 'si', 'Alarm'),
    device('lightbulb', 'lb', 'Lamp', {}, { IPSOActuation: [{ dimmer: 40 }] }),
    device('plug', 'off', 'Garden Plug', { status: 'offline' }),
    device('multisensor', 'ms', 'Climate'),
    device('doorbell', 'db', 'Bell'),
  ];
  // Evening has four commands but three devices, because the thermostat takes two, so a count of
  // devices differs from a count of commands. The statuses idle, running and x give the three row
  // styles: off, on with animation, and neither. The commandUid letters let the edit test tell
  // stored commands from new ones.
  home.model.scenes = [
    {
      endpointclientname: 's1',
      name: 'Evening',
      sceneController: { isFavourite: true, status: 'idle' },
      commands: [
        { ...command('dim', DIM, 50), commandUid: 'A' },
        { ...command('th', MODE, 'HEAT'), commandUid: 'B' },
        { ...command('th', SET_POINT, 21), commandUid: 'C' },
        { ...command('pl', ON, 'true'), commandUid: 'D' },
      ],
    },
    {
      endpointclientname: 's2',
      name: 'Movie',
      sceneController: { isFavourite: false, status: 'running' },
      commands: [{ ...command('pl', ON, 'false'), commandUid: 'E' }],
    },
    {
      endpointclientname: 's3',
      name: 'Bare',
      sceneController: { isFavourite: false, status: 'x' },
      commands: [],
    },
  ];
});

test('the scenes are listed with their devices and their state', async ({ app, home, page }) => {
  await app.signIn();
  await expect(tile(page, 'Evening')).toBeAttached();
  // Drops the requests of the sign-in, so that the check below sees just those caused by opening
  // the list.
  asked(app);
  await openScenes(app);
  const rows = page.locator('.sliding-row .list-item');
  // The end anchor after DEVICE makes the plural fail for a scene with a single device.
  await expect(rows).toHaveText([/Evening\s*3 DEVICES/, /Movie\s*1 DEVICE$/, /Bare\s*NO DEVICES/]);
  await expect(rows).toHaveClass([
    'list-item list-item--off',
    'list-item list-item--on list-item--animate',
    'list-item',
  ]);
  expect(asked(app)).toEqual(['GET automation/scenes/']);

  // A failed read leaves what is there.
  home.next('I', 'GET', 'odm/automation/scenes/').answer({ status: 500 });
  // The queued 500 is still unused here, since opening a scene reads the rooms and not the scenes.
  // It meets the read made on returning to the list, which must keep its three rows and raise no
  // banner.
  await row(page, 'Evening').click();
  await expect(title(page)).toHaveText('Evening');
  await back(page);
  await expect(title(page)).toHaveText('Scenes');
  await expect(rows).toHaveCount(3);
  await expect(spinner(page)).toBeHidden();
  await expect(app.banner()).toBeHidden();

  // Emptied before the list is reopened, because openScenes takes its expected row count from the
  // model.
  home.model.scenes = [];
  await back(page);
  await openScenes(app);
  await expect(page.getByText('No Scenes Yet')).toBeVisible();
  await button(page, 'ADD SCENE').click();
  await expect(title(page)).toHaveText('NEW SCENE');
  await button(page, 'CANCEL').click();

  // What was never read is not said to be empty.
  home.always('I', 'GET', 'odm/automation/scenes/').answer({ status: 500 });
  await back(page);
  await button(page, /^Scenes/).click();
  await expect(title(page)).toHaveText('Scenes');
  // Searched within the list page, so the same words shown elsewhere would not satisfy the check.
  const failure = page.locator('page-scene-list').getByText('Connection failed! Please try again.');
  await expect(failure).toBeVisible();
  await expect(page.getByText('No Scenes Yet')).toBeHidden();
});

test('who only uses the home runs scenes and changes none', async ({ app, home, page }) => {
  await app.signIn(FAMILY);
  await openScenes(app);
  await expect(row(page, 'Evening')).toBeVisible();
  await expect(button(page, 'Add a scene')).toBeHidden();
  // This tap must do nothing for such a user. The title check at the end of this part would fail
  // if it had opened the scene.
  await row(page, 'Evening').click();
  await (await uncover(page, 'Evening')).click();
  // Polled because the click resolves before the request has necessarily gone out.
  await expect
    .poll(() => app.requests())
    .toContain('I POST odm/automation/scenes/s1/scenecontroller/run');
  await expect(title(page)).toHaveText('Scenes');

  home.model.scenes = [];
  await back(page);
  await openScenes(app);
  // The missing text proves something only once the read has ended; before that it would be absent
  // anyway.
  await expect(spinner(page)).toBeHidden();
  await expect(page.getByText('No Scenes Yet')).toBeHidden();
});

test('a scene runs from its row and from its tile, and its devices move', async ({
  app,
  home,
  page,
}) => {
  await app.signIn();
  await openScenes(app);
  asked(app);
  // Holding the answer freezes the moment between tap and reply, so the running style can be
  // checked before the release turns the row to off.
  const run = home.next('I', 'POST', /scenecontroller/).hold();
  await (await uncover(page, 'Evening')).click();
  await run.arrived;
  await expect(row(page, 'Evening')).toHaveClass(/list-item--on list-item--animate/);
  run.release();
  await expect(row(page, 'Evening')).toHaveClass(/list-item--off/);
  expect(asked(app)).toEqual(['POST automation/scenes/s1/scenecontroller/run']);

  home.next('I', 'POST', /scenecontroller/).answer({ status: 500 });
  // Bare starts without a state class, so the animation can only come from this tap. The failed
  // run must not raise a banner.
  await (await uncover(page, 'Bare')).click();
  await expect(row(page, 'Bare')).toHaveClass(/list-item--animate/);
  await expect(app.banner()).toBeHidden();

  // The earlier run of Evening included the command that switches this plug on. Setting it off
  // again makes the ON at the end of the test proof of the later run.
  home.setDevice('pl', 'IPSOActuation', { onOff: false });
  await back(page);
  const plug = page.locator('device-switch', { hasText: 'Desk Plug' });
  await expect(plug).toContainText('OFF');
  await button(page, 'Show favorites').click();
  // The first round fails and the second, with undefined, gets the simulator's ordinary answer.
  // The OFF check in the second round comes before its release, so it also shows that the failed
  // first round left the plug alone.
  for (const answer of [{ status: 500 }, undefined]) {
    const attempt = home.next('I', 'POST', /scenecontroller/).hold();
    await tile(page, 'Evening').click();
    await attempt.arrived;
    await expect(page.locator('.scene-line')).toBeVisible();
    await expect(plug).toContainText('OFF');
    attempt.release(answer);
    await expect(page.locator('.scene-line')).toBeHidden();
    await expect(app.banner()).toBeHidden();
  }
  await expect(plug).toContainText('ON');
});

test('a scene tells what it does, and becomes a favourite or goes', async ({ app, home, page }) => {
  await app.signIn();
  await openScenes(app);
  asked(app);
  await row(page, 'Evening').click();
  await expect(title(page)).toHaveText('Evening');
  // Four commands give three rows: mode HEAT and set point 21 of the thermostat are merged into
  // one line. The anchor after the last TURN ON excludes a level such as the dimmer's.
  await expect(page.locator('page-view-scene .list-item')).toHaveText([
    /Hall Dimmer\s*Kitchen\s*TURN ON TO 50/,
    /Thermo\s*Room not assigned\s*SET TO HEAT BY 21/,
    /Desk Plug\s*Room not assigned\s*TURN ON$/,
  ]);
  expect(asked(app)).toEqual(['GET collections?type=room']);

  const favourite = page.getByRole('checkbox', { name: 'Favorite' });
  await expect(favourite).toBeChecked();
  await page.getByText('Favorite', { exact: true }).click();
  // The write is asynchronous, so the model is polled. Once it has changed the request must be in
  // the log, and the check that follows needs no waiting of its own.
  await expect.poll(() => home.model.scenes[0]!.sceneController.isFavourite).toBe(false);
  const isWrite = (request: string) => request.startsWith('POST');
  // Only the changed field is sent; name and commands stay out of the body.
  expect(asked(app).filter(isWrite)).toEqual([
    'POST automation/scenes/s1 {"sceneController":{"isFavourite":false}}',
  ]);

  // Cancelling must send nothing. That is proved further down, where the log holds exactly one
  // delete request, the one answered with 500.
  await button(page, 'Delete Scene').click();
  await expect(page.getByText('Confirm Deletion')).toBeVisible();
  await button(page, 'Cancel').click();
  await expect(page.getByText('Confirm Deletion')).toBeHidden();
  home.next('I', 'POST', 'odm/automation/scenes/delete/s1').answer({ status: 500 });
  await button(page, 'Delete Scene').click();
  await button(page, 'Delete').click();
  await expect(app.banner()).toHaveText('500 Internal Server Error');
  await expect(spinner(page)).toBeHidden();
  await button(page, 'Done').click();
  await expect(app.banner()).toBeHidden();
  expect(asked(app).filter(isWrite)).toEqual(['POST automation/scenes/delete/s1']);

  // No answer is queued this time, so the deletion goes through. Three seeded scenes less one give
  // the "2 Total" on the home page.
  await button(page, 'Delete Scene').click();
  await button(page, 'Delete').click();
  await expect(title(page)).toHaveText('Scenes');
  await expect(row(page, 'Movie')).toBeVisible();
  await expect(row(page, 'Evening')).toBeHidden();
  await back(page);
  await expect(button(page, /^Scenes/)).toContainText('2 Total');
  await expect(tile(page, 'Evening')).toHaveCount(0);
});

test('names that a scene cannot have lead nowhere', async ({ app, page }) => {
  await app.signIn();
  await openScenes(app);
  await button(page, 'Add a scene').click();
  const next = button(page, 'NEXT');
  const field = page.getByRole('textbox', { name: 'Scene Name' });
  // Selects the old text and types over it, so the field receives real key events and nothing of
  // the previous name remains.
  const retype = async (name: string) => {
    await field.click();
    await page.keyboard.press('Control+A');
    await page.keyboard.type(name);
  };
  // A tap with the field still empty. Had it led on, the name field would be out of reach for the
  // loop below.
  await next.click();
  // One bad name for each rule: a single letter is too short and gets no message, a hyphen is not
  // allowed, and 17 letters are one above the limit of 16.
  for (const [name, message] of [
    ['x', ''],
    ['Caf-', INVALID],
    ['a'.repeat(17), 'Scene Name cannot be more than 16 characters.'],
  ] as const) {
    await retype(name);
    await expect(next).toHaveCSS('color', DISABLED);
    // An empty array asserts that no banner exists, while an empty string would demand a banner
    // without text.
    await expect(app.banner()).toHaveText(message ? [message] : []);
    await next.click();
    await expect(title(page)).toHaveText('NEW SCENE');
  }
  // Differs from the seeded Movie in case and outer spaces, yet counts as the same name. NEXT
  // stays enabled, because the duplicate is reported on the tap and not while typing.
  await retype(' movie ');
  await expect(next).toHaveCSS('color', ENABLED);
  await next.click();
  await expect(app.banner()).toHaveText('Scene name already exists.');
  // A key that leaves the name unchanged is enough to dismiss the message.
  await field.press('End');
  await expect(app.banner()).toBeHidden();

  // Exactly 16 letters are accepted. The double tap must open a single page, so one step back has
  // to reach the name field again.
  await retype('a'.repeat(16));
  await next.dblclick();
  await expect(title(page)).toHaveText('a'.repeat(16));
  await back(page);
  await expect(field).toHaveValue('a'.repeat(16));
  await button(page, 'CANCEL').click();
  await expect(title(page)).toHaveText('Scenes');
});

test('a scene is made of a name, devices and what each is told', async ({ app, home, page }) => {
  const creation = 'odm/automation/scenes/';
  await app.signIn();
  await openScenes(app);
  await button(page, 'Add a scene').click();
  await page.getByRole('textbox', { name: 'Scene Name' }).click();
  await page.keyboard.type('Night');
  asked(app);
  await button(page, 'NEXT').click();
  const box = (name: string) => page.getByRole('checkbox', { name });
  const rows = page.locator('page-scene-select-device .list-item');
  // An array must match in number and order too, so this also proves that the offline plug, the
  // multisensor and the doorbell are not offered.
  await expect(rows).toHaveText([
    /Hall Dimmer\s*Kitchen/,
    /Thermo\s*ROOM NOT ASSIGNED/,
    /Desk Plug/,
    /Alarm/,
    /Lamp/,
  ]);
  await expect(page.getByText('CHOOSE THE DEVICES YOU WANT IN YOUR SCENE.')).toBeVisible();
  await expect(title(page)).toHaveText('Night');
  const done = page.locator('page-scene-select-device').getByRole('button', { name: 'DONE' });
  await expect(done).toHaveCSS('color', DISABLED);
  // Tapped with nothing chosen. The request list just below holds two reads and no POST, so the
  // tap had no effect.
  await done.click();
  expect(asked(app)).toEqual(['GET smartdevices/', 'GET collections?type=room']);

  const editor = page.locator('page-device-detail-automation');
  // Waits until the editor is gone, or the next tap could land on a page that is still closing.
  const confirm = async () => {
    await editor.getByRole('button', { name: 'DONE' }).click();
    await expect(editor).toHaveCount(0);
  };
  await rows.getByText('Kitchen').click();
  // Drags the slider to its far end. The seeded level is 50, and the body sent later carries 99,
  // so the value must come from this drag.
  await drag(page, editor.locator('ion-range'), 1);
  await confirm();
  await expect(title(page)).toHaveText('1 SELECTED');
  await expect(done).toHaveCSS('color', ENABLED);
  await box('Thermo').click();
  await confirm();
  await box('Desk Plug').click();
  // Leaving the editor without confirming must leave the device unchosen, so the count stays at 2.
  await editor.getByRole('button', { name: 'Back' }).click();
  await expect(editor).toHaveCount(0);
  await expect(box('Desk Plug')).not.toBeChecked();
  await expect(title(page)).toHaveText('2 SELECTED');

  // Code 2076 has its own message. Otherwise the status text is put into the sentence: "Busy"
  // appears after the comma, and an empty body leaves nothing between the comma and the full stop.
  for (const [body, message] of [
    ['{"code":2076,"status":"Limit"}', 'Maximum limit reached.'],
    ['{"status":"Busy"}', 'Scene creation failed,Busy. Please try later'],
    ['', 'Scene creation failed,. Please try later'],
  ] as const) {
    home.next('I', 'POST', creation).answer({ status: 400, body });
    await done.click();
    await expect(app.banner()).toHaveText(message);
  }
  await app.banner().click();
  await expect(app.banner()).toBeHidden();
  // Three failures have not cost the user the selection, and the same two devices can be sent
  // again.
  await expect(title(page)).toHaveText('2 SELECTED');

  // Nothing moves while the scene is being made.
  asked(app);
  const attempt = home.next('I', 'POST', creation).hold();
  // The second tap, the tick at Alarm and the Back button all fall within the held request and
  // must be ignored. The single POST in the log confirms this for the double tap.
  await done.dblclick();
  await attempt.arrived;
  await box('Alarm').click();
  await button(page, 'Back').click();
  await expect(box('Alarm')).not.toBeChecked();
  attempt.release();
  await expect(title(page)).toHaveText('Scenes');
  await expect(row(page, 'Night')).toContainText('2 DEVICES');
  // Compared as a string, so the order of keys and commands counts: the set point goes before the
  // mode. None of the commands has a commandUid, since they are new.
  const body = {
    sceneController: { isFavourite: false },
    name: 'Night',
    commands: [command('dim', DIM, 99), command('th', SET_POINT, 21), command('th', MODE, 'HEAT')],
  };
  expect(asked(app)).toEqual([
    `POST automation/scenes/ ${JSON.stringify(body)}`,
    'GET automation/scenes/',
  ]);

  await row(page, 'Night').click();
  await expect(title(page)).toHaveText('Night');
  await page.getByText('Favorite', { exact: true }).click();
  await back(page);
  await expect(title(page)).toHaveText('Scenes');
  await back(page);
  // Three seeded scenes plus the new one. Its tile is on the home page because it was just made a
  // favourite; it was created with isFavourite false.
  await expect(button(page, /^Scenes/)).toContainText('4 Total');
  await expect(tile(page, 'Night')).toBeAttached();
});

test('a stored scene is changed in one go', async ({ app, home, page }) => {
  await app.signIn();
  await openScenes(app);
  await row(page, 'Evening').click();
  await expect(row(page, 'Desk Plug')).toBeVisible();
  asked(app);
  await button(page, 'EDIT').click();
  const screen = page.locator('page-edit-scene');
  const done = screen.getByRole('button', { name: 'DONE' });
  const rows = screen.locator('.list-item');
  // Three devices and the Add Device row.
  await expect(rows).toHaveCount(4);
  await expect(done).toHaveCSS('color', DISABLED);
  // Must do nothing while there is no change; the steps below depend on the edit page still being
  // open.
  await done.click();

  const editor = page.locator('page-device-detail-automation');
  const confirm = async () => {
    await editor.getByRole('button', { name: 'DONE' }).click();
    await expect(editor).toHaveCount(0);
  };
  // Confirmed as it was, a command is no change.
  await rows.filter({ hasText: 'Thermo' }).click({ position: { x: 20, y: 30 } });
  // The thermostat's editor is confirmed with its stored values, so DONE stays grey.
  await confirm();
  await expect(done).toHaveCSS('color', DISABLED);

  const name = page.getByRole('textbox', { name: 'Scene Name' });
  await name.click();
  await page.keyboard.press('Control+A');
  await page.keyboard.type('Night');
  await expect(done).toHaveCSS('color', ENABLED);
  await button(page, 'Remove Hall Dimmer').click();
  await rows.filter({ hasText: 'Desk Plug' }).click();
  await editor.locator('ion-toggle').click();
  await confirm();
  await button(page, 'Add Device').click();
  await page.getByRole('checkbox', { name: 'Alarm' }).click();
  await editor.locator('ion-toggle').click();
  await confirm();
  await page.locator('page-scene-select-device').getByRole('button', { name: 'DONE' }).click();
  await expect(rows).toHaveText([
    /Thermo.*SET TO HEAT BY 21/,
    /Desk Plug.*TURN OFF/,
    /Alarm.*ARM/,
    /Add Device/,
  ]);

  // The body null is valid JSON but not an object, so reading a status from it needs care. The
  // message must come out as it does for an empty body.
  home.next('I', 'POST', 'odm/automation/scenes/s1').answer({ status: 500, body: 'null' });
  await done.click();
  await expect(app.banner()).toHaveText('Scene update failed,. Please try later');
  // The failure is not about the name, so the name field must not be marked as wrong.
  await expect(page.locator('ion-input.bad')).toHaveCount(0);
  asked(app);
  await done.dblclick();
  await expect(title(page)).toHaveText('Scenes');
  await expect(row(page, 'Night')).toContainText('3 DEVICES');
  // A removed device is sent as a bare commandUid (A). Kept commands carry their old commandUid,
  // even the plug's D with its new value, and the added siren has none. All of it travels in one
  // request.
  const body = {
    commands: [
      { commandUid: 'A' },
      command('th', SET_POINT, 21, 'C'),
      command('th', MODE, 'HEAT', 'B'),
      command('pl', ON, 'false', 'D'),
      command('si', ON, 'true'),
    ],
    name: 'Night',
  };
  // The list is read once before the write and once after it, and the double tap causes a single
  // POST.
  expect(asked(app)).toEqual([
    'GET automation/scenes/',
    `POST automation/scenes/s1 ${JSON.stringify(body)}`,
    'GET automation/scenes/',
  ]);
  await back(page);
  await expect(button(page, /^Scenes/)).toBeVisible();
});

test('a change that ends after its page shows wherever the user is', async ({
  app,
  home,
  page,
}) => {
  const favourite = page.getByRole('checkbox', { name: 'Favorite' });
  await app.signIn();
  await openScenes(app);
  // With the rooms held, the page has its title and a spinner but does not yet offer deletion.
  const rooms = home.next('I', 'GET', /collections/).hold();
  await row(page, 'Evening').click();
  await rooms.arrived;
  await expect(title(page)).toHaveText('Evening');
  await expect(button(page, 'Delete Scene')).toBeHidden();
  await expect(spinner(page)).toBeVisible();
  rooms.release();

  const change = home.next('I', 'POST', 'odm/automation/scenes/s1').hold();
  await page.getByText('Favorite', { exact: true }).click();
  await change.arrived;
  await back(page);
  await expect(title(page)).toHaveText('Scenes');
  // A second visit to the scene while the change is under way. It still shows the old value, and
  // on release it must follow, although the page that sent the change has been closed.
  await row(page, 'Evening').click();
  await expect(favourite).toBeChecked();
  change.release();
  await expect(favourite).not.toBeChecked();

  const deletion = home.next('I', 'POST', 'odm/automation/scenes/delete/s1').hold();
  await button(page, 'Delete Scene').click();
  await button(page, 'Delete').click();
  await deletion.arrived;
  await back(page);
  await expect(title(page)).toHaveText('Scenes');
  // The same with a deletion: the page opened afresh belongs to a scene that then disappears, so
  // it must give way to the list by itself.
  await row(page, 'Evening').click();
  await expect(title(page)).toHaveText('Evening');
  deletion.release();
  await expect(title(page)).toHaveText('Scenes');
  await expect(row(page, 'Evening')).toHaveCount(0);
});

test('a scene ends as the phone that saved it last has shown it', async ({ app, home, page }) => {
  const screen = page.locator('page-edit-scene');
  const rows = screen.locator('.list-item');
  await app.signIn();
  await openScenes(app);
  await row(page, 'Evening').click();
  await expect(row(page, 'Desk Plug')).toBeVisible();
  await button(page, 'EDIT').click();
  // Opening the device list causes a new read of the devices. The two steps back lead from there
  // to the edit page and then to the scene.
  await button(page, 'Add Device').click();
  await expect(page.getByRole('checkbox', { name: 'Alarm' })).toBeVisible();
  await back(page);
  await back(page);
  // The devices have been read anew: the rows keep their rooms.
  await button(page, 'EDIT').click();
  await expect(rows.first()).toHaveText(/Hall Dimmer\s*Kitchen/);

  // Changes the model behind the open editor, as another phone would: new name, plug taken out,
  // siren added.
  const [evening] = home.model.scenes;
  evening!.name = 'Theirs';
  evening!.commands = [
    ...evening!.commands.filter(({ uid }) => uid !== 'pl'),
    { ...command('si', ON, 'true'), commandUid: 'X' },
  ];
  // Removing a device makes this a change of commands, so the list shown in the editor decides.
  // The plug returns, the siren goes, and the name is Evening again.
  await button(page, 'Remove Hall Dimmer').click();
  await screen.getByRole('button', { name: 'DONE' }).click();
  await expect(row(page, 'Evening')).toContainText('2 DEVICES');
  // Fields left out are not compared, but the array must have exactly these three commands.
  expect(home.model.scenes[0]).toMatchObject({
    name: 'Evening',
    commands: [{ uid: 'th' }, { uid: 'th' }, { uid: 'pl', memberValue: 'true' }],
  });
});

test('a scene that is only renamed keeps what another phone has added', async ({
  app,
  home,
  page,
}) => {
  await app.signIn();
  await openScenes(app);
  await row(page, 'Movie').click();
  await expect(row(page, 'Desk Plug')).toBeVisible();
  // Keeps a reference to the model's own object. The siren is added after the scene page was
  // opened, so only a new read can bring it into the editor.
  const movie = home.model.scenes[1]!;
  movie.commands = [...movie.commands, { ...command('si', ON, 'true'), commandUid: 'X' }];

  const read = home.next('I', 'GET', 'odm/automation/scenes/').hold();
  await button(page, 'EDIT').click();
  await read.arrived;
  await expect(spinner(page)).toBeVisible();
  // A second tap while the read is held must not open a second editor; two of them would double
  // the three rows expected below.
  await button(page, 'EDIT').click();
  read.release();
  const editor = page.locator('page-edit-scene');
  await expect(editor.locator('.list-item')).toHaveText([/Desk Plug/, /Alarm/, /Add Device/]);
  await back(page);
  await button(page, 'EDIT').dblclick();
  await page.getByRole('textbox', { name: 'Scene Name' }).fill('Cinema');
  await editor.getByRole('button', { name: 'DONE' }).click();
  await expect(row(page, 'Cinema')).toContainText('2 DEVICES');
  // Compared with the test before: here just the name was changed, and the added siren survives
  // the save.
  expect(movie.commands.map(({ uid }) => uid)).toEqual(['pl', 'si']);
});

test('an open row stays that of its scene when another scene goes', async ({ app, home, page }) => {
  await app.signIn();
  await openScenes(app);
  await row(page, 'Evening').click();
  const deletion = home.next('I', 'POST', 'odm/automation/scenes/delete/s1').hold();
  await button(page, 'Delete Scene').click();
  await button(page, 'Delete').click();
  await deletion.arrived;
  await back(page);
  await expect(title(page)).toHaveText('Scenes');
  // Movie is slid open while Evening, the row above it, is still there. When the deletion ends,
  // Movie moves up one place and must stay open; state kept by position would then belong to Bare.
  const run = await uncover(page, 'Movie');
  deletion.release();
  await expect(row(page, 'Evening')).toHaveCount(0);
  asked(app);
  await run.click();
  // Each poll empties the log, so the expected request has to turn up whole in one look. That
  // works because a single request is awaited.
  await expect.poll(() => asked(app)).toEqual(['POST automation/scenes/s2/scenecontroller/run']);
});

test('a scene that is saved beneath another tab or changed on the way home shows there', async ({
  app,
  home,
  page,
}) => {
  await app.signIn();
  await openScenes(app);
  await row(page, 'Movie').click();
  await expect(row(page, 'Desk Plug')).toBeVisible();
  await button(page, 'EDIT').click();
  await page.getByRole('textbox', { name: 'Scene Name' }).fill('Cinema');
  const save = home.next('I', 'POST', 'odm/automation/scenes/s2').hold();
  await page.locator('page-edit-scene').getByRole('button', { name: 'DONE' }).click();
  await save.arrived;
  // The save is still held when the user switches tabs, so its answer reaches an edit page that is
  // out of sight.
  await app.openTab('Profile');
  save.release();
  await expect.poll(() => home.model.scenes[1]!.name).toBe('Cinema');
  await app.openTab('Home');
  // The edit page has closed itself beneath the other tab, leaving the list with the new name.
  await expect(title(page)).toHaveText('Scenes');
  await row(page, 'Cinema').click();

  const favourite = home.next('I', 'POST', 'odm/automation/scenes/s2').hold();
  await page.getByText('Favorite', { exact: true }).click();
  await favourite.arrived;
  await back(page);
  await expect(title(page)).toHaveText('Scenes');
  // Home is reached before the favourite is stored, so the tile must be absent at first. After the
  // release it has to appear without another visit to the page.
  await back(page);
  await expect(tile(page, 'Evening')).toBeAttached();
  await expect(tile(page, 'Cinema')).toHaveCount(0);
  favourite.release();
  await expect(tile(page, 'Cinema')).toBeAttached();
});
