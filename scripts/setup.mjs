// Runs before "npm start" and "npm test", on a machine that may have nothing but Node: everything
// here works without any package.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';

import { findChromium } from './chromium.mjs';

checkNode();
installPackages();
if (process.argv.includes('--browser')) await installBrowser();

function checkNode() {
  const wanted = readJson('package.json').engines.node.replace('>=', '');
  const [major, minor] = wanted.split('.').map(Number);
  const [ownMajor, ownMinor] = process.versions.node.split('.').map(Number);
  if (ownMajor < major || (ownMajor === major && ownMinor < minor)) {
    fail(`This project needs Node ${wanted} or newer; this is ${process.versions.node}.`);
  }
}

function installPackages() {
  if (packagesAreCurrent()) return;
  console.log('Installing the packages. This takes a minute or two, once.\n');
  if (!run('npm', 'ci', '--no-progress')) {
    fail('The packages could not be installed. Look at the message above, then run "npm ci".');
  }
}

/** npm notes in node_modules what it has installed there. */
function packagesAreCurrent() {
  const note = 'node_modules/.package-lock.json';
  if (!existsSync(note)) return false;
  const installed = readJson(note).packages;
  return Object.entries(readJson('package-lock.json').packages).every(
    ([path, { version, optional }]) =>
      path === '' || (installed[path] ? installed[path].version === version : optional),
  );
}

async function installBrowser() {
  if (await findChromium().catch((error) => fail(error.message))) return;
  console.log('Installing Chromium for the browser tests, once.\n');
  const isRoot = process.getuid?.() === 0;
  // Ubuntu has no such package, only a pointer to a snap.
  const installed =
    (isRoot && isDebian() && installFromDebian()) ||
    run('npx', 'playwright', 'install', ...(isRoot ? ['--with-deps'] : []), 'chromium');
  if (!installed || !(await findChromium())) {
    fail(
      'The browser tests need Chromium, and it could not be installed.\n' +
        'Install Chromium or Google Chrome yourself, or name one in the variable CHROMIUM_PATH.',
    );
  }
}

function installFromDebian() {
  run('apt-get', 'update');
  return ['chromium-headless-shell', 'chromium'].some((name) =>
    run('apt-get', 'install', '-y', '--no-install-recommends', name),
  );
}

function isDebian() {
  return existsSync('/etc/os-release') && /^ID=debian$/m.test(readText('/etc/os-release'));
}

/**
 * @param {string} program
 * @param {string[]} parameters
 */
function run(program, ...parameters) {
  const { status } = spawnSync(program, parameters, {
    stdio: ['ignore', 'inherit', 'inherit'],
    // npm is a script of its own kind on Windows.
    shell: process.platform === 'win32',
    env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
  });
  return status === 0;
}

/** @param {string} path */
function readText(path) {
  return readFileSync(path, 'utf8');
}

/** @param {string} path */
function readJson(path) {
  return JSON.parse(readText(path));
}

/**
 * @param {string} message
 * @returns {never}
 */
function fail(message) {
  console.error(`\n${message}\n`);
  process.exit(1);
}
