/*
 * Checks that a page states nothing until the gateway has answered, that a failed read leaves it
 * that way, and that a change under way outlasts leaving the page. The tests catch one request
 * with home.next and hold, wait until it has arrived, look at the page and then release it. The
 * hold has to be set before the tap that sends the request, or the answer would come at once.
 * expectNothingStated is the common measure, which openUnread and reopenDuring apply while a page
 * is opened or opened again.
 */
import type { Page } from '@playwright/test';

import { GATEWAY_ADMIN, type App, back, button, expect, spinner, test, title } from './fixtures.ts';
import { choose, openSetting, row } from './gateway-steps.ts';

/**
 * Pages further down the stack stay in the document, and two can be visible during a transition,
 * so the last visible one is taken as the page on top.
 */
const top = (page: Page) => page.locator('.ion-page:visible').last();

/** Labels stand, and nothing else: no state, no value, no "No …", and nothing that takes a tap. */
async function expectNothingStated(page: Page): Promise<void> {
  const shown = top(page);
  // Switches and checkboxes must be absent, not merely off, because an unchecked one already says
  // "off". Text fields and selects may stand as long as they are disabled and empty.
  await expect(shown.getByRole('switch')).toHaveCount(0);
  await expect(shown.getByRole('checkbox')).toHaveCount(0);
  await expect(shown.getByText(/^\s*No /)).toHaveCount(0);
  // all() takes the fields that exist at this moment and does not wait, so callers make sure of
  // the title first.
  for (const field of await shown.getByRole('textbox').all()) {
    await expect(field).toBeDisabled();
    await expect(field).toHaveValue('');
  }
  for (const select of await shown.locator('ion-select:visible').all()) {
    await expect(select).toHaveClass(/select-disabled/);
    await expect(select).not.toHaveClass(/has-value/);
  }
  const facts = shown.locator('.ov-value:visible, .fact:not(:has(ion-select)):visible');
  // The text of the whole fact must equal that of its label. A label "Power" with "50%" beside it
  // would fail. Facts that hold a select are left out here because the loop above covers them.
  for (const fact of await facts.all()) {
    const label = await fact.locator('small').allTextContents();
    await expect(fact).toHaveText(label.join(''));
  }
  // An empty form that could be saved would write values the gateway never gave.
  for (const save of await shown.getByRole('button', { name: 'SAVE' }).all()) {
    await expect(save).toBeDisabled();
  }
}

/** Opens a page whose read is slow and then fails: it tells nothing, before nor after. */
async function openUnread(app: App, name: string, path: string, heading = name): Promise<void> {
  const { home, page } = app;
  // The hold takes the next request for this path. A read still running from the page before has
  // to be over, or it could be caught in place of the new one.
  await expect(spinner(page)).toHaveCount(0);
  const read = home.next('G', 'GET', path).hold();
  await row(page, name).first().click();
  await read.arrived;
  // The heading is given separately where a row opens a page of another name: INTERNET leads to a
  // page titled DDNS.
  await expect(title(page)).toHaveText(heading, { ignoreCase: true });
  await expectNothingStated(page);
  read.release({ status: 500 });
  // The banner shows that the failure has reached the app, so the second look cannot happen too
  // early.
  await expect(app.banner()).toBeVisible();
  await expectNothingStated(page);
}

async function leave(page: Page, to: string): Promise<void> {
  await back(page);
  // Waiting for the title keeps the caller from searching for its next row on the page being left.
  await expect(title(page)).toHaveText(to);
}

test('no settings page states what the gateway has not said', async ({ app, page }) => {
  await app.signIn(GATEWAY_ADMIN);
  await app.openTab('Gateway');
  await row(page, 'Settings').click();
  // Each pair is a row and the read that is made to fail. For DDNS that is the list of
  // connections, since its own state is read one page further on.
  for (const [name, path] of [
    ['LAN and DHCP', 'dhcpv4_server_status_app.cgi'],
    ['DNS', 'dns_status_app.cgi'],
    ['MAC filter', 'macfilter_status_app.cgi'],
    ['IP filter', 'ipfilter_status_app.cgi'],
    ['URL filter', 'urlfilter_status_app.cgi'],
    ['Date and time', 'sntp_status_app.cgi'],
    ['DMZ', 'dmz_status_app.cgi'],
    ['Application gateways', 'alg_status_app.cgi'],
    ['Port forwarding', 'portmaps_status_app.cgi'],
    ['DDNS', 'wan_list_app.cgi'],
  ] as const) {
    await openUnread(app, name, path);
    await leave(page, 'Settings');
  }
  // Opened again with an ordinary answer, the page has its list, and the read behind the row
  // INTERNET can fail in turn.
  await row(page, 'DDNS').click();
  await openUnread(app, 'INTERNET', 'ddns_status_app.cgi', 'DDNS');
});

test('nor does the gateway tab, with its firewall and its networks', async ({
  app,
  home,
  page,
}) => {
  // The hold is set before the sign-in, so the dashboard is caught however early the app asks for
  // it.
  const dashboard = home.next('G', 'GET', 'dashboard_status_app.cgi').hold();
  await app.signIn(GATEWAY_ADMIN);
  await app.openTab('Gateway');
  await dashboard.arrived;
  await expect(page.getByText(/^(Online|Offline|ACTIVE|DORMANT)$/)).toHaveCount(0);
  dashboard.release();
  // That the word appears after the release shows it was missing because of the held answer and
  // not because it is written differently.
  await expect(page.getByText('Online')).toBeVisible();

  await openUnread(app, 'Firewall', 'firewall_status_app.cgi');
  await leave(page, 'Gateway');
  for (const [name, network] of [
    ['Wi-Fi 2.4GHz', 'Elmhouse'],
    ['Wi-Fi 5GHz', 'Elmhouse 5G'],
  ] as const) {
    await openUnread(app, name, 'wlan_status_app.cgi');
    await leave(page, 'Gateway');
    await row(page, name).click();
    // The page of the radio and that of its network read the same path. The switch shows that the
    // radio's read is finished, so the hold set next catches the read of the network.
    await expect(page.getByRole('switch', { name: 'Wi-Fi enabled' })).toBeChecked();
    await openUnread(app, network, 'wlan_status_app.cgi', 'Wi-Fi Settings');
    await leave(page, name);
    await leave(page, 'Gateway');
  }
});

test('nor do a client and what the gateway tells about itself', async ({ app, home, page }) => {
  await app.signIn(GATEWAY_ADMIN);
  const filter = home.next('G', 'GET', 'macfilter_status_app.cgi').hold();
  await button(page, 'tablet').click();
  await filter.arrived;
  // The label may stand while the filter is unknown, but the switch beside it has to wait for the
  // answer.
  await expect(row(page, 'Internet Access')).toBeVisible();
  await expect(page.getByRole('switch')).toHaveCount(0);
  filter.release();
  await expect(page.getByRole('switch')).toBeChecked();

  await app.openTab('Profile');
  await row(page, 'About').click();
  for (const [name, path] of [
    ['Overview', 'index_app.cgi'],
    ['Device Information', 'device_status_app.cgi'],
    ['LAN Status', 'eth_status_app.cgi'],
    ['Optical Module Status', 'pon_status_app.cgi'],
  ] as const) {
    await expect(row(page, name)).toBeVisible();
    await openUnread(app, name, path);
    await leave(page, 'About');
  }
});

test.describe('a page that is left during its change and opened again shows the change', () => {
  // Takes the title as the name of the row before leaving, because that row is the way back in.
  // With the post held, the page opened again must show a spinner and no values, neither old nor
  // new. The post is released last, and the caller checks what then appears.
  async function reopenDuring(app: App, path: string, change: () => Promise<void>) {
    const { home, page } = app;
    const name = await title(page).innerText();
    const post = home.next('G', 'POST', path).hold();
    await change();
    await post.arrived;
    await back(page);
    await button(page, name).click();
    await expect(title(page)).toHaveText(name);
    await expect(spinner(page)).toBeVisible();
    await expectNothingStated(page);
    post.release();
  }

  test('a switch', async ({ app, home, page }) => {
    // The filter starts switched on, so the tap turns it off and the gateway must end at 0.
    home.model.filters.url.Enable = 1;
    await openSetting(app, 'URL filter');
    const enable = page.getByRole('switch', { name: 'Enable' });
    await expect(enable).toBeChecked();
    await reopenDuring(app, 'urlfilter_app.cgi', () => page.locator('ion-toggle').click());
    await expect(enable).not.toBeChecked();
    expect(home.model.filters.url.Enable).toBe(0);
  });

  test('a form', async ({ app, home, page }) => {
    await openSetting(app, 'Application gateways');
    const sip = page.getByRole('checkbox', { name: 'SIP' });
    await sip.click();
    // Ticking the box changes just the form. SAVE is what sends it, so SAVE is the change handed
    // over here.
    await reopenDuring(app, 'alg_app.cgi', () => button(page, 'SAVE').click());
    await expect(sip).toBeChecked();
    expect(home.model.alg).toMatchObject({ SIPEnable: 1 });
  });

  test('a form under another tab, where a refusal is told later', async ({ app, home, page }) => {
    await app.signIn(GATEWAY_ADMIN);
    await app.openTab('Gateway');
    await row(page, 'Wi-Fi 2.4GHz').click();
    await choose(page, 'Power', '50%');
    // Result 1 refuses the change, so the page returns to the gateway's 100% and a banner tells
    // why. Without an answer of its own the second post is carried out, 50% stays, and the earlier
    // banner has to be gone.
    for (const [answer, power] of [
      [{ body: { result: 1 } }, '100%'],
      [undefined, '50%'],
    ] as const) {
      const post = home.next('G', 'POST', 'wlan_config_app.cgi').hold();
      await choose(page, 'Power', '50%');
      await button(page, 'SAVE').click();
      await post.arrived;
      await app.openTab('Profile');
      await app.openTab('Gateway');
      await expect(spinner(page)).toBeVisible();
      post.release(answer);
      await expect(row(page, 'Power')).toContainText(power);
      await expect(app.banner()).toHaveCount(answer ? 1 : 0);
    }
  });
});

test('a form takes no tap that a late answer would put back', async ({ app, home, page }) => {
  await openSetting(app, 'Application gateways');
  const sip = page.getByRole('checkbox', { name: 'SIP' });
  await expect(sip).not.toBeChecked();
  // Saving is followed by a fresh read of the form. With that read held, a tap taken now would be
  // overwritten as soon as the answer came.
  const read = home.next('G', 'GET', 'alg_status_app.cgi').hold();
  await button(page, 'SAVE').click();
  await read.arrived;
  // The mouse clicks at a bare position because sip.click() would wait until the box can be used,
  // which is just what must not be the case here.
  const { x, y } = (await sip.boundingBox())!;
  await page.mouse.click(x + 5, y + 5);
  await expect(sip).not.toBeChecked();
  read.release();
  await expect(spinner(page)).toHaveCount(0);
  // The same box takes a tap again once the read is over, so the block ends with it.
  await sip.click();
  await expect(sip).toBeChecked();
});
