import type { PrintDocument } from "./document";

const SUBSTITUTIONS: [RegExp, string][] = [
  [/₹/g, "Rs."],
  [/€/g, "EUR "],
  [/£/g, "GBP "],
  [/¥/g, "JPY "],
  [/[‘’]/g, "'"],
  [/[“”]/g, '"'],
  [/[–—]/g, "-"],
  [/•/g, "*"],
  [/…/g, "..."],
  [/\u00a0/g, " "],
];

/** Receipt printers get 7-bit text only: what has no ASCII form here is left out. */
export function sanitizePrintText(text: string | null | undefined): string {
  let result = text ?? "";
  for (const [character, replacement] of SUBSTITUTIONS) {
    result = result.replace(character, replacement);
  }
  return result.replace(/[^\x20-\x7e\r\n]/g, "");
}

export function printColumnsForPaper(paperWidth: string | undefined): number {
  switch (paperWidth) {
    case "label_50x30":
      return 26;
    case "58mm":
      return 32;
    case "label_4x6":
      return 42;
    case "a4":
      return 64;
    default:
      return 48;
  }
}

/** "2x Masala Dosa          240.00": the amount is never cut, a long name is. */
export function padTwoColumns(left: string, right: string | undefined, width: number): string {
  let name = sanitizePrintText(left).trim();
  const amount = sanitizePrintText(right).trim();
  if (!amount) return name.slice(0, width);

  const room = Math.max(4, width - amount.length - 2);
  if (name.length > room) name = `${name.slice(0, room - 1)}.`;
  return name + " ".repeat(Math.max(1, width - name.length - amount.length)) + amount;
}

type BodyLayout = {
  columns: number;
  metaLine: (line: string) => string;
  /** Left out where the printer's language has no room for notes. */
  noteLine?: (note: string) => string;
};

/** Meta lines, items and totals as text, each block closed by a rule. */
export function bodyLines(document: PrintDocument, layout: BodyLayout): string[] {
  const { columns, metaLine, noteLine } = layout;
  const { metaLines = [], items = [], totals = [] } = document;
  const blocks = [
    metaLines.map(metaLine),
    items.flatMap((item) => [
      padTwoColumns(`${item.qty}x ${item.name}`, item.amount, columns),
      ...(noteLine ? (item.notes ?? []).map(noteLine) : []),
    ]),
    totals.map((total) => padTwoColumns(total.label, total.value, columns)),
  ];
  return blocks.flatMap((block) => (block.length ? [...block, "-".repeat(columns)] : []));
}

/** The whole document as text, for printers that get a page and not commands. */
export function buildPlainTextLines(document: PrintDocument): string[] {
  const columns = printColumnsForPaper(document.paperWidth ?? "a4");
  const head = [sanitizePrintText(document.title) || "Dizodad POS"];
  if (document.subtitle) head.push(sanitizePrintText(document.subtitle));
  if (document.orderBadge) head.push(`[ ${sanitizePrintText(document.orderBadge)} ]`);
  return [
    ...head,
    "-".repeat(columns),
    ...bodyLines(document, {
      columns,
      metaLine: (line) => sanitizePrintText(line).slice(0, columns),
      noteLine: (note) => `   + ${sanitizePrintText(note)}`.slice(0, columns),
    }),
    ...(document.footerLines ?? []).map(sanitizePrintText),
  ];
}
