// Measures what has to stay quick, each figure beside its goal: the app's start beside that of an
// empty app of the same framework, and a big house.
import { spawnSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';

import { writeEmptyApp } from './empty-app.mjs';
import { countTiles, devices, reportsPerSecond, tiles, visitHome } from './homes.mjs';
import { openHome } from './measure-home.mjs';
import { swipeRooms } from './measure-rooms.mjs';
import { measureStart, serve } from './measure-start.mjs';

const slowness = 4;

const folder = mkdtempSync(join(tmpdir(), 'empty-app-'));
try {
  console.log('Building the app and an empty one…');
  build(process.cwd());
  run('node_modules/@capacitor/cli/bin/capacitor', process.cwd(), 'sync', 'android');
  writeEmptyApp(folder);
  build(folder);

  console.log('\nFrom a cold start to the last row on the screen:');
  const { quick, slow } = await start();
  console.table(startTable(quick, slow));
  console.log(`\nA house of ${devices} devices that report ${reportsPerSecond} times a second:`);
  console.table(houseTable(await openHome(), await swipeRooms()));
} finally {
  rmSync(folder, { recursive: true });
}
process.exit();

function start() {
  return visitHome('usual', async ({ page, address, attach }) => {
    const browser = page.context().browser();
    if (!browser) throw new Error('The browser has gone.');
    const sites = {
      login: await serve('dist/app', 'form:not([inert]) ion-input:has(input)', 2),
      home: {
        address,
        ready: tiles,
        count: await countTiles(page),
        attach,
      },
      empty: await serve(join(folder, 'dist'), 'ion-input:has(input)'),
    };
    await page.close();
    return {
      quick: await measureStart(browser, sites),
      slow: await measureStart(browser, sites, slowness),
    };
  });
}

/**
 * @param {Awaited<ReturnType<typeof start>>['quick']} quick
 * @param {Awaited<ReturnType<typeof start>>['slow']} slow
 */
function startTable(quick, slow) {
  /** @param {{ usable: number }} site @param {{ usable: number }} empty */
  const times = (site, empty) => `${(site.usable / empty.usable).toFixed(2)} times`;
  const slowed = `, processor slowed ${slowness} times`;
  return {
    'empty app': figure(ms(quick.empty.usable)),
    'login screen': figure(ms(quick.login.usable), ms(1000)),
    '… beside the empty app': figure(times(quick.login, quick.empty), '1.5 times'),
    'home, signed in before': figure(ms(quick.home.usable), ms(1000)),
    [`empty app${slowed}`]: figure(ms(slow.empty.usable)),
    [`login screen${slowed}`]: figure(ms(slow.login.usable)),
    [`… beside the empty app${slowed}`]: figure(times(slow.login, slow.empty), '1.5 times'),
    [`home, signed in before${slowed}`]: figure(ms(slow.home.usable)),
    'first paint': figure(ms(quick.login.paint)),
    'loaded up to the login screen': figure(kB(quick.login.transferred), kB(350_000)),
    'memory at the login screen': figure(`${(quick.login.memory / 1e6).toFixed(1)} MB`),
  };
}

/**
 * @param {Awaited<ReturnType<typeof openHome>>} house
 * @param {Awaited<ReturnType<typeof swipeRooms>>} rooms
 */
function houseTable({ home, devices }, rooms) {
  return {
    'home after the answer': figure(ms(home.shown), ms(300)),
    'device list after the answer': figure(ms(devices.shown), ms(300)),
    ...frameRows('home', home),
    ...frameRows('device list', devices),
    ...frameRows('from room to room', rooms),
  };
}

/**
 * A hand notices when two frames in a row are missing.
 * @param {string} name
 * @param {{ most: number, longest: number }} frames
 */
function frameRows(name, { most, longest }) {
  return {
    [`${name}: 95 % of the frames within`]: figure(ms(most), ms(17)),
    [`${name}: longest frame`]: figure(ms(longest), ms(50)),
  };
}

/** @param {string} measured @param {string} goal */
function figure(measured, goal = '') {
  return { measured, goal };
}

/** @param {number} value */
function ms(value) {
  return `${value.toFixed()} ms`;
}

/** @param {number} bytes */
function kB(bytes) {
  return `${(bytes / 1000).toFixed()} kB`;
}

/** @param {string} project */
function build(project) {
  run('scripts/build.mjs', project);
}

/**
 * @param {string} program
 * @param {string} folder
 * @param {string[]} options
 */
function run(program, folder, ...options) {
  const { status, stdout, stderr } = spawnSync(process.execPath, [resolve(program), ...options], {
    cwd: folder,
    timeout: 600_000,
  });
  if (status !== 0) throw new Error(`${program} failed.\n${stdout}${stderr}`);
}
