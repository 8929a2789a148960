import { setTimeout } from 'node:timers/promises';

import { frames, rooms, visitHome } from './homes.mjs';

/**
 * How evenly the screen follows the finger through all rooms of a big house whose devices report
 * all the time.
 */
export function swipeRooms() {
  return visitHome('big', async ({ page, liven }) => {
    await page.getByRole('button', { name: /^Rooms/ }).click();
    await page.locator('.roomListDiv').first().click();
    await page.locator('room-list').waitFor({ state: 'hidden' });

    liven();
    const touchScreen = await page.context().newCDPSession(page);
    return frames(page, async () => {
      for (let room = 0; room < rooms; room++) await swipe(touchScreen);
    });
  });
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
