/*
 * Tables of printers and user agents with what must be recognised in them. A case is laid over a
 * plain raw TCP printer and goes through `resolvePrinterProfile`; its three answers are compared
 * as one string.
 */
import { expect, test } from "vitest";
import { detectDeviceEnvironment } from "./device-environment";
import type { PrintDocument, PrinterRecord } from "./document";
import { resolvePrinterProfile } from "./profile";

/**
 * The test's name, the fields that differ from the plain printer, the document if there is one,
 * and the expected dialect, paper and category.
 */
type Case = [string, Partial<PrinterRecord>, PrintDocument | undefined, string];

/**
 * Neighbours that differ little guard the rules: a Brother QL is a label printer but a Brother
 * laser an office one, and the TSP143 takes raster but the TSP100IV does not.
 */
const cases: Case[] = [
  ["Epson TM-T82", { brand: "Epson", model: "TM-T82" }, undefined, "escpos 80mm receipt"],
  ["Star raster", { brand: "Star", model: "TSP143IIILAN" }, undefined, "star_raster 80mm receipt"],
  ["Star TSP100IV", { brand: "Star", model: "TSP100IV" }, undefined, "starprnt 80mm receipt"],
  ["Star mC-Print3", { brand: "Star", model: "mC-Print3" }, undefined, "starprnt 80mm receipt"],
  ["Zebra ZD421", { brand: "Zebra", model: "ZD421" }, undefined, "zpl label_50x30 barcode"],
  ["TSC TE244", { brand: "TSC", model: "TE244" }, undefined, "tspl label_50x30 barcode"],
  ["Brother QL", { brand: "Brother", model: "QL-820NWB" }, undefined, "ipp label_50x30 barcode"],
  ["HP on its raw port", { brand: "HP", model: "LaserJet" }, undefined, "pcl a4 desktop"],
  [
    "HP on IPP",
    { brand: "HP", model: "LaserJet", connection_protocol: "ipp_airprint" },
    undefined,
    "ipp a4 desktop",
  ],
  ["Brother laser", { brand: "Brother", model: "HL-L2321D" }, undefined, "pcl a4 desktop"],
  ["a kitchen named Cooking line", { name: "Cooking line" }, undefined, "escpos 80mm receipt"],
  [
    "the document's wishes beat the settings",
    { settings: { dialect: "starprnt", paper_width: "80mm" } },
    { dialect: "escpos", paperWidth: "58mm" },
    "escpos 58mm receipt",
  ],
];

test.each(cases)("%s", (_name, record, document, expected) => {
  const printer = { name: "Counter", connection_protocol: "raw_tcp", ...record };
  const { dialect, paperWidth, category } = resolvePrinterProfile(printer, document);
  expect(`${dialect} ${paperWidth} ${category}`).toBe(expected);
});

// Some agents hold the name of another system as well: Android's has "Linux" and the iPad's "Mac
// OS X", so finding one name is not enough.
test.each([
  ["Mozilla/5.0 (iPad; CPU OS 17_0 like Mac OS X)", "ios"],
  ["Mozilla/5.0 (Linux; Android 14; Tablet)", "android"],
  ["Mozilla/5.0 (X11; CrOS x86_64)", "chromeos"],
  ["Mozilla/5.0 (Windows NT 10.0; Win64; x64)", "windows"],
  ["Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7)", "macos"],
])("%s runs %s", (agent, os) => {
  expect(detectDeviceEnvironment(agent).os).toBe(os);
});
