import { type Locator, type Page, expect, test as base } from '@playwright/test';

import type { DeskControls } from '../src/app/phone/desk/desk-phone.ts';
import { type LoggedRequest, type SimulatedHome, startHome } from '../simulator/home.ts';

export { expect };
export type { LoggedRequest };

export const HOST = 'home.test';
export const ADMIN = { username: 'admin', password: 'p&w=1' };
export const FAMILY = { username: 'family', password: 'family1' };
export const GATEWAY_ADMIN = { username: 'gateway', password: 'gateway1' };

export const button = (place: Page | Locator, name: string | RegExp) =>
  place.getByRole('button', { name, exact: true });

/** The title of the page on top. */
export const title = (page: Page) => page.locator('ion-title:visible').last();

export const spinner = (page: Page) => page.locator('custom-spinner:visible');

export async function back(page: Page): Promise<void> {
  // A page that is just coming or leaving has one too.
  await expect(() => button(page, 'Back').click({ timeout: 5_000 })).toPass();
}

/** The app on its desk phone, with what a person does again and again. */
export class App {
  constructor(
    readonly page: Page,
    readonly home: SimulatedHome,
  ) {}

  /** Starts the app; the introduction counts as seen unless told otherwise. */
  async start(options: { firstStart?: boolean } = {}): Promise<void> {
    if (!options.firstStart) await this.keep('phone.store.firstTimeLoading', false);
    await this.page.goto(this.home.urls.app);
  }

  /** Ends the app and starts it again; what the phone keeps stays. */
  async restart(): Promise<void> {
    await this.page.reload();
  }

  async signIn(account: { username: string; password: string } = ADMIN): Promise<void> {
    await this.start();
    await this.fill(account);
    await this.page.getByRole('button', { name: 'LOGIN', exact: true }).click();
    await expect(this.page.locator('ion-tab-bar')).toBeVisible();
  }

  async fill(account: { username?: string; password?: string; address?: string }): Promise<void> {
    const { username, password, address } = account;
    if (username !== undefined) await this.page.getByLabel('Username').fill(username);
    if (password !== undefined) await this.page.getByLabel('Password').fill(password);
    if (address !== undefined) await this.page.getByLabel('URL').fill(address);
  }

  /** Opens a tab by its name: Home, Gateway, Automations, Notifications or Profile. */
  async openTab(name: string): Promise<void> {
    await this.page.getByRole('tab', { name }).click();
  }

  /** The names of the offered tabs, in their order. */
  tabs(): Promise<string[]> {
    return this.page
      .getByRole('tab')
      .evaluateAll((tabs) => tabs.map((tab) => tab.getAttribute('aria-label') ?? ''));
  }

  selectedTab() {
    return this.page.getByRole('tab', { selected: true });
  }

  banner() {
    return this.page.locator('.generic-message--error:visible .msg');
  }

  /** The browser's phone: network, pause and resume, push messages, what it keeps. */
  phone<T>(use: (phone: DeskControls) => T | Promise<T>): Promise<T> {
    return this.page.evaluate<T>(`(${use.toString()})(window.deskPhone)`);
  }

  setNetwork(kind: 'none' | 'unknown' | 'wifi' | 'mobile' | 'ethernet'): Promise<void> {
    return this.page.evaluate((next) => window.deskPhone?.setNetwork(next), kind);
  }

  /** The requests so far, as "G POST login_app.cgi". */
  requests(): string[] {
    return this.home.requests.map(({ server, method, path }) => `${server} ${method} ${path}`);
  }

  private async keep(key: string, value: unknown): Promise<void> {
    await this.page.addInitScript(
      ([name, text]) => localStorage.getItem(name) ?? localStorage.setItem(name, text),
      [key, JSON.stringify(value)] as const,
    );
  }
}

/** What was asked since the last look, as "POST collections/r1 {…}": all, or what these paths got. */
export function takeRequests({ home }: App, paths = /^/): string[] {
  const requests = home.requests
    .filter(({ path }) => paths.test(path))
    .map(({ method, path, body }) => `${method} ${path.replace(/^odm\//, '')} ${body}`.trim());
  home.clearRequests();
  return requests;
}

/** Drags the knob of a range to a part of its way. */
export async function drag(page: Page, range: Locator, part: number): Promise<void> {
  // Waits until the page has come to rest.
  await range.getByRole('slider').hover();
  const bar = (await range.locator('.range-bar').first().boundingBox())!;
  const y = bar.y + bar.height / 2;
  await page.mouse.down();
  await page.mouse.move(bar.x + bar.width / 2, y, { steps: 4 });
  await page.mouse.move(bar.x + bar.width * part, y, { steps: 4 });
  await page.mouse.up();
}

/** Slides a row sideways by so many pixels. */
export async function slide(page: Page, row: Locator, distance: number): Promise<void> {
  // Waits until the page has come to rest.
  await row.hover();
  const { x, y, width, height } = (await row.boundingBox())!;
  const [startX, startY] = [x + width / 2, y + height / 2];
  await page.mouse.move(startX, startY);
  await page.mouse.down();
  await page.mouse.move(startX + distance, startY, { steps: 8 });
  await page.mouse.up();
}

export const test = base.extend<{ app: App }, { home: SimulatedHome }>({
  // Each worker has a browser and a home of its own.
  launchOptions: [
    async ({ launchOptions, home }, use) =>
      use({ ...launchOptions, args: [...(launchOptions.args ?? []), home.resolverRules] }),
    { scope: 'worker' },
  ],
  home: [
    async ({}, use) => {
      const home = await startHome({
        mappedName: HOST,
        appFolder: process.env['APP_FOLDER'] ?? 'dist/desk',
      });
      await use(home);
      await home.stop();
    },
    { scope: 'worker' },
  ],
  app: async ({ page, home }, use) => {
    await home.reset();
    // No journey may end in an error that only the console gets to see.
    const errors: string[] = [];
    page.on('console', (line) => {
      if (/^(global error|\w*Error\b)/.test(line.text())) errors.push(line.text());
    });
    await use(new App(page, home));
    expect(errors).toEqual([]);
  },
});
