import { GrowingBytes, packedRoom, packRow } from "./run-length";

const HEADER_BYTES = 1796;

export type PageSize = { width: number; height: number };

const A4 = { pageSizePt: { width: 595, height: 842 }, pageSizeName: "iso_a4_210x297mm" };

// A stretch of 129 pixels would be counted as 128, which the format keeps for something else: so 128 are the most.
const CODES = {
  run: (length: number) => length - 1,
  literal: (length: number) => 257 - length,
  shortestLiteral: 2,
} as const;

/** One page of gray pixels (0 black, 255 white) in the PWG Raster Format, which every driverless printer takes. */
export function encodePwgRaster(
  gray: Uint8Array,
  width: number,
  height: number,
  dpi = 300,
  pageSizePt: PageSize = A4.pageSizePt,
  pageSizeName = A4.pageSizeName,
): Uint8Array {
  const file = new GrowingBytes();
  file.pushText("RaS2");
  file.push(pageHeader(width, height, dpi, pageSizePt, pageSizeName));
  for (let row = 0; row < height; ) {
    const pixels = gray.subarray(row * width, (row + 1) * width);
    let end = row + 1;
    while (end < height && end - row < 256 && isSameRow(gray, row * width, end * width, width)) {
      end++;
    }
    const { target, start } = file.reserve(packedRoom(width) + 1);
    target[start] = end - row - 1;
    file.took(packRow(pixels, target, start + 1, CODES));
    row = end;
  }
  return file.done();
}

function isSameRow(gray: Uint8Array, first: number, second: number, width: number): boolean {
  for (let x = 0; x < width; x++) {
    if (gray[first + x] !== gray[second + x]) return false;
  }
  return true;
}

function pageHeader(
  width: number,
  height: number,
  dpi: number,
  pageSizePt: PageSize,
  pageSizeName: string,
): Uint8Array {
  const header = new Uint8Array(HEADER_BYTES);
  const view = new DataView(header.buffer);
  // The format counts from the start of the file, which has the four letters before this header.
  const number = (offset: number, value: number) => view.setUint32(offset - 4, value);
  const text = (offset: number, value: string) => {
    for (const [place, character] of [...value.slice(0, 63)].entries()) {
      header[offset - 4 + place] = character.charCodeAt(0) & 0x7f;
    }
  };
  text(4, "PwgRaster");
  number(280, dpi);
  number(284, dpi);
  number(344, 1); // copies
  number(356, pageSizePt.width);
  number(360, pageSizePt.height);
  number(376, width);
  number(380, height);
  number(388, 8); // bits per colour
  number(392, 8); // bits per pixel
  number(396, width); // bytes per line
  number(404, 18); // gray
  number(424, 1); // colours
  number(456, 1); // pages
  number(460, 1); // not mirrored, across and along the paper
  number(464, 1);
  number(484, 0xffffff); // white
  number(488, 4); // normal quality
  text(1736, pageSizeName);
  return header;
}
