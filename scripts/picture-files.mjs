// The two picture formats that the browser doesn't write itself.

/**
 * An icon file that holds one PNG for each size.
 * @param {{ size: number, png: Buffer }[]} pictures
 */
export function toIco(pictures) {
  const head = Buffer.alloc(6 + 16 * pictures.length);
  head.writeUInt16LE(1, 2);
  head.writeUInt16LE(pictures.length, 4);
  let offset = head.length;
  pictures.forEach(({ size, png }, index) => {
    const entry = 6 + 16 * index;
    head.writeUInt8(size, entry);
    head.writeUInt8(size, entry + 1);
    head.writeUInt16LE(1, entry + 4);
    head.writeUInt16LE(32, entry + 6);
    head.writeUInt32LE(png.length, entry + 8);
    head.writeUInt32LE(offset, entry + 12);
    offset += png.length;
  });
  return Buffer.concat([head, ...pictures.map(({ png }) => png)]);
}

/**
 * An endless animation.
 * @param {{ size: number, palette: number[][], frames: number[][], delay: number }} animation
 *   A square of palette indices for each frame, and the milliseconds that each is shown.
 */
export function toGif({ size, palette, frames, delay }) {
  const depth = Math.max(2, Math.ceil(Math.log2(palette.length)));
  const colours = Array.from({ length: 2 ** depth }, (_, index) => palette[index] ?? [0, 0, 0]);
  const bytes = [
    ...Buffer.from('GIF89a'),
    ...short(size),
    ...short(size),
    0x80 | (depth - 1),
    0,
    0,
    ...colours.flat(),
    ...[0x21, 0xff, 11, ...Buffer.from('NETSCAPE2.0'), 3, 1, 0, 0, 0],
  ];
  for (const pixels of frames) {
    bytes.push(0x21, 0xf9, 4, 0x04, ...short(delay / 10), 0, 0);
    bytes.push(0x2c, 0, 0, 0, 0, ...short(size), ...short(size), 0, depth);
    const data = compress(pixels, depth);
    for (let at = 0; at < data.length; at += 255) {
      const block = data.slice(at, at + 255);
      bytes.push(block.length, ...block);
    }
    bytes.push(0);
  }
  return Buffer.from([...bytes, 0x3b]);
}

/** @param {number} value */
const short = (value) => [value & 0xff, value >> 8];

/**
 * LZW with code widths that grow up to 12 bits, as the format asks for.
 * @param {number[]} pixels
 * @param {number} depth
 */
function compress(pixels, depth) {
  const clear = 2 ** depth;
  const end = clear + 1;
  /** @type {number[]} */
  const bytes = [];
  let buffer = 0;
  let filled = 0;
  let width = depth + 1;
  /** @type {Map<number, number>} */
  let codes = new Map();
  let next = end + 1;

  /** @param {number} code */
  const write = (code) => {
    buffer |= code << filled;
    filled += width;
    for (; filled >= 8; filled -= 8, buffer >>>= 8) bytes.push(buffer & 0xff);
  };

  write(clear);
  let prefix = pixels[0];
  for (const pixel of pixels.slice(1)) {
    const pair = (prefix << 8) | pixel;
    const known = codes.get(pair);
    if (known !== undefined) {
      prefix = known;
      continue;
    }
    write(prefix);
    prefix = pixel;
    if (next === 4096) {
      write(clear);
      codes = new Map();
      next = end + 1;
      width = depth + 1;
      continue;
    }
    if (next === 2 ** width) width += 1;
    codes.set(pair, next++);
  }
  write(prefix);
  write(end);
  if (filled > 0) bytes.push(buffer & 0xff);
  return bytes;
}
