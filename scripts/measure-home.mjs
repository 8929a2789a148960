import { setTimeout } from 'node:timers/promises';

import { frames, inBigHome } from './big-home.mjs';

const runs = 7;

/**
 * How soon a big house shows after the IoT module has told its devices, and how evenly home and the
 * device list are drawn while the devices report all the time.
 * @param {string} appFolder
 */
export function openHome(appFolder) {
  return inBigHome(appFolder, async (page, liven) => {
    const list = page.locator('page-device-list');
    const openList = () => page.getByRole('button', { name: /^Devices/ }).click();
    const goBack = () => list.getByRole('button', { name: 'Back' }).click();

    /** @type {Record<'home' | 'devices', number[]>} */
    const taken = { home: [], devices: [] };
    for (let run = 0; run < runs; run++) {
      taken.devices.push(await afterAnswer(page, 'page-device-list .list-item', openList));
      taken.home.push(await afterAnswer(page, 'page-home .binary-controller', goBack));
    }

    liven();
    const home = await frames(page, () => setTimeout(4000));
    await openList();
    await list.locator('.list-item').first().waitFor();
    const devices = await frames(page, () => setTimeout(4000));
    return {
      home: { 'shown after the answer': median(taken.home), ...home },
      devices: { 'shown after the answer': median(taken.devices), ...devices },
    };
  });
}

/**
 * Milliseconds from the answer with the devices to the frame that shows the first of them.
 * @param {import('@playwright/test').Page} page
 * @param {string} selector
 * @param {() => Promise<void>} open
 */
async function afterAnswer(page, selector, open) {
  await page.evaluate(() => performance.clearResourceTimings());
  await open();
  const shown = await page.waitForFunction((shownFirst) => {
    const answer = performance
      .getEntriesByType('resource')
      .find(({ name }) => name.endsWith('odm/smartdevices/'));
    if (!(answer instanceof PerformanceResourceTiming) || !answer.responseEnd) return 0;
    return document.querySelector(shownFirst) ? performance.now() - answer.responseEnd : 0;
  }, selector);
  const milliseconds = await shown.jsonValue();
  // The page comes to rest before the next one opens.
  await setTimeout(1000);
  return milliseconds;
}

/** @param {number[]} values */
function median(values) {
  values.sort((a, b) => a - b);
  return `${values[Math.floor(values.length / 2)]?.toFixed()} ms`;
}
