// Measures the app's start beside that of an empty app of the same framework, both built and served
// in this run, and what else has to stay quick.
import { spawnSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import { tmpdir } from 'node:os';
import { dirname, extname, join, resolve } from 'node:path';
import { gzipSync } from 'node:zlib';
import { chromium } from '@playwright/test';

import { findChromium } from './chromium.mjs';
import { openHome } from './measure-home.mjs';
import { swipeRooms } from './measure-rooms.mjs';

/**
 * @typedef {object} Site
 * @property {string} address
 * @property {string} ready What a person waits for, as a selector.
 * @property {() => number} transferred Compressed bytes sent since the last call.
 */

const runs = 11;

const folder = mkdtempSync(join(tmpdir(), 'empty-app-'));
const browser = await chromium.launch({ executablePath: await findChromium() });
try {
  console.log('Building the app and an empty one…\n');
  build(process.cwd());
  writeEmptyApp();
  build(folder);
  const app = await serve('dist/app', 'form:not([inert]) ion-input:has(input)');
  const empty = await serve(join(folder, 'dist'), 'ion-input:has(input)');
  console.table({ app: await startUp(app), 'empty app': await startUp(empty) });
  build(process.cwd(), '--configuration=desk');
  console.log('Home and the device list of a big house whose devices report all the time:');
  console.table(await openHome('dist/desk'));
  console.log('Rooms of a big house, from one frame to the next:');
  console.table(await swipeRooms('dist/desk'));
} finally {
  await browser.close();
  rmSync(folder, { recursive: true });
}
process.exit();

/**
 * From nothing, with an empty cache, to the first field that can be typed into.
 * @param {Site} site
 */
async function startUp(site) {
  /** @type {Record<'paint' | 'usable' | 'heap' | 'transferred', number[]>} */
  const taken = { paint: [], usable: [], heap: [], transferred: [] };
  for (let run = 0; run < runs; run++) {
    const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
    const page = await context.newPage();
    site.transferred();
    await page.goto(site.address);
    const usable = await page.waitForFunction(
      (selector) => {
        const field = document.querySelector(selector);
        const options = { opacityProperty: true, visibilityProperty: true };
        return field?.checkVisibility(options) ? performance.now() : 0;
      },
      site.ready,
      { polling: 'raf' },
    );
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
    taken.paint.push(paint);
    taken.usable.push(Math.max(paint, await usable.jsonValue()));
    taken.transferred.push(site.transferred());
    const devtools = await context.newCDPSession(page);
    await devtools.send('HeapProfiler.collectGarbage');
    taken.heap.push((await devtools.send('Runtime.getHeapUsage')).usedSize);
    await context.close();
  }
  return {
    'first paint': `${median(taken.paint).toFixed()} ms`,
    'first field usable': `${median(taken.usable).toFixed()} ms`,
    'loaded, compressed': `${(median(taken.transferred) / 1000).toFixed()} kB`,
    memory: `${(median(taken.heap) / 1e6).toFixed(1)} MB`,
  };
}

/** @param {number[]} values */
function median(values) {
  return values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)];
}

/**
 * @param {string} project
 * @param {string[]} options
 */
function build(project, ...options) {
  const ng = resolve('node_modules/@angular/cli/bin/ng.js');
  const { status, stdout, stderr } = spawnSync(process.execPath, [ng, 'build', ...options], {
    cwd: project,
    timeout: 600_000,
  });
  if (status !== 0) throw new Error(`The build failed.\n${stdout}${stderr}`);
}

/** One page with one field, in the same look and with the same packages. */
function writeEmptyApp() {
  symlinkSync(resolve('node_modules'), join(folder, 'node_modules'), 'junction');
  const files = {
    'package.json': '{ "type": "module" }',
    'angular.json': JSON.stringify({
      version: 1,
      cli: { analytics: false },
      projects: {
        empty: {
          projectType: 'application',
          root: '',
          architect: {
            build: {
              builder: '@angular/build:application',
              options: {
                browser: 'main.ts',
                index: 'index.html',
                outputPath: { base: 'dist', browser: '' },
                polyfills: ['zone.js'],
                tsConfig: 'tsconfig.json',
                styles: ['node_modules/@ionic/angular/css/core.css'],
              },
            },
          },
        },
      },
    }),
    'tsconfig.json': JSON.stringify({
      compilerOptions: { target: 'ES2022', module: 'ES2022', moduleResolution: 'bundler' },
      files: ['main.ts'],
    }),
    'index.html': `<!doctype html><html><head><title>Empty</title><base href="/" /></head>
      <body><app-root></app-root></body></html>`,
    'main.ts': `
      import { Component, provideZoneChangeDetection } from '@angular/core';
      import { bootstrapApplication } from '@angular/platform-browser';
      import { IonApp } from '@ionic/angular/ion-app';
      import { IonContent } from '@ionic/angular/ion-content';
      import { IonInput } from '@ionic/angular/ion-input';
      import { provideIonicAngular } from '@ionic/angular/provide';

      @Component({
        selector: 'app-root',
        imports: [IonApp, IonContent, IonInput],
        template: '<ion-app><ion-content><ion-input label="Name" /></ion-content></ion-app>',
      })
      class Root {}

      void bootstrapApplication(Root, {
        providers: [provideZoneChangeDetection(), provideIonicAngular({ mode: 'ios' })],
      });`,
  };
  for (const [name, text] of Object.entries(files)) {
    mkdirSync(dirname(join(folder, name)), { recursive: true });
    writeFileSync(join(folder, name), text);
  }
}

/**
 * @param {string} root
 * @param {string} ready
 * @returns {Promise<Site>}
 */
function serve(root, ready) {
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
      done({ address: `http://127.0.0.1:${port}/`, ready, transferred });
    });
  });
}
