/*
 * Checks two name settings of the gateway: its own DNS mappings and the dynamic name of a
 * connection. The tests refuse or hold the home's next answer, work the forms, and compare
 * banners, fields and the exact requests. Failures come before successes on the same form, which
 * shows that typed values survive and that a second try works. Since asked empties the log, where
 * it is called decides which requests the next comparison covers.
 */
import { back, button, expect, spinner, test, title } from './fixtures.ts';
import { answer, asked, choose, entries, openSetting, row } from './gateway-steps.ts';

test.describe('DNS', () => {
  const STATUS = 'GET dns_status_app.cgi';

  test('mappings are shown and deleted', async ({ app, home, page }) => {
    await openSetting(app, 'DNS');
    await expect(entries(page)).toHaveText(['nas.home', 'printer.home']);
    await entries(page).getByText('nas.home').click();
    await expect(title(page)).toHaveText('Domain to Domain');
    await expect(row(page, 'Origin Domain')).toContainText('nas.home');
    await expect(row(page, 'New Domain')).toContainText("ann's.example");
    await expect(page.getByRole('button', { name: 'SAVE' })).toHaveCount(0);
    await back(page);
    await expect(title(page)).toHaveText('DNS');
    await expect(spinner(page)).toHaveCount(0);
    expect(asked(app)).toEqual([STATUS, STATUS]);

    const mark = page.getByRole('button', { name: 'Delete printer.home' });
    await mark.click();
    await expect(page.getByText('Confirm Deletion')).toBeVisible();
    // Nothing may be sent before the question is answered with Delete.
    await answer(page, 'Cancel');
    expect(asked(app)).toEqual([]);
    home.next('G', 'POST', 'd2a_app.cgi').answer({ body: { result: 1 } });
    await mark.click();
    await answer(page, 'Delete');
    await expect(app.banner()).toHaveText('Failed to delete DNS Entry');
    await expect(entries(page)).toHaveText(['nas.home', 'printer.home']);

    // One deletion runs at a time, also when the banner has gone.
    asked(app);
    // Holding the deletion leaves time to close the old banner and try a second one, which must
    // not even raise the question.
    const slow = home.next('G', 'POST', 'd2a_app.cgi').hold();
    const late = home.next('G', 'GET', 'dns_status_app.cgi');
    // The list read after the deletion still names entry 4, the one just deleted, and has no
    // domain-to-domain part at all. The page must show both groups as empty.
    late.answer({ body: { domain_to_ip: [{ oid: 4, domainName: 'printer.home' }] } });
    await mark.click();
    await answer(page, 'Delete');
    await slow.arrived;
    await page.locator('.generic-message--error .action').click();
    await expect(spinner(page)).toBeVisible();
    await mark.click();
    await expect(page.getByText('Confirm Deletion')).toHaveCount(0);
    slow.release();
    await expect(page.getByText('No Domain to IP')).toBeVisible();
    await expect(page.getByText('No Domain to Domain')).toBeVisible();
    // One delete and one fresh read, although the mark was clicked again meanwhile.
    expect(asked(app)).toEqual(['POST d2a_app.cgi act=Del&oid=4', STATUS]);
  });

  test('mappings are added', async ({ app, home, page }) => {
    const save = page.getByRole('button', { name: 'SAVE' });
    const fill = async (texts: Record<string, string>) => {
      for (const [name, text] of Object.entries(texts)) {
        await page.getByRole('textbox', { name, exact: true }).fill(text);
      }
    };
    await openSetting(app, 'DNS');
    await page.getByRole('button', { name: 'Add Domain to Domain' }).click();
    // Each case gets past the check that stopped the one before. A lone space counts as no domain,
    // and "nas.home " matches the existing entry despite its trailing space.
    for (const [origin, target, message] of [
      ['', '', 'Please input available origin domain!'],
      ['cam.home', ' ', 'Please input available new domain'],
      ['nas.home ', 'x', 'Entry already exists'],
    ] as const) {
      await fill({ 'Origin Domain': origin, 'New Domain': target });
      await save.click();
      await expect(app.banner()).toHaveText(message);
    }
    asked(app);
    await fill({ 'Origin Domain': 'cam.home', 'New Domain': 'store.example' });
    // After the refusal the form stays open with its texts, so the next save needs no filling in.
    home.next('G', 'POST', 'd2d_app.cgi').answer({ body: { result: 1 } });
    await save.click();
    await expect(app.banner()).toHaveText('Failed to create the DNS Entry');

    const slow = home.next('G', 'POST', 'd2d_app.cgi').hold();
    await save.click();
    await slow.arrived;
    // A click during the pending save must not send again: of the two posts compared below, one is
    // the refused attempt and one the held one.
    await save.click();
    slow.release();
    // The new entry joins the domain-to-domain group, so it stands before printer.home, which
    // belongs to the addresses.
    await expect(entries(page)).toHaveText(['nas.home', 'cam.home', 'printer.home']);
    const post = 'POST d2d_app.cgi act=Add&origindomain=cam.home&newdomain=store.example';
    expect(asked(app)).toEqual([post, post, STATUS]);

    // One name can have several addresses.
    await page.getByRole('button', { name: 'Add Domain to IP Address' }).click();
    // Name and address together decide what a duplicate is: the same pair is refused, while the
    // same name with an address ending in 31 is taken.
    await fill({ Domain: 'printer.home', 'IP Address': '192.168.1.30' });
    await save.click();
    await expect(app.banner()).toHaveText('Entry already exists');
    await fill({ 'IP Address': '192.168.1.31' });
    await save.click();
    await expect(entries(page).getByText('printer.home')).toHaveCount(2);
  });
});

test('a connection gets a dynamic name', async ({ app, home, page }) => {
  const WAN_LIST = 'GET wan_list_app.cgi';
  const READS = ['GET ddns_status_app.cgi', WAN_LIST];
  const save = page.getByRole('button', { name: 'SAVE' });
  const field = (name: string) => page.getByLabel(name, { exact: true });
  const fill = async () => {
    await field('Domain Name').fill('home.example');
    await field('Username').fill('ann');
    await field('Password').fill('p&w');
  };
  // Three connections are set up before the page opens, and the list offers two of them, without
  // 3_VOICE.
  home.model.wan = [
    { oid: 1, Name: '1_INTERNET', type: 'IP' },
    { oid: 2, Name: '2_INTERNET', type: 'PPP' },
    { oid: 3, Name: '3_VOICE', type: 'IP' },
  ];
  await openSetting(app, 'DDNS');
  await expect(page.locator('page-rg-ddns .rgDetailsDiv')).toHaveText(['1_INTERNET', '2_INTERNET']);
  expect(asked(app)).toEqual([WAN_LIST]);

  // When the first read fails, the second is not sent, and the form stays locked so that nothing
  // can be saved over settings that were never loaded.
  home.next('G', 'GET', 'ddns_status_app.cgi').answer({ status: 500 });
  await row(page, '2_INTERNET').click();
  await expect(app.banner()).toHaveText('Connection failed! Please try again.');
  await expect(field('Domain Name')).toBeDisabled();
  await expect(save).toBeDisabled();
  expect(asked(app)).toEqual(READS.slice(0, 1));

  await back(page);
  await row(page, '2_INTERNET').click();
  await expect(row(page, 'WAN Connection')).toContainText('2_INTERNET');
  // Going back reads the connections again; opening the entry then makes both reads of its own.
  expect(asked(app)).toEqual([WAN_LIST, ...READS]);
  await save.click();
  await expect(app.banner()).toHaveText('Error, Please enter Domain Name');
  await fill();
  await page.locator('page-rg-edit-ddns ion-toggle').click();
  await choose(page, 'Service Provider', 'no-ip.com');
  home.next('G', 'POST', 'ddns_app.cgi').answer({ body: { result: 1 } });
  await save.click();
  await expect(app.banner()).toHaveText('Failed to save DDNS data');
  await expect(field('Username')).toHaveValue('ann');
  asked(app);
  // A double click must save once. The three awaited requests are that one post and the two reads
  // that follow it.
  await save.dblclick();
  await expect.poll(() => home.requests.length).toBe(3);
  expect(asked(app)).toEqual([
    'POST ddns_app.cgi act=Config&ifname=PPP%2C2%2C1%2C2&enable=on&provider=default%40no-ip.com' +
      '&domain=home.example&ddnsusername=ann&ddnsuserpswd=p%26w&ddnsswd=',
    ...READS,
  ]);
  // The form has been read anew after the save, so these values come back from the gateway.
  await expect(field('Domain Name')).toHaveValue('home.example');
  await expect(field('Password')).toHaveValue('p&w');
  // The stored password fills its field but stays masked, with no button to reveal it.
  await expect(field('Password')).toHaveAttribute('type', 'password');
  await expect(button(page, 'SHOW')).toHaveCount(0);
  await expect(row(page, 'Enable DDNS').getByRole('switch')).toBeChecked();
  await expect(page.locator('ion-select:visible')).toContainText('no-ip.com');
});
