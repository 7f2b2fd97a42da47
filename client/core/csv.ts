/** One line of a spreadsheet; only fields that need quotes get them. */
export const csvRow = (cells: readonly (string | number | null | undefined)[]) =>
  cells
    .map((value) => {
      const text = String(value ?? "");
      return /[",\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
    })
    .join(",");
