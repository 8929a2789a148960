/*
 * Drives the app's rule editor in a browser against a simulated home, checking what the editor
 * offers as trigger and action, how a choice reads afterwards and what is posted on save. Each
 * test begins with the same rooms, devices and scene in the home's model, and changes to that
 * model come before signing in. Editor gathers the locators and repeated steps; for a new rule
 * start() comes first, since it signs in and ends on the page the other steps click. The home
 * records requests, which are cleared just before the step whose traffic is checked.
 */
import type { Locator } from '@playwright/test';

import { device } from '../simulator/home.ts';
import { type App, drag, expect, test } from './fixtures.ts';

/**
 * The order counts: devices are read first, then rooms. Tests compare the whole list, take
 * LISTS[0] as the first request, or cut the list after it to show that reading stopped there.
 */
const LISTS = ['I GET odm/smartdevices/', 'I GET odm/collections?type=room'];

test.beforeEach(({ app }) => {
  const { model } = app.home;
  // Ties a device to a room by the room's endpointclientname, not its shown name: 'hall' here
  // appears as "Hall" in the rows.
  const at = (room: string) => ({ isCollectionMember: room });
  model.rooms = [
    { endpointclientname: 'hall', name: 'Hall' },
    { endpointclientname: 'kitchen', name: 'Kitchen' },
  ];
  // Climate carries two readings and so fills two trigger rows. Heating has no room and shows ROOM
  // NOT ASSIGNED. Cellar (offline), Stairs (with an error code) and Yard (a camera) are there to
  // be left out: the expected trigger and action lists name none of them.
  model.devices = [
    device('contactsensor', 'dc', 'Front Door', at('hall')),
    device('multisensor', 'ms', 'Climate', at('hall'), {
      IPSOTemperature: [{ sensorValue: 21 }],
      IPSOHumidity: [{ sensorValue: 45 }],
    }),
    device('thermostat', 'th', 'Heating', {}, { IPSOTemperature: [{ sensorValue: 20 }] }),
    device('plug', 'pl', 'Lamp', at('kitchen')),
    device('dimmer', 'di', 'Spots', at('kitchen'), { IPSOActuation: [{ dimmer: 40 }] }),
    device('plug', 'off', 'Cellar', { status: 'offline' }),
    device('motionsensor', 'asleep', 'Stairs', { errorCode: 10009 }),
    device('camera', 'cam', 'Yard'),
  ];
  const command = { memberProperty: 'IPSOActuation/0/onOff', memberValue: 'true' };
  // Three commands go to two distinct devices, 'pl' twice and 'di' once, so the picker must count
  // devices and show "2 DEVICES", not 3.
  model.scenes = [
    {
      endpointclientname: 'sc',
      name: 'Evening',
      sceneController: { isFavourite: false, status: 'idle' },
      commands: ['pl', 'di', 'pl'].map((uid, index) => ({
        uid,
        ...command,
        commandUid: `${index}`,
      })),
    },
  ];
  model.rules = [];
});

/** The steps of the rule editor. */
class Editor {
  readonly editor: Locator;
  readonly picker: Locator;
  readonly condition: Locator;
  readonly command: Locator;

  /**
   * Locators are looked up when used, not when made, so an Editor can be built before sign-in,
   * while none of these pages exists yet.
   */
  constructor(readonly app: App) {
    const { page } = app;
    this.editor = page.locator('page-automation-creation');
    this.picker = page.locator('page-automation-select-device');
    this.condition = page.locator('page-automation-device-value');
    this.command = page.locator('page-device-detail-automation');
  }

  /**
   * Leaves the app on the editor page of a new, still empty rule. The name ends up in the saved
   * body, so a test that compares that body relies on the default 'Alarm'.
   */
  async start(name = 'Alarm'): Promise<void> {
    const { app } = this;
    await app.signIn();
    await app.openTab('Automations');
    await app.page.getByRole('button', { name: 'ADD AN AUTOMATION' }).click();
    await app.page.getByLabel('Name').fill(name);
    await app.page.getByRole('button', { name: 'NEXT' }).click();
    await expect(this.editor).toBeVisible();
  }

  /**
   * Requests are cleared after the condition chooser opens and before Sensor is clicked, so what
   * is recorded belongs to filling the picker. Climate has two rows, hence first(): a visibility
   * check on two matches would fail.
   */
  async addTrigger(): Promise<void> {
    await this.editor.getByText('Add Trigger').click();
    this.app.home.clearRequests();
    await this.app.page.locator('page-automation-choose-condition').getByText('Sensor').click();
    await expect(this.row('Climate').first()).toBeVisible();
  }

  /**
   * Here one click leads straight to the picker, so the requests are cleared before it. The wait
   * for Lamp means this step can't be used where the device list is meant to fail.
   */
  async addAction(): Promise<void> {
    this.app.home.clearRequests();
    await this.editor.getByText('Add Action').click();
    await expect(this.row('Lamp')).toBeVisible();
  }

  /**
   * The text matches as a part of the row, with runs of white space taken as one blank. 'Climate'
   * therefore finds both of its rows, while 'Climate Hall TEMPERATURE' finds a single one.
   */
  row(text: string): Locator {
    return this.picker.locator('.list-item').filter({ hasText: text });
  }

  /**
   * Waiting until the page is gone keeps the next step from clicking or reading while it is still
   * closing.
   */
  async done(page: Locator): Promise<void> {
    await page.getByRole('button', { name: 'DONE' }).click();
    await expect(page).toHaveCount(0);
  }

  /** The lines of the editor's rows. */
  lines(): Promise<string[]> {
    // This reads at once and does not wait for the rows to be drawn, which is why callers poll it.
    return this.editor.locator('.ov-sentence > *').allTextContents();
  }

  /**
   * The POST must be the first request after DONE; a list read ahead of it would fail the check.
   * If nothing was sent, the comparison of method and path fails before the body is parsed.
   */
  async save(): Promise<unknown> {
    this.app.home.clearRequests();
    await this.done(this.editor);
    const [post] = this.app.home.requests;
    expect(`${post?.method} ${post?.path}`).toBe('POST odm/automation/rules/');
    return JSON.parse(post?.body ?? '');
  }
}

test('a trigger: one reading of a sensor, with the state to wait for', async ({ app, page }) => {
  const steps = new Editor(app);
  await steps.start();
  await steps.addTrigger();
  // An array fixes the number and order of the rows as well as their text. The patterns need \s+
  // because white space is not evened out for regular expressions.
  await expect(steps.picker.locator('.list-item .name')).toHaveText([
    /Front Door\s+Hall/,
    /Climate\s+Hall TEMPERATURE/,
    /Climate\s+Hall HUMIDITY/,
    /Heating\s+ROOM NOT ASSIGNED TEMPERATURE/,
  ]);
  expect(app.requests()).toEqual(LISTS);
  const done = steps.picker.getByRole('button', { name: 'DONE' });
  // Grey stands for nothing chosen yet. The click on DONE must then have no effect: the next step
  // still needs the picker to be open.
  await expect(done).toHaveCSS('color', 'rgb(222, 222, 222)');
  await done.click();

  await steps.picker.getByText('Front Door').click();
  const { condition } = steps;
  await expect(condition.locator('ion-title')).toHaveText('Contactsensor');
  await expect(condition.getByText('Closed')).toBeVisible();
  await expect(condition.locator('.rgDetailsDiv').last()).toHaveText('RoomHall');
  await condition.getByRole('switch').click();
  await expect(condition.getByText('Open', { exact: true })).toBeVisible();

  // What was set and not confirmed is forgotten, and so is the tick.
  await condition.getByRole('button', { name: 'Back' }).click();
  await expect(condition).toHaveCount(0);
  await expect(steps.picker.getByRole('checkbox', { checked: true })).toHaveCount(0);
  await steps.picker.getByText('Front Door').click();
  // One switch leads from Closed to Open again. Had the abandoned Open been kept, this would end
  // at Closed and the row would later read IS CLOSED.
  await condition.getByRole('switch').click();
  // The second click must not reach the picker below: it has to stay open, with Front Door ticked.
  await condition.getByRole('button', { name: 'DONE' }).dblclick();
  await expect(condition).toHaveCount(0);
  await expect(steps.row('Front Door').getByRole('checkbox')).toBeChecked();
  await expect(done).toHaveCSS('color', 'rgb(0, 201, 254)');
  await steps.done(steps.picker);
  await expect(page.locator('page-automation-choose-condition')).toHaveCount(0);
  // A condition takes three lines in the editor: state, room, device.
  await expect.poll(() => steps.lines()).toEqual(['IS OPENED', 'Hall', 'Front Door']);

  // A change keeps the room, which the store's own record does not know.
  await steps.editor.getByText('IS OPENED').click();
  // Editing starts from the stored state, Open, so a single switch gives Closed; that is the false
  // expected in the saved condition.
  await expect(condition.getByText('Open', { exact: true })).toBeVisible();
  await condition.getByRole('switch').click();
  await steps.done(condition);
  await expect.poll(() => steps.lines()).toEqual(['IS CLOSED', 'Hall', 'Front Door']);

  await steps.addAction();
  await expect(steps.picker.locator('.list-item .name')).toHaveText([
    /Heating\s+ROOM NOT ASSIGNED/,
    /Lamp\s+Kitchen/,
    /Spots\s+Kitchen/,
    /Evening\s+2 DEVICES/,
  ]);
  await expect(
    steps.picker.getByText('CHOOSE THE SCENE YOU WANT IN YOUR AUTOMATION.'),
  ).toBeVisible();
  // All but the devices are read together, and arrive in any order.
  const [first, ...others] = app.requests();
  expect(first).toBe(LISTS[0]);
  // Sorting takes the order of arrival out of the comparison, so the expected paths have to be
  // listed in alphabetical order.
  expect(others.sort()).toEqual([
    'I GET odm/automation/rules',
    'I GET odm/automation/scenes/',
    LISTS[1],
  ]);
  await steps.picker.getByText('Lamp').click();
  await steps.command.getByRole('switch', { name: 'Power' }).click();
  await steps.done(steps.command);
  // An action needs one DONE: confirming the command closes the picker too, whereas a trigger is
  // confirmed in the picker as well.
  await expect(steps.picker).toHaveCount(0);
  await expect.poll(() => steps.lines()).toContain('TURN ON');
  // The comparison is exact, so the room shown in the editor must not be sent. The sensor's state
  // goes out as a boolean, the plug's as the string 'true'.
  expect(await steps.save()).toEqual({
    name: 'Alarm',
    conditions: [
      {
        uid: 'dc',
        memberProperty: 'IPSOOnOffSwitch/0/digitalInputState',
        memberValue: false,
        constraint: 'eq',
      },
    ],
    ruleController: {
      enable: 1,
      allOranyCondition: 'ANY',
      ruleType: 'IF-THEN',
      appType: 0,
      for: '0',
    },
    commands: [
      { uid: 'pl', memberProperty: 'IPSOActuation/0/onOff', memberValue: 'true', commandType: 0 },
    ],
  });
});

test('a reading is compared with a value', async ({ app, page }) => {
  const steps = new Editor(app);
  await steps.start();
  await steps.addTrigger();
  const { condition } = steps;
  await steps.row('Climate Hall TEMPERATURE').click();
  await expect(condition.locator('.ov-ask')).toHaveText(['WHEN', 'TEMPERATURE']);
  // A comparison starts as "Equal to" with the sensor's present reading, 21 from the model.
  await expect(condition.getByRole('radio', { checked: true })).toHaveAccessibleName('Equal to');
  await expect(condition.getByText('21°')).toBeVisible();
  await condition.getByText('Less than').click();
  await condition.getByRole('radio', { name: 'Greater than' }).click();
  // The last argument is a share of the slider's length, not a temperature; 45/70 comes to rest at
  // 25°.
  await drag(page, condition.locator('ion-range'), 45 / 70);
  // Done takes the value on which the knob has just come to rest.
  await steps.done(condition);
  await steps.done(steps.picker);
  await expect.poll(() => steps.lines()).toEqual(['IS MORE THAN 25°', 'Hall', 'Climate']);

  await steps.editor.getByText('Add condition').click();
  await expect(steps.row('HUMIDITY')).toBeVisible();
  // A reading already used in the rule is not offered again, but the other reading of the same
  // sensor is.
  await expect(steps.row('Climate Hall TEMPERATURE')).toHaveCount(0);
  await steps.row('HUMIDITY').click();
  await expect(condition.getByText('45%')).toBeVisible();
  await steps.done(condition);
  // Clicking a ticked row takes the tick away instead of opening the value page. Leaving by Back
  // then adds nothing, so the three lines of the first condition remain.
  await steps.row('HUMIDITY').click();
  await expect(steps.row('HUMIDITY').getByRole('checkbox')).not.toBeChecked();
  await steps.picker.getByRole('button', { name: 'Back' }).click();
  await expect(steps.picker).toHaveCount(0);
  await expect.poll(() => steps.lines()).toHaveLength(3);
});

test('an action: a level, a mode or a scene', async ({ app, page }) => {
  const steps = new Editor(app);
  await steps.start();
  const { command, editor, picker } = steps;
  await steps.addTrigger();
  await picker.getByText('Front Door').click();
  await steps.done(steps.condition);
  await steps.done(picker);

  const chooseAction = async (name: string) => {
    // The lookahead spares the trigger's own remove button, so just the earlier action is dropped.
    // On the first call there is none, and isVisible answers at once without waiting.
    const remove = editor.getByRole('button', { name: /^Remove (?!Front Door)/ });
    if (await remove.isVisible()) await remove.click();
    await steps.addAction();
    await picker.getByText(name).click();
  };
  await chooseAction('Heating');
  await expect(command.getByText('20°')).toBeVisible();
  // For a rule the thermostat is given a mode and no temperature, so the 20° is shown without a
  // slider.
  await expect(command.locator('ion-range')).toHaveCount(0);
  await command.getByRole('switch', { name: 'cool' }).click();
  await expect(command.getByRole('switch', { name: 'heat' })).not.toBeChecked();
  await steps.done(command);
  await expect.poll(() => steps.lines()).toContain('SET TO COOL');

  await chooseAction('Evening');
  // A scene has no value to set, so choosing it closes the picker directly.
  await expect(picker).toHaveCount(0);
  await expect.poll(() => steps.lines()).toContain('EXECUTE');

  await chooseAction('Spots');
  await expect(command.getByText('40%')).toBeVisible();
  await drag(page, command.locator('ion-range'), 1);
  await expect(command.getByText('100%')).toBeVisible();
  await steps.done(command);
  await editor.getByText('TURN ON TO 100').click();
  await expect(command.getByText('100%')).toBeVisible();
  await steps.done(command);
  await expect.poll(() => steps.lines()).toContain('Kitchen');
  // The level shown as 100% is sent as 99, yet reopening the action must show 100% again. The
  // array must match in length, which also proves that Heating and Evening were removed.
  expect(await steps.save()).toMatchObject({
    commands: [
      { uid: 'di', memberProperty: 'IPSOActuation/0/dimmer', memberValue: 99, commandType: 0 },
    ],
  });
});

test('another rule takes the place of an action whose device is gone', async ({ app, home }) => {
  // Builds a stored rule with one condition and one command, whose ids follow from the rule's:
  // rule '1' gets 'c-1' and 'k-1'.
  const rule = (id: string, name: string, uid: string) => ({
    endpointclientname: id,
    name,
    ruleController: {
      enable: 1,
      allOranyCondition: 'ANY' as const,
      ruleType: 'IF-THEN' as const,
      appType: 0,
      for: '0',
    },
    conditions: [
      {
        uid: 'dc',
        memberProperty: 'IPSOOnOffSwitch/0/digitalInputState',
        memberValue: true,
        constraint: 'eq' as const,
        conditionUid: `c-${id}`,
      },
    ],
    commands: [
      {
        uid,
        memberProperty: 'IPSOActuation/0/onOff',
        memberValue: 'true',
        commandType: 0,
        commandUid: `k-${id}`,
      },
    ],
    eventSeverity: 'Info',
  });
  // No device has the uid 'gone', so the action of Lost points nowhere; Other switches the
  // existing plug.
  home.model.rules = [rule('1', 'Lost', 'gone'), rule('2', 'Other', 'pl')];
  const steps = new Editor(app);
  const { page } = app;
  const view = page.locator('page-automation-view');
  await app.signIn();
  await app.openTab('Automations');
  await page.getByText('Lost').click();
  await view.getByRole('button', { name: 'EDIT' }).click();
  await expect(steps.editor.getByText('IS OPENED')).toBeVisible();
  const done = steps.editor.getByRole('button', { name: 'DONE' });
  await expect(done).toHaveCSS('color', 'rgb(222, 222, 222)');

  await steps.addAction();
  // The rule being edited must not be offered as its own action.
  await expect(steps.picker.getByText('Lost')).toHaveCount(0);
  await steps.picker.getByText('Other').click();
  // Choosing a rule opens its view for confirmation. The view of Lost may still lie beneath, so
  // the last one is taken.
  await view.last().getByRole('button', { name: 'DONE' }).click();
  await expect(steps.picker).toHaveCount(0);
  await expect(done).toHaveCSS('color', 'rgb(0, 201, 254)');
  home.clearRequests();
  await steps.done(steps.editor);
  const save = home.requests.find(({ method }) => method === 'POST');
  // Exactly two commands are expected, in this order: the new one, aimed at rule '2', and an entry
  // with the replaced command's id, 'k-1'. Other fields of either may differ unnoticed.
  expect(JSON.parse(save?.body ?? '')).toMatchObject({
    commands: [{ uid: '2', commandType: 2, memberValue: true }, { commandUid: 'k-1' }],
  });
});

test('lists that fail', async ({ app, home }) => {
  const steps = new Editor(app);
  await steps.start();
  const { editor, picker } = steps;
  home.clearRequests();
  // The answer is set up before the click that triggers the request. addAction() is not used, as
  // its wait for Lamp could not succeed without devices.
  home.next('I', 'GET', 'odm/smartdevices/').answer({ status: 500 });
  await editor.getByText('Add Action').click();
  const message = picker.getByText('Something went wrong. Please try later');
  await message.click();
  await expect(message).toHaveCount(0);
  // After the device list fails, the rooms are not asked for.
  expect(app.requests()).toEqual(LISTS.slice(0, 1));
  await picker.getByRole('button', { name: 'Back' }).click();

  home.next('I', 'GET', /collections/).answer({ status: 500 });
  await steps.addAction();
  // Without rooms the devices are still offered. A plain string must match the whole text, so this
  // also shows that the room label, ROOM NOT ASSIGNED before, is absent.
  await expect(picker.locator('.list-item .name').first()).toHaveText('Heating');
  await expect(app.banner()).toHaveCount(0);
});
