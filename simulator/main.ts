import { parseArgs } from 'node:util';

import { createBigHome, sampleAccounts, startHome } from './home.ts';
import { startLife } from './life.ts';

const HELP = `Starts a simulated home for the app to talk to.

  --host NAME    address to listen on, as browsers and phones call it (localhost)
  --app FOLDER   also serve the built app from this folder
  --big          a house of 300 devices
  --still        no sensor changes by itself
`;

const RANKS = {
  0: 'gateway user',
  1: 'gateway administrator',
  10: 'smart home and gateway administrator',
  11: 'smart home user',
};

const { values: options } = parseArgs({
  options: {
    host: { type: 'string', default: 'localhost' },
    app: { type: 'string' },
    big: { type: 'boolean' },
    still: { type: 'boolean' },
    help: { type: 'boolean' },
  },
});

if (options.help) {
  console.log(HELP);
} else {
  try {
    await start();
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error;
    console.error(`${(error as Error).message}. Is another simulated home running?`);
    process.exitCode = 1;
  }
}

async function start(): Promise<void> {
  const home = await startHome({
    address: options.host,
    hostName: options.host,
    ...(options.app && { appFolder: options.app }),
  });
  if (options.big) Object.assign(home.model, createBigHome());
  if (!options.still) startLife(home);

  const { app, gateway, iot, remote } = home.urls;
  console.log('The simulated home is running.\n');
  if (app) console.log(`  app            ${app}`);
  console.log(`  gateway        ${gateway}`);
  console.log(`  IoT module     ${iot}`);
  console.log(`  remote server  ${remote}\n`);
  console.log(`Sign in at the gateway address "${new URL(gateway).host}" with one of these:\n`);
  for (const { name, password, prio } of sampleAccounts) {
    console.log(`  ${name.padEnd(9)} ${password.padEnd(9)} ${RANKS[prio]}`);
  }
}
