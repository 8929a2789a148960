/*
 * Feeds the app malformed or empty answers in place of a proper list and checks what the user
 * still gets. The first test mixes broken records with one sound lamp, and walks through the home,
 * device and room screens to see that the lamp and the odd ones can be used. The second answers
 * with a bare null, which has to count as a failed read and not as a home with nothing in it.
 */
import { device } from '../simulator/home.ts';
import { expect, test } from './fixtures.ts';

test('odd records leave all others on their screens, and open like them', async ({
  app,
  page,
  home,
}) => {
  const lamp = device('plug', 'zw:lamp', 'Lamp', { isFavourite: true, isCollectionMember: 'r1' });
  // The broken records come before the sound lamp, which stands last, so anything that gave up at
  // the first bad entry would lose it. Most are copies of the lamp with a few fields spoiled, each
  // under an id of its own.
  const devices: unknown[] = [
    null,
    'text',
    { endpointclientname: 5, name: '<b>Number</b>', deviceType: 'plug', isCollectionMember: 1 },
    { ...lamp, endpointclientname: 'a', name: null, deviceType: 'fridge', capability: 'none' },
    { ...lamp, endpointclientname: 'b', deviceType: 'thermostat', capability: { IPSOSetPoint: 1 } },
    { ...lamp, endpointclientname: 'c', deviceType: 'camera', capability: { Media: [{ url: 5 }] } },
    {
      ...lamp,
      endpointclientname: 'd',
      name: 'Odd',
      capability: { IPSOActuation: ['text', 5, true, null] },
    },
    {
      ...lamp,
      endpointclientname: 'e',
      name: 'Odd',
      capabilities: 'IPSOActuation',
      capability: [],
    },
    { ...lamp, endpointclientname: 'f', name: 7, networkType: 8, capabilities: [null, 9] },
    {
      ...lamp,
      endpointclientname: 'g',
      name: 'Odd',
      deviceType: 'thermostat',
      capabilities: ['IPSOSetPoint', 'IPSOSetPoint', 'ClimateControl'],
      capability: {
        IPSOSetPoint: [false, { setPointValue: '25', applicationType: 6 }],
        ClimateControl: [{ controlMode: {} }],
      },
    },
    lamp,
  ];
  // Stays in force for each read of the list, as several screens may ask for it.
  home.always('I', 'GET', 'odm/smartdevices/').answer({ body: devices });
  home.always('I', 'GET', 'odm/collections').answer({
    body: [
      null,
      { endpointclientname: 1 },
      { endpointclientname: 'r1', collectionMembers: devices },
    ],
  });
  await app.signIn();
  // The camera whose address is a number must still bear a tap.
  await page.locator('device-camera').click();
  await expect(page.locator('device-switch').filter({ hasText: 'Lamp' })).toContainText('OFF');

  await page.getByRole('button', { name: 'Devices' }).click();
  const rows = page.locator('page-device-list .list-item');
  // Of the 11 entries, null and the plain text are no records and drop out. The other nine stay,
  // however odd their fields.
  await expect(rows).toHaveCount(9);
  // Markup in a name shows as plain characters.
  await expect(rows.first()).toContainText('<b>Number</b>');
  for (const row of await rows.all()) {
    await row.click();
    const detail = page.locator('page-device-detail');
    await expect(detail.getByText('Notification History')).toBeVisible();
    await expect(page.locator('page-device-list')).toBeHidden();
    await detail.getByRole('button', { name: 'Back' }).click();
    // The detail page must be gone before the next row is tapped, or it might cover the list.
    await expect(detail).toHaveCount(0);
  }
  await page.getByRole('button', { name: 'Back' }).click();

  await page.getByRole('button', { name: 'Rooms' }).click();
  // The room that holds the devices is the last in the answer, after a null and one without name
  // or members.
  await page.locator('.roomListDiv').last().click();
  await expect(page.locator('room-slide device-switch').filter({ hasText: 'Lamp' })).toBeVisible();
});

test('an empty answer is no empty home', async ({ app, page, home }) => {
  const back = () => page.getByRole('button', { name: 'Back' }).click();
  // Valid JSON in a successful answer, so no status or parse error gives it away.
  const nothing = { body: 'null' };
  await app.signIn();
  // Home has to finish loading first, or one of its own reads could use up the answer queued next.
  await expect(page.getByRole('button', { name: /^Scenes/ })).toContainText('Total');
  home.next('I', 'GET', 'odm/collections').answer(nothing);
  await page.getByRole('button', { name: 'Rooms' }).click();
  await expect(app.banner()).toBeVisible();
  await expect(page.getByText('No Rooms Yet')).toBeHidden();
  await back();
  await expect(page.locator('room-list')).toHaveCount(0);

  home.next('I', 'GET', 'odm/smartdevices/').answer(nothing);
  // Leaving Home and coming back makes it read the devices again, this time getting null.
  await app.openTab('Profile');
  await app.openTab('Home');
  await expect(app.banner()).toHaveText('Connection failed! Please try again.');
  // The invitation to add a first device would tell an owner that everything is gone.
  await expect(page.getByText('Add your first device to get started.')).toBeHidden();
});
