// Writes src/app/icon-glyphs.ts: the control icons by the names that screens use.
import { writeFileSync } from 'node:fs';
import { format, resolveConfig } from 'prettier';

import { glyph } from './glyphs.mjs';

/** ion-icon looks every name up in lower case. */
const controls = {
  ovhome: 'home',
  ovwifi: 'wifi',
  ovauto: 'bolt',
  ovchat: 'message',
  ovprofile: 'user',
  'ios-arrow-back': 'chevron-left',
  'ios-close': 'x',
  'ios-close-outline': 'x',
  'md-close': 'x',
  close: 'x',
  'md-add': 'plus',
  'ios-add': 'plus',
  'ios-add-circle-outline': 'circle-plus',
  checkmark: 'check',
  pencil: 'pencil',
  check: 'check',
  'chevron-right': 'chevron-right',
  'chevron-down': 'chevron-down',
  'alert-circle': 'alert-circle',
  wifi: 'wifi',
  shield: 'shield',
  devices: 'devices',
  settings: 'settings',
  gauge: 'gauge',
  wand: 'wand',
  ports: 'arrows-right-left',
  camera: 'device-cctv',
  video: 'video',
  web: 'world',
};

/**
 * Aliases that share a source each get their own copy of its outline: "close" and "md-add" come
 * out as glyph('x') and glyph('plus').
 */
const outlines = Object.fromEntries(
  Object.entries(controls).map(([name, source]) => [name, glyph(source)]),
);
/**
 * Relative to the working directory, so the script has to run from the project's root.
 */
const file = 'src/app/icon-glyphs.ts';
/**
 * JSON is also a valid object literal here, and its quoting covers keys with hyphens such as
 * "ios-close".
 */
const text = `// Made by "npm run icons" from Tabler Icons; add a glyph to scripts/icons.mjs.
export const glyphs: Record<string, string> = ${JSON.stringify(outlines)};`;
// Prettier gets only text, so the parser must be named; a null config spreads to nothing.
// Formatting ends before the write starts, so a syntax error leaves the old file untouched.
writeFileSync(file, await format(text, { ...(await resolveConfig(file)), parser: 'typescript' }));
