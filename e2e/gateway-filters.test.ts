/*
 * Runs the MAC, URL and IP filter pages and port forwarding in the app against a simulated
 * gateway. The path is the same throughout: home.model holds the gateway's lists, the page reads
 * them, a change goes out as a POST, and the status is read again where the page needs the
 * gateway's word. asked(app) returns the requests since its last call and empties the record, so
 * its place between steps decides what the next comparison sees. Planned answers from home.next
 * are used up by one request, which is how a refused attempt can be followed by a successful one.
 */
import type { Page } from '@playwright/test';

import { type App, back, expect, spinner, test, title } from './fixtures.ts';
import { answer, asked, choose, entries, openSetting, row } from './gateway-steps.ts';

const TABLET = 'AA:BB:CC:00:00:02';
/**
 * The IP address is the same one the phone is given as its wifiAddress, and that match is how the
 * page finds the phone's own MAC address among the clients.
 */
const PHONE = { IPAddress: '192.168.1.30', MACAddress: 'AA:BB:CC:00:00:03' };

const plus = (page: Page) => page.getByRole('button', { name: 'Add a ' });

test.describe('MAC filter', () => {
  const STATUS = 'GET macfilter_status_app.cgi';

  test.beforeEach(async ({ app, home }) => {
    home.model.filters.mac = {
      Enable: 1,
      ExcludeMode: 'BLOCKED',
      mac_filter_list: [{ oid: 7, MacAddress: TABLET }],
    };
    Object.assign(home.model.clients[2]!, PHONE);
    await app.start();
    await app.phone((phone) => phone.set({ wifiAddress: '192.168.1.30' }));
    await openSetting(app, 'MAC filter');
    await expect(entries(app.page)).toHaveText([TABLET]);
    expect(asked(app)).toEqual([STATUS]);
  });

  test('is switched, and keeps its list meanwhile', async ({ app, home, page }) => {
    await expect(row(page, 'Mode')).toContainText('Block');
    // Switching off hides the mode and the list without a re-read: one POST is all that goes out.
    await page.locator('ion-toggle').click();
    await expect(page.getByText('ADDRESS LIST')).toHaveCount(0);
    await expect(row(page, 'Mode')).toHaveCount(0);
    await expect(spinner(page)).toHaveCount(0);
    expect(asked(app)).toEqual(['POST macfilter_app.cgi act=Config&Enable=0']);

    // After a refusal the page asks for the status again and falls back to what the gateway holds,
    // here still off from the step before.
    home.next('G', 'POST', 'macfilter_app.cgi').answer({ body: { result: 1 } });
    await page.locator('ion-toggle').click();
    await expect(app.banner()).toHaveText('Unable to Enable/Disable mode. Please try again later');
    await expect(page.getByRole('switch')).not.toBeChecked();
    expect(asked(app)).toEqual(['POST macfilter_app.cgi act=Config&Enable=1', STATUS]);
  });

  test('takes a new address', async ({ app, home, page }) => {
    await plus(page).click();
    const field = page.getByRole('textbox', { name: 'MAC Address' });
    const save = page.getByRole('button', { name: 'Save' });
    // The second address differs from the listed one in letter case alone and still counts as a
    // duplicate.
    for (const [typed, message] of [
      ['', 'MAC Address is not valid'],
      ['aa:bb:cc:00:00:02', 'MAC address has been in filter list!'],
    ] as const) {
      await field.fill(typed);
      await save.click();
      await expect(app.banner()).toHaveText(message);
    }
    // Dashes are accepted as separators, and the address is sent and listed as typed, not turned
    // into the colon form.
    await field.fill('00-1a-2b-3c-4d-5e');
    home.next('G', 'POST', 'macfilter_app.cgi').answer({ body: { result: 2 } });
    await save.click();
    await expect(app.banner()).toHaveText('Unable to add MAC address. Please try again later');
    const post = 'POST macfilter_app.cgi act=Add&mac_address=00-1a-2b-3c-4d-5e';
    expect(asked(app)).toEqual([post]);

    // The second click of the pair must not add a second entry, so one POST and one status read
    // are expected. The POST in the comparison is this one, as the refused one was taken out
    // above.
    await save.dblclick();
    await expect(entries(page)).toHaveText([TABLET, '00-1a-2b-3c-4d-5e']);
    expect(asked(app)).toEqual([post, STATUS]);
    await entries(page).getByText('00-1a').click();
    await expect(title(page)).toHaveText('MAC');
    await expect(page.locator('fact-group .rgDetailsDiv')).toHaveText([/BLOCKED/, /00-1a-2b/]);
  });

  test('lets through only the list, this phone among it', async ({ app, home, page }) => {
    const question = page.getByText('Are you sure to change Mode?');
    await choose(page, 'Mode', 'Allow');
    await expect(question).toBeVisible();
    await answer(page, 'Cancel');
    await expect(row(page, 'Mode')).toContainText('Block');
    expect(asked(app)).toEqual([]);

    // Without a Wi-Fi address the page cannot tell which client is this phone. It reads the
    // clients, gives up before any POST and restores the mode from the status, since letting
    // through a list without this phone would shut it out.
    await app.phone((phone) => phone.set({ wifiAddress: null }));
    await choose(page, 'Mode', 'Allow');
    await answer(page, 'OK');
    await expect(app.banner()).toHaveText('Unable to change mode. Please try again later');
    await expect(row(page, 'Mode')).toContainText('Block');
    expect(asked(app)).toEqual(['GET index_app.cgi', STATUS]);

    await app.phone((phone) => phone.set({ wifiAddress: '192.168.1.30' }));
    await choose(page, 'Mode', 'Allow');
    await answer(page, 'OK');
    await expect(entries(page)).toHaveText([TABLET, PHONE.MACAddress]);
    await expect(row(page, 'Mode')).toContainText('Allow');
    const mac = encodeURIComponent(PHONE.MACAddress);
    expect(asked(app)).toEqual([
      'GET index_app.cgi',
      `POST macfilter_app.cgi act=Config&excludeMode=FORWARD&mac_address=${mac}`,
      STATUS,
    ]);

    // While the list says who may pass, the phone's own entry has to stay, so this attempt ends in
    // a banner.
    await page.getByRole('button', { name: `Delete ${PHONE.MACAddress}` }).click();
    await expect(app.banner()).toHaveText('Cannot delete local mac from whiltelist');
    asked(app);
    // The change itself is taken here and just the status read after it fails. The page then keeps
    // the list it had instead of showing an empty one.
    home.next('G', 'GET', 'macfilter_status_app.cgi').answer({ status: 500 });
    await choose(page, 'Mode', 'Block');
    await answer(page, 'OK');
    await expect(app.banner()).toHaveText('Connection failed! Please try again.');
    await expect(entries(page)).toHaveText([TABLET, PHONE.MACAddress]);
    const block = 'POST macfilter_app.cgi act=Config&excludeMode=BLOCKED&mac_address=';
    expect(asked(app)).toEqual([block, STATUS]);

    // The gateway can have taken a change whose answer got lost.
    for (const method of ['POST', 'GET'] as const) {
      // The pattern fits both macfilter_app.cgi and macfilter_status_app.cgi, so the change and
      // the status read after it both fail.
      home.next('G', method, /^macfilter/).answer({ status: 500 });
    }
    await choose(page, 'Mode', 'Allow');
    await answer(page, 'OK');
    await expect.poll(() => home.requests.length).toBe(3);
    await expect(spinner(page)).toHaveCount(0);
    asked(app);
    // The last state the page had confirmed was Block, yet this choice must still be sent, because
    // the gateway may be in Allow by now. Dropping it as no change would leave the two apart.
    await choose(page, 'Mode', 'Block');
    await answer(page, 'OK');
    await expect.poll(() => home.requests.length).toBe(2);
    expect(asked(app)).toEqual([block, STATUS]);
  });

  test('loses an address once the user confirms', async ({ app, home, page }) => {
    const mark = page.getByRole('button', { name: `Delete ${TABLET}` });
    // Deleting starts with a client read, which is needed to recognise the phone's own address. If
    // that read fails, no question is asked and the entry stays.
    home.next('G', 'GET', 'index_app.cgi').answer({ status: 500 });
    await mark.click();
    await expect(app.banner()).toHaveText('Unable to delete MAC address. Please try again later');
    await mark.click();
    await expect(page.getByText('Confirm Deletion')).toBeVisible();
    await answer(page, 'Cancel');
    asked(app);
    // Both events are sent straight to the button, so an opening question cannot cover it for the
    // second. A single answer must be enough: the later count of zero shows that no second
    // question was waiting.
    await Promise.all([mark.dispatchEvent('click'), mark.dispatchEvent('click')]);
    await answer(page, 'Delete');
    await expect(page.getByText('No MAC Address')).toBeVisible();
    await expect(page.getByText('Confirm Deletion')).toHaveCount(0);
    expect(asked(app).slice(-2)).toEqual(['POST macfilter_app.cgi act=Del&oid=7', STATUS]);

    // A question that comes late does not come at all.
    home.model.filters.mac.mac_filter_list = [{ oid: 7, MacAddress: TABLET }];
    // The list was put back in the model without the page knowing, so the page is left and opened
    // again to read it.
    await back(page);
    await row(page, 'MAC filter').click();
    // Holding the client read leaves time to change tabs while the deletion is still waiting. When
    // the answer arrives the page is no longer in front, and the question must neither show over
    // the other tab nor wait for the return.
    const index = home.next('G', 'GET', 'index_app.cgi').hold();
    await mark.click();
    await index.arrived;
    await app.openTab('Profile');
    index.release();
    await app.openTab('Gateway');
    await expect(entries(page)).toHaveText([TABLET]);
    await expect(page.getByText('Confirm Deletion')).toHaveCount(0);
  });
});

test('the URL filter is read, switched, added to and shortened', async ({ app, home, page }) => {
  const STATUS = 'GET urlfilter_status_app.cgi';
  const ADS = 'http://ads.example.com';
  home.model.filters.url = {
    Enable: 1,
    ExcludeMode: 'Exclude',
    urlListObj: [{ oid: 3, UrlAddress: ADS, PortNumber: 80 }],
  };
  await openSetting(app, 'URL filter');
  await expect(entries(page)).toHaveText([ADS]);
  await expect(page.getByText('URL LIST')).toBeVisible();
  await expect(row(page, 'Mode')).toContainText('Block');
  // The mode of this filter changes without a question and without a status read: Exclude in the
  // model is shown as Block, and Allow is sent as Include.
  await choose(page, 'Mode', 'Allow');
  await expect(spinner(page)).toHaveCount(0);
  expect(asked(app)).toEqual([
    STATUS,
    'POST urlfilter_app.cgi act=Config&url_exclude_mode=Include',
  ]);
  home.next('G', 'POST', 'urlfilter_app.cgi').answer({ body: { result: 1 } });
  await choose(page, 'Mode', 'Block');
  await expect(app.banner()).toHaveText('Unable to change mode. Please try again later');
  await expect(row(page, 'Mode')).toContainText('Block');

  await entries(page).getByText(ADS).click();
  await expect(title(page)).toHaveText('URL');
  await expect(row(page, 'Port')).toContainText('80');
  await back(page);
  await expect(entries(page)).toHaveText([ADS]);

  await plus(page).click();
  const url = page.getByRole('textbox', { name: 'URL' });
  const port = page.getByRole('textbox', { name: 'Port' });
  const save = page.getByRole('button', { name: 'SAVE' });
  await url.fill('ads.example.com');
  await save.click();
  await expect(app.banner()).toHaveText('Please input valid URL address!');
  await expect(port).toHaveValue('80');
  // URL and port together make an entry. The same URL on port 80 is a duplicate, while on 8080 it
  // is accepted below.
  await url.fill(ADS);
  await save.click();
  await expect(app.banner()).toHaveText('This url has been added!');
  await port.fill('8080');
  asked(app);
  home.next('G', 'POST', 'urlfilter_app.cgi').answer({ body: { result: 1 } });
  await save.click();
  await expect(app.banner()).toHaveText('Connection failed! Please try again.');
  await save.click();
  await expect(entries(page)).toHaveText([ADS, ADS]);
  const post = `POST urlfilter_app.cgi act=Add&url_address=${encodeURIComponent(ADS)}&port_num=8080`;
  expect(asked(app)).toEqual([post, post, STATUS]);

  // Two entries now have the same URL and therefore the same button name. The first is the one
  // with oid 3, as the request below shows.
  await page
    .getByRole('button', { name: `Delete ${ADS}` })
    .first()
    .click();
  await answer(page, 'Delete');
  await expect(entries(page)).toHaveCount(1);
  expect(asked(app)).toEqual(['POST urlfilter_app.cgi act=Del&oid=3', STATUS]);
  await page.locator('ion-toggle').click();
  await expect(page.getByText('URL LIST')).toHaveCount(0);
  await expect(spinner(page)).toHaveCount(0);
  expect(asked(app)).toEqual(['POST urlfilter_app.cgi act=Config&url_config_enable=0']);
});

test.describe('IP filter', () => {
  const READS = ['ipfilter_status', 'index', 'dhcpv4_server_status'].map(
    (name) => `GET ${name}_app.cgi`,
  );
  const save = (page: Page) => page.getByRole('button', { name: 'SAVE' });
  const field = (page: Page, name: string) => page.getByRole('textbox', { name });

  /** What the posts carried, without the name that holds the time. */
  const posts = (app: App) =>
    asked(app)
      .filter((request) => request.startsWith('POST'))
      .map((request) => request.replace(/d_[\d_]+_t_[\d_]+/, 'd'));

  test('rules are shown while it is on, and deleted', async ({ app, home, page }) => {
    const rules = home.model.filters.ip.ip_black_filter_list;
    // The copy keeps whatever the first rule has and changes just what the details page has to
    // show differently. LAN as ClassInterface makes it a downstream rule.
    rules.push({
      ...rules[0]!,
      oid: 5,
      ClassInterface: 'LAN',
      SourceIPAddress: '203.0.113.7',
      SourceNetMask: '255.255.255.0',
      AppName: '1',
      SourcePortStart: '80',
      SourcePortEnd: '81',
      DestinationPortStart: '1',
      DestinationPortEnd: '2',
    });
    await openSetting(app, 'IP filter');
    await expect.poll(() => home.requests.length).toBe(3);
    await expect(spinner(page)).toHaveCount(0);
    expect(asked(app)).toEqual(READS);
    await expect(page.getByRole('switch')).not.toBeChecked();
    await expect(page.getByText('IP LIST')).toHaveCount(0);

    await page.locator('ion-toggle').click();
    await expect(entries(page)).toHaveText(['tablet', '203.0.113.7']);
    await expect(spinner(page)).toHaveCount(0);
    expect(asked(app)).toEqual(['POST ipfilter_app.cgi act=Config&Enable=1']);
    home.next('G', 'POST', 'ipfilter_app.cgi').answer({ body: { result: 1 } });
    await page.locator('ion-toggle').click();
    await expect(app.banner()).toHaveText('Unable to Enable/Disable mode. Please try again later');
    await expect(page.getByText('IP LIST')).toBeVisible();

    await entries(page).getByText('203.0.113.7').click();
    await expect(title(page)).toHaveText('IP Filter Details');
    await expect(page.locator('page-rg-view-ip .rgDetailsDiv')).toHaveText([
      /Device *203.0.113.7/,
      /Protocol *TCP/,
      /Direction *Drop for downstream/,
      /Local IP Address *$/,
      /Source Subnet Mask *$/,
      /Remote IP Address *203.0.113.7/,
      /Destination Subnet Mask *255.255.255.0/,
      /WAN Port Range *TCP:1-2/,
      /LAN Port Range *TCP:80-81/,
    ]);
    await back(page);
    await expect(title(page)).toHaveText('IP filter');
    await expect(spinner(page)).toHaveCount(0);

    await page.getByRole('button', { name: 'Delete tablet' }).click();
    await answer(page, 'Cancel');
    // Both passes make four requests, the POST and three reads, because the page reloads after a
    // failed deletion too. The failure comes first so that the rule is still there for the second
    // pass.
    for (const status of [500, 200]) {
      asked(app);
      if (status === 500) home.next('G', 'POST', 'ipfilter_app.cgi').answer({ status });
      await page.getByRole('button', { name: 'Delete tablet' }).click();
      await answer(page, 'Delete');
      const said = status === 500 ? ['Unable to delete IP. Please try again.'] : [];
      // An empty array asks for no banner at all, so the second pass also waits for the first
      // banner to go.
      await expect(app.banner()).toHaveText(said);
      await expect.poll(() => home.requests.length).toBe(4);
    }
    await expect(entries(page)).toHaveText(['203.0.113.7']);
    expect(asked(app)).toEqual(['POST ipfilter_app.cgi act=Del&oid=3', ...READS]);
  });

  test('a rule is made for a device', async ({ app, home, page }) => {
    home.model.filters.ip = { Enable: 1, ip_black_filter_list: [] };
    await openSetting(app, 'IP filter');
    await expect(page.getByText('No IP Filter')).toBeVisible();
    await plus(page).click();
    await field(page, 'Local IP').fill('10.0.0.1');
    await choose(page, 'Device', 'tablet');
    await expect(row(page, 'Local IP Address')).toContainText('192.168.1.20');
    await expect(page.getByRole('textbox')).toHaveCount(0);
    await choose(page, 'Protocol', 'HTTP');
    asked(app);
    await save(page).dblclick();
    await expect(entries(page)).toHaveText(['tablet']);
    // The double click yields one POST. app_value decodes to two groups, 8|80|80|80|80|1~ and
    // 8|8080|8080|8080|8080|1~: the choice of HTTP covers ports 80 and 8080, and its number 8 is
    // sent as protocol too. The port fields stay empty.
    expect(posts(app)).toEqual([
      'POST ipfilter_app.cgi act=Add&ip_filter_enable=on&ip_filter_mode=WAN' +
        '&servername=AA%3ABB%3ACC%3A00%3A00%3A02&serverIp=192.168.1.20&filter_name=d' +
        '&source_ip_address=192.168.1.20&Source_NetMask=&Dest_NetMask=&destination_ip_address=' +
        '&protocol=8&source_portnum=&source_eportnum=&destination_portnum=&destination_eportnum=' +
        '&app_value=8%7C80%7C80%7C80%7C80%7C1~8%7C8080%7C8080%7C8080%7C8080%7C1~',
    ]);

    // What comes in knows no device: the choice ends, what was typed of the other side stays.
    await plus(page).click();
    await field(page, 'Remote IP').fill('203.0.113.7');
    await choose(page, 'Device', 'tablet');
    await choose(page, 'Direction', 'Drop for downstream');
    await expect(row(page, 'Device')).toHaveCount(0);
    await expect(field(page, 'Remote IP')).toHaveValue('203.0.113.7');
    // Which address is required depends on the direction: the remote one for downstream, the local
    // one for upstream, as the next test shows.
    await field(page, 'Remote IP').fill('');
    await save(page).click();
    await expect(app.banner()).toHaveText('Please input Remote IP!');
    await choose(page, 'Direction', 'Drop for upstream');
    await expect(row(page, 'Device')).toContainText('Custom Settings');
    await expect(field(page, 'Local IP')).toHaveValue('');
  });

  test('a rule is checked before it goes out', async ({ app, home, page }) => {
    home.model.filters.ip.Enable = 1;
    await openSetting(app, 'IP filter');
    await expect(entries(page)).toHaveText(['tablet']);
    await back(page);
    // The failure is planned after the first visit, so that this visit differs in the missing
    // clients alone: the rule is listed by its address instead of as tablet.
    home.next('G', 'GET', 'index_app.cgi').answer({ status: 500 });
    await page.getByRole('button', { name: 'IP filter', exact: true }).click();
    await expect(app.banner()).toHaveText('Connection failed! Please try again.');
    // The clients only name the rules.
    await expect(entries(page)).toHaveText(['192.168.1.20']);
    await plus(page).click();
    await save(page).click();
    await expect(app.banner()).toHaveText('Please input LOCAL IP!');
    asked(app);
    await field(page, 'Local IP').fill('192.168.1.31');
    home.next('G', 'POST', 'ipfilter_app.cgi').answer({ body: { result: 1 } });
    await save(page).click();
    await expect(app.banner()).toHaveText('Unable to add IP address. Please try again later');
    expect(posts(app)).toEqual([expect.stringContaining('&ip_filter_enable=on&')]);
    await back(page);
    await expect(entries(page)).toHaveText(['tablet']);

    await plus(page).click();
    const ports = ['Source Start', 'Source End', 'Destination Start', 'Destination End'];
    // The cases build on one another in the same form and must keep this order. The first repeats
    // the address of the existing rule, the second moves to a free one but leaves the TCP ports
    // empty, and the third fills them with a start of 8080 above an end of 80.
    const faults: [fill: () => Promise<void>, message: string][] = [
      [() => field(page, 'Local IP').fill('192.168.1.20'), 'The rule has existed yet!'],
      [
        async () => {
          await field(page, 'Local IP').fill('192.168.1.31');
          await choose(page, 'Protocol', 'TCP');
        },
        'Please input right port: 0 - 65535!',
      ],
      [
        async () => {
          for (const [place, port] of ['8080', '80', '1', '2'].entries()) {
            await field(page, `${ports[place]} Port`).fill(port);
          }
        },
        'Start port must be smaller than end port!',
      ],
    ];
    asked(app);
    for (const [fill, message] of faults) {
      await fill();
      await save(page).click();
      await expect(app.banner()).toHaveText(message);
    }
    expect(posts(app)).toEqual([]);
    // An empty end is allowed: with the start of 8080 alone the rule is accepted.
    await field(page, 'Source End').fill('');
    await save(page).click();
    await expect(entries(page)).toHaveText(['tablet', '192.168.1.31']);
  });
});

test.describe('port forwarding', () => {
  const READS = ['wan_list_app.cgi', 'index_app.cgi', 'portmaps_status_app.cgi'].map(
    (path) => `GET ${path}`,
  );

  test.beforeEach(({ app: { home } }) => {
    home.model.wan = [
      { oid: 1, Name: '1_INTERNET', type: 'IP' },
      { oid: 2, Name: '2_VOICE', type: 'IP' },
    ];
    home.model.portMappings = [];
  });

  test('a rule is shown and deleted', async ({ app, home, page }) => {
    const rule = {
      oid: 2,
      X_QEL_COM_AppName: '',
      InternalClient: '192.168.1.20',
      PortMappingDescription: 'on',
      ExternalPort: 8080,
      X_QEL_COM_ExternalPortEnd: 8090,
      InternalPort: 80,
      X_QEL_COM_InternalPortEnd: 80,
      PortMappingProtocol: 'TCP',
    };
    home.model.portMappings = [{ oid: 1, portmaps: [rule] }];
    await openSetting(app, 'Port forwarding');
    await expect(entries(page)).toHaveText(['Custom']);
    expect(asked(app)).toEqual(READS);
    await entries(page).getByText('Custom').click();
    await expect(page.locator('page-rg-portforwarding-info .ov-value')).toHaveText([
      'Custom',
      '1_INTERNET',
      '8080~8090',
      '80~80',
      'tablet',
      '192.168.1.20',
      'TCP',
      'ACTIVE',
    ]);
    await back(page);
    await expect(title(page)).toHaveText('PORT FORWARDING');
    await expect(spinner(page)).toHaveCount(0);

    // The two answers fail in different ways and get different messages, and the rule stays listed
    // after both, ready for the deletion that succeeds.
    for (const [body, message] of [
      [{ result: 3 }, 'Error deleting port forwarding rule!'],
      ['', 'Error in deleting the port forwarding entry.'],
    ] as const) {
      home.next('G', 'POST', 'portmaps_app.cgi').answer({ body });
      await page.getByRole('button', { name: 'Delete Custom' }).click();
      await answer(page, 'Delete');
      await expect(app.banner()).toHaveText(message);
      await expect(spinner(page)).toHaveCount(0);
    }
    asked(app);
    await page.getByRole('button', { name: 'Delete Custom' }).click();
    await answer(page, 'Delete');
    await expect(page.getByText('No Port Forwarding Yet')).toBeVisible();
    // The id decodes to 1,1,2 and ends with the oid of the rule; wanType repeats the type of the
    // connection.
    expect(asked(app)).toEqual(['POST portmaps_app.cgi act=Del&id=1%2C1%2C2&wanType=IP', ...READS]);
  });

  test('ports and applications are let through', async ({ app, home, page }) => {
    const save = page.getByRole('button', { name: 'SAVE' });
    const field = (name: string) => page.getByRole('textbox', { name });
    const fill = async (ports: Record<string, string>) => {
      for (const [name, port] of Object.entries(ports)) await field(name).fill(port);
    };
    const posts = () => asked(app).filter((request) => request.startsWith('POST'));
    await openSetting(app, 'Port forwarding');
    await page.getByRole('button', { name: 'ADD' }).click();
    await expect(field('IP Address')).toHaveValue('192.168.1.0');
    await expect(row(page, 'WAN Connection')).toContainText('1_INTERNET');
    await save.click();
    await expect(app.banner()).toHaveText('Invalid WAN Port Range');
    await fill({ 'WAN Start Port': '8080', 'WAN End Port': '8090' });
    // An end of 79 below a start of 80 is refused, while 80 to 80 passes as a single port.
    await fill({ 'LAN Start Port': '80', 'LAN End Port': '79' });
    await save.click();
    await expect(app.banner()).toHaveText('Invalid LAN Port Range');
    await fill({ 'LAN End Port': '80' });
    await choose(page, 'Device', 'tablet');
    await expect(field('IP Address')).toHaveValue('192.168.1.20');
    await expect(field('IP Address')).toBeDisabled();
    asked(app);
    await save.dblclick();
    await expect(entries(page)).toHaveText(['Custom']);
    // The double click adds one rule. A custom rule sends 0 for both appname and nat_value and
    // carries its ports and protocol in their own fields; en_map=off is what the details then show
    // as DEACTIVE.
    expect(posts()).toEqual([
      'POST portmaps_app.cgi act=Add&appname=0&nat_value=0&etPortStart=8080&etPortEnd=8090' +
        '&inPortStart=80&inPortEnd=80&servername=192.168.1.20&serverIp=192.168.1.20&proto=TCP' +
        '&en_map=off&wanif=ip%2C1%2C1',
    ]);
    await entries(page).getByText('Custom').click();
    await expect(row(page, 'Status')).toContainText('DEACTIVE');
    await back(page);

    await expect(title(page)).toHaveText('PORT FORWARDING');
    await plus(page).click();
    await fill({ 'WAN Start Port': '1', 'WAN End Port': '1' });
    await fill({ 'LAN Start Port': '1', 'LAN End Port': '1' });
    await save.click();
    // The form begins with the network's own address, which is no device's.
    await expect(app.banner()).toHaveText('invalid serverip address!');
    await field('IP Address').fill('192.168.1.21');
    await save.click();
    await expect(app.banner()).toHaveText('The App rule exists already!');
    // An application brings its own ports and protocol, so those fields leave the form.
    await choose(page, 'Application', 'DNS');
    await expect(field('WAN Start Port')).toHaveCount(0);
    await expect(row(page, 'Protocol')).toHaveCount(0);
    await choose(page, 'Device', 'tablet');
    home.next('G', 'POST', 'portmaps_app.cgi').answer({ body: { result: 2 } });
    await save.click();
    await expect(app.banner()).toHaveText('Error adding port forwarding rule');
    await save.click();
    // One accepted request makes two DNS rules, one for each group in nat_value. It decodes to
    // 4|53|53|53|53|1~4|53|53|53|53|2~, where the groups differ in the last number and 4 is the
    // appname again.
    await expect(entries(page)).toHaveText(['Custom', 'DNS', 'DNS']);
    const post =
      'POST portmaps_app.cgi act=Add&appname=4' +
      '&nat_value=4%7C53%7C53%7C53%7C53%7C1~4%7C53%7C53%7C53%7C53%7C2~&etPortStart=&etPortEnd=' +
      '&inPortStart=&inPortEnd=&servername=192.168.1.20&serverIp=192.168.1.20&proto=&en_map=on' +
      '&wanif=ip%2C1%2C1';
    expect(posts()).toEqual([post, post]);

    // A rule that is taken after its page was left comes into the list and closes nothing.
    await plus(page).click();
    await choose(page, 'Application', 'HTTPS');
    await choose(page, 'Device', 'tablet');
    // Holding the answer lets the form be left while its rule is still on the way; the list then
    // shows the spinner until the release.
    const slow = home.next('G', 'POST', 'portmaps_app.cgi').hold();
    await save.click();
    await slow.arrived;
    await back(page);
    await expect(title(page)).toHaveText('PORT FORWARDING');
    await expect(spinner(page)).toBeVisible();
    slow.release();
    await expect(entries(page)).toHaveText(['Custom', 'DNS', 'DNS', 'HTTPS']);
    // Had the late success closed a page, as it does when the form is still open, the title would
    // have changed.
    await expect(title(page)).toHaveText('PORT FORWARDING');
  });
});
