/*
 * Runs the browser tests in e2e on a phone-sized touch screen; a CHROMIUM_PATH that names no
 * program stops them before the first test.
 */
import { defineConfig } from '@playwright/test';

import { findChromium } from './scripts/chromium.mjs';

/**
 * Any text that isn't empty counts, even 'false'. Without CI there is no retry, so
 * 'on-first-retry' records no trace.
 */
const inCi = Boolean(process.env['CI']);

export default defineConfig({
  testDir: 'e2e',
  testMatch: '*.test.ts',
  outputDir: 'test-results/browser',
  fullyParallel: true,
  workers: 6,
  retries: inCi ? 1 : 0,
  forbidOnly: inCi,
  // For a busy machine; nothing waits this long where things work.
  timeout: 120_000,
  expect: { timeout: 10_000 },
  reporter: [['list'], ['json', { outputFile: 'test-results/browser.json' }]],
  use: {
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    screenshot: 'only-on-failure',
    trace: 'on-first-retry',
    launchOptions: { executablePath: await findChromium() },
  },
});
