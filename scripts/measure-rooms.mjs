import { setTimeout } from 'node:timers/promises';
import { tsImport } from 'tsx/esm/api';

/** @type {typeof import('../simulator/home.ts')} */
const { createBigHome, startHome } = await tsImport('../simulator/home.ts', import.meta.url);
/** @type {typeof import('../simulator/life.ts')} */
const { startLife } = await tsImport('../simulator/life.ts', import.meta.url);

const address = '127.0.0.9';
const rooms = 20;
const devices = 300;
const reportsPerSecond = 50;

/**
 * How evenly the screen follows the finger through all rooms of a big house whose devices report
 * all the time: the time between two frames, beside that of a screen that nobody touches.
 * @param {import('@playwright/test').Browser} browser
 * @param {string} appFolder The build for the desk, which needs no phone to sign in.
 */
export async function swipeRooms(browser, appFolder) {
  const home = await startHome({ address, hostName: address, appFolder });
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
  });
  try {
    Object.assign(home.model, createBigHome({ devices, rooms }));
    const page = await context.newPage();
    // The introduction has been seen.
    await context.addInitScript("localStorage.setItem('phone.store.firstTimeLoading', 'false')");
    await page.goto(home.urls.app);
    await page.getByLabel('Username').fill('admin');
    await page.getByLabel('Password').fill('p&w=1');
    await page.getByRole('button', { name: 'LOGIN', exact: true }).click();
    await page.getByRole('button', { name: /^Rooms/ }).click();
    await page.locator('.roomListDiv').first().click();
    await page.locator('room-list').waitFor({ state: 'hidden' });

    startLife(home, 1000 / reportsPerSecond);
    const touchScreen = await context.newCDPSession(page);
    return {
      untouched: await frames(page, () => setTimeout(4000)),
      'from room to room': await frames(page, async () => {
        for (let room = 0; room < rooms; room++) await swipe(touchScreen);
      }),
    };
  } finally {
    await context.close();
    await home.stop();
  }
}

/** @param {import('@playwright/test').CDPSession} touchScreen */
async function swipe(touchScreen) {
  /** @type {(type: 'touchStart' | 'touchMove' | 'touchEnd', x?: number) => Promise<unknown>} */
  const touch = (type, x) =>
    touchScreen.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: x === undefined ? [] : [{ x, y: 780 }],
    });
  await touch('touchStart', 340);
  for (let x = 320; x > 60; x -= 20) {
    await touch('touchMove', x);
    await setTimeout(10);
  }
  await touch('touchEnd');
  await setTimeout(100);
}

/**
 * @param {import('@playwright/test').Page} page
 * @param {() => Promise<unknown>} action
 */
async function frames(page, action) {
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
