import { chromium } from '@playwright/test';
import { tsImport } from 'tsx/esm/api';

import { findChromium } from './chromium.mjs';

/** @type {typeof import('../simulator/home.ts')} */
const { createBigHome, startHome } = await tsImport('../simulator/home.ts', import.meta.url);
/** @type {typeof import('../simulator/life.ts')} */
const { startLife } = await tsImport('../simulator/life.ts', import.meta.url);

/** @type {typeof import('../e2e/android-bridge.ts')} */
const { AndroidBridge } = await tsImport('../e2e/android-bridge.ts', import.meta.url);

/** Milliseconds that a home takes to answer. */
const answerTime = 50;
export const devices = 300;
export const rooms = 20;
export const reportsPerSecond = 50;

/**
 * @typedef {object} Visit
 * @property {import('@playwright/test').Page} page Home, shown after a sign-in.
 * @property {string} address
 * @property {(page: import('@playwright/test').Page) => Promise<void>} attach Puts another page
 *   onto the phone, in place of this one.
 * @property {() => void} liven Lets the devices report all the time.
 */

/**
 * Signs in to a simulated home, from a phone that the browser plays.
 * @template Result
 * @param {'usual' | 'big'} size
 * @param {(visit: Visit) => Promise<Result>} measure
 */
export async function visitHome(size, measure) {
  const home = await startHome({ mappedName: 'home.test' });
  const phone = new AndroidBridge(home);
  const browser = await chromium.launch({
    executablePath: await findChromium(),
    args: [home.resolverRules],
  });
  try {
    if (size === 'big') Object.assign(home.model, createBigHome({ devices, rooms }));
    for (const server of /** @type {const} */ (['G', 'I', 'R'])) {
      home.always(server, 'GET', /^/).delay(answerTime);
      home.always(server, 'POST', /^/).delay(answerTime);
    }
    // The introduction has been seen.
    phone.store.set('firstTimeLoading', 'false');
    const address = await phone.start();
    const page = await browser.newPage({ viewport: { width: 390, height: 844 }, hasTouch: true });
    await phone.attach(page);
    await page.goto(address);
    await page.getByRole('button', { name: 'ADVANCED SETTINGS' }).click();
    await page.getByLabel('URL').fill(new URL(home.urls.gateway).host);
    await page.getByLabel('Username').fill('admin');
    await page.getByLabel('Password').fill('p&w=1');
    await page.getByRole('button', { name: 'LOGIN', exact: true }).click();
    await page.locator(tiles).first().waitFor();
    const attach = phone.attach.bind(phone);
    const liven = () => startLife(home, 1000 / reportsPerSecond);
    return await measure({ page, address, attach, liven });
  } finally {
    await browser.close();
    await phone.stop();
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
