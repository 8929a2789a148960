// Starts the simulated home and the app beside it, and says where to open it. Parameters go to the
// simulated home: "npm start -- --help" lists them.
import { spawn } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { createServer } from 'node:net';
import { setTimeout } from 'node:timers/promises';
import { parseArgs } from 'node:util';

const parameters = process.argv.slice(2);
const { values } = parseArgs({
  args: parameters,
  strict: false,
  options: { 'app-port': { type: 'string', default: '8100' }, 'gateway-port': { type: 'string' } },
});
const port = Number(values['app-port']);
const address = `http://localhost:${port}/`;

if (parameters.includes('--help')) {
  run('--import', 'tsx', 'simulator/main.ts', '--help').stdout?.pipe(process.stdout);
} else if (await isTaken(port)) {
  console.error(`Port ${port} is taken. Is the app running in another terminal?`);
  console.error(`Otherwise choose another port: npm start -- --app-port ${port + 1}`);
  process.exitCode = 1;
} else {
  await start();
}

async function start() {
  console.log('Starting the simulated home and building the app…\n');
  const home = run('--import', 'tsx', 'simulator/main.ts', ...parameters);
  const app = run('node_modules/@angular/cli/bin/ng.js', 'serve', `--port=${port}`, ...settings());

  /** @param {number} code */
  const end = (code) => {
    home.kill();
    app.kill();
    process.exit(code);
  };
  home.on('exit', () => end(1));
  app.on('exit', () => end(1));
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => end(0));
  // npm may be ended without a word to those that it runs.
  const parent = process.ppid;
  setInterval(() => process.ppid === parent || end(0), 500);

  app.stdout?.resume();
  let accounts = '';
  home.stdout?.on('data', (/** @type {Buffer} */ part) => (accounts += part));
  while (!(await answers(address)) || accounts === '') await setTimeout(200);
  console.log(
    `The app is running. Open it here:\n\n  ${address}\n\nEsc plays the phone's back button.\n`,
  );
  console.log(`${accounts.trimEnd()}\n\nChanged files reload the app. Ctrl-C ends both.`);
}

/** @param {string[]} command */
function run(...command) {
  return spawn(process.execPath, ['--import', './scripts/end-with-parent.mjs', ...command], {
    stdio: ['ignore', 'pipe', 'inherit', 'ipc'],
  });
}

/** Developer accounts and the like, from a file that stays out of the repository. */
function settings() {
  const file = 'settings.local.json';
  const gatewayPort = values['gateway-port'];
  const local = {
    ...(gatewayPort && { dslUrl: `localhost:${gatewayPort}` }),
    ...(existsSync(file) && JSON.parse(readFileSync(file, 'utf8'))),
  };
  return [`--define=LOCAL_SETTINGS=${JSON.stringify(local)}`];
}

/** @param {string} url */
async function answers(url) {
  try {
    return (await fetch(url)).ok;
  } catch {
    return false;
  }
}

/**
 * @param {number} wanted
 * @returns {Promise<boolean>}
 */
function isTaken(wanted) {
  return new Promise((resolve) => {
    const probe = createServer();
    probe.once('error', () => resolve(true));
    probe.listen(wanted, 'localhost', () => probe.close(() => resolve(false)));
  });
}
