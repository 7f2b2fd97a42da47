import type { PrintDocument, PrinterRecord } from "./document";
import { drawText } from "./drawn-text";
import { resolvePrinterProfile } from "./profile";

/** Latin letters that have no plain one inside them. */
const LETTERS: Record<string, string> = {
  ä: "ae",
  ö: "oe",
  ü: "ue",
  ß: "ss",
  æ: "ae",
  œ: "oe",
  ø: "o",
  ł: "l",
  đ: "d",
  ð: "d",
  þ: "th",
  ħ: "h",
  ı: "i",
};
const SPECIAL = new RegExp(`[${Object.keys(LETTERS).join("")}]`, "giu");

function writeOut(text: string): string {
  // What a printer has anyway needs no work.
  if (/^[\x20-\x7e]*$/.test(text)) return text;
  return text
    .normalize("NFC")
    .replace(SPECIAL, (letter, place: number) => {
      const plain = LETTERS[letter.toLowerCase()] ?? letter;
      if (letter === letter.toLowerCase()) return plain;
      const isAllCapitals = /\p{Lu}/u.test((text[place + 1] ?? "") + (text[place - 1] ?? ""));
      return isAllCapitals ? plain.toUpperCase() : plain.charAt(0).toUpperCase() + plain.slice(1);
    })
    .normalize("NFKD")
    .replace(/(?<=\p{Script=Latin})\p{M}+/gu, "")
    .replace(/\u2044/g, "/");
}

/**
 * Every text in it with Latin letters as a receipt printer has them: "Café Käse" becomes "Cafe Kaese". Printers get
 * 7-bit text, and what isn't written out is lost on the way.
 */
export function writtenOut<T>(value: T): T {
  if (typeof value === "string") return writeOut(value) as T;
  if (Array.isArray(value)) return value.map(writtenOut) as T;
  if (value === null || typeof value !== "object" || ArrayBuffer.isView(value)) return value;
  return Object.fromEntries(
    Object.entries(value).map(([key, part]) => [key, writtenOut(part)]),
  ) as T;
}

/** Whether it has words or numbers, such as "김치", "पनीर" or "₹१२०", that receipt printers have no letters for. */
const hasOtherScript = (document: PrintDocument): boolean =>
  /[^\p{Script=Latin}\P{L}]|[^0-9\P{Nd}]/u.test(
    JSON.stringify({ ...document, picture: undefined }),
  );

/**
 * A paper that loses no word: as text where the printer takes all of it, and otherwise drawn. Labels are text alone.
 * `drawn` is what is drawn, if that isn't the same paper.
 */
export function legible(
  printer: PrinterRecord,
  document: PrintDocument,
  drawn = document,
): PrintDocument {
  const text = writtenOut(document);
  // This web service takes no notes as text, and one may be an allergy.
  const losesNotes =
    printer.connection_protocol === "star_webprnt" &&
    document.items?.some(({ notes }) => notes?.length);
  if (document.picture || !(losesNotes || hasOtherScript(drawn))) return text;
  const { paperWidth, category } = resolvePrinterProfile(printer, document);
  return category === "barcode" ? text : { ...text, picture: drawText(drawn, paperWidth) };
}
