/*
 * Drives the app in a browser against a simulated home and a simulated phone, and follows one
 * camera through live video, recordings and a change of its password. The helpers fill the home's
 * model, sign in and walk to the page in question, so whatever a test wants listed has to be in
 * the model before the helper runs. The tests then steer single server answers with hold, release
 * and answer, and change the phone's kind or make its facilities fail. Results are read from the
 * page, from the ordered request log, whose entries start with a letter for the server, and from
 * the calls the phone recorded. Both logs grow as a test goes on, hence the clearing of requests
 * before a step whose traffic is compared.
 */
import type { Page } from '@playwright/test';

import { type DeviceRecord, device } from '../simulator/home.ts';
import { type App, expect, test } from './fixtures.ts';

/**
 * The host must equal the ipAddress that openHome gives the camera, because the app is expected to
 * build this address from that reading.
 */
const STREAM = 'http://192.168.1.30/video/mjpg.cgi';
/**
 * Serves both as the camera's reading and as the expected credentials. The password holds # and
 * $$, which a URL or a String.replace pattern would alter, so the exact comparisons notice any
 * such detour.
 */
const ACCOUNT = { username: 'admin', password: 'Old#Pa$$1' };

/**
 * The text filter matters where several camera tiles stand side by side, as in the test with the
 * badges.
 */
const tile = (page: Page) => page.locator('page-home device-camera').filter({ hasText: 'Porch' });
const video = (page: Page) => page.locator('page-video');
const recordings = (page: Page) => page.locator('page-camera-file-select');
/**
 * The search stays within the recordings page, as other pages have buttons of the same name, such
 * as Back. With exact, the name must match as a whole and in case.
 */
const control = (page: Page, name: string) =>
  recordings(page).getByRole('button', { name, exact: true });
const title = (page: Page) => recordings(page).locator('ion-title');
const tabBar = (page: Page) => page.locator('ion-tab-bar');
/** Whether an image, or a window's, has really got something to show. */
const isDrawn = (image: HTMLImageElement) => image.naturalWidth > 0;

/** Two of today and one of long ago; the camera keeps them unless the account is subscribed. */
function addRecordings({ home }: App, { subscribed = false } = {}): void {
  home.model.recordMode = subscribed ? 'remote' : 'local';
  // Timestamps are strings of whole seconds, while Date.now() counts milliseconds.
  const now = String(Math.floor(Date.now() / 1000));
  // Recordings a and b carry the present time and fall under Today, c falls under Older. The host
  // "rec" shows which way an address was taken: an unsubscribed account must see rec/a.jpg on the
  // camera's own host, a subscribed one the address unchanged.
  home.model.recordings = (['a', 'b', 'c'] as const).map((name) => ({
    endpointclientname: 'cam-1',
    fileID: `cam-1/${name}.mp4`,
    fileName: `${name}.mp4`,
    url: `https://rec/${name}.mp4`,
    thumbNailUrl: `https://rec/${name}.jpg`,
    timestamp: name === 'c' ? '1485848347' : now,
    timeZone: 'GMT -06:00',
  }));
}

/**
 * Call it once per test, since openHome adds the camera and signs in each time.
 */
async function openDetail(app: App): Promise<void> {
  const { page } = app;
  await openHome(app);
  await page
    .locator('page-home')
    .getByRole('button', { name: /^Devices/ })
    .click();
  await page
    .locator('page-device-list')
    .getByRole('button', { name: /^Porch Room/ })
    .click();
  await expect(page.locator('page-device-detail')).toContainText('Videos and Photos');
}

/**
 * Expects the three recordings it has just put into the model; a test that wants another number
 * has to go through openDetail and open the page itself.
 */
async function openRecordings(app: App, options?: { subscribed: boolean }): Promise<void> {
  addRecordings(app, options);
  await openDetail(app);
  // Drops the traffic of signing in and of the detail page, so that later comparisons start with
  // what opening the recordings causes.
  app.home.clearRequests();
  await app.page.getByRole('button', { name: 'Videos and Photos' }).click();
  await expect(recordings(app.page).locator('.recording')).toHaveCount(3);
}

async function openHome(app: App, record: Partial<DeviceRecord> = {}): Promise<void> {
  // The camera's single reading has index 0, which is the 0 at the end of the path Camera/0 that
  // the password change writes to.
  const readings = { Camera: [{ ipAddress: '192.168.1.30', ...ACCOUNT }] };
  // The drawer covers what stands below the first tiles.
  for (const one of app.home.model.devices) one.isFavourite = false;
  // The record is spread last, so a test can override the favourite flag or add a status or an
  // error code.
  app.home.model.devices.push(
    device('camera', 'cam-1', 'Porch', { isFavourite: true, ...record }, readings),
  );
  // Signing in comes after the model is filled, so the first load of the home already contains the
  // camera.
  await app.signIn();
  await expect(tile(app.page)).toBeVisible();
}

/** What the app has asked of a facility of the phone, in order. */
async function asked(app: App, facility: string): Promise<unknown[][]> {
  const calls = await app.phone((phone) => phone.calls);
  // Each call becomes one flat row, the operation followed by its arguments, for instance
  // ['lockOrientation', 'portrait'], which can be compared with toEqual directly.
  return calls
    .filter((call) => call.facility === facility)
    .map((call) => [call.operation, ...call.arguments]);
}

/**
 * Takes the last lock, since earlier ones stay in the record: after landscape and then portrait
 * the result is 'portrait'. Without any lock it is undefined.
 */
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
  // With useInnerText off the comparison reads textContent, which does not depend on styling such
  // as text-transform.
  await expect(tile(page).locator('.camera-live')).toHaveText('\u00a0Live\u00a0Stream\u00a0', {
    useInnerText: false,
  });
  await expect(tile(page).locator('.camera-badge')).toHaveCount(0);
  // Signing in has already logged a login request; without this the check for a new one after
  // closing would pass at once.
  app.home.clearRequests();

  await tile(page).click();
  const close = page.getByRole('button', { name: 'Close window' });
  await expect(close).toBeVisible();
  // The account travels beside the address and not inside it, and a single tap opens exactly one
  // window.
  expect(await asked(app, 'windows')).toEqual([['open', STREAM, { credentials: ACCOUNT }]]);
  expect(await orientation(app)).toBe('landscape');
  await expect(tabBar(page)).toBeHidden();
  // The image element can exist before its first picture has been decoded, so its natural width is
  // polled.
  await expect.poll(() => page.locator('body > div > img').evaluate(isDrawn)).toBe(true);
  await expect
    .poll(() => asked(app, 'windows'))
    .toContainEqual(['insertStyle', 'img{width:100%;}']);

  // Closing the window has to undo everything opening it did: the page goes, the tab bar returns
  // and the screen turns back to portrait.
  await close.click();
  await expect(video(page)).toHaveCount(0);
  await expect(tabBar(page)).toBeVisible();
  expect(await orientation(app)).toBe('portrait');
  await expect.poll(() => app.requests()).toContain('G POST login_app.cgi');
  await expect.poll(() => app.phone((phone) => phone.store['cameraAuthenticated'])).toBe('false');

  // Whatever ends the window ends the page, and only that.
  for (const end of [
    () => app.phone((phone) => phone.back()),
    () =>
      app.phone((phone) => {
        // Two presses within one call reach the app before it can react to the first. The second
        // must not take the home page away too, which the visible tile confirms.
        phone.back();
        phone.back();
      }),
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
  // The page must be seen before its absence is checked. A count of 0 alone would already hold
  // before the tap had any effect.
  await expect(video(page)).toHaveCount(1);
  await expect(video(page)).toHaveCount(0);

  // Being signed out meanwhile leaves no window over the sign-in.
  await app.phone((phone) => phone.repair('windows.open'));
  await tile(page).click();
  await expect(close).toBeVisible();
  // Unlike next, which covers a single request, this refusal stays in force, so no later attempt
  // can sign the app back in while the login page is awaited.
  app.home.always('G', 'POST', 'login_app.cgi').answer({ status: 401 });
  // Coming back to the foreground makes the app renew its sign-in, which now meets the 401.
  await app.phone((phone) => phone.resume());
  await expect(close).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'LOGIN', exact: true })).toBeVisible();
  expect(await orientation(app)).toBe('portrait');
});

test('a camera in trouble wears a badge and opens nothing', async ({ app, page, home }) => {
  // Porch has to be the first row, because openHome adds a camera of that name and waits for its
  // tile. The error codes 5 and 10009 share a field but must lead to different badges.
  const troubles: [name: string, badge: string, record: Partial<DeviceRecord>][] = [
    ['Porch', 'Error', { errorCode: 5 }],
    ['Hall', 'Offline', { status: 'offline' }],
    ['Shed', 'Sleeping', { errorCode: 10009 }],
  ];
  await openHome(app, troubles[0]![2]);
  for (const [name, , record] of troubles.slice(1)) {
    home.model.devices.push(device('camera', name, name, { isFavourite: true, ...record }));
  }
  // The other two cameras entered the model after the sign-in, so the app has to start again to
  // load them.
  await app.restart();

  const cameras = page.locator('page-home device-camera');
  for (const [name, badge] of troubles) {
    const camera = cameras.filter({ hasText: name });
    await expect(camera.locator('.camera-badge')).toHaveText(badge);
    await camera.click();
  }
  // Checked after the loop, so one comparison covers the taps on all three tiles.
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

  // Holding the camera's answer freezes the moment between the tap and the picture, in which there
  // must be a spinner, a usable Done button and an image without a source.
  const camera = home.next('C', 'GET', 'video/mjpg.cgi').hold();
  await tile(page).click();
  await expect(video(page).locator('custom-spinner')).toBeVisible();
  await expect(done).toBeEnabled();
  await expect(picture).not.toHaveAttribute('src');
  camera.release();
  // The source may be set once the camera has accepted the account; an earlier request by the
  // image itself would lack the credentials.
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
  // The pattern spans the whole text of the page, so an error message or any other leftover would
  // fail it.
  await expect(video(page)).toHaveText(/^\s*Done\s*$/);
  expect(await orientation(app)).toBe('portrait');
  await done.click();
  await expect(video(page)).toHaveCount(0);

  // An answer that comes after "Done" must not turn the home screen.
  const late = home.next('C', 'GET', 'video/mjpg.cgi').hold();
  await tile(page).click();
  // Done must be pressed while the request is under way; without this wait the page could close
  // before asking, and no late answer would exist.
  await late.arrived;
  await done.click();
  await expect(video(page)).toHaveCount(0);
  // The wait is set up before the release, otherwise the response could pass before anyone listens
  // for it.
  const answered = page.waitForResponse(STREAM);
  late.release();
  await answered;
  expect(await orientation(app)).toBe('portrait');
});

test('live video without a phone waits, and "Done" leads home', async ({ app, page, home }) => {
  await openHome(app);
  // Loading the address anew ends the running app, hence the second sign-in, this time through the
  // form.
  await page.goto(`${home.urls.app}?phone=none`);
  await app.fill({ username: 'admin', password: 'p&w=1' });
  await page.getByRole('button', { name: 'LOGIN', exact: true }).click();
  await tile(page).click();
  await expect(video(page).locator('custom-spinner')).toBeVisible();
  await expect(tabBar(page)).toBeHidden();
  await page.getByRole('button', { name: 'Done' }).click();
  await expect(tile(page)).toBeVisible();
  await expect(tabBar(page)).toBeVisible();
  // Without a phone there is nothing to hand the account to, so the camera must not be asked at
  // all and the spinner stays until Done.
  expect(app.requests().filter((request) => request.startsWith('C'))).toEqual([]);
});

/**
 * The list is read from this path itself; /url and /delete below it give one file's address and
 * remove files.
 */
const FILES = 'odm/smartdevices/cam-1/RecordFiles';

test('recordings of a camera play from the camera itself', async ({ app, page, home }) => {
  await openRecordings(app);
  // The hidden window carries the account to the camera before the list is fetched. It uses https,
  // unlike the live stream, as do the thumbnails and files that follow.
  expect(await asked(app, 'windows')).toEqual([
    ['open', 'https://192.168.1.30/video/mjpg.cgi', { credentials: ACCOUNT, hidden: true }],
    ['runScript', 'window.resizeTo(10,10)'],
  ]);
  // The order counts: the user and the home are looked up first, which settles whether the account
  // is subscribed, then the files. Each request must carry the session.
  const remote = home.requests.filter(({ server }) => server === 'R');
  expect(remote.map(({ path, session }) => [path, session])).toEqual([
    ['oum/users/self', true],
    ['oum/users/op/home/gw1', true],
    [FILES, true],
  ]);
  await expect(title(page)).toHaveText('Videos & Photos');
  await expect(recordings(page).locator('h2')).toHaveText([
    'Today 2 events detected',
    'Older 1 event detected',
  ]);
  const tiles = recordings(page).locator('.recording');
  // The time is shown in the recording's own zone: 1485848347 is 07:39:07 UTC, and GMT -06:00
  // makes it 01:39:07 AM, whatever the zone of the machine running the test.
  await expect(tiles.last().locator('time')).toHaveText('Jan 31, 2017  01:39:07 AM', {
    useInnerText: false,
  });
  await expect(tiles.locator('img').first()).toHaveAttribute(
    'src',
    'https://192.168.1.30/rec/a.jpg',
  );
  await expect.poll(() => tiles.locator('img').first().evaluate(isDrawn)).toBe(true);

  const file = home.next('C', 'GET', 'rec/a.mp4').hold();
  await tiles.first().click();
  await expect(recordings(page)).toContainText('Downloading...');
  const { headers } = await file.arrived;
  // HTTP Basic authentication is the Base64 form of user, colon and password, here with the
  // password's special characters untouched.
  expect(headers['authorization']).toBe(`Basic ${btoa('admin:Old#Pa$$1')}`);
  file.release();
  const player = video(page).locator('video');
  // A blob address means that the player gets the downloaded data and does not ask the camera a
  // second time.
  await expect(player).toHaveAttribute('src', /^blob:/);
  await expect.poll(() => player.evaluate((one: HTMLVideoElement) => one.currentTime)).not.toBe(0);
  // toMatchObject lets the options hold further fields, but the list must still consist of this
  // one download.
  expect(await asked(app, 'files')).toMatchObject([
    [
      'download',
      { address: 'https://192.168.1.30/rec/a.mp4', selfSigned: ['192.168.1.30', 'camera.example'] },
    ],
  ]);
  await expect(tabBar(page)).toBeHidden();
  await expect.poll(() => orientation(app)).toBe('landscape');

  await page.goBack();
  await expect(video(page)).toHaveCount(0);
  await expect(tabBar(page)).toBeVisible();
  expect(await orientation(app)).toBe('portrait');
  // The loader belongs to the download and must not be waiting on the list when the user returns
  // from the player.
  await expect(recordings(page).locator('.loaderDiv')).toBeHidden();

  // A camera that does not answer leaves a message, and the list as it was.
  home.next('C', 'GET', 'rec/b.mp4').answer({ status: 404 });
  // The answer is refused for b, the second tile, so that a failure is seen after a recording that
  // did play.
  await tiles.nth(1).click();
  await expect(app.banner()).toHaveText('Download failed');
  await page.getByRole('button', { name: 'Close' }).click();

  // Only the recording that was tapped last is heard of, and none behind another tab.
  const given = home.next('C', 'GET', 'rec/a.mp4').hold();
  const wanted = home.next('C', 'GET', 'rec/b.mp4').hold();
  await tiles.first().click();
  await given.arrived;
  await tiles.nth(1).click();
  await wanted.arrived;
  // Once a's refusal has reached the browser, the message for b must still stand and no banner may
  // appear, as a was given up with the second tap.
  const refused = page.waitForResponse(/a\.mp4$/);
  given.release({ status: 404 });
  await refused;
  await expect(recordings(page)).toContainText('Downloading...');
  await expect(app.banner()).toHaveCount(0);
  await app.openTab('Profile');
  await expect(recordings(page)).toBeHidden();
  const played = page.waitForResponse(/b\.mp4$/);
  wanted.release();
  // finished() waits for the whole body and not just the headers, so the file is complete while
  // the Profile tab is in front. Coming home must then show the list and no player.
  await (await played).finished();
  await app.openTab('Home');
  await expect(recordings(page)).toBeVisible();
  await expect(video(page)).toHaveCount(0);

  // The way back renews the sign-in and closes this page alone.
  home.clearRequests();
  await control(page, 'Back').click();
  await expect(recordings(page)).toHaveCount(0);
  await expect(page.locator('page-device-detail')).toBeVisible();
  expect(app.requests()).toContain('G POST login_app.cgi');
});

test('recordings of a subscribed account play from the remote server', async ({
  app,
  page,
  home,
}) => {
  await openRecordings(app, { subscribed: true });
  const tiles = recordings(page).locator('.recording');
  await expect(tiles.locator('img').first()).toHaveAttribute('src', 'https://rec/a.jpg');
  const url = `${home.urls.remote}recordings/a.mp4`;
  await tiles.first().click();
  const player = video(page).locator('video');
  await expect(player).toHaveAttribute('src', url);
  await expect.poll(() => player.evaluate((one: HTMLVideoElement) => one.currentTime)).not.toBe(0);
  // The app asks for a playable address by file ID and gives it straight to the player, so the
  // phone's file facility stays unused.
  expect(app.requests()).toContain(`R GET ${FILES}/url?fileID=cam-1/a.mp4`);
  expect(await asked(app, 'files')).toEqual([]);

  // On iOS the player's own way out leads back, and so does a recording that is gone.
  await app.phone((phone) => phone.set({ kind: 'ios' }));
  await app.phone((phone) => phone.back());
  await expect(video(page)).toHaveCount(0);
  await tiles.first().click();
  // Safari on iOS fires this event when its native full-screen player is closed; it is dispatched
  // by hand to stand for that button.
  await player.dispatchEvent('webkitendfullscreen');
  await expect(video(page)).toHaveCount(0);
  home.next('R', 'GET', 'recordings/a.mp4').answer({ status: 404 });
  await tiles.first().click();
  // The player page has to appear first and then leave by itself, without a tap, once the file
  // turns out to be missing.
  await expect(video(page)).toHaveCount(1);
  await expect(video(page)).toHaveCount(0);
  await expect(title(page)).toBeVisible();
  expect(await orientation(app)).toBe('portrait');

  // The subscription is known from now on.
  await control(page, 'Back').click();
  await expect(recordings(page)).toHaveCount(0);
  home.clearRequests();
  await page.getByRole('button', { name: 'Videos and Photos' }).click();
  await expect(tiles).toHaveCount(3);
  // The lookups of user and home are not repeated on the second visit; the camera's root and the
  // file list are all that is requested.
  expect(app.requests()).toEqual([`C GET `, `R GET ${FILES}`]);
});

test('a camera without recordings, with too many, and one that cannot be asked', async ({
  app,
  page,
  home,
}) => {
  home.model.recordings = [];
  await openDetail(app);
  // openRecordings does not fit here, since it fills the model and waits for three tiles.
  const open = () => page.getByRole('button', { name: 'Videos and Photos' }).click();
  // On iOS the camera lets the app in before its page has come into view.
  await app.phone((phone) => phone.set({ kind: 'ios' }));
  // With the subscription unanswered, the page must come into view with its loader and not wait
  // for the answer before it opens.
  const subscription = home.next('R', 'GET', 'oum/users/self').hold();
  await open();
  await subscription.arrived;
  await expect(title(page)).toBeVisible();
  await expect(recordings(page).locator('.loaderDiv')).toBeVisible();
  subscription.release();
  await app.phone((phone) => phone.set({ kind: 'android' }));
  await expect(recordings(page)).toContainText('No Files');
  await expect(control(page, 'EDIT')).toBeDisabled();
  await control(page, 'Back').click();
  await expect(recordings(page)).toHaveCount(0);

  home.next('R', 'GET', FILES).answer({ status: 500 });
  await open();
  await expect(app.banner()).toHaveText('Failed to retrive recorded files.');
  // A failed request must not look like an empty list, or the user would take the recordings for
  // deleted.
  await expect(recordings(page)).not.toContainText('No Files');
  await control(page, 'Back').click();
  await expect(recordings(page)).toHaveCount(0);

  // Or one that has seen more than can be deleted at once
  addRecordings(app);
  const [recording] = home.model.recordings;
  // The copies are numbered 0 to 100, one more than the limit of 100. Each gets its own fileID, so
  // that they count as separate files when chosen.
  home.model.recordings = Array.from({ length: 101 }, (_, number) => ({
    ...recording!,
    fileID: `cam-1/${number}.mp4`,
  }));
  await open();
  await control(page, 'EDIT').click();
  await control(page, 'ALL').click();
  await control(page, 'DELETE').click();
  await expect(app.banner()).toHaveText(
    'You have selected 101 files. Maximum 100 files can be selected to delete',
  );
  // The refusal leaves the selection open, so the first Back ends selecting and the second leaves
  // the page.
  await control(page, 'Back').click();
  await control(page, 'Back').click();
  await expect(recordings(page)).toHaveCount(0);

  // One that refuses the phone leaves an empty page, which does not wait forever.
  await app.phone((phone) => phone.fail('windows.open'));
  home.clearRequests();
  await open();
  await expect(title(page)).toBeVisible();
  // The window that failed is closed all the same, and without it neither the camera nor the
  // server is asked for anything.
  await expect.poll(() => asked(app, 'windows')).toContainEqual(['close']);
  await expect(recordings(page).locator('.loaderDiv')).toBeHidden();
  expect(app.requests()).toEqual([]);
});

test('recordings are chosen one by one, by day and all at once, and deleted', async ({
  app,
  page,
  home,
}) => {
  await openRecordings(app);
  const box = (name: string) => recordings(page).getByRole('checkbox', { name, exact: true });
  const first = box('Select').first();
  const days = recordings(page).locator('h2');

  // ALL takes its place under the finger.
  await control(page, 'EDIT').dblclick();
  // The second tap of the double click lands where ALL has just appeared. Had it counted, the
  // title would read "3 Selected".
  await expect(title(page)).toHaveText('SELECT ITEMS');
  await expect(tabBar(page)).toBeHidden();
  await control(page, 'DELETE').click();
  await expect(app.banner()).toHaveText('Please select records to delete.');
  await control(page, 'SAVE').click();
  await expect(app.banner()).toHaveText('Please select records to save.');
  // The count follows the set of chosen files. Choosing a gives 1; Today adds b and counts a once,
  // giving 2; ALL adds c for 3. Taking a away again leaves b and c, so Today loses its tick and
  // shows 1 event.
  await first.check();
  await expect(title(page)).toHaveText('1 Selected');
  await box('Today').check();
  await expect(title(page)).toHaveText('2 Selected');
  await expect(days.first()).toHaveText('Today 2 events selected');
  await control(page, 'ALL').click();
  await expect(title(page)).toHaveText('3 Selected');
  await first.uncheck();
  await expect(box('Today')).not.toBeChecked();
  await expect(days.first()).toHaveText('Today 1 event selected');

  // The whole picture chooses, and plays nothing meanwhile.
  await recordings(page)
    .locator('.recording')
    .first()
    .click({ position: { x: 90, y: 50 } });
  await expect(first).toBeChecked();
  await expect(title(page)).toHaveText('3 Selected');
  await expect(video(page)).toHaveCount(0);
  await control(page, 'Back').click();
  await expect(title(page)).toHaveText('Videos & Photos');
  await expect(tabBar(page)).toBeVisible();

  // What was chosen when the question came is deleted, whatever is chosen meanwhile.
  await control(page, 'EDIT').click();
  // The older recording c is chosen before a, and the request body keeps this order of choosing: c
  // first, then a.
  await box('Select').nth(2).check();
  await first.check();
  await control(page, 'DELETE').click();
  const sheet = page.locator('ion-action-sheet');
  await expect(sheet).toContainText('You are about to delete 2 items');
  const deletion = home.next('R', 'POST', `${FILES}/delete`).hold();
  await sheet.getByRole('button', { name: 'Delete 2 Items' }).click();
  expect((await deletion.arrived).body).toBe('{"fileID":"cam-1/c.mp4,cam-1/a.mp4"}');
  await expect(sheet).toHaveCount(0);
  // While the first deletion is under way b is chosen and DELETE pressed again. Neither may add b
  // to that request or leave a second question on the screen.
  await box('Select').nth(1).check();
  await control(page, 'DELETE').click();
  deletion.release();
  // Only b is left, and the heading Older stays with 0 events as long as the list is not entirely
  // empty.
  await expect(days).toHaveText(['Today 1 event detected', 'Older 0 events detected']);
  await expect(sheet).toHaveCount(0);

  home.next('R', 'POST', `${FILES}/delete`).answer({ status: 500 });
  // The one refusal prepared above meets the first pass; the second is answered normally and
  // removes the last file. The break skips the checks that belong to a refusal.
  for (const outcome of ['refused', 'deleted']) {
    await control(page, 'EDIT').click();
    await first.check();
    await control(page, 'DELETE').click();
    await expect(sheet).toContainText('You are about to delete 1 item');
    await sheet.getByRole('button', { name: 'Delete 1 Item' }).click();
    if (outcome === 'deleted') break;
    await expect(app.banner()).toHaveText('Something went wrong. Unable to delete.');
    // A refusal also ends the selection, which is why the next pass starts with EDIT again.
    await expect(title(page)).toHaveText('Videos & Photos');
  }
  await expect(recordings(page)).toContainText('No Files');
  await expect(tabBar(page)).toBeVisible();
});

test("recordings are saved into the phone's photo library", async ({ app, page, home }) => {
  await openRecordings(app);
  // The address mixes an escaped slash with a bare space, to show how the app treats one that is
  // only partly encoded.
  const url = `${home.urls.remote}recordings/b.mp4?sign=a%2Fb c`;
  home.next('R', 'GET', `${FILES}/url?fileID=cam-1/b.mp4`).answer({ body: { url } });
  home.clearRequests();
  const save = async () => {
    await control(page, 'EDIT').click();
    await control(page, 'ALL').click();
    await control(page, 'SAVE').click();
  };

  await app.phone((phone) => phone.set({ photoAccess: 'refused' }));
  await save();
  await expect(app.banner()).toHaveText('Storage permission is denied');
  // Access to the photos is settled before any address or file is requested, so a refusal costs no
  // traffic.
  expect(app.requests()).toEqual([]);
  await control(page, 'EDIT').click();
  await control(page, 'Back').click();

  await app.phone((phone) => phone.set({ photoAccess: 'open' }));
  // The message goes with the last of them.
  const file = home.next('R', 'GET', /^recordings\/c/).hold();
  await save();
  await expect(recordings(page)).toContainText('Downloading...');
  await file.arrived;
  // The phone's question has taken the app away for a moment: nobody signs in again meanwhile.
  await app.phone((phone) => phone.resume());
  file.release();
  // The middle argument of each call is left out, so that the operation and the album are what is
  // compared, once for each of the three files.
  await expect
    .poll(async () =>
      (await asked(app, 'photos')).map(([operation, , album]) => [operation, album]),
    )
    .toEqual(Array(3).fill(['saveVideo', 'OlvenuHome']));
  expect(app.requests().filter((request) => request.includes('/url?'))).toEqual(
    ['a', 'b', 'c'].map((name) => `R GET ${FILES}/url?fileID=cam-1/${name}.mp4`),
  );
  expect(app.requests()).not.toContain('G POST login_app.cgi');
  // The space becomes %20 while %2F stays as it is. Encoding the whole address again would turn it
  // into %252F and change the signature.
  expect(app.requests()).toContain('R GET recordings/b.mp4?sign=a%2Fb%20c');
  await expect(title(page)).toHaveText('Videos & Photos');
  await expect(recordings(page).locator('.loaderDiv')).toBeHidden();
  await expect(tabBar(page)).toBeVisible();
});

test('a camera gets a new password and restarts', async ({ app, page, home }) => {
  // The clock has to be replaced before the app loads, so that the timers it sets later can be
  // moved forward by hand.
  await page.clock.install();
  await openDetail(app);
  const form = page.locator('change-password');
  const open = async () => {
    await page.getByRole('button', { name: 'About' }).click();
    await page.getByRole('button', { name: 'Change Password' }).click();
    await expect(form.locator('ion-title')).toHaveText('Change Password');
  };
  await open();
  const [oldPassword, newPassword] = [
    page.getByLabel('Old Password'),
    page.getByLabel('New Password'),
  ];
  const save = form.getByRole('button', { name: 'SAVE' });
  home.clearRequests();
  // The rows run through the checks in turn: a wrong old password, a new one that differs by a
  // trailing space and still counts as the same, and one without an uppercase letter or special
  // character. The leading space before the old password in the last row must not make it invalid.
  for (const [before, after, message] of [
    ['old', 'New?Pass1', 'Invalid old password.'],
    [ACCOUNT.password, `${ACCOUNT.password} `, 'New Password is same as the Old Password'],
    [
      ` ${ACCOUNT.password}`,
      'abcdefg1',
      'Password must contain atleast one uppercase letter, one alphabet, one special character & minimum length of 8',
    ],
  ] as const) {
    await oldPassword.fill(before);
    await newPassword.fill(after);
    await save.click();
    await expect(app.banner()).toHaveText(message);
  }
  await expect(form.getByRole('button', { name: 'SHOW' })).toHaveCount(0);
  // End moves the cursor without changing the text; a key press in the field is what brings SHOW
  // up.
  await newPassword.press('End');
  await form.getByRole('button', { name: 'SHOW' }).click();
  await expect(newPassword).toHaveAttribute('type', 'text');
  await expect(oldPassword).toHaveAttribute('type', 'password');
  await page.getByRole('button', { name: 'Close' }).click();
  await expect(oldPassword).toHaveValue('');
  // None of the refused entries reached a server, so these checks are made within the app.
  expect(app.requests()).toEqual([]);

  const fill = async () => {
    await oldPassword.fill(ACCOUNT.password);
    await newPassword.fill('New?Pass1');
  };
  await fill();
  home.next('I', 'PUT', 'odm/smartdevices/cam-1/Camera/0').answer({ status: 500 });
  await save.click();
  await expect(app.banner()).toHaveText('Error in changing the password.Try Again');
  // After a failure on the server the entry stays in place, ready for another attempt.
  await expect(oldPassword).toHaveValue(ACCOUNT.password);

  // Who leaves early is told all the same, and stays where they are.
  const change = home.next('I', 'PUT', 'odm/smartdevices/cam-1/Camera/0').hold();
  await save.click();
  expect((await change.arrived).body).toBe('{"username":"admin","password":"New?Pass1"}');
  // A second tap while the change is pending must not send it twice; the count of PUT requests at
  // the end proves it.
  await save.click();
  await form.getByRole('button', { name: 'Back' }).click();
  await expect(form).toHaveCount(0);
  change.release({ body: {} });
  const alert = page.locator('ion-alert');
  await expect(alert).toContainText('Camera will reboot shortly for the change to take effect.');
  await alert.getByRole('button', { name: 'OK' }).click();
  await expect(alert).toHaveCount(0);
  await page.getByRole('button', { name: 'Change Password' }).click();

  await fill();
  await save.click();
  await expect(alert).toContainText('Reboot');
  // The phone's back button must close neither the page beneath the question nor, further on, the
  // one beneath the restart message.
  await app.phone((phone) => phone.back());
  await expect(form).toBeVisible();
  await alert.getByRole('button', { name: 'OK' }).click();
  const restart = page.locator('ion-loading');
  await expect(restart).toContainText('Rebooting...');
  await app.phone((phone) => phone.back());
  await expect(form).toBeVisible();
  // A jump of the clock does nothing for a timer that is set after it, so the jump is repeated
  // until the message has gone.
  await expect(async () => {
    await page.clock.fastForward(11_000);
    await expect(restart).toHaveCount(0, { timeout: 1000 });
  }).toPass();
  await expect(tile(page)).toBeVisible();
  await expect(page.locator('page-device-detail')).toHaveCount(0);
  // The three are the one answered with 500, the one held while the user left, and the last one
  // that led to the restart.
  expect(app.requests().filter((request) => request.includes('PUT'))).toHaveLength(3);

  // The camera answers to its new account alone.
  await app.phone((phone) => phone.set({ kind: 'ios' }));
  await tile(page).click();
  await expect(video(page).locator('img')).toHaveAttribute('src', STREAM);
  // The password comes from the changed reading, without a new start of the app.
  expect((await asked(app, 'httpAuthentication')).at(-1)).toContain('New?Pass1');
});
