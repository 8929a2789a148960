/*
 * Runs one simulated home from the command line. The options are parsed as the module loads; then
 * either the help is printed or `start` opens the servers, fills the model and prints the
 * addresses and accounts. A port that is taken ends in a hint, while other errors are thrown on.
 */
import { parseArgs } from 'node:util';

import { type SimulatedHome, createBigHome, sampleAccounts, startHome } from './home.ts';
import { startLife } from './life.ts';

const HELP = `Starts a simulated home for the app to talk to.

  --host NAME         address to listen on, as browsers and phones call it (localhost)
  --app FOLDER        also serve the built app from this folder
  --app-port N        port of the app (8100)
  --gateway-port N    port of the gateway (8080)
  --remote-port N     port of the remote server (8090); the IoT module is always at 7580
  --camera-port N     port of the camera (8070)
  --big               a house of 300 devices
  --still             no sensor changes by itself
`;

/**
 * Keyed by `Priority`, so each rank an account can have needs its text here.
 */
const RANKS = {
  0: 'gateway user',
  1: 'gateway administrator',
  10: 'smart home and gateway administrator',
  11: 'smart home user',
};

const IOT_PORT = 7580;

/**
 * Throws on an unknown option. Ports arrive as strings and are converted where they are used.
 */
const { values: options } = parseArgs({
  options: {
    host: { type: 'string', default: 'localhost' },
    app: { type: 'string' },
    'app-port': { type: 'string', default: '8100' },
    'gateway-port': { type: 'string', default: '8080' },
    'remote-port': { type: 'string', default: '8090' },
    'camera-port': { type: 'string', default: '8070' },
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
    // startHome has already stopped the servers it had opened when the error arrives here, so
    // setting the exit code is enough.
    const { code, port } = error as NodeJS.ErrnoException & { port?: number };
    if (code !== 'EADDRINUSE') throw error;
    console.error(`Port ${port} is taken. Is another simulated home running?`);
    if (port !== IOT_PORT) console.error(`Otherwise choose another port: ${portOption(port)}`);
    process.exitCode = 1;
  }
}

/**
 * Finds the option whose value is the taken port and proposes the next number: 8080 gives
 * "--gateway-port 8081". The IoT port has no option, so the caller leaves it out.
 */
function portOption(taken?: number): string {
  const parts = ['app', 'gateway', 'remote', 'camera'] as const;
  const part = parts.find((one) => Number(options[`${one}-port`]) === taken);
  return `--${part}-port ${Number(taken) + 1}`;
}

async function start(): Promise<void> {
  const home = await startHome({
    host: options.host,
    ports: {
      app: Number(options['app-port']),
      gateway: Number(options['gateway-port']),
      iot: IOT_PORT,
      remote: Number(options['remote-port']),
      camera: Number(options['camera-port']),
    },
    ...(options.app && { appFolder: options.app }),
  });
  // Must come before `placeCameras`, which writes into the devices the model holds at that moment.
  if (options.big) Object.assign(home.model, createBigHome());
  placeCameras(home);
  if (!options.still) startLife(home);

  const { app, gateway, iot, remote, camera } = home.urls;
  console.log('The simulated home is running.\n');
  if (app) console.log(`  app            ${app}`);
  console.log(`  gateway        ${gateway}`);
  console.log(`  IoT module     ${iot}`);
  console.log(`  remote server  ${remote}`);
  console.log(`  camera         ${camera}\n`);
  console.log(`Sign in at the gateway address "${new URL(gateway).host}" with one of these:\n`);
  for (const { name, password, prio } of sampleAccounts) {
    console.log(`  ${name.padEnd(9)} ${password.padEnd(9)} ${RANKS[prio]}`);
  }
}

/** Only a browser of the tests finds cameras at addresses of their own. */
function placeCameras({ model, urls }: SimulatedHome): void {
  // `host` includes the port, as in "localhost:8070", so all cameras share the one camera server.
  const address = new URL(urls.camera).host;
  for (const { capability } of model.devices) {
    for (const camera of capability['Camera'] ?? []) {
      Object.assign(camera, { ipAddress: address, nwAddress: address });
    }
  }
}
