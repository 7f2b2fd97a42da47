/*
 * Turns a document into the bytes of one receipt job, either as text in fixed columns or, if it
 * carries a picture, as raster bands in place of the text. Both dialects share one layout, which
 * reads its commands from the table that the dialect selects. The helpers append to one byte
 * array, so the order of calls is the order at the printer: reset, buzzer, body, feed, cut,
 * drawer.
 */
import type { PrintDocument, PrintPicture } from "./document";
import { padTwoColumns, printColumnsForPaper, sanitizePrintText } from "./print-text";

/**
 * The layout picks this table or the Star one and reads it by key, so a command that both dialects
 * use needs the same key in both.
 */
export const ESC_POS_COMMANDS = {
  INIT: [0x1b, 0x40],
  CODEPAGE_PC437: [0x1b, 0x74, 0x00],
  ALIGN_LEFT: [0x1b, 0x61, 0x00],
  ALIGN_CENTER: [0x1b, 0x61, 0x01],
  ALIGN_RIGHT: [0x1b, 0x61, 0x02],
  BOLD_ON: [0x1b, 0x45, 0x01],
  BOLD_OFF: [0x1b, 0x45, 0x00],
  DOUBLE_HW: [0x1d, 0x21, 0x11],
  NORMAL_SIZE: [0x1d, 0x21, 0x00],
  CUT_PARTIAL: [0x1d, 0x56, 0x42, 0x00],
  // 50 ms on, 500 ms off
  DRAWER_PIN2: [0x1b, 0x70, 0x00, 0x19, 0xfa],
  DRAWER_PIN5: [0x1b, 0x70, 0x01, 0x19, 0xfa],
  KITCHEN_BUZZER: [0x1b, 0x42, 0x03, 0x03],
} as const;

/** Star printers have no code page to choose and one drawer command for both connectors. */
export const STAR_PRNT_COMMANDS = {
  INIT: [0x1b, 0x40],
  ALIGN_LEFT: [0x1b, 0x1d, 0x61, 0x00],
  ALIGN_CENTER: [0x1b, 0x1d, 0x61, 0x01],
  ALIGN_RIGHT: [0x1b, 0x1d, 0x61, 0x02],
  BOLD_ON: [0x1b, 0x45],
  BOLD_OFF: [0x1b, 0x46],
  DOUBLE_HW: [0x1b, 0x69, 0x01, 0x01],
  NORMAL_SIZE: [0x1b, 0x69, 0x00, 0x00],
  CUT_PARTIAL: [0x1b, 0x64, 0x03],
  DRAWER_PIN2: [0x07],
  KITCHEN_BUZZER: [0x1b, 0x1e],
} as const;

/** The document in the text commands of ESC/POS or, for the dialect `starprnt`, of StarPRNT. */
export function encodeEscPosDocument(document: PrintDocument): Uint8Array {
  const isStar = document.dialect === "starprnt";
  const commands = isStar ? STAR_PRNT_COMMANDS : ESC_POS_COMMANDS;
  const columns = printColumnsForPaper(document.paperWidth);
  const rule = "-".repeat(columns);
  const { metaLines = [], items = [], totals = [], footerLines = [] } = document;

  const bytes: number[] = [];
  // Spreading passes each byte as an argument, which engines limit; bands keep that number small.
  const send = (...sequences: (readonly number[])[]) => {
    for (const sequence of sequences) bytes.push(...sequence);
  };
  const line = (text = "") => {
    for (const character of sanitizePrintText(text)) bytes.push(character.charCodeAt(0) & 0x7f);
    bytes.push(0x0a);
  };
  const headline = (text: string | undefined) => {
    send(commands.BOLD_ON, commands.DOUBLE_HW);
    line(text);
    send(commands.NORMAL_SIZE, commands.BOLD_OFF);
  };

  // Meta lines, items and totals each bring their own closing rule, so an empty block leaves no
  // doubled rule.
  const sendText = () => {
    send(commands.ALIGN_CENTER);
    headline(document.title);
    if (document.subtitle) line(document.subtitle);
    if (document.orderBadge) {
      line();
      headline(document.orderBadge);
    }

    send(commands.ALIGN_LEFT);
    line(rule);
    if (metaLines.length) {
      for (const text of metaLines) line(text.slice(0, columns));
      line(rule);
    }
    if (items.length) {
      for (const item of items) {
        line(padTwoColumns(`${item.qty}x ${item.name}`, item.amount, columns));
        for (const note of item.notes ?? []) {
          // Sanitized before the cut, because spelling out a sign such as € makes the text longer.
          line(`   + ${sanitizePrintText(note)}`.slice(0, columns));
        }
      }
      line(rule);
    }
    if (totals.length) {
      for (const total of totals) {
        if (total.bold) send(commands.BOLD_ON);
        line(padTwoColumns(total.label, total.value, columns));
        if (total.bold) send(commands.BOLD_OFF);
      }
      line(rule);
    }
    if (footerLines.length) {
      send(commands.ALIGN_CENTER);
      for (const text of footerLines) line(text);
      send(commands.ALIGN_LEFT);
    }
  };

  send(commands.INIT);
  if (!isStar) send(ESC_POS_COMMANDS.CODEPAGE_PC437);
  if (document.ringKitchenBuzzer) send(commands.KITCHEN_BUZZER);

  if (document.picture) {
    for (const band of pictureBands(document.picture, isStar)) send(band);
  } else {
    sendText();
  }

  // The cutter sits above the print head: feed the last line past it.
  line();
  line();
  line();
  // Only an explicit false keeps the paper whole; undefined cuts.
  if (document.cutPaper !== false) send(commands.CUT_PARTIAL);
  if (document.openCashDrawer) {
    // Any pin but 5, or none given, means pin 2.
    const usesPin5 = !isStar && document.drawerPin === 5;
    send(usesPin5 ? ESC_POS_COMMANDS.DRAWER_PIN5 : commands.DRAWER_PIN2);
  }
  return Uint8Array.from(bytes);
}

const ROWS_A_BAND = 128;

/** Small printers hold a few centimetres of paper in memory, so a long bill arrives in bands. */
function* pictureBands({ widthDots, heightDots, rows }: PrintPicture, isStar: boolean) {
  // Rows are packed eight dots a byte, with the last byte filled up: 12 dots take 2 bytes.
  const rowBytes = Math.ceil(widthDots / 8);
  const command = isStar ? [0x1b, 0x1d, 0x53, 0x01] : [0x1d, 0x76, 0x30, 0x00];
  for (let top = 0; top < heightDots; top += ROWS_A_BAND) {
    const height = Math.min(ROWS_A_BAND, heightDots - top);
    // Low byte first: 576 dots and 128 rows give 72, 0, 128, 0.
    const sizes = [rowBytes & 0xff, rowBytes >> 8, height & 0xff, height >> 8];
    // `rows` must hold heightDots * rowBytes bytes. subarray clamps without an error, and the
    // printer would then take the commands that follow for the missing dots.
    const dots = rows.subarray(top * rowBytes, (top + height) * rowBytes);
    yield [...command, ...sizes, ...(isStar ? [0] : []), ...dots];
  }
}
