/*
 * Works the page of a single device in a browser and checks two sides together: what the screen
 * shows and which commands reach the simulated home. A test usually shapes home.model, then calls
 * openDevice, which ends with an empty request log; expectSent later compares that log and empties
 * it again, so its calls must follow the clicks in order. Reports travel the other way:
 * home.setDevice changes a device and the open page follows. With reportDelay at 'never' a command
 * is not echoed, so the waiting page can be looked at. home.next refuses or holds back the reply
 * to a coming request.
 */
import type { Locator } from '@playwright/test';

import { device } from '../simulator/home.ts';
import { type App, drag, expect, test } from './fixtures.ts';

const HALL = { isCollectionMember: 'room:hallway' };

/** Signs in and goes by the device list to one device. */
async function openDevice(app: App, name: string): Promise<Locator> {
  const { page } = app;
  await app.signIn();
  await page.getByRole('button', { name: 'Devices' }).click();
  await page.locator('page-device-list .list-item').filter({ hasText: name }).click();
  const screen = page.locator('page-device-detail');
  // The name in the field shows that the page has its device. Without this wait the log could be
  // cleared while requests of the opening are still to come.
  await expect(screen.getByRole('textbox', { name: 'Name' })).toHaveValue(name);
  // Sign-in and loading leave requests of their own; dropping them here means that expectSent sees
  // only what the test itself causes.
  app.home.clearRequests();
  return screen;
}

/** The writes since the last look, as "POST zw:hall/IPSOActuation/0 {…}"; none by default. */
async function expectSent({ home }: App, ...writes: unknown[]): Promise<void> {
  // The log is read afresh on each poll. Reads are left out, and trim takes off the space that an
  // empty body would leave at the end.
  const sent = () =>
    home.requests
      .filter(({ method }) => method !== 'GET')
      .map(({ method, path, body }) =>
        `${method} ${path.replace('odm/smartdevices/', '')} ${body}`.trim(),
      );
  // The whole list is compared in order, so a surplus write fails as surely as a missing one. An
  // empty expectation passes on the first look, which is why tests pause before they claim that
  // nothing was sent.
  await expect.poll(sent).toEqual(writes);
  home.clearRequests();
}

test('a dimmer is set by hand alone; its reports move the knob', async ({ app, page, home }) => {
  // The dimmer must be in the model before openDevice, which looks for it in the list.
  home.model.devices.push(device('dimmer', 'zw:hall', 'Hall Dimmer', HALL));
  const screen = await openDevice(app, 'Hall Dimmer');
  const level = screen.locator('.ov-setpoint > span');
  const range = screen.locator('ion-range');
  await expect(screen.locator('ion-title')).toHaveText('Dimmer');
  await expect(level).toHaveText('100%');
  // Opening the page sets the knob to 100%, and that must not be taken for a drag. The pause gives
  // such a write time to turn up.
  await page.waitForTimeout(400);
  await expectSent(app);

  await drag(page, range, 0.4);
  await expect(level).toHaveText('40%');
  await expectSent(app, 'POST zw:hall/IPSOActuation/0 {"dimmer":40}');
  // The two ends are special: the right end reads 100% but sends 99, and the left end reads OFF
  // and sends 0. In between, text and command agree, as with 40 above.
  await drag(page, range, 1);
  await expect(level).toHaveText('100%');
  await expectSent(app, 'POST zw:hall/IPSOActuation/0 {"dimmer":99}');
  await drag(page, range, 0);
  await expect(level).toHaveText('OFF');
  await expectSent(app, 'POST zw:hall/IPSOActuation/0 {"dimmer":0}');

  await page.waitForTimeout(300);
  // A report of 57 moves the knob without a hand on it. If the page sent the level back, the pause
  // below would let that write reach the log.
  home.setDevice('zw:hall', 'IPSOActuation', { dimmer: 57 });
  await expect(level).toHaveText('57%');
  await page.waitForTimeout(400);
  await expectSent(app);
});

test('a plug waits for its own report', async ({ app, home }) => {
  // The home now keeps silent after a command, so the test alone decides when the plug's report
  // comes.
  home.model.reportDelay = 'never';
  const screen = await openDevice(app, 'Washing machine');
  const power = screen.getByRole('switch', { name: 'Power' });
  await expect(power).toBeChecked();
  // The second click of the pair has to fall on a switch that is already disabled, so just one
  // command goes out.
  await power.dblclick();
  await expect(power).toBeDisabled();
  await expectSent(app, 'POST zw:washer/IPSOActuation/0 {"onOff":false}');
  home.setDevice('zw:washer', 'IPSOActuation', { onOff: false });
  await expect(power).toBeEnabled();
  await expect(power).not.toBeChecked();

  // Another device ends the wait: the switch keeps the user's word, and the next turn counts.
  await power.click();
  await expect(power).toBeDisabled();
  // This report says nothing of the washer, yet it frees the switch, which stays on as the user
  // left it although the plug has confirmed nothing.
  home.setDevice('zw:climate', 'IPSOHumidity', { sensorValue: 50 });
  await expect(power).toBeEnabled();
  await expect(power).toBeChecked();
  await power.click();
  // The second command is false because the switch counted on from the on it was showing, not from
  // the off that the plug last reported.
  await expectSent(
    app,
    'POST zw:washer/IPSOActuation/0 {"onOff":true}',
    'POST zw:washer/IPSOActuation/0 {"onOff":false}',
  );

  // A reading of zero is still a reading and must be shown. The exact match keeps a text such as
  // "10 W" from passing for it.
  home.setDevice('zw:washer', 'IPSOPowerMeasurement', { activePower: 0 });
  await expect(screen.getByText('0 W', { exact: true })).toBeVisible();
});

test('a plug that reports a number is on like any other', async ({ app, home }) => {
  const washer = home.model.devices.find(({ name }) => name === 'Washing machine')!;
  // The simulator's own record is changed in place, before the page reads it, so that the plug
  // says 1 where others say true.
  Object.assign(washer.capability['IPSOActuation']![0]!, { onOff: 1 });
  const screen = await openDevice(app, 'Washing machine');
  const power = screen.getByRole('switch', { name: 'Power' });
  await expect(power).toBeChecked();
  home.setDevice('zw:washer', 'IPSOActuation', { onOff: 0 });
  await expect(power).not.toBeChecked();
  await power.click();
  // Numbers are understood in reports only; the command goes out as a boolean, even to this plug.
  await expectSent(app, 'POST zw:washer/IPSOActuation/0 {"onOff":true}');
});

test('a lock that did not obey stands as it is', async ({ app, home }) => {
  const screen = await openDevice(app, 'Front door');
  const lock = screen.getByRole('switch');
  // Commands and reports speak differently here: the page sends the word UNLOCK, while the lock
  // reports lockState as a boolean, true for locked.
  const unlock = 'POST zw:front-door/DoorLockKeyPad/0 {"lockState":"UNLOCK"}';
  // The match is exact because "UNLOCKED" contains "LOCKED" and would otherwise satisfy it.
  await expect(screen.getByText('LOCKED', { exact: true })).toBeVisible();
  await expect(lock).toBeChecked();
  await lock.click();
  await expect(screen.getByText('UNLOCKED')).toBeVisible();
  await expect(lock).not.toBeChecked();
  await expectSent(app, unlock);

  home.setDevice('zw:front-door', 'DoorLockKeyPad', { lockState: true });
  await expect(lock).toBeChecked();
  // The usual delay is kept so that it can be put back below, where the lock has to answer again.
  const { reportDelay } = home.model;
  home.model.reportDelay = 'never';
  await lock.click();
  await expect(lock).toBeDisabled();
  // While it waits, the switch shows what was asked for. When the other device's report ends the
  // wait, it returns to locked, where the plug above keeps the user's choice.
  await expect(lock).not.toBeChecked();
  home.setDevice('zw:climate', 'IPSOHumidity', { sensorValue: 50 });
  await expect(lock).toBeChecked();
  home.model.reportDelay = reportDelay;
  await lock.click();
  await expect(screen.getByText('UNLOCKED')).toBeVisible();
  // Both clicks asked to unlock. Had the page taken the first for done, the second would not have
  // been another UNLOCK.
  await expectSent(app, unlock, unlock);
});

test('a siren that did not obey still sounds', async ({ app, home }) => {
  // The siren sounds before the page is opened, so the page starts from a state it did not bring
  // about.
  home.setDevice('zw:siren', 'IPSOActuation', { onOff: true });
  home.model.reportDelay = 'never';
  const screen = await openDevice(app, 'Siren');
  const alarm = screen.getByRole('switch', { name: 'Alarm' });
  await expect(alarm).toBeChecked();
  await alarm.click();
  await expect(alarm).toBeDisabled();
  await expect(alarm).not.toBeChecked();
  // The home still holds onOff as true, and the end of the wait brings that back: an alarm that
  // was not silenced must not look silent.
  home.setDevice('zw:climate', 'IPSOHumidity', { sensorValue: 50 });
  await expect(alarm).toBeChecked();
});

test('a thermostat: the set point is that of its mode', async ({ app, page, home }) => {
  const screen = await openDevice(app, 'Air conditioner');
  const heat = screen.getByRole('switch', { name: 'heat' });
  const cool = screen.getByRole('switch', { name: 'cool' });
  const setPoint = screen.locator('.ov-setpoint > span');
  const range = screen.locator('ion-range');
  await expect(setPoint).toHaveText('25°');
  await expect(cool).toBeChecked();
  await expect(screen.getByText('26°')).toBeVisible();

  // The middle of the range stands for 18°, and the command goes to IPSOSetPoint/1, the set point
  // in use while cool is on.
  await drag(page, range, 0.5);
  await expect(setPoint).toHaveText('18°');
  // An enabled switch shows that the wait for the set point is over, so the report below meets a
  // page at rest.
  await expect(cool).toBeEnabled();
  home.setDevice('zw:air-conditioner', 'IPSOSetPoint', { setPointValue: 22 });
  await expect(setPoint).toHaveText('22°');
  await heat.click();
  // Heat has its own set point: the 22° just reported for cool gives way to 21°, without a set
  // point being sent.
  await expect(setPoint).toHaveText('21°');
  await expect(cool).not.toBeChecked();
  // A click on the mode that is on turns the thermostat off, and with no mode there is no set
  // point to show or drag.
  await heat.click();
  await expect(setPoint).toHaveText('OFF');
  await expect(range).toHaveClass(/range-disabled/);
  // The knob has moved with the report and with each change of mode. Only the drag may have sent a
  // set point, and the pause gives a stray one time to appear.
  await page.waitForTimeout(400);
  await expectSent(
    app,
    'POST zw:air-conditioner/IPSOSetPoint/1 {"setPointValue":18}',
    'POST zw:air-conditioner/ClimateControl/0 {"controlMode":"HEAT"}',
    'POST zw:air-conditioner/ClimateControl/0 {"controlMode":"OFF"}',
  );

  // Before the new mode is reported, another device ends the wait: the old one is turned off beside it.
  home.setDevice('zw:air-conditioner', 'ClimateControl', { controlMode: 'HEAT' });
  await expect(heat).toBeChecked();
  home.model.reportDelay = 'never';
  await cool.click();
  home.setDevice('zw:climate', 'IPSOHumidity', { sensorValue: 50 });
  // Both switches are on now, cool by the user's click and heat by the last report. This click
  // takes heat away, cool remains, and so COOL is sent a second time instead of OFF.
  await heat.click();
  const toCool = 'POST zw:air-conditioner/ClimateControl/0 {"controlMode":"COOL"}';
  await expectSent(app, toCool, toCool);
});

test('a bulb without an actuator takes no level', async ({ app, page, home }) => {
  const bulb = home.model.devices.find(({ name }) => name === 'Ceiling')!;
  const { ColourControl } = bulb.capability;
  // Only the colour is left of the bulb's capabilities, in the list of names and in the values
  // alike, so nothing remains that could take a dimmer level.
  Object.assign(bulb, { capabilities: ['ColourControl'], capability: { ColourControl } });
  // As a favourite the bulb also has a tile on the home page, whose slider has to refuse the drag
  // in the same way.
  Object.assign(bulb, { isFavourite: true });
  const screen = await openDevice(app, 'Ceiling');
  await drag(page, screen.locator('ion-range'), 0.4);
  // The knob goes back to 0 rather than resting where it was dropped, so it does not promise a
  // level.
  await expect(screen.getByRole('slider')).toHaveAttribute('aria-valuenow', '0');
  await screen.getByRole('button', { name: 'Back' }).click();
  await page.locator('page-device-list').getByRole('button', { name: 'Back' }).click();
  const tile = page.locator('device-slider').filter({ hasText: 'Ceiling' });
  await drag(page, tile.locator('ion-range'), 0.4);
  await expect(tile.getByRole('slider')).toHaveAttribute('aria-valuenow', '0');
  await expectSent(app);
});

test('a bulb leads to its colour while it is lit', async ({ app, page, home }) => {
  const screen = await openDevice(app, 'Ceiling');
  const colour = screen.getByRole('button', { name: 'Color' });
  const strip = colour.locator('.color-strip');
  await expect(screen.getByText('63%')).toBeVisible();
  await expect(strip).toHaveCSS('border-color', 'rgb(255, 170, 80)');
  // The report gives the colour as bare numbers: '10,20,30' has to become rgb(10, 20, 30) on the
  // strip, with the page staying open.
  home.setDevice('zb:ceiling', 'ColourControl', { rgbValue: '10,20,30' });
  await expect(strip).toHaveCSS('border-color', 'rgb(10, 20, 30)');
  await colour.click();
  await expect(page.locator('page-colorwheel ion-title')).toBeVisible();
  await page.locator('page-colorwheel ion-header [slot="start"] > *').click();
  // The colour page must be gone, not merely covered, and the tab bar back in its place.
  await expect(page.locator('page-colorwheel')).toHaveCount(0);
  await expect(page.locator('ion-tab-bar')).toBeVisible();

  // At level 0 the bulb is dark, and the way to the colour closes with it.
  home.setDevice('zb:ceiling', 'IPSOActuation', { dimmer: 0 });
  await expect(screen.getByText('OFF')).toBeVisible();
  await expect(colour).toBeDisabled();
});

test('a device gets a name, a star and a room', async ({ app, page, home }) => {
  const screen = await openDevice(app, 'Record player');
  const name = screen.getByRole('textbox', { name: 'Name' });
  const done = screen.getByRole('button', { name: 'Done' });
  await expect(name).toBeDisabled();
  await screen.getByRole('button', { name: 'Edit name' }).click();
  await expect(name).toBeFocused();
  // Each bad name has its own message, and Done goes away with it, so such a name cannot be sent.
  // The hyphen is what spoils the first one.
  for (const [typed, message] of [
    ['Hall-', 'Please enter valid name. Alphanumeric, space and @ symbol are only allowed.'],
    ['', 'Device Name cannot be empty'],
  ] as const) {
    await name.fill(typed);
    await expect(app.banner()).toHaveText(message);
    await expect(name).toHaveAttribute('aria-invalid', 'true');
    await expect(done).toBeHidden();
  }
  // A single letter is refused quietly: the banner goes, but Done does not come back.
  await name.fill('H');
  await expect(app.banner()).toBeHidden();
  await expect(done).toBeHidden();
  await name.fill('');
  // The text is typed key by key, so the limit is met as a user meets it. "Hall Light and m" is 16
  // characters long, and the rest is dropped.
  await name.pressSequentially('Hall Light and more');
  await expect(name).toHaveValue('Hall Light and m');

  await name.fill('Hall Light');
  // This one save fails. The typed name stays in the field and no banner comes up; the pause is
  // there because a banner is also hidden before the answer has arrived.
  home.next('I', 'POST', 'odm/smartdevices/zw:record-player').answer({ status: 500 });
  await done.click();
  await expectSent(app, 'POST zw:record-player {"name":"Hall Light"}');
  await page.waitForTimeout(300);
  await expect(name).toHaveValue('Hall Light');
  await expect(app.banner()).toBeHidden();

  const favourite = screen.getByRole('checkbox', { name: 'Favorite' });
  await favourite.click();
  await expect(favourite).toBeChecked();
  await screen.getByRole('button', { name: 'Room Living room' }).click();
  await page.locator('page-assign-room-device').getByRole('button', { name: 'Kitchen' }).click();
  await expect(screen.getByRole('button', { name: 'Room Kitchen' })).toBeVisible();
  // The room is written to the collection, not to the device, so its path keeps the odm/ prefix. A
  // pattern is enough for it, since only the member list matters here.
  await expectSent(
    app,
    'POST zw:record-player {"isFavourite":true}',
    expect.stringMatching(
      /^PUT odm\/collections\/room:kitchen .*"collectionMembers":\["zw:record-player"\]/,
    ),
  );

  // An answer that comes after the page has been left opens and closes nothing; the list hears of it.
  const answer = home.next('I', 'POST', 'odm/smartdevices/zw:record-player').hold();
  // Done is still there because the first save failed with "Hall Light" in the field, so the same
  // name is sent again.
  await done.click();
  // Leaving before the request has reached the home would test something else: the save has to be
  // under way when the page goes.
  await answer.arrived;
  await screen.getByRole('button', { name: 'Back' }).click();
  await expect(screen).toHaveCount(0);
  answer.release();
  // Nothing on the screen marks the moment when the late answer has been dealt with, so the test
  // gives it time to do harm.
  await page.waitForTimeout(300);
  const list = page.locator('page-device-list');
  await expect(list).toBeVisible();

  // Once a room has been chosen, done leads home.
  await list.locator('.list-item').filter({ hasText: 'Hall Light' }).click();
  await screen.getByRole('button', { name: 'Room Kitchen' }).click();
  // The player is in the kitchen already. Choosing the same room again counts as a choice, and
  // Done then leads home instead of back to the list.
  await page.locator('page-assign-room-device').getByRole('button', { name: 'Kitchen' }).click();
  await screen.getByRole('button', { name: 'Edit name' }).click();
  await name.fill('Hall Lamp');
  await done.click();
  await expect(list).toHaveCount(0);
  await expect(page.locator('page-home').getByText('Hall Lamp')).toBeVisible();
});

test('of quick changes to a device the last one stays, and of a refused one nothing', async ({
  app,
  page,
  home,
}) => {
  const screen = await openDevice(app, 'Record player');
  // This is the home's own record, kept so that the end of the test can ask where the player
  // really is.
  const player = home.model.devices.find(({ name }) => name === 'Record player')!;
  const favorite = screen.getByRole('checkbox', { name: 'Favorite' });
  const star = home.next('I', 'POST', 'odm/smartdevices/zw:record-player').hold();
  await favorite.click();
  await star.arrived;
  // The star is taken back while the first write is still unanswered. Both writes go out in the
  // order of the clicks, and the late answer to the first must not put the star back.
  await favorite.click();
  star.release();
  await expectSent(
    app,
    'POST zw:record-player {"isFavourite":true}',
    'POST zw:record-player {"isFavourite":false}',
  );
  await expect(favorite).not.toBeChecked();

  home.next('I', 'POST', 'odm/smartdevices/zw:record-player').answer({ status: 500 });
  await favorite.click();
  await expectSent(app, 'POST zw:record-player {"isFavourite":true}');
  // After the refusal the box returns to what the home holds, which is unstarred.
  await expect(favorite).not.toBeChecked();

  const chooser = page.locator('page-assign-room-device');
  const choose = async (room: string) => {
    // The button's name carries the present room and changes with each move, so only its beginning
    // is matched.
    await screen.getByRole('button', { name: /^Room / }).click();
    await chooser.getByRole('button', { name: room }).click();
  };
  const move = home.next('I', 'PUT', /collections/).hold();
  await choose('Kitchen');
  await move.arrived;
  // The chooser stays open while its write is unanswered, so the test has to leave it by hand
  // before it can choose again.
  await chooser.getByRole('button', { name: 'Back' }).click();
  await expect(chooser).toHaveCount(0);
  await choose('Garage');
  // Kitchen is answered only after Garage has been chosen. The earlier move must not win by being
  // late, neither on the screen nor in the home.
  move.release();
  await expect(screen.getByRole('button', { name: 'Room Garage' })).toBeVisible();
  expect(player.isCollectionMember).toBe('room:garage');
});

test('a camera records on motion and shows what it sees', async ({ app, page, home }) => {
  const screen = await openDevice(app, 'Driveway');
  const record = screen.getByRole('checkbox', { name: 'Auto Record' });
  home.next('I', 'PUT', 'odm/smartdevices/wifi:driveway/CameraEvent/0').answer({ status: 403 });
  await record.click();
  await expect(app.banner()).toHaveText('Too many sessions connected! Please try later.');
  // Unlike the star, this box stays ticked although the home refused the write.
  await expect(record).toBeChecked();
  // The body is compared as text, so the order of its keys counts as well as their values.
  await expectSent(
    app,
    'PUT wifi:driveway/CameraEvent/0 {"eventName":"MotionRec","eventAction":"VIDEO",' +
      '"eventDuration":10,"eventMediaFilePrefix":"motion","eventTrigger":"MOTION","eventEnable":"yes"}',
  );

  await screen.getByRole('button', { name: 'About' }).click();
  const about = page.locator('page-device-about');
  await expect(about.getByText('WiFi')).toBeVisible();
  await expect(about.getByRole('button', { name: 'Change Password' })).toBeVisible();
  // The log was emptied just above, so the page about the camera may make this one read and no
  // other.
  await expect.poll(() => app.requests()).toEqual(['I GET odm/smartdevices/wifi:driveway/Storage']);
  await about.getByRole('button', { name: 'Back' }).click();
  await screen.getByRole('button', { name: 'Live Stream' }).click();
  await expect(page.locator('page-video')).toBeVisible();
});

test('a camera without a password or an address opens no video', async ({ app, page, home }) => {
  // Builds a camera whose Camera capability holds only the access details passed in, so a test can
  // leave some of them out.
  const camera = (id: string, name: string, access: Record<string, unknown>) =>
    device('camera', id, name, {}, { Camera: [access], Storage: [{ status: 'INVALID' }] });
  home.model.devices.push(camera('wifi:yard', 'Yard', { password: '' }));
  const screen = await openDevice(app, 'Yard');
  await expect(screen.getByRole('checkbox', { name: 'Auto Record' })).toHaveCount(0);
  await screen.getByRole('button', { name: 'Live Stream' }).click();
  await expect(app.banner()).toHaveText('Camera password is empty. Please add a password.');
  await page.getByRole('button', { name: 'Close' }).click();
  await expect(app.banner()).toBeHidden();
  // The banner was the whole outcome: once it is closed, no video page has opened behind it.
  await expect(page.locator('page-video')).toHaveCount(0);
});

test('battery and certificate', async ({ app, page, home }) => {
  home.model.devices.push(
    device('contactsensor', 'zw:attic', 'Attic', { batteryLevel: 57 }),
    device('plug', 'zw:import', 'Import', { nonPreferred: true }),
  );
  const screen = await openDevice(app, 'Attic');
  // This locator is tied to the number 57, so it finds the line only while the old level is still
  // written there.
  const battery = screen.getByText('57% BATTERY LEVEL');
  await expect(battery).toHaveCSS('color', 'rgb(74, 88, 116)');
  home.send({
    eventType: 'DEVICE_ALARM',
    deviceType: 'contactsensor',
    endpointclientname: 'zw:attic',
    data: { batteryLevel: 9, batteryState: 1 },
  });
  // The alarm reddens the line at once, while the line still reads 57%. The 9% shows after the
  // next report, though that one is about the contact.
  await expect(battery).toHaveCSS('color', 'rgb(208, 2, 27)');
  home.setDevice('zw:attic', 'IPSOOnOffSwitch', { digitalInputState: true });
  await expect(screen.getByText('9% BATTERY LEVEL')).toBeVisible();
  await expect(screen.getByText('Open', { exact: true })).toBeVisible();

  await screen.getByRole('button', { name: 'Back' }).click();
  await page.locator('page-device-list .list-item').filter({ hasText: 'Import' }).click();
  await expect(screen.getByText('UNCERTIFIED DEVICE')).toBeVisible();
  await expect(screen.getByRole('checkbox', { name: 'Favorite' })).toBeHidden();
});

test('a device that is gone can be deleted, once it is confirmed', async ({ app, page, home }) => {
  const screen = await openDevice(app, 'Porch light');
  const sheet = page.locator('ion-action-sheet');
  const remove = screen.getByRole('button', { name: 'Delete' });
  await expect(screen.getByText('Offline')).toHaveCSS('color', 'rgb(208, 2, 27)');
  // A device that is offline is offered Delete and not Unpair.
  await expect(screen.getByRole('button', { name: 'Unpair' })).toHaveCount(0);
  await remove.click();
  await sheet.getByRole('button', { name: 'Cancel' }).click();
  await expect(sheet).toHaveCount(0);
  // Opening the sheet and cancelling must leave the home untouched.
  await expectSent(app);

  home.next('I', 'DELETE', 'odm/smartdevices/zw:porch').answer({ status: 500 });
  await remove.click();
  await sheet.getByRole('button', { name: 'Delete' }).click();
  await expect(app.banner()).toHaveText('Unable to delete device. Please try again.');

  // The answer comes while another page lies over this one.
  const answer = home.next('I', 'DELETE', 'odm/smartdevices/zw:porch').hold();
  await remove.click();
  await sheet.getByRole('button', { name: 'Delete' }).click();
  await answer.arrived;
  // The device page now lies beneath another one when its deletion is answered. It must not close
  // the page on top, and it must be gone once that page is left.
  await screen.getByRole('button', { name: 'About' }).click();
  const about = page.locator('page-device-about');
  await expect(about.getByText('Z-Wave')).toBeVisible();
  answer.release();
  await page.waitForTimeout(300);
  await expect(about).toBeVisible();
  await about.getByRole('button', { name: 'Back' }).click();
  await expect(screen).toHaveCount(0);
  const list = page.locator('page-device-list');
  // A device that is still there is awaited first; on a list not yet filled the count of 0 would
  // prove nothing.
  await expect(list.getByText('Dining table')).toBeVisible();
  await expect(list.getByText('Porch light')).toHaveCount(0);
});

test('away from home a device is worked but not removed', async ({ app, page, home }) => {
  // openDevice is no help here, because the network has to change between signing in and opening
  // the list.
  await app.signIn();
  await app.setNetwork('mobile');
  await app.restart();
  await page.getByRole('button', { name: 'Devices' }).click();
  await page.locator('page-device-list .list-item').filter({ hasText: 'Porch light' }).click();
  const screen = page.locator('page-device-detail');
  await expect(screen.getByText('Offline')).toBeVisible();
  // "Offline" is awaited before this, since a page that has not loaded has no Delete button
  // either.
  await expect(screen.getByRole('button', { name: 'Delete' })).toHaveCount(0);
  await screen.getByRole('button', { name: 'Back' }).click();
  home.clearRequests();
  await page.locator('page-device-list .list-item').filter({ hasText: 'Siren' }).click();
  await screen.getByRole('switch', { name: 'Alarm' }).click();
  // The same command now arrives at server R, where the other tests see I. Other requests may
  // stand beside it in the log, so it only has to be among them.
  await expect
    .poll(() => app.requests())
    .toContain('R POST odm/smartdevices/zw:siren/IPSOActuation/0');
});
