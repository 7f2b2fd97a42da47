/**
 * Text for a spreadsheet that people open. Guests choose their own names, and one that begins like a formula would be
 * run. Numbers and phone numbers stay as they are. Not for files that a bank or our own import reads.
 */
export function sheetText(text: string | null | undefined): string {
  const isFormula = /^\s*[=+\-@\t]/.test(text ?? "") && !/^[+-]?[\d\s().,/-]+$/.test(text ?? "");
  return isFormula ? `'${text}` : (text ?? "");
}

/** One line of a spreadsheet; only fields that need quotes get them. */
export const csvRow = (cells: readonly (string | number | null | undefined)[]) =>
  cells
    .map((value) => {
      const text = String(value ?? "");
      return /[",\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
    })
    .join(",");

/** Spreadsheets of countries with a decimal comma put semicolons between their cells. */
export function parseCsvRows(text: string, separator = ","): string[][] {
  const rows: string[][] = [];
  let row: string[] = [];
  let cell = "";
  let isQuoted = false;

  const endCell = () => {
    row.push(cell.trim());
    cell = "";
  };
  const endRow = () => {
    endCell();
    if (row.some(Boolean)) rows.push(row);
    row = [];
  };

  for (let at = 0; at < text.length; at++) {
    const letter = text[at];
    if (isQuoted && letter === '"' && text[at + 1] === '"') {
      cell += '"';
      at++;
    } else if (letter === '"') isQuoted = !isQuoted;
    else if (isQuoted) cell += letter;
    else if (letter === separator) endCell();
    else if (letter === "\n") endRow();
    else if (letter !== "\r") cell += letter;
  }
  endRow();
  return rows;
}

/** Older spreadsheets don't write UTF-8, and their "Café" would lose its é. Some write two bytes a letter, and say so. */
export function decodeText(bytes: ArrayBuffer): string {
  const [first, second] = new Uint8Array(bytes);
  if (first === 0xff && second === 0xfe) return new TextDecoder("utf-16le").decode(bytes);
  try {
    return new TextDecoder("utf-8", { fatal: true }).decode(bytes);
  } catch {
    return new TextDecoder("windows-1252").decode(bytes);
  }
}
