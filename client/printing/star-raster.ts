/*
 * Turns a print document into the byte stream of a Star raster job, one bit per dot and one
 * command per dot row. A document that already carries a picture is sent as it is; otherwise its
 * text becomes lines, the lines are drawn as dots into a packed bitmap, and a barcode is added
 * below them if there is a value. The encoder then frames each row between the start and end
 * commands. Drawing and encoding share one layout: rows follow each other without gaps, each
 * padded to whole bytes, with the leftmost dot in the highest bit.
 */
import { encodeCode128 } from "./code128";
import type { PrintDocument, PrintPicture } from "./document";
import { forEachDot } from "./glyphs";
import { bodyLines, sanitizePrintText } from "./print-text";

/**
 * Serves as the left margin of the text and also as the blank space above the first line.
 */
const LEFT = 12;
/**
 * The column counts in starRasterColumns follow from this width: 576 dots give ceil((576 - 8 - 12
 * - 12) / 12) = 46 cells and 384 dots give 30. Change one and the other must change too, or the
 * dashes and cut lines no longer match what is drawn.
 */
const CELL = 12;
const LINE = 20;

/** How many characters a row of the picture holds. */
export const starRasterColumns = (paperWidth: string | undefined) =>
  paperWidth === "58mm" ? 30 : 46;

/** The receipt as a picture in black and white, for Star printers that take nothing else. */
export function encodeStarRasterDocument(document: PrintDocument): Uint8Array {
  // A ready picture skips all text layout, so its title, items and barcode are not drawn here. Its
  // rows must be packed at ceil(widthDots / 8) bytes each, because the loop below slices them at
  // that step.
  const { widthDots, heightDots: height, rows } = document.picture ?? drawText(document);
  const rowBytes = Math.ceil(widthDots / 8);
  // Cutting is the default: only an explicit false leaves the cut bytes out, while an undefined
  // cutPaper still cuts. The drawer is the opposite and needs a truthy flag; its byte comes after
  // the command that closes the raster part.
  const end = [
    ...(document.cutPaper !== false ? [0x1b, 0x2a, 0x72, 0x65, 0x31, 0x33, 0x00] : []),
    ...[0x1b, 0x2a, 0x72, 0x42],
    ...(document.openCashDrawer ? [0x07] : []),
  ];
  const start = [0x52, 0x41, 0x43].flatMap((command) => [0x1b, 0x2a, 0x72, command]);
  // The size is exact, since each row costs its data plus a 3-byte header. At 576 dots a row takes
  // 72 + 3 = 75 bytes, after 12 start bytes.
  const bytes = new Uint8Array(start.length + height * (rowBytes + 3) + end.length);
  bytes.set(start);
  for (let row = 0; row < height; row++) {
    const place = start.length + row * (rowBytes + 3);
    // The row length goes out as two bytes, low byte first, so 72 is sent as 72, 0.
    bytes.set([0x62, rowBytes & 0xff, rowBytes >> 8], place);
    bytes.set(rows.subarray(row * rowBytes, (row + 1) * rowBytes), place + 3);
  }
  bytes.set(end, bytes.length - end.length);
  return bytes;
}

/**
 * Lays out the receipt from top to bottom and returns it in the same shape as a ready-made
 * picture. The height has to be known before drawing because the bitmap is allocated once.
 */
function drawText(document: PrintDocument): PrintPicture {
  const width = document.paperWidth === "58mm" ? 384 : 576;
  const rowBytes = width / 8;
  const lines = receiptLines(document);
  const textHeight = LEFT + lines.length * LINE;
  const { barcodeValue } = document;
  // The 86 extra dots hold the barcode. With 10 lines the text ends at 212, the bars run from 220
  // to 276, and the picture is 322 high. Short receipts are padded to at least 80 rows.
  const height = Math.max(80, lines.length * LINE + 36 + (barcodeValue ? 86 : 0));
  const picture = new Uint8Array(rowBytes * height);
  const paint = (x: number, y: number) => {
    const place = y * rowBytes + (x >> 3);
    // Dots are merged with OR so that neighbours in the same byte survive. For x = 10 the byte is
    // 1 and the bit is 0x80 >> 2 = 0x20.
    picture[place] = (picture[place] ?? 0) | (0x80 >> (x & 7));
  };
  // Clipping at the right edge matters because the bitmap has no gap between rows: a dot at x =
  // width would appear at the start of the next row.
  const block = (x: number, y: number, blockWidth: number, blockHeight: number) => {
    for (let row = y; row < y + blockHeight && row < height; row++) {
      for (let column = x; column < x + blockWidth && column < width; column++) paint(column, row);
    }
  };

  // A cell is drawn while its end stays clear of the last 8 dots.
  const fitting = Math.ceil((width - 8 - LEFT - CELL) / CELL);
  for (const [number, line] of lines.entries()) {
    const top = LEFT + number * LINE;
    // Glyphs are requested at half the cell width because each of their dots is painted as a 2 by
    // 2 block, which brings them back to 12 dots per cell.
    forEachDot(line, CELL / 2, fitting, (column, row) => {
      block(LEFT + column * 2, top + row * 2, 2, 2);
    });
  }
  if (barcodeValue) {
    const modules = encodeCode128(barcodeValue);
    // Bars are 2 to 4 dots wide, as wide as fits with 32 dots kept free. For 200 modules on 576
    // dots, floor(544 / 200) = 2, so the code is 400 dots wide and starts at (576 - 400) / 2 = 88.
    const size = Math.min(4, Math.max(2, Math.floor((width - 32) / modules.length)));
    const left = Math.max(8, Math.floor((width - modules.length * size) / 2));
    for (const [place, isDark] of modules.entries()) {
      if (isDark) block(left + place * size, textHeight + 8, size, 56);
    }
  }

  return { widthDots: width, heightDots: height, rows: picture };
}

/**
 * Builds the lines in print order: title, optional subtitle and badge, a rule, the body, then the
 * footer. The final map cleans every line, which is what covers the subtitle and badge, as they
 * are added raw. Those two and the title are not cut to the column count here.
 */
function receiptLines(document: PrintDocument): string[] {
  const columns = starRasterColumns(document.paperWidth);
  const { title, subtitle, orderBadge, footerLines = [] } = document;
  return [
    sanitizePrintText(title) || "Dizodad POS",
    ...(subtitle ? [subtitle] : []),
    ...(orderBadge ? [`[ ${orderBadge} ]`] : []),
    "-".repeat(columns),
    ...bodyLines(document, {
      columns,
      metaLine: (line) => sanitizePrintText(line).slice(0, columns),
      // The prefix counts towards the width, so a note keeps at most 42 characters on 80mm paper
      // and 26 on 58mm.
      noteLine: (note) => `  + ${sanitizePrintText(note)}`.slice(0, columns),
    }),
    ...footerLines.map((line) => sanitizePrintText(line).slice(0, columns)),
  ].map((line) => sanitizePrintText(line));
}
