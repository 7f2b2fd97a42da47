/*
 * Draws a page with one byte per dot, row after row, 255 for white and 0 for black. Text goes from
 * the top down, then a centred barcode below it if there is room. Both are drawn by block, which
 * cuts off what passes the right or bottom edge.
 */
import { encodeCode128 } from "./code128";
import { forEachDot } from "./glyphs";
import { sanitizePrintText } from "./print-text";

type Options = { scale: number; marginX: number; startY: number; barcodeValue?: string };

/** Lines of text on a white page, drawn without the help of a browser. */
export function renderBitmapText(
  lines: readonly string[],
  width: number,
  height: number,
  { scale, marginX, startY, barcodeValue }: Options,
): Uint8Array {
  const page = new Uint8Array(width * height).fill(255);
  const block = (x: number, y: number, blockWidth: number, blockHeight: number) => {
    const end = Math.min(x + blockWidth, width);
    for (let row = y; row < y + blockHeight && row < height; row++) {
      if (x < end) page.fill(0, row * width + x, row * width + end);
    }
  };

  const cell = 6 * scale;
  // With width 384, marginX 8 and scale 2, a cell is 12 dots and this is ceil(356 / 12) = 30.
  const fitting = Math.ceil((width - 2 * marginX - cell) / cell);
  let y = startY;
  for (const line of lines) {
    // No line begins in the lowest 100 rows; the lines left over are dropped.
    if (y >= height - 100) break;
    const top = y;
    forEachDot(sanitizePrintText(line), 6, fitting, (column, row) => {
      block(marginX + column * scale, top + row * scale, scale, scale);
    });
    y += 9 * scale;
  }

  if (barcodeValue && y + 60 < height) {
    const modules = encodeCode128(barcodeValue);
    const fittingSize = Math.floor((width - 2 * marginX) / modules.length);
    const size = Math.min(5, Math.max(2, fittingSize));
    // With 123 modules, width 384 and marginX 8, a module is floor(368 / 123) = 2 dots wide and
    // the bars begin at floor((384 - 246) / 2) = 69.
    const left = Math.max(8, Math.floor((width - modules.length * size) / 2));
    const barHeight = Math.min(90, height - y - 24);
    for (const [place, isDark] of modules.entries()) {
      if (isDark) block(left + place * size, y + 8, size, barHeight);
    }
  }
  return page;
}
