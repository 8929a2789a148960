/*
 * Runs the LAN and DHCP page and the date and time page against a simulated gateway. Values lie in
 * home.model as the gateway keeps them, the page shows and sends them in its own units and
 * notation, and the tests compare the form, the requests and the model after a save. asked(app)
 * empties the record of requests as it returns them, so a comparison covers the steps since the
 * last call. Some steps depend on timing: an answer is held back, or the page's clock is moved
 * forward by hand.
 */
import type { Page } from '@playwright/test';

import { back, expect, spinner, test, title } from './fixtures.ts';
import { answer, asked, choose, entries, openSetting, row } from './gateway-steps.ts';

/**
 * The last match is taken because a page underneath can keep a SAVE button and fields with the
 * same names in the document while another is on top.
 */
const save = (page: Page) => page.getByRole('button', { name: 'SAVE' }).last().click();
const field = (page: Page, name: string) => page.getByRole('textbox', { name }).last();

test.describe('LAN and DHCP', () => {
  const STATUS = 'GET dhcpv4_server_status_app.cgi';
  const POST = 'POST lan_ipv4_app.cgi';
  const FAILED = 'Error in saving LAN details.Please try again.';
  // The lease is sent in minutes but kept in seconds: the model's 86400 is shown as 1440, and 720
  // is stored as 43200.
  const config = (address: string, minutes: number) =>
    `${POST} act=Config&ethIpAddress=${address}&ethSubnetMask=255.255.255.0&dhcpEnable=on` +
    `&dhcpEthStart=192.168.1.10&dhcpEthEnd=192.168.1.200&dhcpLeasedTime=${minutes}`;

  test.beforeEach(async ({ app, home, page }) => {
    // The second binding is empty and must not be listed; the tests expect one entry.
    home.model.dhcp = {
      dhcp_status: {
        IPInterfaceIPAddress: '192.168.1.1',
        IPInterfaceSubnetMask: '255.255.255.0',
        MinAddress: '192.168.1.10',
        MaxAddress: '192.168.1.200',
        DHCPLeaseTime: 86_400,
        DHCPServerEnable: 1,
      },
      bind_mac: [
        { oid: 1, Chaddr: 'AA:BB:CC:00:00:02', Yiaddr: '192.168.1.20' },
        { oid: 2, Chaddr: '', Yiaddr: '' },
      ],
    };
    await openSetting(app, 'LAN and DHCP');
    await expect(field(page, 'Lease Time')).toHaveValue('1440');
    expect(asked(app)).toEqual([STATUS]);
  });

  test('the form is checked before it is sent', async ({ app, home, page }) => {
    for (const [name, value, message] of [
      ['Lease Time', '1', 'Invalid lease time value'],
      ['Start IP Address', '192.168.1.30', 'The bind IP address should be in the range of DHCP'],
      ['LAN IP Address', '192.168.2.1', /^Network 192\.168\.2\.x is reserved/],
    ] as const) {
      const before = await field(page, name).inputValue();
      await field(page, name).fill(value);
      await save(page);
      await expect(app.banner()).toHaveText(message);
      await field(page, name).fill(before);
    }
    expect(asked(app)).toEqual([]);

    await field(page, 'Lease Time').fill('720');
    home.next('G', 'POST', 'lan_ipv4_app.cgi').answer({ body: { result: 1 } });
    await save(page);
    await expect(app.banner()).toHaveText(FAILED);
    await save(page);
    await expect(page.getByRole('status')).toHaveText('Saved');
    await expect(spinner(page)).toHaveCount(0);
    expect(asked(app)).toEqual([config('192.168.1.1', 720), config('192.168.1.1', 720), STATUS]);
    expect(home.model.dhcp.dhcp_status.DHCPLeaseTime).toBe(43_200);
  });

  test('devices are bound to an address and let go again', async ({ app, home, page }) => {
    await expect(entries(page)).toHaveText([/BIND MAC ADDRESS\s*AA:BB:CC:00:00:02/]);
    // Without exact the name would also match the Delete button of the same entry.
    await page.getByRole('button', { name: 'AA:BB:CC:00:00:02', exact: true }).click();
    await expect(row(page, 'BIND IP ADDRESS')).toContainText('192.168.1.20');
    await back(page);
    await expect(title(page)).toHaveText('LAN and DHCP');

    await page.getByRole('button', { name: 'Add Static DHCP' }).click();
    await field(page, 'MAC Address').fill('aa-bb-cc-00-00-03');
    // One past the end of the range, which is 192.168.1.200.
    await field(page, 'IP Address').fill('192.168.1.201');
    await save(page);
    await expect(app.banner()).toHaveText(
      'The bind IP address should be in the range of the DHCP!',
    );
    await field(page, 'IP Address').fill('192.168.1.21');
    asked(app);
    await save(page);
    await expect(entries(page)).toHaveCount(2);
    expect(asked(app)).toEqual([
      `${POST} act=Add&bindmac=aa-bb-cc-00-00-03&bindip=192.168.1.21`,
      STATUS,
    ]);

    const remove = page.getByRole('button', { name: 'Delete AA:BB:CC:00:00:02' });
    await remove.click();
    await answer(page, 'Cancel');
    home.next('G', 'POST', 'lan_ipv4_app.cgi').answer({ status: 500 });
    await remove.click();
    await answer(page, 'Delete');
    await expect(app.banner()).toHaveText('Error in deleting the static DHCP.Please try again.');
    await expect(spinner(page)).toHaveCount(0);
    // The status is read again after a failed deletion as well as after a successful one.
    expect(asked(app)).toEqual([`${POST} act=Del&oid=1`, STATUS]);
    await remove.click();
    await answer(page, 'Delete');
    await expect(entries(page)).toHaveText([/aa-bb-cc-00-00-03/]);
    expect(asked(app)).toEqual([`${POST} act=Del&oid=1`, STATUS]);
  });

  test('at a new address the app starts over', async ({ app, home, page }) => {
    // The fake clock must be in place before the save that starts a timer; runFor then passes
    // eight seconds without waiting for them.
    await page.clock.install();
    await field(page, 'LAN IP Address').fill('192.168.1.2');
    await save(page);
    await expect(page.getByText('Restart App')).toBeVisible();
    await page.getByRole('button', { name: 'Cancel' }).click();
    await expect(page.locator('ion-alert')).toHaveCount(0);
    expect(asked(app)).toEqual([]);

    // Nobody has to go who stays at the old address.
    home.next('G', 'POST', 'lan_ipv4_app.cgi').answer({ body: { result: 1 } });
    // The form still holds the new address after the cancel. The refused save must not lead to a
    // restart, and running the clock shows that none was planned.
    await save(page);
    await page.getByRole('button', { name: 'OK' }).click();
    await expect(app.banner()).toHaveText(FAILED);
    await page.clock.runFor(8000);
    await expect(title(page)).toHaveText('LAN and DHCP');

    await save(page);
    await page.getByRole('button', { name: 'OK' }).click();
    // The model has the new address before the clock moves, so the login that follows belongs to
    // the restart and not to an earlier step.
    await expect.poll(() => home.model.dhcp.dhcp_status.IPInterfaceIPAddress).toBe('192.168.1.2');
    asked(app);
    await page.clock.runFor(8000);
    await expect.poll(() => asked(app)).toContainEqual(expect.stringMatching(/^POST login_app/));
  });

  test('SAVE waits until a device has been let go', async ({ app, home, page }) => {
    const deletion = home.next('G', 'POST', 'lan_ipv4_app.cgi').hold();
    await page.getByRole('button', { name: 'Delete AA:BB:CC:00:00:02' }).click();
    await answer(page, 'Delete');
    await deletion.arrived;
    await expect(spinner(page)).toBeVisible();
    // This click falls into the running deletion and is dropped, not kept for later: after the
    // release the record holds the deletion and its status read alone.
    await save(page);
    deletion.release();
    await expect(entries(page)).toHaveCount(0);
    await expect(spinner(page)).toHaveCount(0);
    expect(asked(app)).toEqual([`${POST} act=Del&oid=1`, STATUS]);
    await field(page, 'LAN IP Address').fill('192.168.1.2');
    await save(page);
    await page.getByRole('button', { name: 'OK' }).click();
    await expect.poll(() => home.model.dhcp.dhcp_status.IPInterfaceIPAddress).toBe('192.168.1.2');
  });
});

test.describe('Date and time', () => {
  const STATUS = 'GET sntp_status_app.cgi';
  // A server outside the page's list goes into the matching ntpServerOther field and leaves
  // ntpServer empty. The time decodes with unpadded numbers, 14:5:7, as the model holds them.
  const post = (interval: string, server3 = 'ntp.example.org') =>
    'POST sntp_app.cgi act=Config&ntpEnabled=on&time=19%2F12%2F2023%2014%3A5%3A7%20PM%20' +
    '&ntpServer1=time.nist.gov&ntpServerOther1=&ntpServer2=&ntpServerOther2=' +
    `&ntpServer3=&ntpServerOther3=${server3}&interval=${interval}&timezone=%2B03%3A30%20Tehran`;

  test('the gateway tells its time and where it takes it from', async ({ app, home, page }) => {
    home.model.time = {
      ...{ day: 19, month: 12, year: 2023, hour: 14, min: 5, sec: 7 },
      NTPServer1: 'time.nist.gov',
      NTPServer2: '',
      NTPServer3: 'ntp.example.org',
      X_CT_COM_NTPSyncInterval: 86_400,
      Enable: 1,
      LocalTimeZone: '+03:30',
      LocalTimeZoneName: 'Tehran',
    };
    // The gateway's own words stand for half a second only: the page itself has to look out for them.
    const status = home.next('G', 'GET', 'sntp_status_app.cgi').hold();
    // The status is held until the observer is in place; otherwise the text could come and go
    // unseen.
    await openSetting(app, 'Date and time');
    await status.arrived;
    await page.evaluate(() => {
      const lookOut = new MutationObserver(() => {
        if (document.body.textContent.includes('14:5:7 - 19/12/2023')) {
          // The attribute outlives the text, so the check from outside can come later.
          document.body.dataset['time'] = 'as it came';
        }
      });
      lookOut.observe(document.body, { subtree: true, childList: true, characterData: true });
    });
    status.release();
    await expect(page.locator('body')).toHaveAttribute('data-time', 'as it came');
    // From here the page writes the time its own way, 14:05 as 02:05 PM.
    await expect(row(page, 'Current Time')).toContainText('02:05 PM - 19/12/2023');
    const select = (name: string) => page.locator('ion-select', { hasText: name });
    await expect(select('Time Server 1')).toContainText('time.nist.gov');
    await expect(select('Time Server 2')).toContainText('None');
    await expect(select('Time Server 3')).toContainText('Custom');
    await expect(select('Time Zone')).toContainText('GMT +03:30 Tehran');
    const third = field(page, 'Address of Server 3');
    await expect(third).toHaveValue('ntp.example.org');
    asked(app);

    // One above the limit of 259200.
    await field(page, 'Interval').fill('259201');
    await save(page);
    await expect(app.banner()).toHaveText('Invalid Interval Time: The range(0~259200)');
    await third.fill('nowhere');
    await save(page);
    await expect(app.banner()).toHaveText('Please input valid time server address!');
    await choose(page, 'Time Server 3', 'None');
    await expect(third).toHaveCount(0);
    // The typed address outlives the change to None and is there again with Custom.
    await choose(page, 'Time Server 3', 'Custom');
    await expect(third).toHaveValue('nowhere');
    // A plain IP address is valid as a time server, while the bare word above was not.
    await third.fill('10.0.0.1');
    await field(page, 'Interval').fill('3600');
    expect(asked(app)).toEqual([]);

    home.next('G', 'POST', 'sntp_app.cgi').answer({ body: { result: 1 } });
    await save(page);
    await expect(app.banner()).toHaveText('Failed to save NTP details');
    expect(asked(app)).toEqual([post('3600', '10.0.0.1')]);
    await save(page);
    await expect(page.getByRole('status')).toHaveText('Saved');
    await expect(spinner(page)).toHaveCount(0);
    expect(asked(app)).toEqual([post('3600', '10.0.0.1'), STATUS]);
    expect(home.model.time).toMatchObject({ NTPServer3: '10.0.0.1', LocalTimeZone: '+03:30' });

    await page.getByRole('switch').click();
    await expect(row(page, 'Current Time')).toHaveCount(0);
  });
});
