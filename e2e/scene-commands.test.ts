/*
 * Checks in a browser, against a simulated home, how a scene's commands are set for a thermostat
 * and a colour bulb, how they are saved and how they read when edited. Each test starts from those
 * two devices and no scenes, and puts any other data into the model before signing in. pages()
 * supplies the locators, and savedCommands() turns the recorded save into pairs for comparison.
 */
import { device } from '../simulator/home.ts';
import { type App, drag, expect, test } from './fixtures.ts';

/**
 * One command carries all three members, joined by commas, and its value joins theirs in the same
 * order: a colour of 200,120,40 without white would be "200,120,40,0,0".
 */
const COLOUR =
  'ColourControl/0/rgbValue,ColourControl/0/warmWhiteValue,ColourControl/0/coolWhiteValue';

test.beforeEach(({ app }) => {
  const { model } = app.home;
  model.devices = [
    device('thermostat', 'th', 'Heating'),
    device(
      'lightbulb',
      'bu',
      'Globe',
      {},
      {
        IPSOActuation: [{ dimmer: 40 }],
        ColourControl: [{ rgbValue: '200,120,40' }],
      },
    ),
  ];
  model.scenes = [];
});

/**
 * The locators are resolved on use, so they can be taken before sign-in and serve again each time
 * a page is reopened.
 */
function pages({ page }: App) {
  return {
    picker: page.locator('page-scene-select-device'),
    command: page.locator('page-device-detail-automation'),
    wheel: page.locator('page-colorwheel'),
  };
}

/** The commands of the last saved scene: member, value and id. */
function savedCommands(app: App) {
  // Takes the latest POST, so earlier ones don't matter, and keeps the commands in the order they
  // were sent.
  const post = app.home.requests.filter(({ method }) => method === 'POST').at(-1);
  const { commands } = JSON.parse(post?.body ?? '') as { commands: Record<string, unknown>[] };
  return commands.map((command) => [command['memberProperty'], command['memberValue']]);
}

test('a scene sets a mode with its set point, and a level with its colour', async ({
  app,
  page,
  home,
}) => {
  const { picker, command, wheel } = pages(app);
  const done = async () => {
    await command.getByRole('button', { name: 'DONE' }).click();
    await expect(command).toHaveCount(0);
  };
  await app.signIn();
  await page.getByRole('button', { name: /^Scenes/ }).click();
  await page.getByRole('button', { name: 'ADD SCENE' }).click();
  await page.getByLabel('Scene Name').fill('Evening');
  await page.getByRole('button', { name: 'NEXT' }).click();

  await picker.getByText('Heating').click();
  await expect(command.getByText('21°')).toBeVisible();
  await command.getByRole('switch', { name: 'cool' }).click();
  // The set point changes with the mode: 21° before, 25° once cool is on. The slider is therefore
  // moved after the mode is chosen.
  await expect(command.getByText('25°')).toBeVisible();
  await expect(command.getByRole('switch', { name: 'heat' })).not.toBeChecked();
  await drag(page, command.locator('ion-range'), 22 / 32);
  await expect(command.getByText('24°')).toBeVisible();
  await done();

  await picker.getByText('Globe').click();
  const colour = command.getByRole('button', { name: 'Color' });
  const strip = colour.locator('.color-strip');
  await expect(command.getByText('40%')).toBeVisible();
  await expect(strip).toHaveCSS('border-color', 'rgb(200, 120, 40)');
  home.clearRequests();
  // Picks a fixed spot on the wheel and returns the strip's new colour. The strip must show the
  // bulb's own colour beforehand, since the wait for a different one is what keeps the final
  // reading, which does not wait, from coming too early.
  const pick = async () => {
    await colour.click();
    await wheel.locator('canvas').tap({ position: { x: 60, y: 140 } });
    await wheel.getByRole('button', { name: 'DONE' }).click();
    await expect(wheel).toHaveCount(0);
    await expect(strip).not.toHaveCSS('border-color', 'rgb(200, 120, 40)');
    return strip.evaluate((element) => getComputedStyle(element).borderTopColor);
  };
  // The way back forgets the colour.
  await pick();
  await command.getByRole('button', { name: 'Back' }).click();
  await expect(command).toHaveCount(0);
  await picker.getByText('Globe').click();
  await expect(strip).toHaveCSS('border-color', 'rgb(200, 120, 40)');
  // Reduces the computed colour to the form that is saved: "rgb(90, 30, 200)" becomes "90,30,200".
  const picked = (await pick()).replace(/[^\d,]/g, '');
  // Neither pick may send anything to the home; the colour goes out with the scene when it is
  // saved.
  expect(home.requests).toEqual([]);
  await done();

  await picker.getByRole('button', { name: 'DONE' }).click();
  await expect(picker).toHaveCount(0);
  // The order is part of the check: set point before mode, colour before level. Cool uses set
  // point 1, while the heating scene in the next test uses 0. The level of 40 is saved though it
  // was never moved.
  expect(savedCommands(app)).toEqual([
    ['IPSOSetPoint/1/setPointValue', 24],
    ['ClimateControl/0/controlMode', 'COOL'],
    [COLOUR, `${picked},0,0`],
    ['IPSOActuation/0/dimmer', 40],
  ]);

  // Without light there is no colour.
  await page.getByText('Evening').click();
  await page.getByRole('button', { name: 'EDIT' }).click();
  const editor = page.locator('page-edit-scene');
  await editor.getByText('TURN ON TO 40').click();
  // Moving the slider to its low end turns the light off, after which a click on the colour button
  // must not open the wheel.
  await drag(page, command.locator('ion-range'), 0);
  await expect(command.getByText('OFF')).toBeVisible();
  await colour.click();
  await expect(wheel).toHaveCount(0);
  await done();
  await expect(editor.getByText('TURN OFF')).toBeVisible();
});

test('what a scene tells a device that is away stays as it is', async ({ app, page, home }) => {
  const command = (memberProperty: string, memberValue: unknown, commandUid: string) => ({
    uid: 'th',
    memberProperty,
    memberValue,
    commandUid,
  });
  home.model.devices = [device('thermostat', 'th', 'Heating', { status: 'offline' })];
  // Two commands for the same thermostat, set point 21 and mode HEAT, are shown as a single line,
  // "SET TO HEAT BY 21".
  home.model.scenes = [
    {
      endpointclientname: 'sc',
      name: 'Evening',
      sceneController: { isFavourite: false, status: 'idle' },
      commands: [
        command('IPSOSetPoint/0/setPointValue', 21, 'a'),
        command('ClimateControl/0/controlMode', 'HEAT', 'b'),
      ],
    },
  ];
  const { command: editor } = pages(app);
  await app.signIn();
  await page.getByRole('button', { name: /^Scenes/ }).click();
  await page.getByText('Evening').last().click();
  await page.getByRole('button', { name: 'EDIT' }).click();
  const scene = page.locator('page-edit-scene');
  await scene.getByText('SET TO HEAT BY 21').click();
  await expect(editor.getByText('21°')).toBeVisible();
  // The stored value is still shown for the offline device, but its slider is locked.
  await expect(editor.locator('ion-range')).toHaveClass(/range-disabled/);
  await editor.getByRole('button', { name: 'DONE' }).click();
  await expect(editor).toHaveCount(0);
  await expect(scene.getByText('SET TO HEAT BY 21')).toBeVisible();
  // Confirming the unchanged command must not count as a change, so the scene's own DONE stays
  // grey.
  await expect(scene.getByRole('button', { name: 'DONE' })).toHaveCSS(
    'color',
    'rgb(222, 222, 222)',
  );
});
