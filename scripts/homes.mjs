import { chromium } from '@playwright/test';
import { tsImport } from 'tsx/esm/api';

import { findChromium } from './chromium.mjs';

/** @type {typeof import('../simulator/home.ts')} */
const { createBigHome, startHome } = await tsImport('../simulator/home.ts', import.meta.url);
/** @type {typeof import('../simulator/life.ts')} */
const { startLife } = await tsImport('../simulator/life.ts', import.meta.url);

/** The build for the desk, which needs no phone to sign in. */
const appFolder = 'dist/desk';
export const devices = 300;
export const rooms = 20;
export const reportsPerSecond = 50;

/**
 * @typedef {object} Visit
 * @property {import('@playwright/test').Page} page Home, shown after a sign-in.
 * @property {string} address
 * @property {() => void} liven Lets the devices report all the time.
 */

/**
 * Signs in to a simulated home.
 * @template Result
 * @param {'usual' | 'big'} size
 * @param {(visit: Visit) => Promise<Result>} measure
 */
export async function visitHome(size, measure) {
  const home = await startHome({ mappedName: 'home.test', appFolder });
  const browser = await chromium.launch({
    executablePath: await findChromium(),
    args: [home.resolverRules],
  });
  try {
    if (size === 'big') Object.assign(home.model, createBigHome({ devices, rooms }));
    const page = await browser.newPage({ viewport: { width: 390, height: 844 }, hasTouch: true });
    // The introduction has been seen.
    await page.addInitScript("localStorage.setItem('phone.store.firstTimeLoading', 'false')");
    await page.goto(home.urls.app);
    await page.getByLabel('Username').fill('admin');
    await page.getByLabel('Password').fill('p&w=1');
    await page.getByRole('button', { name: 'LOGIN', exact: true }).click();
    await page.locator(tiles).first().waitFor();
    const liven = () => startLife(home, 1000 / reportsPerSecond);
    return await measure({ page, address: home.urls.app, liven });
  } finally {
    await browser.close();
    await home.stop();
  }
}

/** What home shows of the favourites, some of them a few frames after the others. */
export const tiles = 'page-home :is(device-switch, device-slider, device-thermostat)';

/** @param {import('@playwright/test').Page} page */
export async function countTiles(page) {
  await page.waitForTimeout(1000);
  return page.locator(tiles).count();
}

/**
 * Milliseconds from one frame to the next while something happens.
 * @param {import('@playwright/test').Page} page
 * @param {() => Promise<unknown>} action
 */
export async function frames(page, action) {
  const recording = await page.evaluateHandle(() => {
    /** @type {number[]} */
    const times = [];
    /** @param {number} time */
    const next = (time) => {
      times.push(time);
      globalThis.requestAnimationFrame(next);
    };
    globalThis.requestAnimationFrame(next);
    return times;
  });
  await action();
  const times = await recording.jsonValue();
  const gaps = times.slice(1).map((time, index) => time - (times[index] ?? time));
  gaps.sort((a, b) => a - b);
  return { most: gaps[Math.ceil(0.95 * gaps.length) - 1] ?? 0, longest: gaps.at(-1) ?? 0 };
}
