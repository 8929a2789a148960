import { addIcons } from 'ionicons';

import { glyphs } from './icon-glyphs';

/** Makes the control icons known to ion-icon; they take the colour of the text around them. */
export function registerIcons(): void {
  addIcons(Object.fromEntries(Object.entries(glyphs).map(([name, path]) => [name, toSvg(path)])));
}

function toSvg(path: string): string {
  return (
    'data:image/svg+xml;utf8,<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24" ' +
    'fill="none" stroke="currentColor" stroke-width="1.9" stroke-linecap="round" ' +
    `stroke-linejoin="round"><path d="${path}"/></svg>`
  );
}
