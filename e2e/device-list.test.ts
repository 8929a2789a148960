/*
 * Checks the list of all devices: what a row tells about its device, what a sideways pull on it
 * offers, and who may go on from it. The tests sign in, call openList and find rows by their text;
 * commands are then read back with writes, which empties the log as it reads. Reports come from
 * home.setDevice or home.send, while changes made straight in home.model are seen only when the
 * list is loaded again, which the tests bring about by switching tabs.
 */
import type { Page } from '@playwright/test';

import { device } from '../simulator/home.ts';
import { type App, FAMILY, button, expect, slide, test } from './fixtures.ts';

/**
 * A row is found by any text it contains, so the name must not occur in a second row. The locator
 * looks again at each use and survives a redrawn list.
 */
const row = (page: Page, name: string) => page.locator('.sliding-row', { hasText: name });

async function openList({ page }: App): Promise<void> {
  await button(page, /^Devices/).click();
  await expect(page.locator('page-device-list ion-title')).toHaveText('Devices');
}

/** The writes since the last look. */
function writes({ home }: App): string[] {
  // The method is left out of the text, and so are requests to other servers than I;
  // "zw:coffee-maker/IPSOActuation/0 {"onOff":true}" is a typical entry.
  const sent = home.requests
    .filter(({ server, method }) => server === 'I' && method !== 'GET')
    .map(({ path, body }) => `${path.replace('odm/smartdevices/', '')} ${body}`);
  // Reading empties the log. Under expect.poll an early look that finds nothing does no harm, but
  // two writes that arrive between different looks would never be seen together, so poll for a
  // single one.
  home.clearRequests();
  return sent;
}

test('every device stands in the list with its room and its troubles', async ({
  app,
  page,
  home,
}) => {
  home.model.devices.push(
    device('lampmount', 'a', 'Far lamp', {
      status: 'offline',
      errorCode: 5,
      batteryState: '1' as never,
    }),
  );
  await app.signIn();
  // The total shows that home has finished loading. Cleared any earlier, the log would mix home's
  // reads with those of the list.
  await expect(button(page, /^Scenes/)).toContainText('Total');
  home.clearRequests();
  await openList(app);
  await expect(row(page, 'Reading lamp')).toContainText('Living room');
  expect(app.requests()).toEqual(['I GET odm/collections?type=room', 'I GET odm/smartdevices/']);

  // The texts are compared as complete lists, so an empty one means no mark at all. The far lamp
  // has an error code and is offline, yet bears only the battery mark.
  const marks = {
    'Reading lamp': [],
    'Front door': ['LOW BAT'],
    Stairs: ['SLEEPING'],
    Fridge: ['ERROR'],
    'Far lamp': ['LOW BAT'],
  };
  for (const [name, texts] of Object.entries(marks)) {
    await expect(row(page, name).locator('.mark')).toHaveText(texts);
  }
  await expect(row(page, 'Far lamp')).toContainText('Room not assigned');
  const states = {
    'Reading lamp': 'ON',
    'Dining table': 'ON',
    'Coffee maker': 'OFF',
    'Front door': 'LOCKED',
    'Far lamp': 'offline',
  };
  for (const [name, state] of Object.entries(states)) {
    await expect(button(page, new RegExp(`^${name} .* ${state}`))).toBeVisible();
  }
  await expect(row(page, 'Far lamp').locator('.list-item--offline')).toBeVisible();

  home.send({
    eventType: 'DEVICE_ALARM',
    deviceType: 'motionsensor',
    endpointclientname: 'zw:stairs',
    data: { batteryLevel: '9', batteryState: '1' },
  });
  // The new mark goes in front of the one already there, and the order is part of the check.
  await expect(row(page, 'Stairs').locator('.mark')).toHaveText(['LOW BAT', 'SLEEPING']);
});

test('a slid row names what it does and does it', async ({ app, page, home }) => {
  home.model.reportDelay = 'never';
  await app.signIn();
  await openList(app);
  const plug = row(page, 'Coffee maker');
  await expect(plug).toBeVisible();
  home.clearRequests();

  // The same button waits at either side; a short pull shows neither.
  await slide(page, row(page, 'Coffee maker'), 30);
  await expect(button(plug, 'on')).toBeHidden();
  await slide(page, row(page, 'Coffee maker'), 70);
  await expect(button(plug, 'on')).toBeVisible();
  // A click on an open row closes it and does not lead to the device page, which is checked
  // further down.
  await plug.locator('.list-item').click();
  await expect(button(plug, 'on')).toBeHidden();
  await slide(page, row(page, 'Coffee maker'), -70);
  // The second click of the pair must not send the command again.
  await button(plug, 'on').dblclick();
  await expect(plug.locator('.list-item--on.list-item--animate')).toBeVisible();
  // A slower second tap meets the row, which has closed.
  await plug.locator('.list-item').dispatchEvent('click', { detail: 2 });
  await expect.poll(() => writes(app)).toEqual(['zw:coffee-maker/IPSOActuation/0 {"onOff":true}']);

  await slide(page, row(page, 'Coffee maker'), -70);
  // The one button left is the row itself: while the plug is waiting, a pull offers no command.
  await expect(plug.getByRole('button')).toHaveCount(1);
  home.setDevice('zw:coffee-maker', 'IPSOActuation', { onOff: true });
  await expect(plug.locator('.list-item--animate')).toBeHidden();
  await slide(page, row(page, 'Coffee maker'), -70);
  await expect(button(plug, 'off')).toBeVisible();

  // Another row's slide closes this one.
  const door = row(page, 'Front door');
  await slide(page, row(page, 'Front door'), 70);
  await expect(button(plug, 'off')).toBeHidden();
  home.next('I', 'POST', /DoorLockKeyPad/).answer({ status: 403 });
  await button(door, 'unlock').click();
  await expect(app.banner()).toHaveText('Too many sessions connected! Please try later.');
  // The log was last emptied after the plug's command, so this also shows that the plug has sent
  // nothing since.
  expect(writes(app)).toEqual(['zw:front-door/DoorLockKeyPad/0 {"lockState":"UNLOCK"}']);

  // These rows have no command to offer, so even a full pull leaves them with the row's own
  // button.
  for (const name of ['Dining table', 'Stairs', 'Radiator']) {
    await slide(page, row(page, name), -70);
    await expect(row(page, name).getByRole('button')).toHaveCount(1);
  }
  await expect(page.locator('page-device-detail')).toHaveCount(0);

  // A device that has fallen asleep meanwhile takes its button along and leaves no gap.
  await slide(page, row(page, 'Coffee maker'), -70);
  // The record is changed without a report, so the list learns of it only when the switch of tabs
  // makes it load again, with the row still pulled aside.
  home.model.devices.find(({ name }) => name === 'Coffee maker')!.errorCode = 10009;
  await app.openTab('Profile');
  await app.openTab('Home');
  await expect(plug).toContainText('SLEEPING');
  await expect(plug.locator('.list-item')).toHaveCSS('transform', 'none');
});

test('a command ends its wait after home has loaded again under the list', async ({
  app,
  page,
  home,
}) => {
  home.model.reportDelay = 'never';
  await app.signIn();
  await expect(button(page, /^Scenes/)).toContainText('Total');
  await openList(app);
  await expect(row(page, 'Coffee maker')).toBeVisible();
  home.clearRequests();
  await app.phone((phone) => phone.resume());
  // The request for the scenes shows that home is loading again beneath the list, which is the
  // state the command has to cope with.
  await expect.poll(() => app.requests()).toContain('I GET odm/automation/scenes/');

  await slide(page, row(page, 'Coffee maker'), -70);
  await button(page, 'on').click();
  await expect(row(page, 'Coffee maker').locator('.list-item--animate')).toBeVisible();
  // The list has to hear this report although home was loaded anew after it was opened; otherwise
  // the row would go on waiting.
  home.setDevice('zw:coffee-maker', 'IPSOActuation', { onOff: true });
  await expect(row(page, 'Coffee maker').locator('.list-item--on')).toBeVisible();
  await expect(row(page, 'Coffee maker').locator('.list-item--animate')).toBeHidden();
});

test('only an administrator goes on from the list', async ({ app, page, home }) => {
  await app.signIn();
  await openList(app);
  await expect(row(page, 'Sofa corner')).toBeVisible();
  // Both values are reported while the list is open, and the device page has to show them when it
  // is opened from there.
  home.setDevice('zw:climate', 'IPSOTemperature', { sensorValue: 25 });
  home.setDevice('zw:climate', 'IPSOHumidity', { sensorValue: 61 });
  await row(page, 'Sofa corner').click();
  await expect(page.locator('page-device-detail')).toContainText('25°');
  await expect(page.locator('page-device-detail')).toContainText('61%');
  await button(page.locator('page-device-detail'), 'Back').click();
  await button(page, 'Add a device').click();
  // Pages lie on top of each other and more than one title may count as visible; the last belongs
  // to the page on top.
  await expect(page.locator('ion-title:visible').last()).toHaveText('Pair Device');

  await app.restart();
  await app.openTab('Profile');
  await page.getByText('Log Out').click();
  await app.fill(FAMILY);
  await button(page, 'LOGIN').click();
  await openList(app);
  await expect(row(page, 'Coffee maker')).toBeVisible();
  // The plug above is awaited first, so the missing alarm is not just a list that has yet to load.
  await expect(row(page, 'Smoke alarm')).toHaveCount(0);
  await expect(button(page, 'Add a device')).toHaveCount(0);
  // For this user the click must lead nowhere. The check comes at the end, after a command has
  // gone through, so a page that opens slowly would be noticed.
  await row(page, 'Coffee maker').click();
  await slide(page, row(page, 'Coffee maker'), -70);
  home.clearRequests();
  await button(page, 'on').click();
  await expect.poll(() => writes(app)).toEqual(['zw:coffee-maker/IPSOActuation/0 {"onOff":true}']);
  await expect(page.locator('page-device-detail')).toHaveCount(0);
});

test('what cannot be read leaves the list as it was', async ({ app, page, home }) => {
  await app.signIn();
  // Only the next read of the rooms fails, so the list can recover on the second visit.
  home.next('I', 'GET', 'odm/collections').answer({ status: 503 });
  await openList(app);
  await expect(app.banner()).toHaveText('Access to the Gateway timed out.');
  await expect(page.locator('page-device-list custom-spinner')).toBeHidden();

  await app.openTab('Profile');
  await app.openTab('Home');
  await expect(row(page, 'Coffee maker')).toBeVisible();
  // From here on each read of the devices is refused, and the rows of the last good one have to
  // stay.
  home.always('I', 'GET', 'odm/smartdevices/').answer({ status: 401 });
  await app.openTab('Profile');
  await app.openTab('Home');
  await expect(app.banner()).toHaveText('User is not authorized');
  await expect(row(page, 'Coffee maker')).toBeVisible();
});
