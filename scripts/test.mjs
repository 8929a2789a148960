// Everything that has to hold before a change goes in; the last line sums up all tests.
import { spawn } from 'node:child_process';
import { readFileSync, rmSync } from 'node:fs';
import { resolve } from 'node:path';

const reports = resolve('test-results');
const started = Date.now();
let failedSteps = 0;

rmSync(reports, { recursive: true, force: true });

const [, deskBuild] = await Promise.all([
  step('Production build and its size', 'build').then(
    (built) => built && step('Phone projects take the build', 'sync'),
  ),
  step('Build for the browser tests', 'build:desk'),
  step('Formatting', 'check:format'),
  step('Linting', 'lint'),
  step('Types', 'check:types'),
  step(
    'Unit tests',
    'test:unit',
    '--reporters=default',
    '--reporters=json',
    `--output-file=${reports}/unit.json`,
  ),
  step(
    'Tests of the simulated home',
    'test:simulator',
    '--reporter=default',
    '--reporter=json',
    `--outputFile=${reports}/simulator.json`,
  ),
]);
// Alone, because they act in real time.
if (deskBuild) await step('Browser tests', 'test:browser');
else report(false, 'Browser tests: not run, for there is no build to test');

const unit = readReport('unit');
const simulator = readReport('simulator');
const browser = readReport('browser')?.stats;
const passed = sum(
  unit?.numPassedTests,
  simulator?.numPassedTests,
  browser?.expected,
  browser?.flaky,
);
const failed = sum(unit?.numFailedTests, simulator?.numFailedTests, browser?.unexpected);

const minutes = ((Date.now() - started) / 60_000).toFixed(1);
const outcome = failedSteps === 0 ? 'All steps passed' : `Failed steps: ${failedSteps}`;
console.log(`\n${outcome} (${minutes} minutes)\n${passed} passed, ${failed} failed`);
process.exitCode = failedSteps === 0 && passed > 0 ? 0 : 1;

/**
 * Runs one of package.json's scripts and shows what it says only if it fails.
 * @param {string} name
 * @param {string} script
 * @param {string[]} parameters
 * @returns {Promise<boolean>}
 */
function step(name, script, ...parameters) {
  const start = Date.now();
  let said = '';
  const program = spawn('npm', ['run', '--silent', script, '--', ...parameters], {
    stdio: ['ignore', 'pipe', 'pipe'],
    shell: process.platform === 'win32',
  });
  for (const stream of [program.stdout, program.stderr]) {
    stream.on('data', (/** @type {Buffer} */ part) => (said += part));
  }
  return new Promise((done) => {
    program.on('close', (code) => {
      const seconds = Math.round((Date.now() - start) / 1000);
      report(code === 0, `${name} (${seconds} s)`);
      if (code !== 0) console.log(`\n${said.trim()}\n`);
      done(code === 0);
    });
  });
}

/**
 * @param {boolean} good
 * @param {string} text
 */
function report(good, text) {
  if (!good) failedSteps += 1;
  console.log(`${good ? 'passed' : 'FAILED'}  ${text}`);
}

/** @param {string} name */
function readReport(name) {
  try {
    return JSON.parse(readFileSync(`${reports}/${name}.json`, 'utf8'));
  } catch {
    return undefined;
  }
}

/** @param {(number | undefined)[]} counts */
function sum(...counts) {
  return counts.reduce((/** @type {number} */ total, count) => total + (count ?? 0), 0);
}
