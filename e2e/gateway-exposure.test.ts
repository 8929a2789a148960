/*
 * Runs two settings pages of the app, DMZ and application gateways, against a simulated gateway. A
 * test lays the gateway's state into home.model, works the page through its visible controls, and
 * then compares both the banners and the exact requests. asked(app) hands over the requests made
 * since its last call, so a bare call to it clears the record before the next step. An answer
 * planned with home.next serves one matching request, after which the simulated gateway answers
 * from its model again.
 */
import { expect, spinner, test } from './fixtures.ts';
import { asked, choose, openSetting, row } from './gateway-steps.ts';

test.describe('DMZ', () => {
  const READS = ['wan_list', 'dmz_status', 'index'].map((name) => `GET ${name}_app.cgi`);
  const POOL = 'GET dhcpv4_server_status_app.cgi';

  test.beforeEach(async ({ app, home }) => {
    // The third connection has VOICE in its name and must not be offered: the choice below holds
    // two radios.
    home.model.wan = [
      { oid: 1, Name: '1_INTERNET', type: 'IP' },
      { oid: 2, Name: '2_INTERNET', type: 'PPP' },
      { oid: 3, Name: '3_VOICE', type: 'IP' },
    ];
    home.model.dmz = [
      { oid: 1, Enable: 0, InternalClient: '' },
      { oid: 2, Enable: 1, InternalClient: '192.168.1.20' },
      { oid: 3, Enable: 1, InternalClient: '' },
    ];
    // This address is the one in the second DMZ record, which lets the page show that client as
    // tablet.
    Object.assign(home.model.clients[0]!, {
      Alias: '',
      HostName: 'tablet',
      Active: 1,
      IPAddress: '192.168.1.20',
    });
    await openSetting(app, 'DMZ');
  });

  test('a client is shown, replaced by an address, refused and saved', async ({
    app,
    home,
    page,
  }) => {
    const enabled = page.getByRole('switch', { name: 'Enable DMZ' });
    const address = page.getByLabel('Client IP');
    const save = page.getByRole('button', { name: 'SAVE' });

    await expect(row(page, 'WAN')).toContainText('1_INTERNET');
    await expect(enabled).not.toBeChecked();
    await expect(page.getByText('Internal Client')).toHaveCount(0);
    // The pool is asked for when the page opens; the re-read after a save repeats just the other
    // three.
    expect(asked(app)).toEqual([POOL, ...READS]);

    await row(page, 'WAN').click();
    await expect(page.getByRole('radio')).toHaveText(['1_INTERNET', '2_INTERNET']);
    await page.getByRole('radio', { name: '2_INTERNET' }).click();
    await page.getByRole('button', { name: 'OK' }).click();
    await expect(enabled).toBeChecked();
    await expect(page.locator('ion-select', { hasText: 'Internal Client' })).toContainText(
      'tablet',
    );
    await expect(address).toHaveValue('192.168.1.20');
    await expect(address).toBeDisabled();

    await choose(page, 'Internal Client', 'Custom');
    await expect(address).toHaveValue('192.168.1.20');
    // Both addresses are stopped in the page: the second is well formed but outside the DHCP
    // range, and no request goes out for either.
    for (const [typed, message] of [
      ['192.168.1.255', 'Please input valid IP address'],
      ['192.168.1.201', 'Please input IP address within configured DHCP ranges'],
    ] as const) {
      await address.fill(typed);
      await save.click();
      await expect(app.banner()).toHaveText(message);
    }
    expect(asked(app)).toEqual([]);

    await address.fill('192.168.1.30');
    // wanif decodes to ip,2,1, with the oid of the chosen connection in the middle, and the typed
    // address goes out twice.
    const form =
      'POST dmz_app.cgi act=Config&wanif=ip%2C2%2C1&dmzEnable=on&servername=192.168.1.30&dmzAddr=192.168.1.30';
    // Each failure leaves the typed address in the form, so the same request goes out again
    // without a re-read between.
    for (const [answer, message] of [
      [{ body: { result: 2 } }, 'Please input available ip address!'],
      [{ body: '{}' }, 'DMZ Settings Failed.Error in network call,Please try again later'],
      [{ status: 500 }, 'Failed to save DMZ details'],
    ] as const) {
      home.next('G', 'POST', 'dmz_app.cgi').answer(answer);
      await save.click();
      await expect(app.banner()).toHaveText(message);
      expect(asked(app)).toEqual([form]);
    }

    await save.click();
    await expect(row(page, 'WAN')).toContainText('1_INTERNET');
    await expect(spinner(page)).toHaveCount(0);
    expect(asked(app)).toEqual([form, ...READS]);
    expect(home.model.dmz[1]).toEqual({ oid: 2, Enable: 1, InternalClient: '192.168.1.30' });
  });
});

test('the application gateways are read, changed, refused and saved', async ({
  app,
  home,
  page,
}) => {
  // Names match by substring unless exact is set, so FTP would also find TFTP.
  const box = (name: string) => page.getByRole('checkbox', { name, exact: true });
  const save = page.getByRole('button', { name: 'SAVE' });
  const STATUS = 'GET alg_status_app.cgi';

  home.next('G', 'GET', 'alg_status_app.cgi').answer({ status: 500 });
  await openSetting(app, 'Application gateways');
  await expect(app.banner()).toHaveText('Connection failed! Please try again.');
  await expect(save).toBeDisabled();
  await expect(row(page, 'FTP').first()).toBeVisible();
  await expect(page.getByRole('checkbox')).toHaveCount(0);
  expect(asked(app)).toEqual([STATUS]);

  await page.getByRole('button', { name: 'Back' }).last().click();
  await row(page, 'Application gateways').click();
  await expect(box('FTP')).toBeChecked();
  // The form below has eight fields for seven boxes: PPTP is on in it without a box of its own.
  await expect(page.getByRole('checkbox')).toHaveCount(7);
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(1);
  asked(app);

  const form =
    'POST alg_app.cgi act=Config&AlgFtpEnabled=on&AlgTftpEnabled=off&AlgSipEnabled=on&AlgH323Enabled=off&AlgRtspEnabled=off&AlgL2tpEnabled=off&AlgIpsecEnabled=off&AlgPPTPEnabled=on';
  await box('SIP').click();
  home.next('G', 'POST', 'alg_app.cgi').answer({ body: { result: 1 } });
  await save.click();
  await expect(app.banner()).toHaveText('Unable to set the ALG Info');
  await expect(box('SIP')).toBeChecked();
  expect(asked(app)).toEqual([form]);
  await save.click();
  // Nothing visible marks the end of this save, so the count of requests is awaited before asked
  // empties the record.
  await expect.poll(() => home.requests.length).toBe(2);
  expect(asked(app)).toEqual([form, STATUS]);
  expect(home.model.alg).toMatchObject({ SIPEnable: 1, PPTPEnable: 1, TFTPEnable: 0 });

  // Whatever does not say off is on, also where no row shows it.
  const words = { FTPEnable: 'off', TFTPEnable: 'false', SIPEnable: 'on', PPTPEnable: 2 };
  home.next('G', 'GET', 'alg_status_app.cgi').answer({ body: words });
  await page.getByRole('button', { name: 'Back' }).last().click();
  await row(page, 'Application gateways').click();
  await expect(box('SIP')).toBeChecked();
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(1);
  asked(app);
  // FTP and TFTP go out as off, PPTP with its 2 as on, and the fields missing from words as off.
  await save.click();
  await expect.poll(() => home.requests.length).toBe(2);
  expect(asked(app)[0]).toBe(form.replace('FtpEnabled=on', 'FtpEnabled=off'));
});
