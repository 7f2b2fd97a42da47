/*
 * Lays a document out as lines of text, draws them on a canvas and packs the result into one bit
 * per dot for a receipt printer. `drawText` needs two passes: the first measures and wraps the
 * words, which gives the height, and the second draws on a page of that height. Both passes must
 * use the same fonts from `fontOf`, or lines would run past the edge. Where the browser offers no
 * canvas, the result is undefined.
 */
import type { PaperWidth, PrintDocument, PrintPicture } from "./document";
import { drawPage, grayOf } from "./drawn-page";

/** As large as the printer's own letters, of which 48 stand on wide paper. */
const BODY = 20;
const HEAD = 34;
const FONT = '"Courier New", monospace';
const GAP = 12;
/**
 * Grey runs from 0 for black to 255 for white, so 159 still prints and 160 stays paper. This
 * settles the soft edges that the canvas gives its letters.
 */
const DARK_BELOW = 160;

/**
 * A line without `left` is a rule across the paper.
 */
type Line = { left?: string; right?: string; size: number; isBold?: boolean; isCentred?: boolean };

/** The document in the letters of the device, for words that the printer has no letters for. */
export function drawText(document: PrintDocument, paper: PaperWidth): PrintPicture | undefined {
  // Both widths divide by 8, which `inDots` relies on: a row takes 48 or 72 whole bytes.
  const width = paper === "58mm" ? 384 : 576;
  let lines: Line[] = [];
  // This page of one dot serves just to lend a context for measuring.
  drawPage(1, 1, ({ context }) => {
    lines = layOut(document, width, (text, size, isBold) => {
      context.font = fontOf(size, isBold);
      return context.measureText(text).width;
    });
  });
  const height = lines.reduce((sum, line) => sum + heightOf(line), 0);
  const page = drawPage(width, height, ({ context }) => {
    let top = 0;
    context.textBaseline = "middle";
    for (const line of lines) {
      const { left, right, size, isBold, isCentred } = line;
      // A body line of size 20 is 28 dots high, so the first one is centred at 14, matching the
      // "middle" baseline.
      const middle = top + heightOf(line) / 2;
      context.font = fontOf(size, isBold);
      context.textAlign = isCentred ? "center" : "left";
      if (left === undefined) context.fillRect(0, middle, width, 2);
      else context.fillText(left, isCentred ? width / 2 : 0, middle);
      context.textAlign = "right";
      if (right) context.fillText(right, width, middle);
      top += heightOf(line);
    }
  });
  return page && inDots(grayOf(page), width, height);
}

const fontOf = (size: number, isBold = false) => `${isBold ? "bold " : ""}${size}px ${FONT}`;
/** Room for the signs above and below the letters of Hindi. */
const heightOf = ({ size }: Line) => Math.round(size * 1.4);

type Measure = (text: string, size: number, isBold?: boolean) => number;

function layOut(document: PrintDocument, width: number, measure: Measure): Line[] {
  const { metaLines = [], items = [], totals = [], footerLines = [] } = document;
  const rule: Line = { size: BODY };
  const centred = (text: string | undefined, size: number, isBold?: boolean) =>
    wrapText(text ?? "", width, (part) => measure(part, size, isBold)).map(
      (left): Line => ({ left, size, isBold, isCentred: true }),
    );
  const pair = (text: string, right = "", isBold = false): Line[] => {
    // On wide paper, an amount 60 dots wide leaves 576 - 60 - 12 = 504 for the name.
    const room = width - (right ? measure(right, BODY, isBold) + GAP : 0);
    const parts = wrapText(text, room, (part) => measure(part, BODY, isBold));
    // The amount stands beside the first part; wrapped parts below it get none.
    return parts.map((left, place) => ({ left, right: place ? "" : right, size: BODY, isBold }));
  };
  // The prefix has five characters of about 12 dots in Courier New at this size, hence the 60 dots
  // kept free.
  const note = (text: string): Line[] =>
    wrapText(text, width - 60, (part) => measure(part, BODY)).map((left) => ({
      left: `   + ${left}`,
      size: BODY,
    }));
  // An empty section leaves out its rule too, so no two rules follow each other for it.
  const block = (lines: Line[]) => (lines.length > 0 ? [...lines, rule] : []);

  return [
    ...centred(document.title, HEAD, true),
    ...centred(document.subtitle, BODY),
    ...centred(document.orderBadge, HEAD, true),
    rule,
    ...block(metaLines.flatMap((line) => pair(line))),
    ...block(
      items.flatMap(({ qty, name, amount, notes = [] }) => [
        ...pair(`${qty}x ${name}`, amount),
        ...notes.flatMap(note),
      ]),
    ),
    ...block(totals.flatMap(({ label, value, bold }) => pair(label, value, bold))),
    ...footerLines.flatMap((line) => centred(line, BODY)),
  ];
}

/** Breaks between words, and inside one that is wider than the paper. */
export function wrapText(text: string, room: number, measure: (part: string) => number): string[] {
  const lines: string[] = [];
  let line = "";
  // Splits after the white space, so "1x Tea" gives "1x " and "Tea" and joining the parts restores
  // the text.
  for (const word of text.split(/(?<=\s)/)) {
    // A space at the end does not count against the width, as it is cut off when the line is
    // stored.
    if (measure((line + word).trimEnd()) <= room) {
      line += word;
      continue;
    }
    if (line.trim()) lines.push(line.trimEnd());
    line = "";
    // Goes by whole written characters, so a Hindi vowel sign is not torn from its consonant.
    for (const { segment } of new Intl.Segmenter().segment(word)) {
      // The test for an empty line lets a single character wider than the room stand alone,
      // instead of storing an empty line before it.
      if (line && measure((line + segment).trimEnd()) > room) {
        lines.push(line);
        line = "";
      }
      line += segment;
    }
  }
  if (line.trim()) lines.push(line.trimEnd());
  return lines;
}

function inDots(gray: Uint8Array, widthDots: number, heightDots: number): PrintPicture {
  const rows = new Uint8Array((widthDots / 8) * heightDots);
  for (const [place, light] of gray.entries()) {
    // The leftmost dot is the highest bit: dot 10 falls in byte 1 and sets 0x80 >> 2, which is
    // 0x20.
    if (light < DARK_BELOW) rows[place >> 3] = (rows[place >> 3] ?? 0) | (0x80 >> (place & 7));
  }
  return { widthDots, heightDots, rows };
}
