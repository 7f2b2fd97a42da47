/*
 * Writes a label as command text in ZPL or TSPL and turns it into bytes. commonTexts picks the
 * words for both languages, using the cleaner that the encoder passes in, and each encoder places
 * them at its own coordinates. A small label has one line of detail above its barcode; a large one
 * runs down the page with `y` as the top of the next free row, and the barcode's place follows
 * from where `y` ends.
 */
import type { PrintDocument } from "./document";
import { sanitizePrintText } from "./print-text";

/** Small pieces of paper: a title, a line or two and a barcode, in the languages of label printers. */

const squeeze = (text: string, limit: number) => text.replace(/\s+/g, " ").trim().slice(0, limit);

/** What would begin a command or end the field has no place in a ZPL text. */
export const zplFieldText = (text: string | null | undefined, limit = 40) =>
  squeeze(sanitizePrintText(text).replace(/[\^~\\]/g, " "), limit);

/**
 * TSPL texts stand between double quotes, so a quote or backslash inside becomes an apostrophe.
 */
export const tsplFieldText = (text: string | null | undefined, limit = 40) =>
  squeeze(sanitizePrintText(text).replace(/["\\]/g, "'"), limit);

type FieldText = typeof zplFieldText;

/**
 * Any other width, or none, gives the small layout.
 */
const isLarge = (document: PrintDocument) => document.paperWidth === "label_4x6";

function commonTexts(document: PrintDocument, field: FieldText) {
  const { title, orderBadge, subtitle, barcodeValue, items = [], metaLines = [] } = document;
  const isLargeLabel = isLarge(document);
  const second = field(orderBadge || subtitle, isLargeLabel ? 36 : 26);
  const [firstItem] = items;
  // A barcode of blanks passes this fallback but is empty once cleaned; the second fallback in the
  // result catches it. "TABLE 7" becomes TABLE-7.
  const code = field(barcodeValue || orderBadge || "KV-2026-01", 24).replace(/\s+/g, "-");
  return {
    title: field(title, isLargeLabel ? 34 : 24) || "Dizodad POS",
    second,
    /** The one line that a small label has room for. */
    smallLine: firstItem
      ? field(`${firstItem.qty}x ${firstItem.name}`, 26)
      : second || field(metaLines[0], 26) || "BARCODE READY",
    code: code || "KV-2026-01",
  };
}

/**
 * Each command ends in CR LF, the last one too, and characters are cut to seven bits.
 */
function toBytes(commands: readonly string[]): Uint8Array {
  const text = commands.map((command) => `${command}\r\n`).join("");
  return Uint8Array.from(text, (character) => character.charCodeAt(0) & 0x7f);
}

const between = (value: number, least: number, most: number) =>
  Math.min(most, Math.max(least, value));

export function encodeZplLabel(document: PrintDocument): Uint8Array {
  const { metaLines = [], items = [], totals = [] } = document;
  const { title, second, smallLine, code } = commonTexts(document, zplFieldText);
  const text = (x: number, y: number, size: number, value: string) =>
    `^FO${x},${y}^A0N,${size},${size}^FD${value}^FS`;
  const head = (width: number, length: number) => [
    "^XA",
    "^CI28",
    `^PW${width}`,
    `^LL${length}`,
    "^LH0,0",
  ];
  const tail = ["^PQ1,0,1,Y", "^XZ"];

  if (!isLarge(document)) {
    const [total] = totals;
    // Only the first total is printed, beside the item line and cut to ten characters.
    return toBytes([
      ...head(400, 240),
      text(18, 14, 28, title),
      text(18, 48, 22, smallLine),
      ...(total?.value ? [text(270, 48, 22, zplFieldText(total.value, 10))] : []),
      `^FO24,84^BY2,3,86^BCN,86,Y,N,N^FD${code}^FS`,
      ...tail,
    ]);
  }

  const commands = [...head(812, 1218), text(36, 36, 44, title)];
  let y = 90;
  if (second) {
    commands.push(text(36, y, 32, second));
    y += 44;
  }
  commands.push(`^FO36,${y}^GB740,3,3^FS`);
  y += 20;
  for (const line of metaLines.slice(0, 5)) {
    commands.push(text(36, y, 26, zplFieldText(line, 44)));
    y += 34;
  }
  if (items.length) y += 8;
  for (const { qty, name, amount } of items.slice(0, 10)) {
    const line = zplFieldText(`${qty}x ${name}`, 44);
    // The amount is cleaned apart from the name, so a name that fills its 44 characters does not
    // push it out.
    commands.push(text(36, y, 28, amount ? `${line}  ${zplFieldText(amount)}` : line));
    y += 36;
  }
  // A second heading, five meta lines and ten items leave y at 692, so the barcode starts at 722;
  // a short label still has it at 620. The upper bound of 1008 keeps its 120 dots inside the
  // label's 1218.
  const row = between(y + 30, 620, 1008);
  commands.push(`^FO90,${row}^BY3,3,120^BCN,120,Y,N,N^FD${code}^FS`, ...tail);
  return toBytes(commands);
}

/**
 * Follows the ZPL layout with its own measures, but prints no totals.
 */
export function encodeTsplLabel(document: PrintDocument): Uint8Array {
  const { metaLines = [], items = [] } = document;
  const { title, second, smallLine, code } = commonTexts(document, tsplFieldText);
  const text = (x: number, y: number, font: number, value: string) =>
    `TEXT ${x},${y},"${font}",0,1,1,"${value}"`;
  const head = (size: string) => [`SIZE ${size}`, "GAP 2 mm, 0 mm", "DIRECTION 1", "CLS"];

  if (!isLarge(document)) {
    return toBytes([
      ...head("50 mm, 30 mm"),
      text(18, 14, 3, title),
      text(18, 48, 2, smallLine),
      `BARCODE 24,84,"128",82,1,0,2,2,"${code}"`,
      "PRINT 1,1",
    ]);
  }

  const commands = [...head("100 mm, 150 mm"), text(32, 32, 4, title)];
  let y = 80;
  if (second) {
    commands.push(text(32, y, 3, second));
    y += 40;
  }
  commands.push(`BAR 32,${y},736,3`);
  y += 20;
  for (const line of metaLines.slice(0, 5)) {
    commands.push(text(32, y, 2, tsplFieldText(line, 44)));
    y += 32;
  }
  for (const { qty, name, amount = "" } of items.slice(0, 10)) {
    commands.push(text(32, y, 3, tsplFieldText(`${qty}x ${name} ${amount}`, 42)));
    y += 36;
  }
  // The fullest label ends at y = 660, which puts the barcode at 688.
  const row = between(y + 28, 560, 960);
  commands.push(`BARCODE 72,${row},"128",110,1,0,3,3,"${code}"`, "PRINT 1,1");
  return toBytes(commands);
}
