/*
 * Checks that a device is read by the capability that matters and not by the one it happens to
 * list first, and that a value unknown at the start is filled in by the first report. The first
 * test sets up a lock, a siren and a plug, then follows them through home, room, list, device page
 * and a new scene, expecting the same states throughout. Both tests replace the contents of
 * home.model before signing in, so the app never sees the simulator's usual devices.
 */
import { type DeviceRecord, device } from '../simulator/home.ts';
import { button, expect, test } from './fixtures.ts';

/** A device that lists this capability before the one that it is worked by. */
function listsFirst(capability: string, values: object, record: DeviceRecord): DeviceRecord {
  // The name is taken out of its old place so that it does not stand in the list twice.
  const rest = record.capabilities.filter((name) => name !== capability);
  // The record's own values are spread last: if it already has this capability, they win over the
  // ones passed in. The record itself is not changed.
  const instances = { [capability]: [{ instanceID: 0, ...values }], ...record.capability };
  return { ...record, capabilities: [capability, ...rest], capability: instances };
}

test('a device stands as it is, whatever it lists first', async ({ app, home, page }) => {
  const hall = { isCollectionMember: 'hall', isFavourite: true };
  // The siren and the plug are given the same instance, which will do because this test sends
  // neither of them a report.
  const on = { IPSOActuation: [{ onOff: true }] };
  const lock = device('doorlock', 'lock', 'Side door', hall, {
    DoorLockKeyPad: [{ lockState: false }],
  });
  home.model.rooms = [{ endpointclientname: 'hall', name: 'Hall' }];
  home.model.scenes = [];
  home.model.devices = [
    listsFirst('ZwaveBasicControl', { value: 255 }, lock),
    listsFirst('SensorAlarm', { tamper: false }, device('siren', 'siren', 'Horn', hall, on)),
    listsFirst('IPSOPowerMeasurement', {}, device('plugmeter', 'plug', 'Heater', hall, on)),
  ];
  // One table serves all the screens, so a page that reads a device in its own way stands out.
  const states = { 'Side door': 'UNLOCKED', Horn: 'ON', Heater: 'ON' };
  const expectTiles = async (screen: string) => {
    for (const [name, state] of Object.entries(states)) {
      const tile = page.locator(`${screen} device-switch`, { hasText: name });
      await expect(tile.locator('.switch-state')).toHaveText(state);
    }
  };

  await app.signIn();
  await expectTiles('page-home');
  await button(page, /^Rooms/).click();
  await page.locator('.roomListDiv', { hasText: 'Hall' }).click();
  await expectTiles('page-dark-world');
  await button(page, 'Close').click();
  await expect(page.locator('page-dark-world')).toHaveCount(0);
  await button(page, 'Back').click();

  await button(page, /^Devices/).click();
  const list = page.locator('page-device-list');
  const detail = page.locator('page-device-detail');
  for (const [name, state] of Object.entries(states)) {
    const row = list.locator('.list-item', { hasText: name });
    // A lock has no class of its own: unlocked counts as off in the list, and as unchecked on the
    // device page.
    await expect(row).toHaveClass(state === 'ON' ? /list-item--on/ : /list-item--off/);
    await row.click();
    await expect(detail.getByRole('switch')).toBeChecked({ checked: state === 'ON' });
    await button(detail, 'Back').click();
    // The page must be gone before the next row is clicked, or two of them could match the same
    // locator.
    await expect(detail).toHaveCount(0);
  }
  await button(list, 'Back').click();

  await button(page, /^Scenes/).click();
  await button(page, 'ADD SCENE').click();
  await page.getByLabel('Scene Name').fill('Evening');
  await button(page, 'NEXT').click();
  const picker = page.locator('page-scene-select-device');
  const command = page.locator('page-device-detail-automation');
  for (const name of Object.keys(states)) {
    // The devices are picked in the order of the table, which is also the order expected of the
    // scene's commands.
    await picker.getByText(name).click();
    // Nothing is changed before DONE, so the command takes over the device's present state: the
    // unlocked door gives UNLOCK, the other two give true.
    await button(command, 'DONE').click();
    await expect(command).toHaveCount(0);
  }
  await button(picker, 'DONE').click();
  await expect
    .poll(() =>
      home.model.scenes[0]?.commands.map((c) => [c.memberProperty, c.memberValue].join(' ')),
    )
    .toEqual([
      'DoorLockKeyPad/0/lockState UNLOCK',
      'IPSOActuation/0/onOff true',
      'IPSOActuation/0/onOff true',
    ]);
});

test('an alarm and a lock are heard from their first report on', async ({ app, home, page }) => {
  const hall = { isCollectionMember: 'hall' };
  home.model.rooms = [{ endpointclientname: 'hall', name: 'Hall' }];
  // With null neither device has said anything yet. The tiles must show NA rather than take it for
  // unlocked or for no alarm.
  home.model.devices = [
    device('doorlock', 'lock', 'Side door', hall, { DoorLockKeyPad: [{ lockState: null }] }),
    device('smokedetector', 'smoke', 'Smoke', hall, { SensorAlarm: [{ alarmState: null }] }),
  ];
  await app.signIn();
  // The home must have the app's connection before it reports, since the test sends each report
  // only once.
  await expect.poll(() => home.sockets.count).toBe(1);
  await button(page, /^Rooms/).click();
  await page.locator('.roomListDiv', { hasText: 'Hall' }).click();
  const tile = (name: string) =>
    page.locator('page-dark-world .binary-controller', { hasText: name });
  await expect(tile('Side door')).toContainText('NA');
  await expect(tile('Smoke')).toContainText('NA');

  // The alarm speaks in numbers, and 255 has to read as "Detected".
  home.setDevice('smoke', 'SensorAlarm', { alarmState: 255 });
  home.setDevice('lock', 'DoorLockKeyPad', { lockState: true });
  await expect(tile('Smoke')).toContainText('Detected');
  // The pattern is tied to the start of the text because "UNLOCKED" contains "LOCKED" too; only
  // white space may come before it.
  await expect(tile('Side door')).toContainText(/^\s*LOCKED/);
});
