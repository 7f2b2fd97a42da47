/*
 * Builds the document for a printer's test page from what is known about that printer. It first
 * decides whether this is a label printer, then picks the dialect and paper, and both choices feed
 * the wording, the barcode and the printed details. Explicit values in the input win over detected
 * ones. Nothing is sent from here; the result is an ordinary PrintDocument for the encoders.
 */
import type { PaperWidth, PrintDialect, PrintDocument } from "./document";
import { isStarRasterModel, labelDialectForModel } from "./profile";

/**
 * Only the name, brand and protocol are required; dialect and paper are worked out when absent.
 * The status words on the page, such as ONLINE and PULSED, are fixed text and not the result of
 * asking the printer.
 */
export type TestPage = {
  restaurantName?: string;
  printerName: string;
  brand: string;
  protocol: string;
  /** The address as the page shows it. */
  ipOrPortLabel?: string;
  paperWidth?: PaperWidth;
  dialect?: PrintDialect;
  isBarcodePrinter?: boolean;
  barcodeValue?: string;
  isKitchen?: boolean;
  openCashDrawer?: boolean;
};

/** The page that every test button prints, the same on each printer. */
export function buildTestPageDocument(page: TestPage): PrintDocument {
  const { printerName, brand, protocol, isKitchen = false, openCashDrawer = false } = page;
  // Computed once and used twice, for the label decision here and for the dialect in testDialect,
  // so that the two rest on the same detection.
  const labelKind = labelDialectForModel(brand, printerName);
  // One sign is enough: the flag, a raw label protocol, a label paper size or a known label model.
  // Setting isBarcodePrinter to false therefore does not turn the label layout off when another
  // sign is present.
  const isLabel =
    page.isBarcodePrinter ||
    ["zpl_raw", "tspl_raw"].includes(protocol) ||
    ["label_50x30", "label_4x6"].includes(page.paperWidth ?? "") ||
    labelKind !== undefined;
  const dialect = page.dialect ?? testDialect(page, labelKind);
  // A given paper size is kept even for a label printer. The default depends on isLabel, so this
  // line has to come after it.
  const paperWidth = page.paperWidth ?? (isLabel ? "label_50x30" : "80mm");
  // The title and barcode use || so that an empty string also falls back to the default. A printer
  // that is not a label printer gets no barcode unless one is passed in.
  return {
    title: page.restaurantName || "Dizodad POS",
    subtitle: subtitle(isLabel, paperWidth, isKitchen),
    orderBadge: isLabel ? "SKU-KV-2026" : "TEST OK #01",
    barcodeValue: page.barcodeValue || (isLabel ? "KV-TEST-2026" : undefined),
    metaLines: [
      `Printer : ${printerName}`,
      `Brand   : ${brand}`,
      `Link    : ${page.ipOrPortLabel ?? ""}`,
      `Protocol: ${protocol} (${dialect.toUpperCase()})`,
      `Media   : ${paperWidth}`,
      `Time    : ${new Date().toLocaleString()}`,
    ],
    items: [
      { qty: 1, name: isLabel ? "Barcode Label Check" : "Connection Check", amount: "PASS" },
      { qty: 1, name: isLabel ? "Code-128 Scanner Test" : "Direct Print Engine", amount: "READY" },
      ...(openCashDrawer ? [{ qty: 1, name: "RJ11 Cash Drawer Kick", amount: "PULSED" }] : []),
    ],
    totals: [{ label: "PRINTER STATUS", value: "ONLINE", bold: true }],
    footerLines: [
      "Connected with Dizodad Universal Direct Print",
      "Zero Host OS Configuration Required!",
    ],
    paperWidth,
    dialect,
    cutPaper: true,
    openCashDrawer,
    ringKitchenBuzzer: isKitchen,
  };
}

/**
 * The first match decides, so the order is part of the rule. Label languages come first, then
 * office protocols, then Star, and ESC/POS takes what is left. A labelKind other than tspl or zpl
 * passes through to the later checks, although the page still has the label layout.
 */
function testDialect(
  { brand, printerName, protocol }: TestPage,
  labelKind: ReturnType<typeof labelDialectForModel>,
): PrintDialect {
  if (protocol === "tspl_raw" || labelKind === "tspl") return "tspl";
  if (protocol === "zpl_raw" || labelKind === "zpl") return "zpl";
  // Office printing is recognised by protocol alone here, so an A4 paper size over raw_tcp does
  // not lead to pcl.
  if (protocol === "pcl_jetdirect" || protocol === "lpd_515") return "pcl";
  // Must stay ahead of the brand test below, which also matches raster models: a Star TSP143III
  // would otherwise get starprnt.
  if (isStarRasterModel(brand, printerName)) return "star_raster";
  return /star/i.test(brand) ? "starprnt" : "escpos";
}

/**
 * Label beats A4, and A4 beats kitchen. A kitchen printer on A4 paper is thus announced as a
 * desktop printer, which the test for this page relies on.
 */
function subtitle(isLabel: boolean, paperWidth: PaperWidth, isKitchen: boolean): string {
  if (isLabel) return "BARCODE LABEL PRINTER READY";
  if (paperWidth === "a4") return "DESKTOP PRINTER READY (ZERO OS SETUP)";
  return isKitchen ? "KITCHEN KOT PRINTER READY" : "COUNTER RECEIPT PRINTER READY";
}
