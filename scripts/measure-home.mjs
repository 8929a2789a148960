import { setTimeout } from 'node:timers/promises';

import { countTiles, frames, tiles, visitHome } from './homes.mjs';
import { painted } from './measure-start.mjs';
import { median } from './median.mjs';

const runs = 7;

/**
 * How soon a big house stands on the screen, with all its rows, after the IoT module has told its
 * devices, and how evenly home and the device list are drawn while the devices report all the time.
 */
export function openHome() {
  return visitHome('big', async ({ page, liven }) => {
    const favourites = { selector: tiles, count: await countTiles(page) };
    const list = page.locator('page-device-list');
    const openList = () => page.getByRole('button', { name: /^Devices/ }).click();
    await openList();
    await list.locator('.list-item').first().waitFor();
    await setTimeout(1000);
    const rows = {
      selector: 'page-device-list .list-item',
      count: await list.locator('.list-item').count(),
    };

    /** @type {Record<'home' | 'devices', number[]>} */
    const taken = { home: [], devices: [] };
    for (let run = 0; run < runs; run++) {
      await page.reload({ waitUntil: 'commit' });
      taken.home.push((await page.evaluate(painted, favourites)) - (await answered(page)));
      // The page comes to rest before the next one opens.
      await setTimeout(1000);
      await page.evaluate(() => performance.clearResourceTimings());
      const shown = page.evaluate(painted, rows);
      await openList();
      taken.devices.push((await shown) - (await answered(page)));
    }

    liven();
    const devices = await frames(page, () => setTimeout(4000));
    await list.getByRole('button', { name: 'Back' }).click();
    await list.waitFor({ state: 'detached' });
    const home = await frames(page, () => setTimeout(4000));
    return {
      home: { shown: median(taken.home), ...home },
      devices: { shown: median(taken.devices), ...devices },
    };
  });
}

/**
 * When the answer with the devices was there.
 * @param {import('@playwright/test').Page} page
 */
function answered(page) {
  return page.evaluate(() => {
    // The phone fetches it, under an address of its own.
    const answer = performance
      .getEntriesByType('resource')
      .find(({ name }) => decodeURIComponent(name).endsWith('odm/smartdevices/'));
    return answer instanceof PerformanceResourceTiming ? answer.responseEnd : Number.NaN;
  });
}
