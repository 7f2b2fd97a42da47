/*
 * Turns a receipt or picture into one PCL page, wrapped in PJL commands. The page is drawn on a
 * canvas at 300 dpi, or built from bitmap text at 150 dpi where no canvas comes back. Both yield
 * gray pixels, which the encoder thresholds, packs and sends row by row.
 */
import { renderBitmapText } from "./bitmap-text";
import type { PrintDocument } from "./document";
import { barSize, drawPage, grayOf, placePicture } from "./drawn-page";
import { buildPlainTextLines, sanitizePrintText } from "./print-text";
import { GrowingBytes, packedRoom, packRow } from "./run-length";

const ESC = "\x1b";
const DARK_BELOW = 160;
/**
 * PackBits control bytes: a run of 3 becomes 254, a literal stretch of 3 becomes 2.
 */
const CODES = {
  run: (length: number) => (257 - length) & 0xff,
  literal: (length: number) => length - 1,
  shortestLiteral: 1,
} as const;

/** The document as a picture of a sheet, for laser printers without a driver. */
export function renderPclDocument(document: PrintDocument): Uint8Array {
  const lines = buildPlainTextLines({ ...document, paperWidth: "a4" });
  const jobName = document.title || "Dizodad";
  const canvas = drawPage(2400, 3300, (pen) => {
    if (document.picture) return placePicture(pen, document.picture, 300);
    const { text, bars, width, height } = pen;
    const [title = "", ...rest] = lines;
    text(title, width / 2, 200, "bold 58px", "center");
    let y = 272;
    for (const line of rest) {
      // At most 60 lines fit: the last is drawn at 272 + 59 * 46 = 2986. That leaves y at 3032, so
      // the bars start at 3056 and their text at 3204.
      if (y > 3020) break;
      text(line, 180, y, "34px");
      y += 46;
    }
    const { barcodeValue } = document;
    if (!barcodeValue || y + 150 >= height) return;
    const { size, total } = barSize(barcodeValue, 1600, 3, 7);
    y += 24;
    bars(barcodeValue, { y, height: 110, size, left: Math.floor((width - total) / 2) });
    text(sanitizePrintText(barcodeValue), width / 2, y + 148, "bold 30px", "center");
  });
  if (canvas) return encodePclRaster(grayOf(canvas), 2400, 3300, 300, jobName);

  const { barcodeValue } = document;
  const page = { scale: 3, marginX: 70, startY: 80, barcodeValue };
  // Half the pixels at half the resolution cover the same 8 by 11 inches.
  return encodePclRaster(renderBitmapText(lines, 1200, 1650, page), 1200, 1650, 150, jobName);
}

export function encodePclRaster(
  gray: Uint8Array,
  width: number,
  height: number,
  dpi = 300,
  jobName = "Dizodad",
): Uint8Array {
  // A quote or line break would end the quoted PJL name early.
  const name =
    sanitizePrintText(jobName)
      .replace(/["\r\n]/g, "")
      .slice(0, 40) || "Dizodad";
  const job = new GrowingBytes();
  job.pushText(`${ESC}%-12345X@PJL JOB NAME="${name}"\r\n@PJL ENTER LANGUAGE = PCL\r\n`);
  job.pushText(
    `${ESC}E${ESC}&l26A${ESC}&l0O${ESC}&l0E${ESC}*t${dpi}R${ESC}*r0F${ESC}*r1A${ESC}*b2M`,
  );
  const packed = new Uint8Array(packedRoom(Math.ceil(width / 8)));
  let blankRows = 0;
  for (let y = 0; y < height; y++) {
    const row = blackBits(gray.subarray(y * width, (y + 1) * width));
    if (row.length === 0) {
      blankRows++;
      continue;
    }
    // Blank rows are only counted, then skipped in one move before the next black row. Those at
    // the end need none, since the form feed ejects the page.
    if (blankRows) job.pushText(`${ESC}*b${blankRows}Y`);
    blankRows = 0;
    const length = packRow(row, packed, 0, CODES);
    job.pushText(`${ESC}*b${length}W`);
    job.push(packed.subarray(0, length));
  }
  job.pushText(`${ESC}*rC\f${ESC}E${ESC}%-12345X@PJL EOJ\r\n${ESC}%-12345X`);
  return job.done();
}

/** A row in one bit a pixel, up to its last black one. */
function blackBits(pixels: Uint8Array): Uint8Array {
  const row = new Uint8Array(Math.ceil(pixels.length / 8));
  let length = 0;
  for (let x = 0; x < pixels.length; x++) {
    if ((pixels[x] as number) >= DARK_BELOW) continue;
    // The leftmost pixel is the highest bit: x = 10 sets 0x20 in byte 1, and the length becomes 2.
    row[x >> 3] = (row[x >> 3] as number) | (0x80 >> (x & 7));
    length = (x >> 3) + 1;
  }
  return row.subarray(0, length);
}
