/*
 * Checks the gateway tab, its settings menu, the speed test and the firewall page against a
 * simulated gateway. The tests begin signed in as its administrator, with an empty request log.
 * They hold or replace single answers to look at the screen while it loads, after a failure and
 * after a refusal, and then compare the exact requests with what is shown. For the firewall the
 * state in home.model tells what was really changed, apart from what the screen claims.
 */
import { GATEWAY_ADMIN, back, expect, spinner, test, title } from './fixtures.ts';
import { asked, choose, row } from './gateway-steps.ts';

test.beforeEach(async ({ app }) => {
  await app.signIn(GATEWAY_ADMIN);
  // Home has to be on the screen before the log is emptied; otherwise its late requests would turn
  // up in the comparisons of the tests.
  await expect(app.page.getByText('Anna')).toBeVisible();
  asked(app);
});

test('the tab shows the state of internet, firewall and 5 GHz each time it appears', async ({
  app,
  home,
  page,
}) => {
  // Held so that the loading state can be looked at. The place of the firewall row is measured
  // before the release and compared after it: the rows may not jump when the values come in.
  const dashboard = home.next('G', 'GET', 'dashboard_status_app.cgi').hold();
  await app.openTab('Gateway');
  await dashboard.arrived;
  await expect(spinner(page)).toBeVisible();
  expect(asked(app)).toEqual(['GET dashboard_status_app.cgi']);
  const place = await row(page, 'Firewall').boundingBox();
  dashboard.release();
  await expect(page.locator('.ov-status')).toContainText('Online');
  await expect(row(page, 'Firewall')).toContainText('ACTIVE');
  await expect(row(page, 'Wi-Fi 5GHz')).toBeVisible();
  expect(await row(page, 'Firewall').boundingBox()).toEqual(place);
  await expect(spinner(page)).toHaveCount(0);
  // The capabilities are asked for after the dashboard has answered; while it was held, its own
  // request was the only one.
  expect(asked(app)).toEqual(['GET syscap_app.cgi']);

  // The new state shows after the tab was left and opened again. Without capabilities the row for
  // 5 GHz disappears altogether.
  home.model.gateway.WanInternetStatus = 0;
  home.model.firewall.Enable = 0;
  home.model.gateway.Capabilities = [];
  await app.openTab('Profile');
  await app.openTab('Gateway');
  await expect(page.locator('.ov-status')).toContainText('Offline');
  await expect(row(page, 'Firewall')).toContainText('DORMANT');
  await expect(row(page, 'Wi-Fi 5GHz')).toHaveCount(0);

  // A failed reload keeps what was shown.
  home.next('G', 'GET', 'dashboard_status_app.cgi').answer({ status: 500 });
  await app.openTab('Profile');
  await app.openTab('Gateway');
  await expect(spinner(page)).toHaveCount(0);
  await expect(page.locator('.ov-status')).toContainText('Offline');
});

// One read fails outright, the other succeeds with lists where the states should be. Both leave
// the values blank, show no message and keep the app from asking for the capabilities.
for (const answer of [{ status: 500 }, { body: { device_status: [], firewall_status: [] } }]) {
  test(`the tab stays quiet when its first read fails: ${JSON.stringify(answer)}`, async ({
    app,
    home,
    page,
  }) => {
    const read = home.next('G', 'GET', 'dashboard_status_app.cgi').answer(answer);
    await app.openTab('Gateway');
    await read.arrived;
    await expect(spinner(page)).toHaveCount(0);
    await expect(page.locator('.ov-status strong')).toHaveText('');
    await expect(row(page, 'Firewall')).toHaveText('Firewall');
    await expect(app.banner()).toHaveCount(0);
    expect(asked(app)).toEqual(['GET dashboard_status_app.cgi']);
  });
}

test('the menu offers the eleven settings and asks the gateway nothing', async ({ app, page }) => {
  // Triples the time limit, as eleven pages are opened and closed one after the other.
  test.slow();
  await app.openTab('Gateway');
  await expect(page.locator('.ov-status')).toContainText('Online');
  // A double tap may open the menu once. A second copy would show at the end, where a single step
  // back has to lead to the tab.
  await row(page, 'Settings').dblclick();
  const entries = page.locator('page-rg-advanced-settings button.rgDetailsDiv');
  await expect(entries).toHaveCount(11);
  asked(app);
  for (const entry of await entries.all()) {
    const name = (await entry.innerText()).trim();
    await entry.click();
    const heading = name === 'Gateway password' ? 'Change Password' : name;
    await expect(title(page)).toHaveText(heading, { ignoreCase: true });
    await back(page);
    await expect(title(page)).toHaveText('Settings');
  }
  await back(page);
  await expect(page.locator('.ov-status')).toBeVisible();
});

test('a missing speed-test app can be installed', async ({ app, page }) => {
  await app.openTab('Gateway');
  await row(page, 'Speed test').dblclick();
  await expect(page.getByText('Ookla Speed Test Application is not Installed')).toBeVisible();
  await page.getByRole('button', { name: 'Install' }).click();
  // The double tap tries to launch the app once, and Install adds the second call, open.
  const calls = await app.phone((phone) =>
    phone.calls.filter(({ facility }) => facility === 'outside').map((call) => call.operation),
  );
  expect(calls).toEqual(['launchApp', 'open']);
});

test('the firewall is read, changed, refused, saved and read again', async ({
  app,
  home,
  page,
}) => {
  await app.openTab('Gateway');
  await row(page, 'Firewall').click();
  const protection = page.getByRole('switch', { name: 'Attack protection' });
  const save = page.getByRole('button', { name: 'SAVE' });
  await expect(protection).toBeChecked();
  await save.click();
  asked(app);

  const body = 'act=Config&firewall_level=low&dos_protection_enable=0';
  await row(page, 'Attack protection').click();
  await choose(page, 'Security level', 'Low');
  // The request itself succeeds, and the result 1 in its body is the refusal. The input stays for
  // another try, and the firewall is not read again.
  home.next('G', 'POST', 'firewall_app.cgi').answer({ body: { result: 1 } });
  await save.click();
  await expect(app.banner()).toHaveText('Connection failed! Please try again.');
  await expect(protection).not.toBeChecked();
  expect(asked(app)).toEqual([`POST firewall_app.cgi ${body}`]);

  home.next('G', 'POST', 'firewall_app.cgi').answer({ body: { result: 0 } });
  await save.click();
  // The simulated firewall was not touched: the screen shows what the gateway says.
  await expect(protection).toBeChecked();
  expect(asked(app)).toEqual([`POST firewall_app.cgi ${body}`, 'GET firewall_status_app.cgi']);

  await row(page, 'Attack protection').click();
  await save.click();
  await expect(page.getByRole('status').filter({ hasText: 'Saved' })).toHaveCount(1);
  // The level is medium although low was chosen before: reading back had reset the form, and since
  // then just the switch was changed.
  expect(home.model.firewall).toEqual({ Enable: 0, Level: 'medium' });
  await back(page);
  await expect(row(page, 'Firewall')).toContainText('DORMANT');
});

test('after a save that could not be read back, the firewall is always sent', async ({
  app,
  home,
  page,
}) => {
  await app.openTab('Gateway');
  await row(page, 'Firewall').click();
  const save = page.getByRole('button', { name: 'SAVE' });
  await expect(page.getByRole('switch', { name: 'Attack protection' })).toBeChecked();
  // Set after the page has finished its first read, so that it hits the one that follows the save.
  const reread = home.next('G', 'GET', 'firewall_status_app.cgi').answer({ status: 500 });
  await choose(page, 'Security level', 'Low');
  await save.click();
  await reread.arrived;
  await expect(app.banner()).toHaveText('Connection failed! Please try again.');
  // The gateway now has low, while medium is what the page read at first. Compared with that old
  // state the choice would look unchanged and not be sent, and the gateway would stay at low.
  await choose(page, 'Security level', 'Medium');
  await save.click();
  await expect.poll(() => home.model.firewall).toEqual({ Enable: 1, Level: 'medium' });
});

// Each case pairs the state that is read with the body SAVE must send. The text 1 counts as
// switched on and is sent along when the level changes. Without Enable the state is unknown, so
// SAVE has to stay disabled.
for (const [status, sent] of [
  [{ Enable: '1', Level: 'medium' }, 'act=Config&firewall_level=low&dos_protection_enable=1'],
  [{ Level: 'medium' }, undefined],
  [{}, undefined],
] as const) {
  test(`a firewall read as ${JSON.stringify(status)} is not switched off by SAVE`, async ({
    app,
    home,
    page,
  }) => {
    await app.openTab('Gateway');
    const read = home.next('G', 'GET', 'firewall_status_app.cgi').answer({ body: status });
    await row(page, 'Firewall').click();
    await read.arrived;
    await expect(spinner(page)).toHaveCount(0);
    asked(app);
    const save = page.getByRole('button', { name: 'SAVE' });
    if (!sent) {
      await expect(save).toBeDisabled();
      return;
    }
    // Nothing has been changed yet, so this click must send nothing; the list of posts below has
    // room for one alone.
    await save.click();
    await choose(page, 'Security level', 'Low');
    await save.click();
    await app.openTab('Profile');
    const posts = asked(app).filter((request) => request.startsWith('POST firewall'));
    expect(posts).toEqual([`POST firewall_app.cgi ${sent}`]);
  });
}
