/*
 * Checks which dialect, paper, subtitle and flags a test page gets from little more than a
 * printer's name, brand and protocol. No case passes a dialect, so each one goes through the
 * detection in test-page.ts.
 */
import { expect, test } from "vitest";
import { buildTestPageDocument } from "./test-page";

// Zebra and Star both use raw_tcp, so here the model name or brand has to decide. The Office case
// is marked as a kitchen printer on purpose: A4 paper is tested before the kitchen flag, so the
// desktop subtitle wins.
test.each([
  {
    printer: { printerName: "ZD421", brand: "Zebra", protocol: "raw_tcp" },
    page: { dialect: "zpl", paperWidth: "label_50x30", barcodeValue: "KV-TEST-2026" },
  },
  {
    printer: { printerName: "TSP143III", brand: "Star", protocol: "raw_tcp" },
    page: { dialect: "star_raster", paperWidth: "80mm", subtitle: "COUNTER RECEIPT PRINTER READY" },
  },
  {
    printer: { printerName: "Line", brand: "Epson", protocol: "raw_tcp", isKitchen: true },
    page: { dialect: "escpos", subtitle: "KITCHEN KOT PRINTER READY", ringKitchenBuzzer: true },
  },
  {
    printer: {
      printerName: "Office",
      brand: "HP",
      protocol: "lpd_515",
      paperWidth: "a4" as const,
      isKitchen: true,
    },
    page: { dialect: "pcl", subtitle: "DESKTOP PRINTER READY (ZERO OS SETUP)" },
  },
])("a test page for $printer.brand $printer.printerName", ({ printer, page }) => {
  // toMatchObject compares only the listed fields. The full page could not be compared with a
  // fixed value, because its metaLines contain the current time.
  expect(buildTestPageDocument(printer)).toMatchObject(page);
});
