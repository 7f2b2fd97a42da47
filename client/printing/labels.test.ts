/*
 * Runs label and Star raster documents through encodePrintDocument and checks what comes out. ZPL
 * and TSPL bytes are decoded and compared as command text; `starRows` unpacks a Star picture into
 * rows of 0 and 1, so that single characters can be checked dot by dot.
 */
import { expect, test } from "vitest";
import type { PrintDocument } from "./document";
import { encodePrintDocument } from "./encode";

const text = (document: PrintDocument, dialect: "zpl" | "tspl") =>
  new TextDecoder().decode(encodePrintDocument(document, dialect));
const items = Array.from({ length: 12 }, (_, n) => ({ qty: 2, name: `Dish ${n}`, amount: "₹5" }));
/**
 * One meta line and two dishes more than a large label prints.
 */
const full: PrintDocument = {
  title: "Saffron",
  orderBadge: "TABLE 7",
  metaLines: ["1", "2", "3", "4", "5", "6"],
  items,
  paperWidth: "label_4x6",
};

test("a small ZPL label is these commands", () => {
  const label = { title: "Sa^ff~ron", items, totals: [{ label: "T", value: "₹240.00" }] };
  // No paperWidth means the small layout; the empty text at the end comes from the last CR LF.
  expect(text({ ...label, barcodeValue: "AB 12" }, "zpl").split("\r\n")).toEqual([
    "^XA",
    "^CI28",
    "^PW400",
    "^LL240",
    "^LH0,0",
    "^FO18,14^A0N,28,28^FDSa ff ron^FS",
    "^FO18,48^A0N,22,22^FD2x Dish 0^FS",
    "^FO270,48^A0N,22,22^FDRs.240.00^FS",
    "^FO24,84^BY2,3,86^BCN,86,Y,N,N^FDAB-12^FS",
    "^PQ1,0,1,Y",
    "^XZ",
    "",
  ]);
});

test("a small TSPL label is these commands, and no text breaks out of its quotes", () => {
  // Without items, badge or subtitle the first meta line moves up, and the barcode takes its fixed
  // fallback.
  expect(text({ title: '12" Pizza\\', metaLines: ["Hot"] }, "tspl").split("\r\n")).toEqual([
    "SIZE 50 mm, 30 mm",
    "GAP 2 mm, 0 mm",
    "DIRECTION 1",
    "CLS",
    `TEXT 18,14,"3",0,1,1,"12' Pizza'"`,
    'TEXT 18,48,"2",0,1,1,"Hot"',
    'BARCODE 24,84,"128",82,1,0,2,2,"KV-2026-01"',
    "PRINT 1,1",
    "",
  ]);
});

test("a large label puts its barcode below ten dishes", () => {
  const zpl = text(full, "zpl");
  // The items begin at 332 and are 36 apart, so the third stands at 404.
  expect(zpl).toContain("^FO36,404^A0N,28,28^FD2x Dish 2  Rs.5^FS");
  expect(zpl).toContain("^FO90,722^BY3,3,120^BCN,120,Y,N,N^FDTABLE-7^FS");
  expect(zpl).not.toContain("Dish 10");
  expect(text(full, "tspl")).toContain('BARCODE 72,688,"128",110,1,0,3,3,"TABLE-7"');
  // Here y ends at 110, and the barcode is held at its least row, 620.
  expect(text({ paperWidth: "label_4x6", barcodeValue: "  " }, "zpl")).toContain(
    "^FO90,620^BY3,3,120^BCN,120,Y,N,N^FDKV-2026-01^FS",
  );
});

/** The picture as the paper shows it: one text a row. */
function starRows(bytes: Uint8Array) {
  const rows: string[] = [];
  let place = 12;
  // Each row is the byte 0x62, its length with the low byte first, then its dots.
  while (bytes[place] === 0x62) {
    const length = (bytes[place + 1] as number) + 256 * (bytes[place + 2] as number);
    const row = bytes.subarray(place + 3, place + 3 + length);
    rows.push(Array.from(row, (byte) => byte.toString(2).padStart(8, "0")).join(""));
    place += 3 + length;
  }
  return { rows, rest: [...bytes.subarray(place)] };
}

test("a Star picture shows a full line up to the last digit of its amount", () => {
  for (const [paperWidth, columns, dots] of [
    ["80mm", 46, 576],
    ["58mm", 30, 384],
  ] as const) {
    const item = { qty: 1, name: "x".repeat(60), amount: "1" };
    const document = {
      title: "I",
      items: [item],
      paperWidth,
      openCashDrawer: true,
      barcodeValue: "A",
    };
    const bytes = encodePrintDocument(document, "star_raster");
    const { rows, rest } = starRows(bytes);
    expect(rows[12]?.length).toBe(dots);
    expect(rows[12]?.slice(12, 24)).toBe("001111110000");
    // The fourth line's last cell holds the 1, whose foot is three dots wide.
    const cell = 12 + (columns - 1) * 12;
    expect(rows[12 + 2 * 20 + 12]?.slice(cell, cell + 12)).toBe("001111110000");
    // The 0x07 at the end is the drawer pulse.
    expect(rest).toEqual([0x1b, 0x2a, 0x72, 0x65, 0x31, 0x33, 0, 0x1b, 0x2a, 0x72, 0x42, 0x07]);
  }
});
