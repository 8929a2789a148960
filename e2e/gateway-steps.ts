import type { Page } from '@playwright/test';

import { type App, GATEWAY_ADMIN, expect, spinner, takeRequests, title } from './fixtures.ts';

/** A row of the gateway's settings by what it says. */
export const row = (page: Page, name: string) =>
  page.locator('.rgDetailsDiv:visible', { hasText: name });

/** The requests since the last look, with their bodies. */
export const asked = (app: App) => takeRequests(app);

/** Picks an option of a select, as the user does. */
export async function choose(page: Page, select: string, option: string): Promise<void> {
  await page.locator('ion-select:visible', { hasText: select }).click();
  await page.getByRole('radio', { name: option, exact: true }).click();
  await page.getByRole('button', { name: 'OK', exact: true }).click();
  await page.locator('ion-alert').waitFor({ state: 'detached' });
}

/** The rows of one of the gateway's lists. */
export const entries = (page: Page) => page.locator('entry-list:visible .entry');

/** Answers the question at the foot of the screen. */
export async function answer(page: Page, name: string): Promise<void> {
  await page.getByRole('button', { name, exact: true }).click();
  await expect(page.locator('ion-action-sheet')).toHaveCount(0);
}

/** Opens an entry of the settings' menu; what was asked before is forgotten. */
export async function openSetting(app: App, name: string, account = GATEWAY_ADMIN): Promise<void> {
  await app.signIn(account);
  await app.openTab('Gateway');
  await row(app.page, 'Settings').click();
  await expect(title(app.page)).toHaveText('Settings');
  await expect(spinner(app.page)).toHaveCount(0);
  asked(app);
  await app.page.getByRole('button', { name, exact: true }).click();
}
