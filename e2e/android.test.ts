/*
 * Takes the phone build through one long visit: sign-in, live changes over the socket, an empty
 * answer, a reload and a camera's window. The bridge keeps its stores in Node, so the later steps
 * build on what the sign-in left there.
 */
import { existsSync } from 'node:fs';

import { AndroidBridge } from './android-bridge.ts';
import { ADMIN, HOST, expect, test } from './fixtures.ts';

const isSynced = existsSync('android/app/src/main/assets/capacitor.plugins.json');
// On a build server the test runs even without a synced build, and so fails there instead of being
// passed over.
test.skip(!isSynced && !process.env['CI'], 'Needs "npm run build" and "npm run sync"');

test('the build for phones signs in, hears the home and comes back by itself', async ({
  app,
  page,
  home,
}) => {
  const bridge = new AndroidBridge(home);
  bridge.store.set('firstTimeLoading', 'false');
  await bridge.attach(page);
  await page.goto(await bridge.start());
  await page.getByRole('button', { name: 'ADVANCED SETTINGS' }).click();
  await app.fill({ ...ADMIN, address: `${HOST}:8080` });
  await page.getByRole('button', { name: 'LOGIN', exact: true }).click();

  const plug = page.locator('device-switch').filter({ hasText: 'Coffee maker' });
  await expect(plug).toContainText('OFF');
  expect(bridge.stored()).toContain('admin');
  expect(bridge.stored()).not.toContain(ADMIN.password);
  // A change that the home tells before the socket is open would not reach the page.
  await expect.poll(() => home.sockets.count).toBe(1);
  home.setDevice('zw:coffee-maker', 'IPSOActuation', { onOff: true });
  await expect(plug).toContainText('ON');

  // The bridge takes an answer without content for none.
  home.next('I', 'POST', 'empty').answer({ body: 'null' });
  const status = await page.evaluate(
    (address) =>
      new Promise((resolve) => {
        const request = new XMLHttpRequest();
        request.open('POST', address);
        request.addEventListener('loadend', () => resolve(request.status));
        request.send();
      }),
    `${home.urls.iot}empty`,
  );
  expect(status).toBe(200);

  // What is counted from here on belongs to the reload, where nobody types a password: both logins
  // must come from stored data.
  home.clearRequests();
  await page.reload();
  await expect(plug).toBeVisible();
  expect(app.requests().filter((request) => request.includes('login'))).toEqual([
    'G POST login_app.cgi',
    'I POST system/http/login',
  ]);

  // A camera's window is one of the phone's own.
  for (const device of home.model.devices) device.isFavourite = device.deviceType === 'camera';
  await page.reload();
  await page.locator('device-camera').click();
  await expect
    .poll(() => bridge.extras)
    .toContainEqual([
      'openWindow',
      { address: 'http://192.168.1.40/video/mjpg.cgi', username: 'viewer', password: 'view&1' },
    ]);
  // The window's style may reach the plug-in in a later call, hence the search through all of
  // them.
  await expect.poll(() => JSON.stringify(bridge.extras)).toContain('img{width:100%;}');
  home.send({ name: 'Driveway camera', message: 'Camera is offline' });
  await expect(page.locator('page-video')).toHaveCount(0);
  await bridge.stop();
});
