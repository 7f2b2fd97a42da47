/*
 * Checks that CSV text survives parsing and writing, that cells can't start a formula, and that
 * bytes in different encodings become the right letters.
 */
import { expect, test } from "vitest";
import { csvRow, decodeText, parseCsvRows, sheetText } from "./csv";

test("quotes keep commas and lines together, and empty rows are dropped", () => {
  expect(parseCsvRows('a, b ,"c, ""d""\ne"\r\n , ,\nx')).toEqual([["a", "b", 'c, "d"\ne'], ["x"]]);
});

test("what was written is read back", () => {
  // A quote, a comma and a line break would each break a cell written without quoting.
  const cells = ['12" pizza', "hot, fresh", "two\nlines", "7"];
  expect(parseCsvRows(csvRow(cells))).toEqual([cells]);
});

// A leading apostrophe turns a formula into text. Phone numbers and negative amounts also begin
// with + or -, yet stay as they are.
test.each([
  ['=HYPERLINK("http://x.test")', `'=HYPERLINK("http://x.test")`],
  ["+1+cmd|' /C calc'!A0", "'+1+cmd|' /C calc'!A0"],
  ["-Asha", "'-Asha"],
  ["@SUM(A1)", "'@SUM(A1)"],
  ["\t=1+1", "'\t=1+1"],
  ["+91 98450-12345", "+91 98450-12345"],
  ["-12.50", "-12.50"],
  ["Asha = Ravi", "Asha = Ravi"],
  [null, ""],
])("%j runs nothing in a spreadsheet", (text, cell) => {
  expect(sheetText(text)).toBe(cell);
});

test("a spreadsheet's letters survive, whatever it writes", () => {
  // A lone 0xe9 is not valid UTF-8, so it has to be read as a single-byte letter.
  expect(decodeText(new Uint8Array([0x43, 0x61, 0x66, 0xe9]).buffer)).toBe("Café");
  expect(decodeText(new Uint8Array([0xff, 0xfe, 0x66, 0, 0xe9, 0]).buffer)).toBe("fé");
});
