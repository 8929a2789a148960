import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';

const require = createRequire(import.meta.url);

/**
 * The outline of one Tabler glyph on its 24 px grid, as the data of a single path.
 * @param {string} name
 * @param {'outline' | 'filled'} [form]
 */
export function glyph(name, form = 'outline') {
  const svg = readFileSync(require.resolve(`@tabler/icons/${form}/${name}.svg`), 'utf8');
  const shapes = [...svg.matchAll(/<path (?!stroke="none")[^>]*\bd="([^"]+)"/g)];
  if (shapes.length === 0 || shapes.some(([, data]) => !data.startsWith('M'))) {
    throw new Error(`The glyph "${name}" is not made of plain paths.`);
  }
  return shapes.map(([, data]) => data).join('');
}
