/*
 * Checks the colour page of a bulb from both sides: what a finger on the wheel sends out, and what
 * a report from the bulb does to the preview. The first test sends raw touch events in coordinates
 * relative to the wheel, reads the chosen colour from the preview and expects the same numbers in
 * the request. The second picks a colour without sending it and then lets the simulated home
 * report values for two bulbs. Both mark the bulb as a favourite before signing in, because the
 * page is reached from the home screen.
 */
import { button, expect, test } from './fixtures.ts';

test('a finger on the wheel picks the colour that the bulb gets', async ({ app, page, home }) => {
  const bulb = home.model.devices.find(({ name }) => name === 'Ceiling')!;
  Object.assign(bulb, { isFavourite: true });
  home.model.reportDelay = 'never';
  await app.signIn();
  await button(page, 'Show favorites').click();
  await button(page, 'Color').click();

  const preview = page.locator('.preview');
  const lens = page.locator('.zoom');
  const colour = async () => preview.evaluate((box) => getComputedStyle(box).backgroundColor);
  expect(await colour()).toBe('rgb(255, 170, 80)');
  await expect(page.locator('ion-tab-bar')).toBeHidden();

  const wheel = page.locator('page-colorwheel canvas');
  // hover waits until the canvas has stopped moving, which boundingBox does not; measuring during
  // the page's transition would put every later touch in the wrong place.
  await wheel.hover();
  const { x, y, width } = (await wheel.boundingBox())!;
  // Playwright's own touchscreen offers a tap, but no separate move or cancel, so the events go
  // through Chromium's debugging protocol.
  const screen = await page.context().newCDPSession(page);
  /** Touches the wheel; 0 is its centre, 1 its rim. */
  const touch = (
    type: 'touchStart' | 'touchMove' | 'touchEnd' | 'touchCancel',
    ...[right, down]: number[]
  ) =>
    screen.send('Input.dispatchTouchEvent', {
      type,
      touchPoints:
        right === undefined || down === undefined
          ? []
          : [{ x: x + (width / 2) * (1 + right), y: y + (width / 2) * (1 + down) }],
    });

  // Beside the wheel there is neither lens nor colour.
  await touch('touchStart', 0.95, 0.95);
  // The point 0.95, 0.95 lies in the corner of the square canvas, about 1.34 radii from the centre
  // and so outside the circle.
  await expect(lens).toBeHidden();
  await touch('touchEnd');
  expect(await colour()).toBe('rgb(255, 170, 80)');

  // A touch that the phone takes away picks nothing.
  await touch('touchStart', 0.5, 0);
  await expect(lens).toBeVisible();
  await touch('touchCancel');
  await expect(lens).toBeHidden();
  expect(await colour()).toBe('rgb(255, 170, 80)');

  await touch('touchStart', 0, 0);
  await touch('touchMove', 0.5, 0);
  await expect(lens).toBeVisible();
  const glass = (await lens.boundingBox())!;
  // At 0.5 to the right the finger is at three quarters of the width. The 25 leads from the lens's
  // corner to its centre, which must stand 70 pixels above the finger.
  expect(glass.x + 25).toBeCloseTo(x + width * 0.75, 0);
  expect(glass.y + 25).toBeCloseTo(y + width / 2 - 70, 0);
  await touch('touchEnd');
  await expect(lens).toBeHidden();
  const [red = 0, green = 0, blue = 0] = ((await colour()).match(/\d+/g) ?? []).map(Number);
  expect(red).toBeGreaterThan(250);
  expect(Math.max(green, blue)).toBeLessThan(150);

  await page.getByRole('slider', { name: 'Warm White' }).focus();
  await page.keyboard.press('ArrowRight');
  home.clearRequests();
  home.next('I', 'POST', /ColourControl/).answer({ status: 500 });
  await button(page, 'DONE').click();
  await expect(page.locator('page-colorwheel custom-spinner')).toBeHidden();
  // The refused attempt left the page open for another. Of the two taps now just one may send,
  // which makes two requests in total.
  await button(page, 'DONE').dblclick();
  await expect(page.locator('page-colorwheel custom-spinner')).toBeVisible();
  await expect(page.locator('page-colorwheel')).toBeHidden();
  const sent = home.requests.filter(({ method }) => method === 'POST');
  expect(sent.map(({ path }) => path)).toEqual(
    Array(2).fill('odm/smartdevices/zb:ceiling/ColourControl/0'),
  );
  // The numbers are those read from the preview; the single arrow key raised warm white from 0 to
  // 1.
  expect(sent[1]?.body).toBe(
    `{"rgbValue":"${red},${green},${blue}","coolWhiteValue":"0","warmWhiteValue":"1"}`,
  );

  // Whoever left with the drawer down finds it up again.
  await expect(button(page, /^Devices/)).toBeVisible();
  await expect(page.locator('ion-tab-bar')).toBeVisible();
});

test('the bulb’s own report replaces a colour that was not sent', async ({ app, page, home }) => {
  Object.assign(
    home.model.devices.find(({ name }) => name === 'Ceiling')!,
    { isFavourite: true },
  );
  await app.signIn();
  await button(page, 'Color').click();
  const preview = page.locator('.preview');
  await page.locator('page-colorwheel canvas').tap({ position: { x: 60, y: 140 } });
  await expect(preview).not.toHaveCSS('background-color', 'rgb(255, 170, 80)');

  home.setDevice('zb:bedside', 'ColourControl', { rgbValue: '1,2,3' });
  // A check that something has not changed passes at once, so a wrongly applied report from the
  // other bulb needs time to show.
  await page.waitForTimeout(100);
  await expect(preview).not.toHaveCSS('background-color', 'rgb(1, 2, 3)');
  home.setDevice('zb:ceiling', 'ColourControl', { rgbValue: '20,25,30', coolWhiteValue: '40' });
  await expect(preview).toHaveCSS('background-color', 'rgb(20, 25, 30)');
  await expect(page.getByRole('slider', { name: 'Cool White' })).toHaveAttribute(
    'aria-valuenow',
    '40',
  );
});
