// Fails when what the login screen needs grows beyond its budget: everyone waits for it at every
// start. Run by "npm run build".
import { readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';

const folder = 'dist/app';
const loginPage = 'src/app/pages/login/login.page.ts';
const budget = 350_000;

/** @param {string} file */
const read = (file) => readFileSync(join(folder, file));

/** @type {Record<string, { inputs: object, imports: { kind: string, path: string }[] }>} */
const outputs = JSON.parse(read('stats.json').toString()).outputs;
// The phones get the whole folder.
rmSync(join(folder, 'stats.json'));

const page = read('index.html').toString();
const files = new Set(['index.html']);
for (const [, file] of page.matchAll(/(?:src|href)="([^"]+\.(?:js|css|woff2))"/g)) add(file);
const login = Object.keys(outputs).find((file) => loginPage in outputs[file].inputs);
if (!login) throw new Error(`No part of the build holds ${loginPage}.`);
add(login);
// The framework fetches a few small parts of its own as soon as it shows a screen.
for (const { kind, path } of [...files].flatMap((file) => outputs[file]?.imports ?? [])) {
  const isOwn = (/** @type {string} */ input) =>
    /node_modules\/(@ionic\/core|ionicons)\//.test(input);
  if (kind === 'dynamic-import' && Object.keys(outputs[path].inputs).every(isOwn)) add(path);
}

const size = [...files].reduce((total, file) => total + gzipSync(read(file)).length, 0);
const text = `${Math.round(size / 1000)} kB compressed up to the login screen`;
if (size > budget) {
  console.error(`Too much: ${text}, the budget is ${budget / 1000} kB.`);
  process.exitCode = 1;
} else {
  console.log(`${text}, of ${budget / 1000} kB.`);
}

/**
 * A file and all that it loads at once.
 * @param {string} file
 */
function add(file) {
  if (files.has(file)) return;
  files.add(file);
  for (const { kind, path } of outputs[file]?.imports ?? []) {
    if (kind === 'import-statement') add(path);
  }
}
