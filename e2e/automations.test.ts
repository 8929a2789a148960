/*
 * Drives the automation pages against a simulated home and checks both what the user sees and what
 * the app sends. Before each test the home gets the same devices, scene and two rules, and a test
 * may change that model before it signs in. With home.next a test stages the answer to a coming
 * request: a failure, a refusal, or one that is held until release, which fixes the order of
 * answers and page changes. The requests are read through asked and writes, which empty the list
 * as they read; a bare asked(app) therefore marks where the next step begins.
 */
import type { Locator, Page } from '@playwright/test';

import { device } from '../simulator/home.ts';
import type { AutomationRule } from '../simulator/model.ts';
import { type App, button, expect, slide, spinner, takeRequests, test, title } from './fixtures.ts';

/**
 * The gray of a button that has nothing to do yet. It still takes clicks, so the tests look at its
 * colour and then at what a click leaves undone.
 */
const DISABLED = 'rgb(222, 222, 222)';
const LEGIBLE = 'rgb(74, 88, 116)';
/**
 * The path as home.next wants it. In what asked returns, the same address is shortened:
 * odm/automation/rules/r1 reads rules/r1.
 */
const RULES = 'odm/automation/rules';

const controller = { ruleType: 'IF-THEN', for: '0' } as const;

/** Opened when the sensor sends true. */
const OPENED = {
  uid: 'ct',
  memberProperty: 'IPSOOnOffSwitch/0/digitalInputState',
  memberValue: true,
  constraint: 'eq',
} as const;
/**
 * Both conditions must hold. The page tells the first as WHEN and the second as BUT ONLY. The uids
 * are those of the devices that are set up before each test.
 */
const WARM: AutomationRule = {
  endpointclientname: 'r1',
  name: 'Warm',
  eventSeverity: 'Info',
  ruleController: { enable: 1, allOranyCondition: 'ALL', appType: 0, ...controller },
  conditions: [
    {
      uid: 'ms',
      memberProperty: 'IPSOTemperature/0/sensorValue',
      memberValue: 25,
      constraint: 'gt',
      conditionUid: 'c1',
    },
    { ...OPENED, conditionUid: 'c2' },
  ],
  commands: [
    {
      uid: 'pl',
      memberProperty: 'IPSOActuation/0/onOff',
      memberValue: 'true',
      commandType: 0,
      commandUid: 'm1',
    },
  ],
};
/**
 * One condition carries both the time and the days, and the page splits it: 7:05 becomes WHEN,
 * mon,wed becomes BUT ONLY. It starts switched off, and its command names a scene, not a device.
 */
const MORNING: AutomationRule = {
  endpointclientname: 'r2',
  name: 'Morning',
  eventSeverity: 'Info',
  ruleController: { enable: 0, allOranyCondition: 'ANY', appType: 1, ...controller },
  conditions: [{ hh: 7, mm: 5, ss: 0, days: 'mon,wed', conditionUid: 'c3' }],
  commands: [{ uid: 's1', commandType: 1, commandUid: 'm2' }],
};

/**
 * The text may be any part of the row and its case does not count, so no rule's name may occur in
 * another row.
 */
const row = (page: Page, name: string) => page.locator('.sliding-row', { hasText: name });
/** A rule's sentences from top to bottom, each with its lines, the words between them included. */
const sentences = (page: Page) =>
  page
    .locator('.ov-rule:visible')
    .last()
    .locator('.ov-rule-word, .ov-sentence, .ov-rule-part, .add');
const done = (page: Page) => button(page, 'DONE');

test.beforeEach(({ app: { home } }) => {
  // Ties the devices to the room below by its id; from there the sentences get the word Kitchen.
  const inKitchen = { isCollectionMember: 'r' };
  home.model.rooms = [{ endpointclientname: 'r', name: 'Kitchen' }];
  home.model.devices = [
    device('contactsensor', 'ct', 'Back Door', inKitchen),
    device('multisensor', 'ms', 'Hall Sensor', inKitchen),
    device('plug', 'pl', 'Desk Plug', inKitchen),
  ];
  home.model.scenes = [
    {
      endpointclientname: 's1',
      name: 'Evening',
      sceneController: { isFavourite: false, status: 'idle' },
      commands: [],
    },
  ];
  // The tests and the home change rules in place. Without the copy, a change would stay in the
  // constants and reach the next test.
  home.model.rules = structuredClone([WARM, MORNING]);
});

/** The page in view once no other one comes or goes; until then there is none. */
const SHOWN = '.ion-page:not(.ion-page-hidden)';
/**
 * Takes a shown page that has no other shown page before or after it among its siblings. While one
 * page slides over another both are shown, so nothing matches and a click waits.
 */
const pageAtRest = (page: Page) =>
  page.locator(`ion-tab:visible ion-nav > ${SHOWN}:not(${SHOWN} ~ *, :has(~ ${SHOWN}))`);

/**
 * Looks for the control in the resting page alone, so a button of the same name on a page beneath
 * is not hit. Text stands for a button's name.
 */
async function tap(page: Page, control: string | Locator): Promise<void> {
  const place = pageAtRest(page);
  await (typeof control === 'string' ? button(place, control) : place.locator(control)).click();
}

const back = (page: Page) => tap(page, 'Back');

/** What the IoT module was asked since the last look, as "POST rules/r1 {…}". */
const asked = (app: App) =>
  takeRequests(app, /^odm\//).map((request) => request.replace('automation/', ''));

/**
 * The reads are taken off the list as well; a test that wants them has to call asked instead.
 */
const writes = (app: App) => asked(app).filter((request) => !request.startsWith('GET'));

async function openRules(app: App): Promise<void> {
  await app.signIn();
  await app.openTab('Automations');
  await expect(title(app.page)).toHaveText('AUTOMATION');
  // The first reading of the rules is over here, so it cannot mix with the requests of the next
  // step.
  await expect(spinner(app.page)).toHaveCount(0);
}

async function openRule(app: App, name: string): Promise<void> {
  await row(app.page, name).click();
  await expect(title(app.page)).toHaveText(name);
  // The sentences can stand before all that they name is loaded. Tests that depend on it also wait
  // for a word such as EXECUTE.
  await expect(sentences(app.page).first()).toBeVisible();
}

async function startRule({ page }: App, name: string): Promise<void> {
  await tap(page, 'Add automation');
  await page.getByRole('textbox', { name: 'Name' }).click();
  // Typed key by key, unlike a fill, which puts the text in without key events.
  await page.keyboard.type(name);
  // The second click must not open a second page or skip one.
  await button(page, 'NEXT').dblclick();
  await expect(title(page)).toHaveText('New Automation');
}

test('the rules are listed and switched by a slide', async ({ app, home, page }) => {
  // Staged before the sign-in, because the list is read as soon as its tab opens.
  home.next('I', 'GET', RULES).answer({ status: 503 });
  await openRules(app);
  await expect(app.banner()).toHaveText('Access to the Gateway timed out.');
  await expect(page.getByText('No Automations Yet')).toBeHidden();
  await tap(page, 'Close');
  await expect(app.banner()).toBeHidden();

  // Leaving the tab and coming back makes the list read the rules again, this time with success.
  await app.openTab('Profile');
  await app.openTab('Automations');
  await expect(page.locator('.sliding-row .name')).toHaveText(['Warm', 'Morning']);
  await expect(button(page, 'Warm Enabled')).toBeVisible();
  await expect(button(page, 'Morning Disabled')).toBeVisible();
  asked(app);
  const warm = row(page, 'Warm');
  // The first attempt fails, and the row has to return to the state that the home still has.
  home.next('I', 'POST', `${RULES}/r1`).answer({ status: 500 });
  await slide(page, warm, -70);
  await tap(page, 'off');
  await expect(app.banner()).toHaveText('Connection failed! Please try again.');
  await expect(warm.locator('.list-item--on:not(.list-item--animate)')).toBeVisible();
  // Pulled the other way this time: the buttons on both sides carry the same word, the state that
  // a tap brings.
  await slide(page, warm, 70);
  await tap(page, 'off');
  await expect(warm.locator('.list-item--off')).toBeVisible();
  // A double tap whose first half is through already does not switch back.
  await warm.locator('[data-side=start]').dispatchEvent('click', { detail: 2 });
  await slide(page, warm, 70);
  await expect(button(page, 'on')).toBeVisible();
  // One for the attempt that failed and one for the next. The click with detail 2 has sent
  // nothing.
  const off = 'POST rules/r1 {"ruleController":{"enable":0}}';
  expect(writes(app)).toEqual([off, off]);

  // A rule that tells no state has a button without a word, which switches it on.
  const { ruleController: _, ...unmarked } = WARM;
  home.model.rules = [unmarked as AutomationRule];
  await app.openTab('Profile');
  await app.openTab('Automations');
  await expect(page.locator('.sliding-row')).toHaveCount(1);
  // Tapped without a slide before it.
  await tap(page, warm.locator('[data-side=start]'));
  await expect(warm.locator('.list-item--on:not(.list-item--animate)')).toBeVisible();
  await slide(page, warm, -70);
  await expect(warm.locator('[data-side=end]')).toHaveText('off');

  // With no rules left, the page offers a button of its own that leads to the same form.
  home.model.rules = [];
  await app.openTab('Profile');
  await app.openTab('Automations');
  await tap(page, 'ADD AN AUTOMATION');
  await expect(title(page)).toHaveText('NEW AUTOMATION');
});

test('a rule reads as one sentence and is switched on its page', async ({ app, home, page }) => {
  await openRules(app);
  asked(app);
  await openRule(app, 'Warm');
  // Each sentence's texts run together without spaces: device, room, then what is awaited or done.
  // The command stands between the first condition and the other one.
  await expect(sentences(page)).toHaveText([
    'WHEN',
    'Hall SensorKitchenIS MORE THAN 25°',
    'DO',
    'Desk PlugKitchenTURN ON',
    'BUT ONLY',
    'Back DoorKitchenIS OPENED',
  ]);
  const reads = asked(app);
  // The first three reads may come in any order, so they are sorted. The devices are read once
  // more at the end, and that one is taken off first.
  expect(reads.pop()).toBe('GET smartdevices/');
  expect(reads.sort()).toEqual(['GET collections?type=room', 'GET scenes/', 'GET smartdevices/']);
  await page.getByRole('switch', { name: 'Enabled' }).click();
  await expect.poll(() => home.model.rules[0]!.ruleController.enable).toBe(0);
  expect(writes(app)).toEqual(['POST rules/r1 {"ruleController":{"enable":0}}']);

  // The list shows at once what the page has changed.
  const reading = home.next('I', 'GET', RULES).hold();
  await back(page);
  await expect(row(page, 'Warm').locator('.list-item--off')).toBeVisible();
  await reading.arrived;
  reading.release();

  await openRule(app, 'Morning');
  await expect(sentences(page)).toHaveText([
    'WHEN',
    '7:05 AMTIME',
    'DO',
    'EveningEXECUTE',
    'BUT ONLY',
    'mon,wedDAYS',
  ]);
  const enabled = page.getByRole('switch', { name: 'Enabled' });
  // A refused connection, unlike an error status, gives the message that there is none.
  home.next('I', 'POST', `${RULES}/r2`).refuse();
  await enabled.click();
  await expect(app.banner()).toHaveText('No connection');
  await tap(page, 'Done');
  await expect(app.banner()).toBeHidden();
  // It says again what the home says.
  await expect(enabled).not.toBeChecked();
  await expect(enabled).toBeEnabled();
});

test('a stored schedule is renamed, and only its name is sent', async ({ app, page }) => {
  await openRules(app);
  await openRule(app, 'Morning');
  await expect(page.getByText('EXECUTE')).toBeVisible();
  asked(app);
  // The second click must not open the editor twice.
  await button(page, 'EDIT').dblclick();
  await expect(sentences(page)).toHaveText([
    'WHEN',
    '7:05 AMTIME',
    'Do',
    'EveningEXECUTE',
    'BUT ONLY',
    'MON, WEDDAYS',
  ]);
  await expect(done(page)).toHaveCSS('color', DISABLED);
  await tap(page, 'DONE');
  // These are the reads with which the editor opened. DONE has added nothing, as nothing was
  // changed.
  expect(asked(app)).toEqual(['GET rules', 'GET collections?type=room']);

  const name = page.getByRole('textbox', { name: 'Name' });
  await name.click();
  // A sign that names may not have. Once it is gone the name is the stored one again, and DONE
  // goes back to gray.
  await page.keyboard.type('#');
  await expect(app.banner()).toHaveText(/^Please enter valid name/);
  await page.keyboard.press('Backspace');
  await expect(app.banner()).toBeHidden();
  await expect(done(page)).toHaveCSS('color', DISABLED);
  // Pasted text comes without a key.
  await name.fill('Dawn');
  await tap(page, 'DONE');
  await expect(row(page, 'Dawn')).toBeVisible();
  // Neither conditions nor commands are in the request. Only allOranyCondition goes along with the
  // name, with its stored value.
  expect(asked(app)).toEqual([
    'GET rules',
    'POST rules/r2 {"name":"Dawn","ruleController":{"allOranyCondition":"ANY"}}',
    'GET rules',
  ]);
});

test('the days and the time of a stored schedule are changed', async ({ app, home, page }) => {
  home.model.rules[1]!.conditions = [{ hh: 7, mm: 30, ss: 0, days: 'mon,wed', conditionUid: 'c3' }];
  // Opens the stored schedule in the editor, makes one change, saves and returns the first write.
  // The list is emptied just before the change, so the reads of the opening do not count.
  const schedule = async (change: () => Promise<void>) => {
    await openRule(app, 'Morning');
    await expect(page.getByText('EXECUTE')).toBeVisible();
    await tap(page, 'EDIT');
    await expect(page.getByText('MON, WED')).toBeVisible();
    asked(app);
    await change();
    await tap(page, 'DONE');
    await expect(title(page)).toHaveText('AUTOMATION');
    const [write] = writes(app);
    return write;
  };
  // The condition keeps its conditionUid, which tells the home that c3 is changed and not a new
  // one added.
  const sent = (condition: string) =>
    `POST rules/r2 {"conditions":[{${condition},"conditionUid":"c3"}],` +
    '"ruleController":{"allOranyCondition":"ANY"}}';
  await openRules(app);

  const moved = await schedule(async () => {
    await tap(page, page.getByText('MON, WED'));
    // Friday is put in and taken out again, so the days end as they began. Next still counts as a
    // change, and DONE sends the condition with its old values.
    await tap(page, 'Friday');
    await tap(page, 'Friday');
    await tap(page, 'Next');
  });
  expect(moved).toBe(sent('"hh":7,"mm":30,"ss":0,"days":"mon,wed"'));

  const later = await schedule(async () => {
    // Taking the time out leaves the days in place; the new time joins them in the same condition.
    await tap(page, 'Remove the time');
    await tap(page, 'Add Trigger WHEN');
    await page.getByLabel('Select Time').fill('19:05');
    await tap(page, 'Next');
  });
  // The time from the field is sent as text, "19" and "05", while the stored 7 and 30 above went
  // back as numbers.
  expect(later).toBe(sent('"hh":"19","mm":"05","ss":0,"days":"mon,wed"'));
});

test('a rule is deleted once it is confirmed', async ({ app, home, page }) => {
  await openRules(app);
  await openRule(app, 'Warm');
  const remove = button(page, 'Delete Automation');
  await remove.click();
  await expect(page.getByText('Confirm Deletion')).toBeVisible();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect(page.getByText('Confirm Deletion')).toBeHidden();
  home.next('I', 'DELETE', `${RULES}/r1`).answer({ status: 500 });
  asked(app);
  await remove.click();
  await page.getByRole('button', { name: 'Delete', exact: true }).click();
  await expect(app.banner()).toHaveText('500 Internal Server Error');
  // The question can be asked again after a failure, and Cancel still leaves the rule alone.
  await remove.click();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await back(page);
  await expect(row(page, 'Warm')).toBeVisible();

  // Its success waits until the page is on top again.
  await openRule(app, 'Warm');
  // Held so that the user can move on to deeper pages before the home answers.
  const deletion = home.next('I', 'DELETE', `${RULES}/r1`).hold();
  await remove.click();
  await page.getByRole('button', { name: 'Delete', exact: true }).click();
  await deletion.arrived;
  await tap(page, 'EDIT');
  await tap(page, 'Notification Settings');
  await expect(title(page)).toHaveText('Notification Settings');
  deletion.release();
  // The home has carried out the deletion by now, but the page in view is still the notification
  // settings.
  await expect.poll(() => home.model.rules.length).toBe(1);
  // The test takes a single step back; the rest of the way to the list is the app's own doing.
  await back(page);
  await expect(title(page)).toHaveText('AUTOMATION');
  await expect(row(page, 'Morning')).toBeVisible();
  await expect(row(page, 'Warm')).toBeHidden();
  // One that failed and one that was held. The two cancelled questions have sent nothing.
  expect(writes(app)).toEqual(['DELETE rules/r1', 'DELETE rules/r1']);
});

test('a change that ends after its page shows wherever the user is', async ({
  app,
  home,
  page,
}) => {
  // The result's arrived settles once the request has reached the home. Waiting for it makes sure
  // that the change is under way before the page is left.
  const hold = (method: 'POST' | 'DELETE') => home.next('I', method, `${RULES}/r1`).hold();
  await openRules(app);
  await openRule(app, 'Warm');
  await tap(page, 'EDIT');
  await tap(page, 'Remove Back Door');
  const save = hold('POST');
  await tap(page, 'DONE');
  await save.arrived;
  // The editor closes with its save still open, so the rule's page goes on showing the old
  // condition.
  await tap(page, 'CANCEL');
  await expect(sentences(page).last()).toContainText('IS OPENED');
  // The editor would start from the old conditions, and the next save bring them back.
  await tap(page, 'EDIT');
  // Released after EDIT was tapped: the editor has to begin with what this save leaves, one
  // condition less.
  save.release();
  await expect(title(page)).toHaveText('Edit Automation');
  await expect(sentences(page).first()).toBeVisible();
  await expect(page.getByText('IS OPENED')).toHaveCount(0);
  await tap(page, 'CANCEL');

  const enabled = page.getByRole('switch', { name: 'Enabled' });
  const off = hold('POST');
  await enabled.click();
  await off.arrived;
  await back(page);
  // Nothing is confirmed yet, so both the list and the newly opened page show the old state.
  await expect(row(page, 'Warm').locator('.list-item--on')).toBeVisible();
  await openRule(app, 'Warm');
  await expect(enabled).toBeChecked();
  // The page now in view is not the one that sent the request, and its switch must turn all the
  // same.
  off.release();
  await expect(enabled).not.toBeChecked();

  // Again the rule's page is opened anew while the request is under way. When the deletion
  // succeeds, this second page has to give way to the list.
  const deletion = hold('DELETE');
  await button(page, 'Delete Automation').click();
  await page.getByRole('button', { name: 'Delete', exact: true }).click();
  await deletion.arrived;
  await back(page);
  await openRule(app, 'Warm');
  deletion.release();
  await expect(title(page)).toHaveText('AUTOMATION');
  await expect(row(page, 'Morning')).toBeVisible();
  await expect(row(page, 'Warm')).toHaveCount(0);
});

test('the list shows what began on it or before it, also after another tab', async ({
  app,
  home,
  page,
}) => {
  await openRules(app);
  // Held while the user visits another tab and starts a new rule, and let go with the editor in
  // view.
  const off = home.next('I', 'POST', `${RULES}/r1`).hold();
  await slide(page, row(page, 'Warm'), -70);
  await tap(page, 'off');
  await off.arrived;
  await app.openTab('Profile');
  await app.openTab('Automations');
  await startRule(app, 'Lamp');
  off.release();
  await addOpenedDoor(page);
  await addPlugAction(page);
  const creation = home.next('I', 'POST', `${RULES}/`).hold();
  await tap(page, 'DONE');
  await creation.arrived;
  // CANCEL takes back the page, not the request. The rule is missing from the list until the home
  // has created it, then appears without another step by the user.
  await tap(page, 'CANCEL');
  await expect(row(page, 'Warm').locator('.list-item--off')).toBeVisible();
  await expect(row(page, 'Lamp')).toHaveCount(0);
  creation.release();
  await expect(row(page, 'Lamp')).toBeVisible();
});

test('a rule that is saved beneath the next page is saved once', async ({ app, home, page }) => {
  await openRules(app);
  await openRule(app, 'Warm');
  await tap(page, 'EDIT');
  await tap(page, 'Remove Back Door');
  asked(app);
  // The condition's page opens while DONE already saves the editor under it.
  await tapTogether(pageAtRest(page).getByText('IS MORE THAN 25°'), done(page));
  await expect(title(page)).toHaveText('Multisensor');
  await expect.poll(() => home.model.rules[0]!.conditions.length).toBe(1);
  // Since the save is through, the way back leads to the list and not to the editor, where DONE
  // could be tapped again.
  await back(page);
  await expect(title(page)).toHaveText('AUTOMATION');
  expect(writes(app)).toHaveLength(1);
});

test('a rule that is only renamed keeps what another phone has added', async ({
  app,
  home,
  page,
}) => {
  await openRules(app);
  await openRule(app, 'Warm');
  const rule = home.model.rules[0]!;
  const added = { ...rule.conditions[0]!, commandUid: undefined, conditionUid: 'theirs' };
  // Put straight into the home's model after the rule's page has been loaded, as if another phone
  // had saved it.
  rule.conditions = [...rule.conditions, added];
  await tap(page, 'EDIT');
  await page.getByRole('textbox', { name: 'Name' }).fill('Hot');
  await tap(page, 'DONE');
  await expect(row(page, 'Hot')).toBeVisible();
  expect(rule.conditions).toContainEqual(expect.objectContaining({ conditionUid: 'theirs' }));
});

test('EDIT waits for what the editor needs', async ({ app, home, page }) => {
  await openRules(app);
  // Staged before the rule is opened, so that EDIT is tapped while the scenes are still on their
  // way.
  const scenes = home.next('I', 'GET', 'odm/automation/scenes/').hold();
  await row(page, 'Morning').click();
  await tap(page, 'EDIT');
  await scenes.arrived;
  // EDIT has been tapped, yet the rule's page stays until the scenes are there; its action names
  // one.
  await expect(title(page)).toHaveText('Morning');
  scenes.release();
  await expect(title(page)).toHaveText('Edit Automation');
  await expect(page.getByText('EXECUTE').last()).toBeVisible();
});

test('a stored rule that was still being fetched leaves nothing to the next new one', async ({
  app,
  home,
  page,
}) => {
  await openRules(app);
  await openRule(app, 'Warm');
  await expect(page.getByText('TURN ON')).toBeVisible();
  // Held so that the editor is left before its rooms arrive. The late answer then falls into the
  // editor of a new rule.
  const rooms = home.next('I', 'GET', 'odm/collections').hold();
  await tap(page, 'EDIT');
  await rooms.arrived;
  await tap(page, 'CANCEL');
  await expect(title(page)).toHaveText('Warm');
  await back(page);
  await startRule(app, 'Fresh');
  rooms.release();
  // Nothing on the page tells that the late answer has been dealt with. Without the pause, the
  // check below could pass before any harm is done.
  await page.waitForTimeout(300);
  await expect(sentences(page)).toHaveText([
    'Add TriggerWHEN',
    'Add ActionDo',
    'Add conditionBut Only...',
  ]);
});

/** Two fingers, or one that is faster than the next page. */
async function tapTogether(first: Locator, second: Locator): Promise<void> {
  // Both clicks happen in one go inside the page, with no time for it to change in between. Two
  // clicks by the test would each wait for the page to settle.
  await first.evaluate(
    (one, other) => {
      (one as HTMLElement).click();
      (other as HTMLElement).click();
    },
    await second.elementHandle(),
  );
}

/** Ticks what a rule waits for or does. */
const tick = (page: Page, name: string | RegExp) => page.getByRole('checkbox', { name }).click();
/**
 * The last switch of the resting page, which on the pages for a value is the one that sets it.
 */
const toggle = (page: Page) => tap(page, page.getByRole('switch').last());

/** From the editor: the sensor is opened, the condition true. */
async function addOpenedDoor(page: Page): Promise<void> {
  await tap(page, 'Add Trigger WHEN');
  await tap(page, 'Sensor');
  await tick(page, /Back Door/);
  await expect(title(page)).toHaveText('Contactsensor');
  // A new condition starts with the switch off, which means closed; one tap makes it opened.
  await toggle(page);
  await tap(page, 'DONE');
  await expect(page.getByRole('checkbox', { name: /Back Door/ })).toBeChecked();
  // The first DONE leads back to the list of sensors, now with a tick, and this one to the editor.
  // It must be a new rule's, as the title is checked next.
  await tap(page, 'DONE');
  await expect(title(page)).toHaveText('New Automation');
}

async function addPlugAction(page: Page): Promise<void> {
  await tap(page, 'Add Action Do');
  await tick(page, /Desk Plug/);
  await expect(title(page)).toHaveText('Plug');
  await toggle(page);
  // Unlike with sensors, a single DONE leads back to the editor: a rule is given one action here,
  // so there is no list to finish.
  await tap(page, 'DONE');
  await expect(page.getByText('TURN ON', { exact: true })).toBeVisible();
}

/**
 * The same action as in WARM, without a commandUid, because a new command has none to send.
 */
const PLUG_ON = {
  uid: 'pl',
  memberProperty: 'IPSOActuation/0/onOff',
  memberValue: 'true',
  commandType: 0,
};

test('a rule is built of sensors and one action', async ({ app, page }) => {
  await openRules(app);
  asked(app);
  await startRule(app, 'Lamp');
  expect(asked(app)).toEqual([]);
  // There is no trigger yet, so this leads nowhere: the next step finds the editor still in view,
  // and no further reads are made for it.
  await tap(page, 'Add condition But Only...');
  await addOpenedDoor(page);
  expect(asked(app)).toEqual(['GET smartdevices/', 'GET collections?type=room']);
  await addPlugAction(page);
  await tap(page, 'Add condition But Only...');
  await tick(page, /TEMPERATURE/);
  await tap(page, page.getByText('Greater than'));
  await tap(page, 'DONE');
  // Both pages have a DONE. Waiting until this one is gone keeps the next tap from hitting it
  // again.
  await expect(title(page)).not.toHaveText('Multisensor');
  await tap(page, 'DONE');
  // Conditions of a new rule are told with the value first, the action with the device first. The
  // pattern for the temperature allows 21, 21.5, 22 and 22.5, as the control's first value is not
  // fixed here.
  await expect(sentences(page)).toHaveText([
    'WHEN',
    'IS OPENEDKitchenBack Door',
    'Do',
    'Desk PlugKitchenTURN ON',
    'BUT ONLY',
    /^IS MORE THAN 2[12](\.5)?°KitchenHall Sensor$/,
    'Add',
  ]);
  await button(page, 'Remove Hall Sensor').dblclick();
  await expect(button(page, 'Add condition But Only...')).toBeVisible();
  asked(app);
  // Two clicks, but the list below holds a single POST, so one rule is created.
  await done(page).dblclick();
  await expect(row(page, 'Lamp')).toBeVisible();
  // Compared as text, so the order of the keys counts as well. With a single condition ANY is
  // sent, where WARM with its two has ALL.
  expect(asked(app)).toEqual([
    'POST rules/ ' +
      JSON.stringify({
        name: 'Lamp',
        conditions: [OPENED],
        ruleController: {
          enable: 1,
          allOranyCondition: 'ANY',
          ruleType: 'IF-THEN',
          appType: 0,
          for: '0',
        },
        commands: [PLUG_ON],
      }),
    'GET rules',
  ]);
});

test('a rule for a time of day keeps nothing of a trigger that was taken out', async ({
  app,
  home,
  page,
}) => {
  await openRules(app);
  await startRule(app, 'Night');
  await addOpenedDoor(page);
  await tap(page, 'Add condition But Only...');
  await tick(page, /HUMIDITY/);
  await expect(title(page)).toHaveText('Multisensor');
  await tap(page, 'DONE');
  await expect(page.getByRole('checkbox', { name: /HUMIDITY/ })).toBeChecked();
  await tap(page, 'DONE');
  // The humidity was a condition to this trigger. Once a time takes the trigger's place, it must
  // be gone too, as the sentences below show.
  await tap(page, 'Remove Back Door');

  await tap(page, 'Add Trigger WHEN');
  await tap(page, 'Time');
  const next = button(page, 'Next');
  await expect(next).toHaveCSS('color', DISABLED);
  await expect(page.getByText('–:––')).toHaveCSS('color', LEGIBLE);
  // No time is chosen yet, so the click must leave the page as it is; the field for the time is
  // still there in the next step.
  await next.click();
  await page.getByLabel('Select Time').fill('07:05');
  await next.dblclick();
  await expect(sentences(page)).toHaveText([
    'WHEN',
    '07:05 AMTIME',
    'Add ActionDo',
    'Add conditionBut Only...',
  ]);
  // DONE shows without a word what is missing.
  await tap(page, 'DONE');
  const missing = page.locator('.ov-rule-part.bad');
  // Both parts that are empty are marked; the trigger has its time and is not.
  await expect(missing).toHaveText([/Add Action/, /Add condition/]);
  await tap(page, 'Add condition But Only...');
  await tap(page, 'Saturday');
  // Tapped after Saturday but told before it: the days are put in the order of the week.
  await tap(page, 'Wednesday');
  await next.click();
  await expect(page.getByText('WED, SAT')).toBeVisible();
  // The marks go away with the next change, although the action is still missing.
  await expect(missing).toHaveCount(0);
  await addPlugAction(page);

  // Each refusal leaves the editor open with all that was entered, so DONE can be tapped again. A
  // known code has its own message; otherwise the status text of the answer is put into a general
  // one.
  const creation = () => home.next('I', 'POST', `${RULES}/`);
  creation().answer({ status: 400, body: { code: 2076 } });
  await tap(page, 'DONE');
  await expect(app.banner()).toHaveText('Maximum limit reached.');
  creation().answer({ status: 400, body: { status: 'Busy' } });
  await tap(page, 'DONE');
  await expect(app.banner()).toHaveText('Automation creation failed, Busy. Please try later');
  await tap(page, 'DONE');
  await expect(row(page, 'Night')).toBeVisible();
  // The third rule, after Warm and Morning. Time and days are in one condition, and appType is 1
  // as in MORNING, not 0 as for sensors.
  expect(home.model.rules[2]).toMatchObject({
    conditions: [{ hh: '07', mm: '05', ss: 0, days: 'wed,sat' }],
    ruleController: { appType: 1 },
  });
});

test('the action of a stored rule is replaced, and the old one removed', async ({ app, page }) => {
  await openRules(app);
  await openRule(app, 'Warm');
  await tap(page, 'EDIT');
  await tap(page, 'Remove Desk Plug');
  await tap(page, 'Add Action Do');
  await expect(page.getByRole('checkbox', { name: 'Morning' })).toBeVisible();
  // Other rules are offered as an action, but not the rule that is being edited.
  await expect(page.getByRole('checkbox', { name: 'Warm' })).toHaveCount(0);
  // A second row that is tapped at once is not chosen.
  const scene = page.getByRole('checkbox', { name: /Evening/ });
  await tapTogether(page.getByRole('checkbox', { name: /Desk Plug/ }), scene);
  await expect(title(page)).toHaveText('Plug');
  // Leaving the plug's page without DONE chooses nothing, so the plug is not taken either.
  await back(page);
  await expect(scene).not.toBeChecked();
  // A scene has no value to set, so one click chooses it and closes the list.
  await scene.click();
  await expect(page.getByText('EXECUTE')).toBeVisible();

  // What is wrong with a pasted name can be read before the rest is saved.
  await page.getByRole('textbox', { name: 'Name' }).fill('Warm!');
  asked(app);
  await tap(page, 'DONE');
  await expect(app.banner()).toHaveText(/^Please enter valid name/);
  expect(writes(app)).toEqual([]);
  // The second DONE saves what else was changed; the request below has no name in it.
  await tap(page, 'DONE');
  await expect(title(page)).toHaveText('AUTOMATION');
  // The new command comes without a commandUid. The old one is sent as its bare commandUid m1,
  // which is how the home is told to remove it.
  expect(writes(app)).toEqual([
    'POST rules/r1 {"commands":[{"uid":"s1","commandType":1},{"commandUid":"m1"}],' +
      '"ruleController":{"allOranyCondition":"ALL"}}',
  ]);
});

test('a rule can switch another one', async ({ app, home, page }) => {
  await openRules(app);
  await openRule(app, 'Warm');
  await tap(page, 'EDIT');
  await tap(page, 'Remove Desk Plug');
  await tap(page, 'Add Action Do');
  await tick(page, 'Morning');
  await expect(title(page)).toHaveText('Morning');
  asked(app);
  await toggle(page);
  await tap(page, 'DONE');
  await expect(page.getByText('ACTIVATE', { exact: true })).toBeVisible();
  // A tap on the sentence opens the action again with its value, so one more toggle turns it
  // round.
  await tap(page, page.getByText('ACTIVATE', { exact: true }));
  await expect(title(page)).toHaveText('Morning');
  await toggle(page);
  await tap(page, 'DONE');
  await expect(page.getByText('DEACTIVATE', { exact: true })).toBeVisible();
  await tap(page, 'DONE');
  await expect(title(page)).toHaveText('AUTOMATION');
  // commandType is 2 for a rule, where a device has 0 and a scene 1, and the value is a real
  // false, not a text.
  expect(writes(app)).toEqual([
    'POST rules/r1 {"commands":[{"uid":"r2","commandType":2,"memberValue":false},' +
      '{"commandUid":"m1"}],"ruleController":{"allOranyCondition":"ALL"}}',
  ]);
  // Choosing what the action does must not switch the other rule itself; it is still off as at the
  // start.
  expect(home.model.rules[1]!.ruleController.enable).toBe(0);
});

test('a condition opens with its value, unless its sensor sleeps', async ({ app, home, page }) => {
  // Set before the sign-in, so that the app already gets the sensor with this code when it reads
  // the devices.
  home.model.devices.find(({ name }) => name === 'Hall Sensor')!.errorCode = 10009;
  await openRules(app);
  await openRule(app, 'Warm');
  await expect(page.getByText('TURN ON')).toBeVisible();
  await tap(page, 'EDIT');
  await expect(title(page)).toHaveText('Edit Automation');
  await tap(page, page.getByText('IS MORE THAN 25°').last());
  await expect(app.banner()).toHaveText('Device is in Sleeping/Error state. Unable to edit.');
  await tap(page, page.getByText('IS OPENED').last());
  // The switch starts from the stored value true, so one toggle makes it false and the sentence IS
  // CLOSED.
  await expect(page.getByRole('switch').last()).toBeChecked();
  await toggle(page);
  asked(app);
  await tap(page, 'DONE');
  await expect(page.getByText('IS CLOSED')).toBeVisible();
  await tap(page, 'DONE');
  await expect(title(page)).toHaveText('AUTOMATION');
  const [warm, opened] = WARM.conditions as object[];
  // The conditions go back as a whole list, each with its conditionUid: the sleeping sensor's as
  // it was stored, the door's with the new value. The commands are left out because they are
  // unchanged.
  expect(writes(app)).toEqual([
    'POST rules/r1 ' +
      JSON.stringify({
        conditions: [warm, { ...opened, memberValue: false }],
        ruleController: { allOranyCondition: 'ALL' },
      }),
  ]);
});
