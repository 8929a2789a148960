// Draws the app's raster pictures, the phones' launcher icons included, from the icon set's glyphs.
import { existsSync, mkdirSync, readFileSync, readdirSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { chromium } from '@playwright/test';

import { findChromium } from './chromium.mjs';
import { glyph } from './glyphs.mjs';
import { toGif, toIco } from './picture-files.mjs';

const link = '#1d5fd1';
const linkSoft = '#e3edff';
const theme = '#4e8ef7';

/**
 * @typedef {object} Drawing
 * @property {string} glyph
 * @property {string} [colour]
 * @property {'outline' | 'filled'} [form]
 * @property {number} [share] How much of the width the glyph's 24 px grid takes.
 * @property {number} [stroke]
 * @property {'disc' | 'rounded' | 'square'} [shape]
 * @property {string} [ground]
 */

/** @type {Record<string, Drawing & { size: number }>} */
const pictures = {
  'icon/Basic_Devices.png': { size: 72, glyph: 'devices', colour: '#4a5874' },
  'icon/cloud-icon.png': { size: 66, glyph: 'cloud-off', colour: '#5b6a85' },
  'icon/intro_device.png': { size: 480, glyph: 'smart-home', ...onDisc() },
  'icon/intro_rg.png': { size: 480, glyph: 'router', ...onDisc() },
  'icon/intro_automation.png': { size: 480, glyph: 'bolt', ...onDisc() },
  'imgs/logo.png': { size: 512, ...logo('square') },
  'img/OlvenuHome-logo.png': { size: 432, glyph: 'home-signal', ...onDisc() },
  'img/playbutton.png': {
    size: 168,
    glyph: 'player-play',
    form: 'filled',
    colour: '#ffffff',
    share: 0.5,
    shape: 'disc',
    ground: 'rgb(255 255 255 / 20%)',
  },
  'img/playIcon.png': { size: 72, glyph: 'player-play', form: 'filled', colour: '#ffffff' },
  'img/zigbee-icon.png': { size: 120, glyph: 'hexagons' },
  'img/zewave-icon.png': { size: 120, glyph: 'wave-sine' },
  'img/wifi-logo.png': { size: 120, glyph: 'wifi' },
};

/** @returns {Partial<Drawing>} */
function onDisc() {
  return { share: 0.575, stroke: 1.5, shape: 'disc', ground: linkSoft };
}

/**
 * @param {Drawing['shape']} shape
 * @param {number} [share]
 * @returns {Drawing}
 */
function logo(shape, share = 0.7) {
  return { glyph: 'home-signal', colour: '#ffffff', share, shape, ground: theme };
}

/**
 * @param {Drawing} drawing
 * @param {number} width
 * @param {number} [height]
 */
function toSvg(drawing, width, height = width) {
  const { colour = link, form = 'outline', share = 1, stroke = 1.75, shape, ground } = drawing;
  const side = Math.min(width, height) * share;
  const place = `translate(${(width - side) / 2} ${(height - side) / 2}) scale(${side / 24})`;
  const paint =
    form === 'filled'
      ? `fill="${colour}"`
      : `fill="none" stroke="${colour}" stroke-width="${stroke}" stroke-linecap="round" stroke-linejoin="round"`;
  const radius = { disc: width / 2, rounded: width * 0.22, square: 0 }[shape ?? 'square'];
  const back = shape
    ? `<rect width="${width}" height="${height}" rx="${radius}" fill="${ground}"/>`
    : '';
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">${back}<path transform="${place}" ${paint} d="${glyph(drawing.glyph, form)}"/></svg>`;
}

const browser = await chromium.launch({ executablePath: await findChromium() });
const page = await browser.newPage();

/**
 * @param {string} svg
 * @param {number} width
 * @param {number} [height]
 */
async function toPng(svg, width, height = width) {
  await page.setViewportSize({ width, height });
  await page.setContent(`<style>body { margin: 0 } svg { display: block }</style>${svg}`);
  return page.screenshot({ omitBackground: true });
}

/**
 * @param {string} file
 * @param {Buffer} data
 */
function write(file, data) {
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, data);
  console.log(`${String(data.length).padStart(7)}  ${file}`);
}

for (const [file, { size, ...drawing }] of Object.entries(pictures)) {
  write(`src/assets/${file}`, await toPng(toSvg(drawing, size), size));
}

// Thin strokes vanish in the smallest sizes.
const favicon = [];
for (const [size, stroke] of [
  [16, 2.4],
  [32, 2.2],
  [48, 2],
]) {
  const svg = toSvg({ ...logo('rounded', 0.82), stroke }, size);
  favicon.push({ size, png: await toPng(svg, size) });
}
write('src/assets/icon/favicon.ico', toIco(favicon));

await drawMotion();
await drawColourWheel();
await drawPhonePictures();
await browser.close();

/** A walking figure beside two arcs that light up in turn. */
async function drawMotion() {
  const size = 96;
  const shades = 16;
  const ground = [0x37, 0x41, 0x56];
  const figure = [0x00, 0xcc, 0xff];
  const strengths = [
    [1, 1],
    [0.6, 1],
    [0.25, 0.6],
    [0.25, 0.25],
    [0.6, 0.25],
    [1, 0.6],
  ];
  const frames = [];
  for (const [near, far] of strengths) {
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" style="background: #000">
      <g transform="scale(4)" fill="none" stroke="#fff" stroke-width="1.75" stroke-linecap="round" stroke-linejoin="round">
        <path transform="translate(-4 0)" d="${glyph('walk')}"/>
        <path opacity="${near}" d="M16.2 8.5a5 5 0 0 1 0 7"/>
        <path opacity="${far}" d="M19 5.7a9 9 0 0 1 0 12.6"/>
      </g></svg>`;
    const picture = (await toPng(svg, size)).toString('base64');
    frames.push(
      await page.evaluate(
        async ({ picture, size, shades }) => {
          const image = new Image();
          image.src = `data:image/png;base64,${picture}`;
          await image.decode();
          const context = new OffscreenCanvas(size, size).getContext('2d');
          if (!context) throw new Error('This browser draws no pictures.');
          context.drawImage(image, 0, 0);
          const { data } = context.getImageData(0, 0, size, size);
          return Array.from({ length: size * size }, (_, index) =>
            Math.round((data[index * 4] / 255) * (shades - 1)),
          );
        },
        { picture, size, shades },
      ),
    );
  }
  const palette = Array.from({ length: shades }, (_, shade) =>
    ground.map((from, channel) =>
      Math.round(from + ((figure[channel] - from) * shade) / (shades - 1)),
    ),
  );
  const animation = { size, palette, frames, delay: 150 };
  write('src/assets/icon/motion-sensor-icon-6.gif', toGif(animation));
  // For people who asked their phone for less motion.
  const still = toGif({ ...animation, frames: frames.slice(0, 1) });
  write('src/assets/icon/motion-sensor-icon-6-still.gif', still);
}

/**
 * Hue by angle, white in the middle. A channel at 0 would make a colour that nobody can pick, and
 * the picture fills its corners, so that the edge of the circle cut from it is clean.
 */
async function drawColourWheel() {
  const size = 280;
  const address = await page.evaluate((size) => {
    const canvas = document.createElement('canvas');
    canvas.width = canvas.height = size;
    const context = canvas.getContext('2d');
    if (!context) throw new Error('This browser draws no pictures.');
    const picture = context.createImageData(size, size);
    for (let y = 0; y < size; y++) {
      for (let x = 0; x < size; x++) {
        const [right, up] = [x + 0.5 - size / 2, size / 2 - y - 0.5];
        const hue = (Math.atan2(up, right) / Math.PI) * 3 + 6;
        const saturation = Math.min(1, Math.hypot(right, up) / (size / 2 - 6));
        /** @param {number} shift */
        const channel = (shift) => {
          const part = (shift + hue) % 6;
          const shade = saturation * Math.max(0, Math.min(part, 4 - part, 1));
          return Math.round(4 + 251 * (1 - shade));
        };
        picture.data.set([channel(5), channel(3), channel(1), 255], (y * size + x) * 4);
      }
    }
    context.putImageData(picture, 0, 0);
    return canvas.toDataURL();
  }, size);
  write('src/assets/img/image-small.png', Buffer.from(address.split(',')[1], 'base64'));
}

/** Gives every launcher icon and splash picture of the phone projects our look, at its own size. */
async function drawPhonePictures() {
  const files = ['android/app/src/main/res', 'ios/App/App/Assets.xcassets']
    .filter((folder) => existsSync(folder))
    .flatMap((folder) =>
      readdirSync(folder, { recursive: true }).map((name) => join(folder, String(name))),
    )
    .filter((file) => /(ic_launcher\w*|AppIcon[^/]*|splash[^/]*)\.png$/.test(file));
  for (const file of files) {
    const header = readFileSync(file);
    const [width, height] = [header.readUInt32BE(16), header.readUInt32BE(20)];
    const drawing = file.includes('foreground')
      ? { ...logo(undefined, 0.46) }
      : /splash/i.test(file)
        ? logo('square', 0.25)
        : file.includes('round')
          ? logo('disc', 0.6)
          : logo(file.startsWith('ios') ? 'square' : 'rounded');
    write(file, await toPng(toSvg(drawing, width, height), width, height));
  }
}
