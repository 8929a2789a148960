// Writes NOTICES.md: the licences of all that the app ships.
import { readFileSync, readdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

// Files of these two are copied into the app, so they are not among its dependencies.
const shipped = new Set(['@fontsource-variable/figtree', '@tabler/icons']);
// Stands in for a phone's database in browsers; the app has a stand-in of its own.
const skipped = new Set(['jeep-sqlite']);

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

const sections = [...licences].map(
  ([text, names]) => `## ${names.join(', ')}\n\n\`\`\`text\n${text}\n\`\`\`\n`,
);
writeFileSync(
  'NOTICES.md',
  `# Notices\n\nThe app ships these packages. Written by \`npm run notices\`.\n\n${sections.join('\n')}`,
);
console.log(`NOTICES.md names ${shipped.size} packages.`);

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
  if (license !== 'MIT') throw new Error(`The text of the licence ${license} is missing.`);
  return readFileSync('LICENSE', 'utf8')
    .replace(/^Copyright .*$/m, `Copyright (c) ${owner}`)
    .trim();
}
