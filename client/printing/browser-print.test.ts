/*
 * Checks the printed page as HTML text, and the Code 128 table by its arithmetic, without a
 * browser or a scanner.
 */
import { expect, test } from "vitest";
import { browserPrintPage } from "./browser-print";
import { CODE128_PATTERNS, encodeCode128 } from "./code128";

const label = {
  title: "<b>Tom & Jerry's</b>",
  items: [{ qty: 1, name: "Paneer" }],
  footerLines: ["Keep cold"],
  barcodeValue: "KV-1042",
};

test("a small label with a barcode has no room for text and footer", () => {
  const small = browserPrintPage({ ...label, paperWidth: "label_50x30" });
  expect(small).toContain('<div class="title">&lt;b&gt;Tom &amp; Jerry&apos;s&lt;/b&gt;</div>');
  expect(small).toContain("<svg");
  expect(small).not.toMatch(/1x Paneer|Keep cold/);
  // The s flag lets the dot cross line breaks, so this also proves the order: text, barcode,
  // footer.
  expect(browserPrintPage(label)).toMatch(/1x Paneer.*<svg.*Keep cold/s);
  const plain = { ...label, barcodeValue: undefined, paperWidth: "label_50x30" } as const;
  expect(browserPrintPage(plain)).toContain("1x Paneer");
});

test("every symbol of a barcode is as wide as scanners expect, and unlike the others", () => {
  // A pattern lists the widths of its bars and gaps: 211214 adds up to 11.
  const width = (pattern: string) => Array.from(pattern, Number).reduce((sum, bar) => sum + bar);
  expect(new Set(CODE128_PATTERNS).size).toBe(107);
  expect(CODE128_PATTERNS.map(width)).toEqual([...new Array(106).fill(11), 13]);
  // Start, "A" (33), the check symbol ((104 + 33) modulo 103 = 34) and stop.
  const bars = encodeCode128("A")
    .join("")
    .replace(/^0+|0+$/g, "");
  // Cutting the zeros at both ends loses nothing of the symbols, since the first begins and the
  // last ends with a dark module.
  expect(bars).toBe("11010010000" + "10100011000" + "10001011000" + "1100011101011");
});
