/*
 * Checks what surrounds the pages: when the tab bar shows, whether messages and large text leave
 * everything its place, where the keyboard focus goes, and that a tab shows its page even when its
 * elements are set up late. Each test signs in for itself and then judges by visibility, focus or
 * measured rectangles. The first one needs a tap in the short moment while a page is opening,
 * which tapTabWhileOpening makes from inside the browser.
 */
import type { Page } from '@playwright/test';

import { type App, expect, test } from './fixtures.ts';

const tabBar = (page: Page) => page.locator('ion-tab-bar');
const roomTitle = (page: Page) => page.locator('page-dark-world ion-title');

async function openRooms({ page }: App): Promise<void> {
  await page.getByRole('button', { name: /^Rooms/ }).click();
  await expect(page.locator('.roomListDiv').first()).toBeVisible();
}

/** Taps a row, and a tab as soon as the page behind the row is there but has not come in yet. */
function tapTabWhileOpening(page: Page, row: string, opening: string, tab: string): Promise<void> {
  // Both taps happen within one evaluate, since a round trip between test and browser could miss
  // the moment.
  return page.locator('.list-item', { hasText: row }).evaluate(
    (element, [selector, id]) =>
      new Promise<void>((done) => {
        // The observer has to be watching before the row is tapped. It stops at the first match,
        // so the tab is tapped once however much the page changes afterwards.
        new MutationObserver((_, observer) => {
          if (!document.querySelector(selector)) return;
          observer.disconnect();
          document.querySelector<HTMLElement>(`#tab-button-${id}`)?.click();
          done();
        }).observe(document.body, { childList: true, subtree: true });
        (element as HTMLElement).click();
      }),
    [opening, tab] as const,
  );
}

test('the tab bar follows the page in view, whatever opens or signs in beside it', async ({
  app,
  home,
  page,
}) => {
  // Installed before the app starts, so that the delay after the network returns can be run
  // forward further down.
  await page.clock.install();
  await app.signIn();
  await openRooms(app);
  await tapTabWhileOpening(page, 'Kitchen', 'page-dark-world', 'profilePage');
  await expect(page.getByText('Log Out')).toBeVisible();
  // The room has finished coming in behind the profile page. Only from here on does a visible tab
  // bar show that the late arrival did not hide it.
  await expect(page.locator('page-dark-world:not(.ion-page-invisible)')).toBeAttached();
  await expect(tabBar(page)).toBeVisible();
  // Many calls may have been recorded, and the last one for the status bar is what holds now.
  const statusBar = () =>
    app.phone(({ calls }) => calls.filter(({ operation }) => operation === 'statusBar').at(-1));
  await expect.poll(statusBar).toMatchObject({ arguments: ['dark'] });

  await app.openTab('Home');
  // The room is still open in the Home tab, and with it the tab bar goes away again.
  await expect(roomTitle(page)).toHaveText('Kitchen');
  await expect(tabBar(page)).toBeHidden();

  // After each of these, home reads its favourites again beneath the room.
  const signIns = [
    () => app.phone((phone) => phone.resume()),
    async () => {
      await app.setNetwork('none');
      await app.setNetwork('wifi');
      await page.clock.runFor(3100);
    },
  ];
  for (const signIn of signIns) {
    // Without clearing, the device request of an earlier sign-in would satisfy the poll at once.
    home.clearRequests();
    await signIn();
    await expect.poll(() => app.requests()).toContain('I GET odm/smartdevices/');
    // The bar is checked after loading has ended, when the page beneath has had its chance to
    // bring it back.
    await expect(page.locator('ov-loading')).toBeHidden();
    await expect(tabBar(page)).toBeHidden();
  }

  await page.getByRole('button', { name: 'Close' }).click();
  await expect(tabBar(page)).toBeVisible();
});

test('large text leaves titles and controls their room', async ({ app, page }) => {
  await app.signIn();
  for (const [width, size] of [
    [320, 130],
    [320, 200],
    [390, 200],
  ] as const) {
    await page.setViewportSize({ width, height: 700 });
    // Each pass adds another style element. Their rules weigh the same, so the latest size
    // applies.
    await page.addStyleTag({ content: `html { font-size: ${size}% }` });
    for (const [tab, control] of [
      ['Automations', 'Add automation'],
      ['Notifications', 'Clear'],
    ] as const) {
      await app.openTab(tab);
      // A ratio of 1 asks for the whole button, not just an edge of it, to be in view.
      await expect(page.getByRole('button', { name: control, exact: true })).toBeInViewport({
        ratio: 1,
      });
      // The range measures the words themselves, as the box of the heading can be wider than its
      // text. Words ending at 200 and a control starting at 230 give 30, while zero or less means
      // that they touch or overlap.
      const reach = await page.locator('ion-title:visible > h1').evaluate((heading) => {
        const words = document.createRange();
        words.selectNodeContents(heading);
        const controls = heading.closest('ion-toolbar')!.querySelector('[slot=end] > *')!;
        return controls.getBoundingClientRect().left - words.getBoundingClientRect().right;
      });
      expect(reach).toBeGreaterThan(0);
    }
  }
});

test('messages stand side by side and cover no row', async ({ app, home, page }) => {
  await app.signIn();
  // The failed read of the rooms gives the first message and the lost network the second, and the
  // later one must not replace the earlier.
  home.next('I', 'GET', 'odm/collections').answer({ status: 500 });
  await page.getByRole('button', { name: /^Rooms/ }).click();
  await app.setNetwork('none');
  await expect(app.banner()).toHaveText([
    'Connection failed! Please try again.',
    'Unable to connect to the Gateway! Please check your connection.',
  ]);
  const places = await page
    .locator('room-list ion-content, .generic-message, ion-tab-bar')
    .evaluateAll((parts) => parts.map((part) => part.getBoundingClientRect()));
  // The parts come in document order, which need not be their order on the screen, so they are
  // sorted from top to bottom.
  places.sort((one, other) => one.top - other.top);
  // Without a start value, reduce begins with the topmost part. Returning the lower one makes each
  // part the upper neighbour of the next, so a part ending at 500 demands that the following one
  // starts at 500 or below.
  places.reduce((above, below) => {
    expect(below.top).toBeGreaterThanOrEqual(above.bottom);
    return below;
  });
  // With two messages a plain locator would match two buttons and fail, so last() picks one. After
  // that a single button is left.
  await page.getByRole('button', { name: 'Close' }).last().click();
  await page.getByRole('button', { name: 'Close' }).click();
  await expect(app.banner()).toHaveCount(0);
});

test('the keyboard reaches what is in view, and goes along from page to page', async ({
  app,
  page,
}) => {
  const focused = page.locator(':focus');
  await app.signIn();
  // The scenes must exist before Tab is pressed, or it would prove nothing that the focus passes
  // them by.
  await expect(page.getByRole('button', { name: 'Good night' })).toBeAttached();
  await page.getByRole('button', { name: 'COOL' }).focus();
  // The camera and the scenes lie under the drawer.
  await page.keyboard.press('Tab');
  await expect(focused).toHaveAccessibleName('Show favorites');
  await page.keyboard.press('Tab');
  await page.keyboard.press('Enter');
  await expect(focused).toHaveText('Devices');
  const device = page.locator('page-device-list').getByRole('button', { name: /^Radiator/ });
  await device.focus();
  await page.keyboard.press('Enter');
  // A newly opened page takes the focus to its heading, and going back returns it to the row it
  // was opened from.
  await expect(focused).toHaveText('Thermostat');
  await expect(focused).toHaveRole('heading');
  // The page underneath can have a Back button too, so the last one is used.
  await page.getByRole('button', { name: 'Back' }).last().click();
  await expect(device).toBeFocused();

  await page.getByRole('tab', { name: 'Home' }).focus();
  await page.keyboard.press('Tab');
  await page.keyboard.press('Enter');
  await expect(app.selectedTab()).toHaveAccessibleName('Gateway');
  await expect(page.getByRole('heading', { name: 'Gateway' })).toBeVisible();
  // Unlike a page opened from a row, a page chosen by its tab leaves the focus on that tab, so the
  // keyboard can go on along the bar.
  await expect(app.selectedTab()).toBeFocused();
});

test('a tab shows its page, however slowly its place is set up', async ({ app, page }) => {
  // Until then a part of the framework does not hear of new values.
  await page.addInitScript(() => {
    // The original function needs the registry as its "this", hence the bind. The replacement
    // waits a second and then passes on the same result. It is installed before the sign-in so
    // that it is there when the app loads.
    const known = customElements.whenDefined.bind(customElements);
    customElements.whenDefined = async (name) => {
      await new Promise((done) => setTimeout(done, 1000));
      return known(name);
    };
  });
  await app.signIn();
  await expect(page.getByRole('button', { name: /^Devices/ })).toBeVisible();
  await app.openTab('Gateway');
  await expect(page.getByRole('heading', { name: 'Gateway' })).toBeVisible();
});
