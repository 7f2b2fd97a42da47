/*
 * Checks two page formats by decoding them again: readPwg and readPcl unpack a job without using
 * the encoders' code, and the result must match the drawn page. `difficultPage` supplies gray
 * pixels, one byte each with 255 for white, that press on the limits of run-length packing. The
 * last cases look at what surrounds the rows and at a rendered sheet.
 */
import { expect, test } from "vitest";
import { encodePclRaster, renderPclDocument } from "./pcl";
import { encodePwgRaster } from "./pwg-raster";

/** A page with everything that run lengths get wrong: long runs, long changes, both at a row's end. */
function difficultPage(width: number, height: number) {
  const page = new Uint8Array(width * height).fill(255);
  // Rows 3 and 4 are alike and can be sent as one repeated row; row 7 has 129 changing pixels, one
  // more than a single PWG group holds. The page needs eight rows, since a typed array silently
  // ignores writes past its end.
  for (let x = 0; x < width; x++) {
    page[3 * width + x] = x % 2 ? 0 : 255;
    page[4 * width + x] = x % 2 ? 0 : 255;
    page[5 * width + x] = (x * 37) % 256;
    page[6 * width + x] = x < width - 1 ? 0 : 255;
    page[7 * width + x] = x < 129 ? (x * 7) % 251 : 9;
  }
  return page;
}

function readPwg(file: Uint8Array) {
  // Sizes are big-endian, and pixels begin after a 4-byte mark and a header of 1796 bytes.
  const view = new DataView(file.buffer);
  const [width, height] = [view.getUint32(376), view.getUint32(380)];
  const page = new Uint8Array(width * height);
  let place = 1800;
  for (let row = 0; row < height; ) {
    const repeats = (file[place++] as number) + 1;
    const start = row * width;
    for (let x = 0; x < width; ) {
      const code = file[place++] as number;
      expect(code).not.toBe(128);
      const isRun = code < 128;
      // Codes 0 to 127 repeat the next pixel 1 to 128 times; 129 to 255 announce 128 down to 2
      // separate pixels.
      const count = isRun ? code + 1 : 257 - code;
      for (let n = 0; n < count; n++) page[start + x++] = file[isRun ? place : place++] as number;
      if (isRun) place++;
    }
    for (let n = 1; n < repeats; n++) page.copyWithin((row + n) * width, start, start + width);
    row += repeats;
  }
  expect(place).toBe(file.length);
  return page;
}

test.each([
  [300, 600],
  [129, 8],
  [1, 8],
])("a PWG page of %i by %i pixels arrives as it was drawn", (width, height) => {
  const page = difficultPage(width, height);
  const file = encodePwgRaster(page, width, height);
  expect(String.fromCharCode(...file.subarray(0, 13))).toBe("RaS2PwgRaster");
  expect(readPwg(file)).toEqual(page);
});

const RASTER_COMMAND = /^.\*b(\d+)([WY])/s;

/** The rows of a PCL job as text of 0 and 1, and what stands around them. */
function readPcl(job: Uint8Array) {
  let text = Array.from(job, (byte) => String.fromCharCode(byte)).join("");
  const rows: string[] = [];
  let around = "";
  while (text) {
    const [command, count, kind] = RASTER_COMMAND.exec(text) ?? [];
    if (!command) {
      around += text[0];
      text = text.slice(1);
      continue;
    }
    text = text.slice(command.length);
    if (kind === "Y") {
      for (let n = 0; n < Number(count); n++) rows.push("");
      continue;
    }
    const packed = Array.from(text.slice(0, Number(count)), (c) => c.charCodeAt(0));
    text = text.slice(Number(count));
    const bytes: number[] = [];
    while (packed.length) {
      const code = packed.shift() as number;
      // The reverse of PWG: codes above 128 mean a run, 255 being two copies, and lower ones copy
      // code + 1 bytes as they are.
      if (code > 128) bytes.push(...new Array(257 - code).fill(packed.shift()));
      else bytes.push(...packed.splice(0, code + 1));
    }
    rows.push(bytes.map((byte) => byte.toString(2).padStart(8, "0")).join(""));
  }
  return { rows, around };
}

test("a PCL printer puts black exactly where the page has it", () => {
  const [width, height] = [2400, 12];
  const page = difficultPage(width, height);
  const { rows } = readPcl(encodePclRaster(page, width, height));
  // Gray below 160 prints black. Blank bytes at a row's end are stripped, since the job leaves
  // them out, and a wholly blank row becomes an empty text.
  const black = (row: number) =>
    Array.from(page.subarray(row * width, (row + 1) * width), (gray) => (gray < 160 ? 1 : 0))
      .join("")
      .replace(/(0{8})+$/, "");
  // The blank rows at the end are left out.
  expect(rows).toEqual([0, 1, 2, 3, 4, 5, 6, 7].map(black));
});

test("a job name cannot end the job's header", () => {
  const blank = new Uint8Array(64).fill(255);
  const { rows, around } = readPcl(encodePclRaster(blank, 8, 8, 300, 'Bill "7"\r\n@PJL X'));
  expect(rows).toEqual([]);
  expect(around).toBe(
    '\x1b%-12345X@PJL JOB NAME="Bill 7@PJL X"\r\n@PJL ENTER LANGUAGE = PCL\r\n' +
      "\x1bE\x1b&l26A\x1b&l0O\x1b&l0E\x1b*t300R\x1b*r0F\x1b*r1A\x1b*b2M" +
      "\x1b*rC\f\x1bE\x1b%-12345X@PJL EOJ\r\n\x1b%-12345X",
  );
});

test("without a browser to draw with, a sheet still carries the text", () => {
  const { rows, around } = readPcl(renderPclDocument({ title: "I", barcodeValue: "A1" }));
  expect(around).toContain("\x1b*t150R");
  // The first line begins at 70, 80 with the letter I, three pixels a dot.
  expect(rows[79]).toBe("");
  expect(rows[80]?.slice(70, 85)).toBe("000111111111000");
  expect(rows[83]?.slice(70)).toBe("0000001110");
});
