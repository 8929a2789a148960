/*
 * Plays through device commands that the simulated home refuses or answers late, and checks that
 * the screen returns to what the device still reports. The tests script the home first, with a
 * standing refusal or a held answer, then tap or drag, count the POSTs that went out and compare
 * the shown state. Favourite tiles, the device list and the device page are covered in turn. The
 * request log is shared by all steps of a test, so each count also empties it for the next one.
 */
import { type App, button, drag, expect, test } from './fixtures.ts';

const REFUSED = { status: 500 };

/** How many commands have gone out since the last look. */
async function expectCommands({ home }: App, count: number): Promise<void> {
  // Polls because the POST may leave the app a moment after the tap. Clearing afterwards makes the
  // next count start at zero, so a surplus command that arrives later shows up in the following
  // check.
  await expect
    .poll(() => home.requests.filter(({ method }) => method === 'POST').length)
    .toBe(count);
  home.clearRequests();
}

test('a tile whose command fails stands as the device does, and takes the next tap', async ({
  app,
  page,
  home,
}) => {
  // Has to happen before signing in, so that the light is already among the favourites when the
  // app loads them.
  Object.assign(
    home.model.devices.find(({ name }) => name === 'Ceiling')!,
    { isFavourite: true },
  );
  await app.signIn();
  await expect(page.locator('scene').first()).toBeVisible();
  // This standing refusal serves the slider and thermostat commands further down; the taps in the
  // loop get their own held answer instead.
  home.always('I', 'POST', /smartdevices/).answer(REFUSED);
  home.clearRequests();

  for (const [name, stands] of [
    ['Front door', 'LOCKED'],
    ['Coffee maker', 'OFF'],
  ] as const) {
    const tile = page.locator('device-switch').filter({ hasText: name });
    // The second round proves that a failure leaves the tile usable, not just correctly labelled.
    for (let tap = 0; tap < 2; tap++) {
      // Must be set up before the click. Holding the answer keeps the command pending long enough
      // to see the flicker.
      const answer = home.next('I', 'POST', /smartdevices/).hold();
      await tile.click();
      await answer.arrived;
      await expect(tile.locator('.binary-flicker')).toBeVisible();
      answer.release(REFUSED);
      await expect(tile.locator('.binary-flicker')).toBeHidden();
      await expect(tile.locator('.switch-state')).toHaveText(stands);
      await expectCommands(app, 1);
    }
  }

  await button(page, 'Show favorites').click();
  const dimmer = page.locator('device-slider').filter({ hasText: 'Ceiling' });
  await drag(page, dimmer.locator('ion-range'), 0.2);
  await expectCommands(app, 1);
  await expect(dimmer.locator('.slider-value')).toHaveText('63%');
  // Label and knob are separate values, 63% and 64 here, so both have to come back.
  await expect(dimmer.getByRole('slider')).toHaveAttribute('aria-valuenow', '64');

  const thermostat = page.locator('device-thermostat').filter({ hasText: 'Radiator' });
  const setPoint = thermostat.locator('.slider-value');
  const before = (await setPoint.textContent()) ?? '';
  await drag(page, thermostat.locator('ion-range'), 0.9);
  await expectCommands(app, 1);
  await expect(setPoint).toHaveText(before);
  await button(thermostat, 'COOL').click();
  await expectCommands(app, 1);
  await expect(thermostat.locator('.binary-flicker')).toBeHidden();
  await button(thermostat, 'OFF').click();
  await expectCommands(app, 1);
  await expect(thermostat.locator('[aria-pressed=true]')).toHaveText('HOT');
});

test('a failure that comes late leaves the level that was set after it', async ({
  app,
  page,
  home,
}) => {
  home.model.reportDelay = 'never';
  await app.signIn();
  const dimmer = page.locator('device-slider').filter({ hasText: 'Dining table' });
  // Only the first command is held; the second drag gets the home's ordinary answer, so the
  // refusal arrives after the newer level is set.
  const first = home.next('I', 'POST', /dining-table/).hold();
  await drag(page, dimmer.locator('ion-range'), 0.2);
  await first.arrived;
  await drag(page, dimmer.locator('ion-range'), 0.8);
  await expect(dimmer.locator('.slider-value')).toHaveText('82%');
  first.release(REFUSED);
  // The label already reads 82%, so the next check would pass at once. The pause gives the late
  // refusal time to do harm.
  await page.waitForTimeout(200);
  await expect(dimmer.locator('.slider-value')).toHaveText('82%');
});

test('the list and the page of a device take a failed command back', async ({
  app,
  page,
  home,
}) => {
  await app.signIn();
  await button(page, /^Devices/).click();
  const list = page.locator('page-device-list');
  const row = (name: string) => list.locator('.sliding-row', { hasText: name });
  await expect(row('Front door')).toBeVisible();
  home.always('I', 'POST', /smartdevices/).answer(REFUSED);
  home.clearRequests();

  const plug = row('Coffee maker');
  for (let tap = 0; tap < 2; tap++) {
    // Hovering waits for the row to rest and leaves the pointer at its centre, where the drag to
    // 80 pixels further left begins.
    await plug.hover();
    const { x, y, width, height } = (await plug.boundingBox())!;
    await page.mouse.down();
    await page.mouse.move(x + width / 2 - 80, y + height / 2, { steps: 6 });
    await page.mouse.up();
    await button(plug, 'on').click();
    await expectCommands(app, 1);
    await expect(plug.locator('.list-item--off')).toBeVisible();
    await expect(app.banner()).toBeVisible();
    // Closing the banner makes the second round wait for a new one.
    await button(page, 'Close').click();
  }

  const detail = page.locator('page-device-detail');
  const open = async (name: string) => {
    await row(name).locator('.list-item').click();
    await expect(detail.getByRole('textbox', { name: 'Name' })).toHaveValue(name);
  };
  // Waits until the page has left the document, or the next device's locators could match two
  // detail pages.
  const leave = async () => {
    await button(detail, 'Back').click();
    await expect(detail).toHaveCount(0);
  };

  await open('Front door');
  for (let tap = 0; tap < 2; tap++) {
    await detail.getByRole('switch').click();
    await expectCommands(app, 1);
    await expect(detail.getByRole('switch', { name: 'LOCKED' })).toBeChecked();
    // The switch must be usable again before the second tap.
    await expect(detail.getByRole('switch')).toBeEnabled();
  }
  await leave();

  await open('Ceiling');
  await drag(page, detail.locator('ion-range'), 0.2);
  await expectCommands(app, 1);
  await expect(detail.getByText('63%')).toBeVisible();
  await leave();

  await open('Air conditioner');
  const setPoint = detail.locator('.ov-setpoint > span');
  await drag(page, detail.locator('ion-range'), 0.2);
  await expectCommands(app, 1);
  await expect(setPoint).toHaveText('25°');
  await detail.getByRole('switch', { name: 'cool' }).click();
  await expectCommands(app, 1);
  await expect(detail.getByRole('switch', { name: 'cool' })).toBeChecked();
  await expect(detail.getByRole('switch', { name: 'heat' })).toBeEnabled();
  await expect(app.banner()).toBeHidden();
});
