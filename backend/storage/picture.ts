/**
 * What a picture opens to. A few kilobytes can hold one that takes gigabytes when somebody's page draws it, so its size is
 * looked up before it is stored. What a picture is, browsers tell by its first bytes, not by its name.
 */

/** The largest that is kept, in pixels: a phone's photo as it comes out of the camera. Screens send smaller ones. */
export const MOST_PIXELS = 25_000_000;

/** How many pixels a picture has; nothing for what browsers don't draw, and infinitely many where it doesn't say. */
export function pixelsOf(bytes: Uint8Array): number | undefined {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  try {
    for (const [isOne, read] of FORMATS) if (isOne(view)) return read(view);
    return undefined;
  } catch (error) {
    // It ends before it has told its size.
    if (error instanceof RangeError) return Number.POSITIVE_INFINITY;
    throw error;
  }
}

const says = (view: DataView, text: string, at = 0) =>
  view.byteLength >= at + text.length &&
  [...text].every((letter, n) => view.getUint8(at + n) === letter.charCodeAt(0));

type Format = [isOne: (view: DataView) => boolean, read: (view: DataView) => number];

const FORMATS: Format[] = [
  [(view) => says(view, "\x89PNG"), (view) => view.getUint32(16) * view.getUint32(20)],
  [(view) => says(view, "\xff\xd8\xff"), readJpeg],
  [(view) => says(view, "GIF8"), readGif],
  [(view) => says(view, "RIFF") && says(view, "WEBP", 8), readWebp],
  [isHeif, readHeif],
  [
    (view) => says(view, "BM"),
    (view) => Math.abs(view.getInt32(18, true) * view.getInt32(22, true)),
  ],
  // Icons and JPEG XL, which nobody photographs in.
  [(view) => says(view, "\0\0\x01\0"), () => Number.POSITIVE_INFINITY],
  [(view) => says(view, "\xff\x0a") || says(view, "JXL ", 4), () => Number.POSITIVE_INFINITY],
];

/** The size stands behind what the camera had to say, which may hold small pictures of its own. */
function readJpeg(view: DataView): number {
  let at = 2;
  while (true) {
    while (view.getUint8(at) !== 0xff) at++;
    while (view.getUint8(at) === 0xff) at++;
    const marker = view.getUint8(at++);
    const isFrame = marker >= 0xc0 && marker <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marker);
    if (isFrame) return view.getUint16(at + 3) * view.getUint16(at + 5);
    const hasNoLength = marker === 0x01 || (marker >= 0xd0 && marker <= 0xd8);
    if (!hasNoLength) at += view.getUint16(at);
  }
}

/** Browsers widen the screen that a GIF names to its first picture. */
function readGif(view: DataView): number {
  const colours = (flags: number) => (flags & 0x80 ? 3 * 2 ** ((flags & 7) + 1) : 0);
  const screen = view.getUint16(6, true) * view.getUint16(8, true);
  let at = 13 + colours(view.getUint8(10));
  while (view.getUint8(at) === 0x21) {
    at += 2;
    while (view.getUint8(at)) at += view.getUint8(at) + 1;
    at++;
  }
  return Math.max(screen, view.getUint16(at + 5, true) * view.getUint16(at + 7, true));
}

function readWebp(view: DataView): number {
  const three = (at: number) => view.getUint16(at, true) + view.getUint8(at + 2) * 65_536 + 1;
  if (says(view, "VP8X", 12)) return three(24) * three(27);
  if (says(view, "VP8L", 12)) {
    const packed = view.getUint32(21, true);
    return ((packed & 0x3fff) + 1) * (((packed >> 14) & 0x3fff) + 1);
  }
  return (view.getUint16(26, true) & 0x3fff) * (view.getUint16(28, true) & 0x3fff);
}

/** The same boxes hold films. What's in them stands behind the first. */
function isHeif(view: DataView): boolean {
  if (!says(view, "ftyp", 4)) return false;
  const end = Math.min(view.getUint32(0), 256, view.byteLength);
  for (let at = 8; at < end; at += 4) {
    if (/^(avi[fs]|hei[cxms]|hev[cxms]|m[is]f1)/.test(textAt(view, at))) return true;
  }
  return false;
}

/** AVIF and HEIC name the size of each of their parts; the whole is the largest. */
function readHeif(view: DataView): number {
  let box = 0;
  while (textAt(view, box + 4) !== "meta") box += Math.max(view.getUint32(box), 8);
  const end = box + view.getUint32(box);
  let most = 0;
  for (let at = box + 8; at < end; at++) {
    if (view.getUint32(at) !== 0x69737065) continue;
    most = Math.max(most, view.getUint32(at + 8) * view.getUint32(at + 12));
    at += 15;
  }
  return most || Number.POSITIVE_INFINITY;
}

const textAt = (view: DataView, at: number) =>
  String.fromCharCode(...[0, 1, 2, 3].map((n) => view.getUint8(at + n)));
