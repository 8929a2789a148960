/*
 * Checks how the two radios and their networks are read, changed and saved, by the fields that are
 * posted and by what the simulated gateway holds afterwards. Before each test the home gets one
 * network per band and the app is left on the Gateway tab. asked hands over the requests since its
 * last call and empties the record, so a bare call marks a new beginning. posted turns the one
 * save among such requests into its fields. Failures and delays are set with home.next before SAVE
 * is tapped.
 */
import type { Page } from '@playwright/test';

import { wirelessNetwork } from '../simulator/home.ts';
import { GATEWAY_ADMIN, back, expect, spinner, test, title } from './fixtures.ts';
import { asked, choose, row } from './gateway-steps.ts';

const LIST = 'GET wlan_list_app.cgi';
/**
 * A network page lies over the page of its radio and both have a SAVE button, so the last one is
 * meant.
 */
const save = (page: Page) => page.getByRole('button', { name: 'SAVE' }).last().click();
const select = (page: Page, label: string) =>
  page.locator('ion-select:visible', { hasText: label });

/** The fields of the only post among these requests. */
function posted(requests: string[]): Record<string, string> {
  // A request reads as method, path and fields, parted by blanks. Blanks within values are
  // encoded, so the third part is the whole form: wpaKey=secret%2024 comes out as "secret 24".
  const posts = requests.filter((request) => request.startsWith('POST wlan_config_app.cgi'));
  // A save that was sent twice fails here and not just one that is missing.
  expect(posts).toHaveLength(1);
  return Object.fromEntries(new URLSearchParams(posts[0]!.split(' ')[2]));
}

test.beforeEach(async ({ app, home, page }) => {
  // The networks are replaced before the sign-in, so the first read already finds them. The
  // leading number returns as oid and wl_id in the requests.
  home.model.wifi = [
    wirelessNetwork(1, '2.4G', 'Home24', { PreSharedKey: 'secret 24' }),
    wirelessNetwork(5, '5G', 'Home5', { Channel: 36, PreSharedKey: 'secret 5' }),
  ];
  await app.signIn(GATEWAY_ADMIN);
  await app.openTab('Gateway');
  await expect(row(page, 'Wi-Fi 5GHz')).toBeVisible();
  // Drops what signing in and opening the tab have asked, so each test begins with an empty
  // record.
  asked(app);
});

test('the 2.4 GHz radio is read, changed in one go and read again', async ({ app, home, page }) => {
  // Opening the radio takes the list first and then the state of network 1. The same two reads
  // must follow a save.
  const reads = [LIST, 'GET wlan_status_app.cgi?oid=1'];
  await row(page, 'Wi-Fi 2.4GHz').click();
  await expect(row(page, 'Home24')).toBeVisible();
  await expect(row(page, 'Home5')).toHaveCount(0);
  for (const [label, text] of [
    ['Mode', 'auto(b/g/n)'],
    ['Bandwidth', '20MHz'],
    ['Channel', 'Auto'],
    ['Power', '100%'],
  ] as const) {
    await expect(select(page, label)).toContainText(text);
  }
  await expect(page.getByRole('switch', { name: 'Wi-Fi enabled' })).toBeChecked();
  expect(asked(app)).toEqual(reads);

  await choose(page, 'Mode', 'n');
  await choose(page, 'Bandwidth', '40MHz');
  await choose(page, 'Power', '75%');
  // Choosing values sends nothing until SAVE is tapped.
  expect(asked(app)).toEqual([]);
  // A double tap must lead to a single post. One message and three requests, the post and its two
  // reads, are all that may follow.
  await page.getByRole('button', { name: 'SAVE' }).dblclick();
  await expect(page.getByRole('status').filter({ hasText: 'Saved' })).toHaveCount(1);
  await expect.poll(() => home.requests.length).toBe(3);
  // The three choices arrive as wl_mode=n, wl_NChannelwidth=1 for 40MHz and wl_power=75. The form
  // is sent whole, with the name and the key of the network, not just what was changed.
  expect(asked(app)).toEqual([
    'POST wlan_config_app.cgi act=Config&wl_id=1&wl_enable=on&wl_mode=n&wl_channel=Auto&wl_power=75&wl_ssid=Home24&wl_en=1&wl_broad=0&wl_encryptmode=Private&wl_weptype=None&wepKeyBit=40-bit&wepKey1=&wl_wpaver=11i&wpaenc=AESEncryption&wl_wps=0&wl_wpsmode=PBC&radius_ser=&radius_port=1812&radius_ser2=&radius_port2=1812&radius_pwd=&radius_pwd2=&wpaKey=secret%2024&wl_NChannelwidth=1&port_mode=0&total_max_user=32&max_user=16&isReboot=0',
    ...reads,
  ]);
  await expect(select(page, 'Bandwidth')).toContainText('40MHz');

  // These modes know one width; what is refused stays chosen.
  await choose(page, 'Mode', 'b');
  await expect(select(page, 'Bandwidth')).toContainText('20MHz');
  await select(page, 'Bandwidth').click();
  await expect(page.getByRole('radio')).toHaveCount(1);
  await page.getByRole('button', { name: 'Cancel' }).click();
  home.next('G', 'POST', 'wlan_config_app.cgi').answer({ body: { result: 1 } });
  await save(page);
  await expect(app.banner()).toHaveText('Error in Saving the 2.4GHz Wi-Fi Details.Try again.');
  await expect(select(page, 'Mode')).toContainText('b');
  // The post stands alone: after a refusal nothing is read again, which would otherwise replace
  // the chosen mode.
  expect(asked(app)).toHaveLength(1);
  // An answer that cannot be read gets the general message, while a clear refusal names the band.
  home.next('G', 'POST', 'wlan_config_app.cgi').answer({ body: 'no JSON' });
  await save(page);
  await expect(app.banner()).toHaveText('Connection failed! Please try again.');
  await page.getByRole('button', { name: 'Close' }).click();
  await expect(app.banner()).toHaveCount(0);
});

test('a radio is left as it is by a switch that nobody touched, and by a list that failed', async ({
  app,
  home,
  page,
}) => {
  // The module counts as enabled although its flag is the text "1", and without automatic choice
  // the channel is a fixed one. A save without any edit has to send both back as they are.
  Object.assign(home.model.wifi[0]!, { X_CT_COM_APModuleEnable: '1', AutoChannelEnable: 0 });
  home.next('G', 'GET', 'wlan_list_app.cgi').answer({ status: 503 });
  await row(page, 'Wi-Fi 2.4GHz').click();
  await expect(app.banner()).toHaveText('Access to the Gateway timed out.');
  await expect(page.getByRole('button', { name: 'SAVE' })).toBeDisabled();
  await expect(page.getByRole('switch')).toHaveCount(0);
  // When the list fails, the state of the network is not asked for at all.
  expect(asked(app)).toEqual([LIST]);
  await page.getByRole('button', { name: 'Close' }).click();

  // Leaving the tab and coming back reads the page anew, this time with success.
  await app.openTab('Profile');
  await app.openTab('Gateway');
  await expect(select(page, 'Channel')).toContainText('6');
  asked(app);
  // The refusal arrives while another tab is in view. It must still be told on return, next to the
  // unchanged channel.
  const saving = home.next('G', 'POST', 'wlan_config_app.cgi').hold();
  await save(page);
  await saving.arrived;
  await app.openTab('Profile');
  saving.release({ body: { result: 1 } });
  await app.openTab('Gateway');
  await expect(select(page, 'Channel')).toContainText('6');
  await expect(app.banner()).toHaveText('Error in Saving the 2.4GHz Wi-Fi Details.Try again.');
  expect(posted(asked(app))).toMatchObject({ wl_enable: 'on', wl_channel: '6' });
});

test('a 2.4 GHz network gets a name, and its key shows when asked for', async ({
  app,
  home,
  page,
}) => {
  await row(page, 'Wi-Fi 2.4GHz').click();
  await expect(row(page, 'Home24')).toBeVisible();
  asked(app);
  await row(page, 'Home24').click();
  await expect(title(page)).toHaveText('Wi-Fi Settings');
  const name = page.getByRole('textbox', { name: 'Network name' });
  const key = page.getByLabel('Password', { exact: true });
  await expect(name).toHaveValue('Home24');
  // One read is enough for the network, as the list is not fetched again.
  expect(asked(app)).toEqual(['GET wlan_status_app.cgi?oid=1']);
  await expect(select(page, 'Security')).toContainText('WPA/WPA2 Personal');
  await expect(key).toHaveAttribute('type', 'password');
  await page.getByRole('button', { name: 'SHOW', exact: true }).click();
  await expect(key).toHaveAttribute('type', 'text');
  await expect(key).toHaveValue('secret 24');

  // Both names are refused within the app, the first for its colon and the second for being empty,
  // so no request may have gone out by the time a good name is filled in.
  for (const [text, message] of [
    ['a:b', 'SSID Name contains invalid character.'],
    ['', 'SSID Name is not valid.'],
  ] as const) {
    await name.fill(text);
    await save(page);
    await expect(app.banner()).toHaveText(message);
  }
  await name.fill('Home 24');
  expect(asked(app)).toEqual([]);

  home.next('G', 'POST', 'wlan_config_app.cgi').answer({ body: { result: 1 } });
  await save(page);
  await expect(app.banner()).toHaveText('Error in posting the Wi-Fi Details.Try again.');
  // Drops the refused post, because posted allows just one.
  asked(app);
  await save(page);
  await expect.poll(() => home.model.wifi[0]!.SSID).toBe('Home 24');
  // With the spinner gone, the read after the save is over as well, so it cannot overwrite the key
  // typed next.
  await expect(spinner(page)).toHaveCount(0);
  const form = posted(asked(app));
  // The radio goes on choosing its channel by itself.
  expect(form).toMatchObject({ wl_ssid: 'Home 24', wl_channel: 'Auto', wl_en: '1', wl_broad: '0' });

  // Five characters are below the minimum of eight, while "long enough" has eleven. The successful
  // save must clear both the banner and the mark on the field.
  await key.fill('short');
  await save(page);
  await expect(app.banner()).toHaveText('WPA preshared key must be 8-64 length.');
  await expect(key).toHaveAttribute('aria-invalid', 'true');
  await key.fill('long enough');
  await save(page);
  await expect.poll(() => home.model.wifi[0]!['PreSharedKey']).toBe('long enough');
  await expect(app.banner()).toHaveCount(0);
  await expect(key).not.toHaveAttribute('aria-invalid', 'true');

  await page.getByRole('button', { name: 'SHOW ADVANCED SETTINGS' }).click();
  await expect(select(page, 'WPA Version')).toContainText('WPA2');
  // The enterprise kind brings fields for RADIUS servers and takes away the choice of a WPA
  // version.
  await choose(page, 'Security', 'WPA/WPA2 Enterprise');
  await expect(page.getByLabel('RADIUS Server 2')).toBeVisible();
  await expect(select(page, 'WPA Version')).toHaveCount(0);
  await choose(page, 'Security', 'WEP');
  await page.getByLabel('WEP Key').first().fill('12345');
  // The switch and the stored field run in opposite directions: turning the broadcast off is
  // stored as X_CT_COM_SSIDHide 1.
  await row(page, 'Broadcast network name').click();
  await save(page);
  await expect.poll(() => home.model.wifi[0]!['BeaconType']).toBe('Basic');
  expect(home.model.wifi[0]).toMatchObject({ WEPKey: '12345', X_CT_COM_SSIDHide: 1 });
  await back(page);
  await expect(row(page, 'Home 24')).toBeVisible();
});

test('a radio that could not be read keeps the new name of its network', async ({
  app,
  home,
  page,
}) => {
  await row(page, 'Wi-Fi 2.4GHz').click();
  await row(page, 'Home24').click();
  await page.getByRole('textbox', { name: 'Network name' }).fill('Attic');
  // The new name is still on its way when the radio page comes back, and the read that follows it
  // is made to fail. The radio page is then left without a fresh name from the gateway.
  const renaming = home.next('G', 'POST', 'wlan_config_app.cgi').hold();
  const reading = home.next('G', 'GET', 'wlan_status_app.cgi').answer({ status: 500 });
  await save(page);
  await renaming.arrived;
  await back(page);
  await expect(title(page)).toHaveText('Wi-Fi 2.4GHz');
  await expect(spinner(page)).toBeVisible();
  renaming.release();
  await reading.arrived;
  await expect(app.banner()).toHaveText('Connection failed! Please try again.');
  // Each save of the radio also posts the name of the network. Sent with the old one, changing the
  // power would undo the renaming, so Attic and 50 must both be there at the end.
  await choose(page, 'Power', '50%');
  await save(page);
  await expect(row(page, 'Attic')).toBeVisible();
  await expect(spinner(page)).toHaveCount(0);
  expect(home.model.wifi[0]).toMatchObject({ SSID: 'Attic', X_CT_COM_Powerlevel: 50 });
});

test('the 5 GHz radio has its own widths and channels, and keeps its networks closed', async ({
  app,
  home,
  page,
}) => {
  // Set before the page is opened, so that saving the radio has to send this version back and not
  // the one used by default.
  home.model.wifi[1]!['BeaconType'] = 'WPA';
  await row(page, 'Wi-Fi 5GHz').click();
  await expect(row(page, 'Home5')).toBeVisible();
  await expect(select(page, 'Mode')).toHaveCount(0);
  await choose(page, 'Bandwidth', '80MHz');
  await select(page, 'Channel').click();
  // A width of 80MHz leaves a single fixed channel beside Auto.
  await expect(page.getByRole('radio')).toHaveText(['Auto', '36']);
  await page.getByRole('button', { name: 'Cancel' }).click();
  asked(app);
  await save(page);
  await expect.poll(() => home.requests.length).toBe(3);
  // On this page Auto is posted as 0 and 80MHz as 2. The encryption goes along unchanged, so
  // saving the radio does not alter how its network is protected.
  expect(posted(asked(app))).toMatchObject({
    wl_channel: '0',
    wl_NChannelwidth: '2',
    wl_encryptmode: 'Private',
    wl_wpaver: 'WPA',
  });

  await row(page, 'Home5').click();
  await expect(select(page, 'Security')).toContainText('WPA2+WPA');
  // The version WPA is shown as WPA2+WPA, and this choice turns it into 11i in the form.
  await choose(page, 'Security', 'WPA2-AES');
  asked(app);
  home.next('G', 'POST', 'wlan_config_app.cgi').answer({ status: 500 });
  await save(page);
  await expect(app.banner()).toHaveText('Error in saving the Wi-Fi Details.Try again.');
  const form = posted(asked(app));
  // Joining the names checks their order as well as their presence. Unlike the 2.4 GHz form, this
  // one has no wl_mode.
  expect(Object.keys(form).join()).toBe(
    'act,wl_id,wl_enable,wl_channel,wl_power,wl_ssid,wl_en,wl_broad,wl_encryptmode,wl_wpaver,wpaenc,wl_weptype,wepKeyBit,wepKey1,wl_wps,wl_wpsmode,radius_ser,radius_port,radius_pwd,radius_ser2,radius_port2,radius_pwd2,wpaKey,wl_NChannelwidth,port_mode,total_max_user,max_user,isReboot',
  );
  // The page of the network posts Auto as a word, where the page of the 5 GHz radio sends 0.
  expect(form).toMatchObject({ wl_encryptmode: 'Private', wl_wpaver: '11i', wl_channel: 'Auto' });
});
