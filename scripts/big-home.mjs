import { chromium } from '@playwright/test';
import { tsImport } from 'tsx/esm/api';

import { findChromium } from './chromium.mjs';

/** @type {typeof import('../simulator/home.ts')} */
const { createBigHome, startHome } = await tsImport('../simulator/home.ts', import.meta.url);
/** @type {typeof import('../simulator/life.ts')} */
const { startLife } = await tsImport('../simulator/life.ts', import.meta.url);

const devices = 300;
const reportsPerSecond = 50;
export const rooms = 20;

/**
 * Signs in to a house of many devices that report all the time once `liven` has been called.
 * @template Result
 * @param {string} appFolder The build for the desk, which needs no phone to sign in.
 * @param {(page: import('@playwright/test').Page, liven: () => void) => Promise<Result>} measure
 */
export async function inBigHome(appFolder, measure) {
  const home = await startHome({ mappedName: 'home.test', appFolder });
  const browser = await chromium.launch({
    executablePath: await findChromium(),
    args: [home.resolverRules],
  });
  try {
    Object.assign(home.model, createBigHome({ devices, rooms }));
    const page = await browser.newPage({ viewport: { width: 390, height: 844 }, hasTouch: true });
    // The introduction has been seen.
    await page.addInitScript("localStorage.setItem('phone.store.firstTimeLoading', 'false')");
    await page.goto(home.urls.app);
    await page.getByLabel('Username').fill('admin');
    await page.getByLabel('Password').fill('p&w=1');
    await page.getByRole('button', { name: 'LOGIN', exact: true }).click();
    return await measure(page, () => startLife(home, 1000 / reportsPerSecond));
  } finally {
    await browser.close();
    await home.stop();
  }
}

/**
 * How long the screen takes from one frame to the next while something happens.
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
  /** @param {number} share */
  const within = (share) => `${gaps[Math.ceil(share * gaps.length) - 1]?.toFixed()} ms`;
  return { 'half of the frames within': within(0.5), '95 %': within(0.95), longest: within(1) };
}
