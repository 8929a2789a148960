// Writes NOTICES.md: the licences of all that the app ships.
import { existsSync, readFileSync, readdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

// Files of these two are copied into the app, so they are not among its dependencies.
const shipped = new Set(['@fontsource-variable/figtree', '@tabler/icons']);
// Stands in for a phone's database in browsers; the app has a stand-in of its own.
const skipped = new Set(['jeep-sqlite']);

const BSD = `All rights reserved.

Redistribution and use in source and binary forms, with or without
modification, are permitted provided that the following conditions are met:
    * Redistributions of source code must retain the above copyright
      notice, this list of conditions and the following disclaimer.
    * Redistributions in binary form must reproduce the above copyright
      notice, this list of conditions and the following disclaimer in the
      documentation and/or other materials provided with the distribution.
    * Neither the name of the ZETETIC LLC nor the
      names of its contributors may be used to endorse or promote products
      derived from this software without specific prior written permission.

THIS SOFTWARE IS PROVIDED BY ZETETIC LLC ''AS IS'' AND ANY
EXPRESS OR IMPLIED WARRANTIES, INCLUDING, BUT NOT LIMITED TO, THE IMPLIED
WARRANTIES OF MERCHANTABILITY AND FITNESS FOR A PARTICULAR PURPOSE ARE
DISCLAIMED. IN NO EVENT SHALL ZETETIC LLC BE LIABLE FOR ANY
DIRECT, INDIRECT, INCIDENTAL, SPECIAL, EXEMPLARY, OR CONSEQUENTIAL DAMAGES
(INCLUDING, BUT NOT LIMITED TO, PROCUREMENT OF SUBSTITUTE GOODS OR SERVICES;
LOSS OF USE, DATA, OR PROFITS; OR BUSINESS INTERRUPTION) HOWEVER CAUSED AND
ON ANY THEORY OF LIABILITY, WHETHER IN CONTRACT, STRICT LIABILITY, OR TORT
(INCLUDING NEGLIGENCE OR OTHERWISE) ARISING IN ANY WAY OUT OF THE USE OF THIS
SOFTWARE, EVEN IF ADVISED OF THE POSSIBILITY OF SUCH DAMAGE.`;

/**
 * The licences of what the phone projects add, by the beginning of a library's name.
 * @type {[name: string, license: string, owner?: string][]}
 */
const nativeLicences = [
  ['androidx.', 'Apache-2.0'],
  ['com.caverock:androidsvg', 'Apache-2.0'],
  ['com.google.', 'Apache-2.0'],
  ['com.squareup.', 'Apache-2.0'],
  ['org.apache.cordova:', 'Apache-2.0'],
  ['org.jetbrains.', 'Apache-2.0'],
  ['OpenSSL', 'Apache-2.0'],
  ['KeychainSwift', 'MIT', '2015 - 2021 Evgenii Neumerzhitckii'],
  ['SDWebImage', 'MIT', '2009-2020 Olivier Poitrine rs@dailymotion.com'],
  ['ZIPFoundation', 'MIT', '2017-2025 Thomas Zoechling (https://www.peakstep.com)'],
  ['SQLCipher', 'BSD-3-Clause', '2008-2025, ZETETIC LLC'],
  ['net.zetetic:sqlcipher', 'BSD-3-Clause', '2008-2025, ZETETIC LLC'],
];
// No build file names these: other libraries bring them.
const inNativeLibraries = [
  'com.google.crypto.tink:tink-android',
  'com.squareup.okio:okio',
  'org.jetbrains.kotlin:kotlin-stdlib',
  'org.jetbrains.kotlinx:kotlinx-coroutines-android',
  'OpenSSL',
];

for (const name of Object.keys(readPackage('.').dependencies)) add(name);

/** Packages by the text of their licence, as many share one. */
/** @type {Map<string, string[]>} */
const licences = new Map();
for (const name of [...shipped].sort()) {
  const folder = join('node_modules', name);
  const { version, license, author } = readPackage(folder);
  const owner = author?.name ?? author ?? `the authors of ${name}`;
  const text = licenceText(folder) ?? standardText(license, owner);
  licences.set(text, [...(licences.get(text) ?? []), `${name} ${version}`]);
}
for (const name of [...new Set([...findNativeLibraries(), ...inNativeLibraries])].sort()) {
  const [, license, owner = ''] = nativeLicences.find(([start]) => name.startsWith(start)) ?? [];
  if (!license) throw new Error(`The licence of the library ${name} is missing.`);
  const text = standardText(license, owner);
  licences.set(text, [...(licences.get(text) ?? []), name]);
}

const sections = [...licences].map(
  ([text, names]) => `## ${names.join(', ')}\n\n\`\`\`text\n${text}\n\`\`\`\n`,
);
writeFileSync(
  'NOTICES.md',
  `# Notices\n\nThe app ships these packages and, on phones, native libraries. Written by \`npm run notices\`.\n\n${sections.join('\n')}`,
);
console.log(`NOTICES.md names ${[...licences.values()].flat().length} packages and libraries.`);

/**
 * A package with all that it needs in turn.
 * @param {string} name
 */
function add(name) {
  if (shipped.has(name) || skipped.has(name)) return;
  shipped.add(name);
  for (const need of Object.keys(readPackage(join('node_modules', name)).dependencies ?? {})) {
    add(need);
  }
}

/** What the build files of the phone projects and of the plug-ins ask for. */
function findNativeLibraries() {
  const folders = ['android/app', ...[...shipped].map((name) => join('node_modules', name))];
  const gradle = folders
    .flatMap((folder) =>
      ['', 'android', 'capacitor'].map((part) => join(folder, part, 'build.gradle')),
    )
    .filter((file) => existsSync(file))
    .flatMap((file) => [
      ...readFileSync(file, 'utf8').matchAll(/\bimplementation\s*\(?["']([\w.-]+:[\w.-]+)/g),
    ]);
  const pods = folders
    .flatMap((folder) => readdirSync(folder).map((file) => join(folder, file)))
    .filter((file) => file.endsWith('.podspec'))
    .flatMap((file) => [...readFileSync(file, 'utf8').matchAll(/\.dependency '(\w+)'/g)]);
  return [...gradle, ...pods]
    .map(([, name = '']) => name)
    .filter((name) => !/capacitor/i.test(name));
}

/** @param {string} folder */
function readPackage(folder) {
  return JSON.parse(readFileSync(join(folder, 'package.json'), 'utf8'));
}

/** @param {string} folder */
function licenceText(folder) {
  const file = readdirSync(folder).find((name) =>
    /^(licen[cs]e|copying)(\.(md|txt|markdown))?$/i.test(name),
  );
  return file && readFileSync(join(folder, file), 'utf8').replace(/\r/g, '').trim();
}

/**
 * For packages that name their licence without its text.
 * @param {string} license
 * @param {string} owner
 */
function standardText(license, owner) {
  const copyright = `Copyright (c) ${owner}`;
  const mit = readFileSync('LICENSE', 'utf8')
    .replace(/^Copyright .*$/m, copyright)
    .trim();
  if (license === 'MIT') return mit;
  if (license === 'BSD-3-Clause') return `${copyright}\n${BSD}`;
  if (license === 'Apache-2.0') return licenceText('node_modules/typescript') ?? '';
  throw new Error(`The text of the licence ${license} is missing.`);
}
