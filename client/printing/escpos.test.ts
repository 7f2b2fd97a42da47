/*
 * Compares the complete output of encodeEscPosDocument, byte by byte, with what a printer should
 * receive in either dialect. One shared receipt is spread into most cases, which override single
 * fields. Text receipts pass through `readable`, which turns only the matched commands into
 * hexadecimal; the picture case compares raw numbers, as its dots are not text.
 */
import { expect, test } from "vitest";
import type { PrintDocument } from "./document";
import { encodeEscPosDocument } from "./escpos";

/**
 * The paper holds 32 characters a line, and this receipt strains that: a name and a meta line that
 * are too long, and signs outside ASCII that are dropped or spelt out.
 */
const receipt: PrintDocument = {
  title: "Café Madras",
  subtitle: "12 Church Street",
  orderBadge: "TABLE 7",
  metaLines: ["Bill 1042 · 14 Mar 2026, 20:15 · served by Ananthapadmanabhan"],
  items: [
    { qty: 2, name: "Butter Chicken with Extra Gravy and Naan", amount: "₹1,240.00" },
    { qty: 1, name: "पनीर Paneer", amount: "€ 12", notes: ["No onion – “Jain”"] },
  ],
  totals: [
    { label: "Subtotal", value: "₹1,252.00" },
    { label: "TOTAL", value: "₹1,252.00", bold: true },
  ],
  footerLines: ["Thank you!"],
  paperWidth: "58mm",
  openCashDrawer: true,
  drawerPin: 5,
};

/** Commands in angle brackets as hexadecimal, so that a receipt reads as it prints. */
function readable(bytes: Uint8Array, commands: RegExp): string {
  const text = Array.from(bytes, (byte) => String.fromCharCode(byte)).join("");
  return text.replace(commands, (command) => {
    const hex = Array.from(command, (c) => c.charCodeAt(0).toString(16).padStart(2, "0"));
    return `<${hex.join(" ")}>`;
  });
}

// biome-ignore lint/suspicious/noControlCharactersInRegex: printer commands begin with them
const ESC_POS = /\x1b@|\x1b[taE].|\x1d!.|\x1dVB.|\x1bp...|\x1bB../gs;
// biome-ignore lint/suspicious/noControlCharactersInRegex: printer commands begin with them
const STAR = /\x1b@|\x1b\x1da.|\x1b[EF]|\x1bi..|\x1bd.|\x07|\x1b\x1e/gs;

test("a receipt in ESC/POS: long names are cut, amounts are not, currencies are spelt out", () => {
  // The meta line is cut at 32 characters while its two middle dots still count; they are dropped
  // afterwards, so 30 characters remain.
  expect(readable(encodeEscPosDocument(receipt), ESC_POS)).toBe(`\
<1b 40><1b 74 00><1b 61 01><1b 45 01><1d 21 11>Caf Madras
<1d 21 00><1b 45 00>12 Church Street

<1b 45 01><1d 21 11>TABLE 7
<1d 21 00><1b 45 00><1b 61 00>--------------------------------
Bill 1042  14 Mar 2026, 20:15 
--------------------------------
2x Butter Chicken .  Rs.1,240.00
1x  Paneer               EUR  12
   + No onion - "Jain"
--------------------------------
Subtotal             Rs.1,252.00
<1b 45 01>TOTAL                Rs.1,252.00
<1b 45 00>--------------------------------
<1b 61 01>Thank you!
<1b 61 00>


<1d 56 42 00><1b 70 01 19 fa>`);
});

test("the same receipt in StarPRNT has its own commands and one drawer pulse", () => {
  // Empty lists leave out their closing rules too, so one rule stands above the totals. The
  // receipt still asks for drawer pin 5 and gets the single Star pulse.
  const bytes = encodeEscPosDocument({ ...receipt, dialect: "starprnt", metaLines: [], items: [] });
  expect(readable(bytes, STAR)).toBe(`\
<1b 40><1b 1d 61 01><1b 45><1b 69 01 01>Caf Madras
<1b 69 00 00><1b 46>12 Church Street

<1b 45><1b 69 01 01>TABLE 7
<1b 69 00 00><1b 46><1b 1d 61 00>--------------------------------
Subtotal             Rs.1,252.00
<1b 45>TOTAL                Rs.1,252.00
<1b 46>--------------------------------
<1b 1d 61 01>Thank you!
<1b 1d 61 00>


<1b 64 03><07>`);
});

test("ringing the kitchen buzzer cuts no paper when told so", () => {
  const job = {
    title: "Ring",
    ringKitchenBuzzer: true,
    cutPaper: false,
    paperWidth: "80mm",
  } as const;
  // One of the four line feeds ends the rule of 48 dashes; the other three feed the paper.
  expect(readable(encodeEscPosDocument(job), ESC_POS)).toBe(
    `<1b 40><1b 74 00><1b 42 03 03><1b 61 01><1b 45 01><1d 21 11>Ring\n<1d 21 00><1b 45 00><1b 61 00>${"-".repeat(48)}\n\n\n\n`,
  );
});

test("a drawn bill goes out in bands that small printers can hold, and is cut once", () => {
  // Twelve dots fill two bytes a row, so 130 rows make 260 bytes: a band of 256 and one of 4.
  const rows = Uint8Array.from({ length: 2 * 130 }, (_, place) => place & 0xff);
  const picture = { widthDots: 12, heightDots: 130, rows };
  const bytes = [...encodeEscPosDocument({ ...receipt, picture })];
  const end = [0x0a, 0x0a, 0x0a, 0x1d, 0x56, 0x42, 0x00, 0x1b, 0x70, 0x01, 0x19, 0xfa];
  expect(bytes).toEqual([
    ...[0x1b, 0x40, 0x1b, 0x74, 0x00],
    ...[0x1d, 0x76, 0x30, 0x00, 2, 0, 128, 0, ...rows.subarray(0, 256)],
    ...[0x1d, 0x76, 0x30, 0x00, 2, 0, 2, 0, ...rows.subarray(256)],
    ...end,
  ]);
  const star = [...encodeEscPosDocument({ picture, dialect: "starprnt" })];
  // The slice skips the two bytes of INIT; the zero after the sizes belongs to the Star header,
  // and 0, 1 are the first dots.
  expect(star.slice(2, 13)).toEqual([0x1b, 0x1d, 0x53, 0x01, 2, 0, 128, 0, 0, 0, 1]);
});
