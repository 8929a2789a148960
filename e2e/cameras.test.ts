import type { Page } from '@playwright/test';

import { type DeviceRecord, device } from '../simulator/home.ts';
import { type App, expect, test } from './fixtures.ts';

const STREAM = 'http://192.168.1.30/video/mjpg.cgi';
const ACCOUNT = { username: 'admin', password: 'Old#Pa$$1' };

const tile = (page: Page) => page.locator('page-home device-camera').filter({ hasText: 'Porch' });
const video = (page: Page) => page.locator('page-video');
const tabBar = (page: Page) => page.locator('ion-tab-bar');
/** Whether an image, or a window's, has really got something to show. */
const isDrawn = (image: HTMLImageElement) => image.naturalWidth > 0;

async function openHome(app: App, record: Partial<DeviceRecord> = {}): Promise<void> {
  const readings = { Camera: [{ ipAddress: '192.168.1.30', ...ACCOUNT }] };
  app.home.model.devices.push(
    device('camera', 'cam-1', 'Porch', { isFavourite: true, ...record }, readings),
  );
  await app.signIn();
  await expect(tile(app.page)).toBeVisible();
}

/** What the app has asked of a facility of the phone, in order. */
async function asked(app: App, facility: string): Promise<unknown[][]> {
  const calls = await app.phone((phone) => phone.calls);
  return calls
    .filter((call) => call.facility === facility)
    .map((call) => [call.operation, ...call.arguments]);
}

async function orientation(app: App): Promise<unknown> {
  const turns = (await asked(app, 'shell')).filter(
    ([operation]) => operation === 'lockOrientation',
  );
  return turns.at(-1)?.[1];
}

test('live video on Android: a window of its own, then home and a new sign-in', async ({
  app,
  page,
}) => {
  await openHome(app);
  await expect(tile(page).locator('.camera-live')).toHaveText('\u00a0Live\u00a0Stream\u00a0', {
    useInnerText: false,
  });
  await expect(tile(page).locator('.camera-badge')).toHaveCount(0);
  app.home.clearRequests();

  await tile(page).click();
  const close = page.getByRole('button', { name: 'Close window' });
  await expect(close).toBeVisible();
  expect(await asked(app, 'windows')).toEqual([['open', STREAM, { credentials: ACCOUNT }]]);
  expect(await orientation(app)).toBe('landscape');
  await expect(tabBar(page)).toBeHidden();
  await expect.poll(() => page.locator('body > div > img').evaluate(isDrawn)).toBe(true);
  expect(await asked(app, 'windows')).toContainEqual(['insertStyle', 'img{width:100%;}']);

  await close.click();
  await expect(video(page)).toHaveCount(0);
  await expect(tabBar(page)).toBeVisible();
  expect(await orientation(app)).toBe('portrait');
  await expect.poll(() => app.requests()).toContain('G POST login_app.cgi');
  await expect.poll(() => app.phone((phone) => phone.store['cameraAuthenticated'])).toBe('false');

  // Whatever ends the window ends the page, and only that.
  for (const end of [
    () => app.phone((phone) => phone.back()),
    () => app.phone((phone) => phone.tellWindow('loadError')),
    async () => app.home.send({ eventType: 'X', name: 'Porch camera', message: 'Now offline' }),
  ]) {
    await tile(page).click();
    await expect(close).toBeVisible();
    await end();
    await expect(close).toHaveCount(0);
    await expect(video(page)).toHaveCount(0);
    await expect(tile(page)).toBeVisible();
  }
  await app.phone((phone) => phone.fail('windows.open'));
  await tile(page).click();
  await expect(video(page)).toHaveCount(1);
  await expect(video(page)).toHaveCount(0);
});

test('a camera in trouble wears a badge and opens nothing', async ({ app, page, home }) => {
  const add = (name: string, record: Partial<DeviceRecord>) =>
    home.model.devices.push(device('camera', name, name, { isFavourite: true, ...record }));
  add('Hall', { status: 'offline' });
  add('Shed', { errorCode: 10009 });
  await openHome(app, { errorCode: 5 });

  const cameras = page.locator('page-home device-camera');
  for (const [name, badge] of [
    ['Hall', 'Offline'],
    ['Shed', 'Sleeping'],
    ['Porch', 'Error'],
  ] as const) {
    const camera = cameras.filter({ hasText: name });
    await expect(camera.locator('.camera-badge')).toHaveText(badge);
    await camera.click();
  }
  expect(await asked(app, 'windows')).toEqual([]);
  await expect(video(page)).toHaveCount(0);
});

test('live video on iOS: the app signs in first and shows the picture itself', async ({
  app,
  page,
  home,
}) => {
  await openHome(app);
  await app.phone((phone) => phone.set({ kind: 'ios' }));
  const done = page.getByRole('button', { name: 'Done' });
  const picture = video(page).locator('img');

  const camera = home.next('C', 'GET', 'video/mjpg.cgi').hold();
  await tile(page).click();
  await expect(video(page).locator('custom-spinner')).toBeVisible();
  await expect(done).toBeEnabled();
  await expect(picture).not.toHaveAttribute('src');
  camera.release();
  await expect(picture).toHaveAttribute('src', STREAM);
  await expect.poll(() => picture.evaluate(isDrawn)).toBe(true);
  await expect(video(page).locator('custom-spinner')).toHaveCount(0);
  expect(await asked(app, 'httpAuthentication')).toEqual([
    ['authenticate', STREAM, ACCOUNT.username, ACCOUNT.password],
  ]);
  expect(await orientation(app)).toBe('landscape');
  await done.click();
  await expect(video(page)).toHaveCount(0);
  await expect(tabBar(page)).toBeVisible();

  // A refusal leaves nothing but the way back.
  home.next('C', 'GET', 'video/mjpg.cgi').answer({ status: 401 });
  await tile(page).click();
  await expect(picture).toHaveCount(0);
  await expect(video(page)).toHaveText(/^\s*Done\s*$/);
  expect(await orientation(app)).toBe('portrait');
  await done.click();
  await expect(video(page)).toHaveCount(0);

  // An answer that comes after "Done" must not turn the home screen.
  const late = home.next('C', 'GET', 'video/mjpg.cgi').hold();
  await tile(page).click();
  await late.arrived;
  await done.click();
  await expect(video(page)).toHaveCount(0);
  const answered = page.waitForResponse(STREAM);
  late.release();
  await answered;
  expect(await orientation(app)).toBe('portrait');
});

test('live video without a phone waits, and "Done" leads home', async ({ app, page, home }) => {
  await openHome(app);
  await page.goto(`${home.urls.app}?phone=none`);
  await app.fill({ username: 'admin', password: 'p&w=1' });
  await page.getByRole('button', { name: 'LOGIN', exact: true }).click();
  await tile(page).click();
  await expect(video(page).locator('custom-spinner')).toBeVisible();
  await expect(tabBar(page)).toBeHidden();
  await page.getByRole('button', { name: 'Done' }).click();
  await expect(tile(page)).toBeVisible();
  await expect(tabBar(page)).toBeVisible();
  expect(app.requests().filter((request) => request.startsWith('C'))).toEqual([]);
});
