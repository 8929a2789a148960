import { readFileSync } from 'node:fs';
import { createServer } from 'node:http';
import { extname, join } from 'node:path';
import { gzipSync } from 'node:zlib';

import { median } from './median.mjs';

/**
 * @typedef {object} Site
 * @property {string} address
 * @property {string} ready What a person waits for, as a selector.
 * @property {number} [count] How many of it there have to be.
 * @property {(page: import('@playwright/test').Page) => Promise<void>} [attach] Gives the page the
 *   phone that it starts on.
 * @property {() => number} [transferred] Compressed bytes sent since the last call.
 */

const runs = 11;

/**
 * Starts each site again and again, from nothing and with an empty cache, and in turn: whatever else
 * the machine does meets them all alike. Milliseconds and bytes, as medians.
 * @template {string} Name
 * @param {import('@playwright/test').Browser} browser
 * @param {Record<Name, Site>} sites
 * @param {number} slowness How many times the processor is slowed.
 */
export async function measureStart(browser, sites, slowness = 1) {
  const names = /** @type {Name[]} */ (Object.keys(sites));
  /** @type {Record<string, Awaited<ReturnType<typeof start>>[]>} */
  const taken = Object.fromEntries(names.map((name) => [name, []]));
  for (let run = 0; run < runs; run++) {
    for (const name of names) taken[name].push(await start(browser, sites[name], slowness));
  }
  /** @param {Name} name */
  const medians = (name) => ({
    paint: median(taken[name].map(({ paint }) => paint)),
    usable: median(taken[name].map(({ usable }) => usable)),
    transferred: median(taken[name].map(({ transferred }) => transferred)),
    memory: median(taken[name].map(({ memory }) => memory)),
  });
  return /** @type {Record<Name, ReturnType<typeof medians>>} */ (
    Object.fromEntries(names.map((name) => [name, medians(name)]))
  );
}

/**
 * @param {import('@playwright/test').Browser} browser
 * @param {Site} site
 * @param {number} slowness
 */
async function start(browser, { address, ready, count = 1, attach, transferred }, slowness) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  const page = await context.newPage();
  await attach?.(page);
  const devtools = await context.newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: slowness });
  transferred?.();
  await page.goto(address);
  const usable = await page.evaluate(painted, { selector: ready, count });
  /** @type {number} */
  const paint = await page.evaluate(
    () =>
      new Promise((done) => {
        new PerformanceObserver((list) => {
          const [first] = list.getEntriesByName('first-contentful-paint');
          if (first) done(first.startTime);
        }).observe({ type: 'paint', buffered: true });
      }),
  );
  await devtools.send('HeapProfiler.collectGarbage');
  const { usedSize } = await devtools.send('Runtime.getHeapUsage');
  await context.close();
  return { paint, usable, transferred: transferred?.() ?? 0, memory: usedSize };
}

/**
 * Runs in the page: the time at which so many elements are visible and the frame with them is out.
 * @param {{ selector: string, count: number }} wanted
 * @returns {Promise<number>}
 */
export function painted({ selector, count }) {
  return new Promise((done) => {
    const look = () => {
      const shown = [...document.querySelectorAll(selector)].filter((element) =>
        element.checkVisibility({ opacityProperty: true, visibilityProperty: true }),
      );
      if (shown.length < count) requestAnimationFrame(look);
      // The frame of this very callback is drawn before the next task.
      else requestAnimationFrame(() => setTimeout(() => done(performance.now())));
    };
    look();
  });
}

/**
 * @param {string} root
 * @param {string} ready
 * @param {number} [count]
 * @returns {Promise<Site>}
 */
export function serve(root, ready, count) {
  /** @type {Record<string, string>} */
  const types = { '.css': 'text/css', '.html': 'text/html', '.js': 'text/javascript' };
  const cache = new Map();
  let sent = 0;
  const server = createServer(({ url = '/' }, answer) => {
    const path = url === '/' ? '/index.html' : new URL(url, 'http://localhost').pathname;
    try {
      if (!cache.has(path)) cache.set(path, gzipSync(readFileSync(join(root, path))));
      const body = cache.get(path);
      sent += body.length;
      answer.setHeader('Content-Encoding', 'gzip');
      answer.setHeader('Content-Type', types[extname(path)] ?? 'application/octet-stream');
      answer.end(body);
    } catch {
      answer.writeHead(404).end();
    }
  });
  return new Promise((done) => {
    server.listen(0, '127.0.0.1', () => {
      const transferred = () => {
        const bytes = sent;
        sent = 0;
        return bytes;
      };
      const { port } = /** @type {import('node:net').AddressInfo} */ (server.address());
      done({ address: `http://127.0.0.1:${port}/`, ready, count, transferred });
    });
  });
}
