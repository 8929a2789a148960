/*
 * Runs one long journey through the gateway's settings pages, once for each way a gateway may
 * write numbers and flags, and checks that a save alters just the value that was edited. The
 * home's model is filled with translated settings, while a plain copy, expected, is edited by hand
 * alongside the page. After each save both are brought to one common notation and compared as a
 * whole, so a side effect on another setting fails the test. Each edit to expected has to come
 * before its comparison.
 */
import { wirelessNetwork } from '../simulator/home.ts';
import { GATEWAY_ADMIN, back, button, expect, spinner, test, title } from './fixtures.ts';
import { choose, row } from './gateway-steps.ts';

/** How a gateway can write its numbers, and what is on or off. */
const DIALECTS: Record<string, (value: number, member: string) => unknown> = {
  numbers: (value) => value,
  texts: String,
  'true and false': (value, member) => (/Enable|Hide/.test(member) ? value === 1 : value),
};

/** A copy with other words for its numbers. */
function translate<T>(record: T, word: (value: number, member: string) => unknown): T {
  // The replacer visits nested members too and touches numbers alone, so texts pass unchanged.
  // With the "texts" dialect, Enable 1 becomes "1".
  const text = JSON.stringify(record, (member, value: unknown) =>
    typeof value === 'number' ? word(value, member) : value,
  );
  return JSON.parse(text) as T;
}

/** The same for each dialect. */
function plain(record: unknown): unknown {
  // Numbers have become texts by the time this table is used, so 1, "1", true and "true" all end
  // as "1", and the notation no longer matters.
  const flags = new Map<unknown, string>([
    [true, '1'],
    ['true', '1'],
    [false, '0'],
    ['false', '0'],
  ]);
  return JSON.parse(JSON.stringify(translate(record, String)), (_, value: unknown) =>
    flags.has(value) ? flags.get(value) : value,
  );
}

for (const [name, word] of Object.entries(DIALECTS)) {
  test(`a save changes one value only at a gateway that writes ${name}`, async ({
    app,
    home,
    page,
  }) => {
    const { dhcp, time, alg, firewall } = home.model;
    // Holds flags that are on and flags that are off, so a page that misreads either kind, such as
    // taking the text "0" for on, changes something when it saves.
    const settings = {
      ...{ dhcp, alg, firewall },
      time: { ...time, Enable: 0 as const },
      wifi: [
        wirelessNetwork(1, '2.4G', 'Home 2.4'),
        wirelessNetwork(2, '2.4G', 'Guests', { Enable: 0, X_CT_COM_SSIDHide: 1 }),
        wirelessNetwork(5, '5G', 'Home 5', { AutoChannelEnable: 0, Channel: 36 }),
      ],
      wan: [{ oid: 1, Name: '1_INTERNET', type: 'IP' }],
      dmz: [{ oid: 1, Enable: 1 as const, InternalClient: '192.168.1.20' }],
      dynamicDns: [
        {
          ...{ oid: 1, Enable: 1 as const, ProviderName: 'default@dyndns.org' },
          ...{ FullyQualifiedDomainName: 'a.example', UserName: 'ann', Password: 'secret' },
        },
      ],
    };
    const { ip } = home.model.filters;
    // Cloned before the translation, so it keeps plain numbers, and edits to it reach neither the
    // settings nor the home.
    const expected = structuredClone({ ...settings, filter: 0 });
    Object.assign(home.model, translate(settings, word));
    // Handled apart from the rest because only the filter's Enable is compared; its list of rules
    // grows later on.
    home.model.filters.ip = translate({ ...ip, Enable: 0 }, word);

    const open = async (entry: string, heading = entry) => {
      await page.locator('button:visible', { hasText: entry }).first().click();
      await expect(title(page)).toHaveText(heading, { ignoreCase: true });
      await expect(spinner(page)).toHaveCount(0);
    };
    const leave = async (heading: string) => {
      // Counting the frames tells that the upper page is really gone. The title alone would not do
      // where two stacked pages share one, as with DDNS.
      const pages = page.locator('page-frame');
      const count = await pages.count();
      await back(page);
      await expect(pages).toHaveCount(count - 1);
      await expect(title(page)).toHaveText(heading);
    };
    const saveAndCompare = async () => {
      // A page underneath may have a SAVE button too; the last one belongs to the page on top.
      await button(page, 'SAVE').last().click();
      const now = () => {
        const { filters, ...model } = home.model;
        // Reads the model anew at each poll and keeps just the parts named in settings. The cast
        // to 'wifi' serves the type checker alone.
        const kept = Object.keys(settings).map((part) => [part, model[part as 'wifi']]);
        return plain({ ...Object.fromEntries(kept), filter: filters.ip.Enable });
      };
      await expect.poll(now).toEqual(plain(expected));
      await expect(spinner(page)).toHaveCount(0);
    };
    // These point into expected, so changing them changes what the next comparison wants.
    const [first, guests, fast] = expected.wifi as [Net, Net, Net];

    await app.signIn(GATEWAY_ADMIN);
    await app.openTab('Gateway');
    await open('Firewall');
    await choose(page, 'Security level', 'Low');
    expected.firewall.Level = 'low';
    await saveAndCompare();
    await leave('Gateway');

    await open('Wi-Fi 2.4GHz');
    await choose(page, 'Power', '50%');
    // Power is set once for the band, so both 2.4 GHz networks must take the new value.
    first['X_CT_COM_Powerlevel'] = guests['X_CT_COM_Powerlevel'] = 50;
    await saveAndCompare();
    await open('Guests', 'Wi-Fi Settings');
    await page.getByLabel('Network name').fill('Visitors');
    guests.SSID = 'Visitors';
    await saveAndCompare();
    await leave('Wi-Fi 2.4GHz');
    await leave('Gateway');

    await open('Wi-Fi 5GHz');
    await choose(page, 'Bandwidth', '40MHz');
    fast['X_CT_COM_ChannelWidth'] = 1;
    await saveAndCompare();
    await open('Home 5', 'Wi-Fi Settings');
    await page.getByLabel('Password', { exact: true }).fill('over the oak');
    fast['PreSharedKey'] = 'over the oak';
    await saveAndCompare();
    await leave('Wi-Fi 5GHz');
    await leave('Gateway');

    await row(page, 'Settings').click();
    await open('LAN and DHCP');
    await expect(page.getByRole('switch', { name: 'DHCP Server' })).toBeChecked();
    await page.getByLabel('Lease Time').fill('720');
    // The field takes 720 and the gateway keeps sixty times that, 43,200.
    expected.dhcp.dhcp_status.DHCPLeaseTime = 43_200;
    await saveAndCompare();
    await leave('Settings');
    // Saving without an edit must write back the values that were read.
    for (const untouched of ['Date and time', 'DMZ']) {
      await open(untouched);
      await saveAndCompare();
      await leave('Settings');
    }
    await open('Application gateways');
    await expect(page.getByRole('checkbox', { name: 'TFTP' })).not.toBeChecked();
    // Without the exact match, "FTP" would also find "TFTP".
    await expect(page.getByRole('checkbox', { name: 'FTP', exact: true })).toBeChecked();
    await page.getByRole('checkbox', { name: 'FTP', exact: true }).click();
    expected.alg['FTPEnable'] = 0;
    await saveAndCompare();
    await leave('Settings');
    await open('DDNS');
    await open('1_INTERNET', 'DDNS');
    await page.getByLabel('Username').fill('bob');
    expected.dynamicDns[0]!.UserName = 'bob';
    await saveAndCompare();
    await leave('DDNS');
    await leave('Settings');
    await open('IP filter');
    await button(page, 'Add a rule').click();
    await choose(page, 'Device', 'tablet');
    // The new rule must leave the filter itself off, as expected still says 0.
    await saveAndCompare();
    await expect.poll(() => home.model.filters.ip.ip_black_filter_list.length).toBe(2);
  });
}

type Net = ReturnType<typeof wirelessNetwork>;
