/*
 * Plays a simulated home that can push events over a socket, cut that socket or forget its
 * sessions, and checks what reaches the screen. Each test signs in first and then disturbs the
 * connection. The number of open sockets shows when the app is listening, since an event sent
 * before that would reach nobody. Later checks rest on how many sockets or requests the simulator
 * has counted, so the order of steps inside a test matters.
 */
import { expect, test } from './fixtures.ts';

const EVENT = {
  eventType: 'DEVICE_STATUS_CHANGE',
  deviceType: 'dimmer',
  endpointclientname: 'none-such',
  name: 'Hall',
  message: 'Switched <b>on</b>',
  data: {},
};

test('an event of weight raises an alert, its texts as they are', async ({ app, page, home }) => {
  await app.signIn();
  await expect.poll(() => home.sockets.count).toBe(1);
  // Comes first on purpose: if unreadable text broke the listener, the Info event below would
  // raise no alert.
  home.sendRaw('no JSON');
  home.send({ ...EVENT, eventSeverity: 'No Alert' });
  home.send({ ...EVENT, eventSeverity: 'Info' });
  const alert = page.getByRole('alertdialog');
  await expect(alert).toContainText('Hall');
  await expect(alert).toContainText('Switched <b>on</b>');
  // One OK has to be enough. An alert raised for the No Alert event as well would still be showing
  // after it.
  await alert.getByRole('button', { name: 'OK' }).click();
  await expect(alert).toBeHidden();

  await app.phone((phone) => phone.pause());
  home.send({ ...EVENT, eventSeverity: 'Emergency' });
  // Something that must not appear can't be polled for: the check would pass at once, before the
  // event had arrived.
  await page.waitForTimeout(300);
  await expect(alert).toBeHidden();
});

test('a dropped socket is opened again until it stays, never after a sign-out', async ({
  app,
  page,
  home,
}) => {
  await app.signIn();
  await expect.poll(() => home.sockets.count).toBe(1);
  const before = home.sockets.attempts;
  home.sockets.refuse();
  home.sockets.drop();
  // More than two means at least three tries, so the app goes on after failed attempts and does
  // not stop at one.
  await expect.poll(() => home.sockets.attempts - before).toBeGreaterThan(2);
  home.sockets.accept();
  await expect.poll(() => home.sockets.count).toBe(1);

  // Opening a socket again goes through a login. Holding its answer puts the sign-out right in the
  // middle.
  const answer = home.next('I', 'POST', 'system/http/login').hold();
  home.sockets.drop();
  await answer.arrived;
  await app.openTab('Profile');
  await page.getByText('Log Out').click();
  await expect(page.getByRole('button', { name: 'LOGIN', exact: true })).toBeVisible();
  // Counted before the answer is let go, so a socket opened by that late login would raise the
  // total.
  const total = home.sockets.total;
  answer.release();
  await page.waitForTimeout(500);
  expect(home.sockets.total).toBe(total);
});

test('after a restart of the module everything works again without a touch', async ({
  app,
  page,
  home,
}) => {
  const coffee = page.locator('device-switch', { hasText: 'Coffee maker' });
  await app.signIn();
  await expect(coffee).toContainText('OFF');
  for (const tab of ['Home', 'Automations']) {
    home.refuse('I');
    home.endSessions('I');
    await app.openTab(tab);
    // The failure has to be seen before the module accepts again, or the read might simply
    // succeed.
    if (tab === 'Automations') await expect(app.banner()).toBeVisible();
    // On at the Home turn, off at the Automations turn, which is why the switch reads OFF after
    // the loop.
    home.setDevice('zw:coffee-maker', 'IPSOActuation', { onOff: tab === 'Home' });
    home.accept('I');

    if (tab === 'Home') await expect(coffee).toContainText('ON');
    else await expect(page.locator('.sliding-row').first()).toBeVisible();
    await expect(app.banner()).toBeHidden();
    // The alert proves that the socket is back too, not just the requests.
    home.send({ ...EVENT, eventSeverity: 'Emergency' });
    await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
  }
  await app.openTab('Home');
  await expect(coffee).toContainText('OFF');

  // A session that ends by itself costs no tap.
  home.endSessions('I');
  await coffee.click();
  const maker = home.model.devices.find(({ name }) => name === 'Coffee maker');
  await expect.poll(() => maker?.capability['IPSOActuation']?.[0]?.['onOff']).toBe(true);
});

test('away from home push messages tell what the socket tells at home', async ({
  app,
  page,
  home,
}) => {
  // In a push message the data is JSON text, while the socket event carries an object.
  const push = { ...EVENT, eventSeverity: 'Emergency', data: '{}' };
  const alert = page.getByRole('alertdialog');
  const states = () =>
    home.requests
      .filter((request) => request.path.startsWith('odm/notifications/device/'))
      .map((request) => (JSON.parse(request.body) as { appStatus: string }).appStatus);

  await app.signIn();
  await expect.poll(states).toEqual(['foreground']);
  // In the foreground at home the push raises no alert. The same payload does after the restart on
  // the mobile network.
  await page.evaluate((payload) => window.deskPhone?.push(payload), push);
  await page.waitForTimeout(300);
  await expect(alert).toBeHidden();
  await app.phone((phone) => phone.pause());
  await expect.poll(states).toEqual(['foreground', 'background']);

  await app.setNetwork('mobile');
  await app.restart();
  await expect.poll(states).toEqual(['foreground', 'background', 'foreground']);
  await page.evaluate((payload) => window.deskPhone?.push(payload), push);
  await expect(alert).toContainText('Hall');
});
