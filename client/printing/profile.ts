/*
 * Works out from a printer's record and the document which language to send, on what paper, and
 * whether the printer counts as a label, office or receipt printer. `resolvePrinterProfile` tries
 * the three kinds in that order, and the first that fits decides. A wish for a language that suits
 * the kind beats the protocol and the model; the patterns for brand and model fill the gaps.
 */
import {
  type PaperWidth,
  type PrintDialect,
  type PrintDocument,
  type PrinterRecord,
  printerSettings,
} from "./document";

export type PrinterProfile = {
  dialect: PrintDialect;
  paperWidth: PaperWidth;
  category: "receipt" | "desktop" | "barcode";
};

export type LabelDialect = "ipp_label" | "tspl" | "zpl";

/**
 * The first pattern that fits wins. They are written in lower case, as `joined` gives the text:
 * "brother ql-820nwb" is an `ipp_label`.
 */
const LABEL_MODELS: [LabelDialect, RegExp][] = [
  ["ipp_label", /\bbrother\b.*\b(ql|td)[-_ \d]|\bdymo\b|labelwriter/],
  [
    "tspl",
    /\b(tsc|godex|argox|gainscha|tspl)\b|\bte2\d\d\b|\bt[dt]p-?\d|xp-?(235|365|370|420|470|d46)|rp4[012]0|itpp(941|130)|\bhprt\b.*\b(n41|sl4|ht3)/,
  ],
  [
    "zpl",
    /\b(zebra|honeywell|intermec|datamax|sato|zpl)\b|\bz[dtq]\d{3}|\b(gk42|gx42|gx43)|\blp ?28\d\d|\btlp ?28|\bp[cm]4[23]|slp-?[dt]x|xd[35]-|\bcl-[se]\d|link-?os/,
  ],
];

/**
 * A match here outweighs the office names below: "brother ql-820nwb" has "brother", but its "ql-"
 * keeps it from being an office printer.
 */
const THERMAL_OR_LABEL_MARKERS =
  /tm-[tmp]|tsp|mc-print|rp-?3|rp80|ec-80|xp-|srp-|ct-s|munbyn|rongta|retsol|sunmi|thermal|esc\/pos|\b(ql|td|rj)-|zebra|tsc|godex|sato|zpl|tspl|barcode|labelwriter/;

// "oki" only at the start of a word: a receipt printer named "Cooking line" is none of theirs.
const OFFICE_MARKERS =
  /\bhp\b|hewlett|deskjet|laserjet|officejet|smart tank|ink tank|envy|canon|pixma|imageclass|megatank|brother|ecotank|workforce|lexmark|kyocera|xerox|ricoh|samsung|pantum|konica|\boki|a4|letter|inkjet|laser/;

type Text = string | null | undefined;
const joined = (brand: Text, model: Text) => `${brand ?? ""} ${model ?? ""}`.toLowerCase();

export function labelDialectForModel(brand: Text, model: Text): LabelDialect | undefined {
  const text = joined(brand, model);
  return LABEL_MODELS.find(([, pattern]) => pattern.test(text))?.[0];
}

export function isOfficePrinterName(brand: Text, model: Text): boolean {
  const text = joined(brand, model);
  return !THERMAL_OR_LABEL_MARKERS.test(text) && OFFICE_MARKERS.test(text);
}

/** The TSP100 and TSP143 take images only; their successor TSP100IV takes text again. */
export function isStarRasterModel(brand: Text, model: Text): boolean {
  // "TSP100IV" fits the first test as well, hence the second.
  const text = joined(brand, model);
  return /tsp1(00|43)/.test(text) && !text.includes("tsp100iv");
}

/** What language the printer speaks and what paper it holds. The document's wishes come first. */
export function resolvePrinterProfile(
  printer: PrinterRecord,
  document: PrintDocument = {},
): PrinterProfile {
  const settings = printerSettings(printer);
  const protocol = printer.connection_protocol;
  const preferred = document.dialect || settings.dialect;
  // Both count, so a label size in the settings makes a label printer even if the document asks
  // for other paper.
  const papers = [document.paperWidth, settings.paper_width];
  // The name counts as part of the model, so a printer may be recognised by its name alone.
  const model = `${printer.model ?? ""} ${printer.name ?? ""}`;
  const labelKind = labelDialectForModel(printer.brand, model);

  // Asked before the office rules: a Brother QL on IPP would pass there too and get an A4 page.
  const isBarcode =
    printer.device_type === "barcode_printer" ||
    protocol === "zpl_raw" ||
    protocol === "tspl_raw" ||
    labelKind !== undefined ||
    preferred === "zpl" ||
    preferred === "tspl" ||
    papers.includes("label_50x30") ||
    papers.includes("label_4x6");
  if (isBarcode) {
    return {
      dialect: labelDialect(preferred, protocol, labelKind),
      paperWidth: papers.includes("label_4x6") ? "label_4x6" : "label_50x30",
      category: "barcode",
    };
  }

  const isDesktop =
    printer.device_type === "desktop_printer" ||
    ["ipp_airprint", "pcl_jetdirect", "lpd_515"].includes(protocol) ||
    preferred === "pcl" ||
    preferred === "ipp" ||
    papers.includes("a4") ||
    isOfficePrinterName(printer.brand, model);
  // An office printer gets A4 even if the document asks for receipt paper.
  if (isDesktop) {
    return {
      dialect: officeDialect(preferred, protocol),
      paperWidth: "a4",
      category: "desktop",
    };
  }

  return {
    dialect: preferred || receiptDialect(printer.brand, model),
    paperWidth: document.paperWidth || (settings.paper_width === "58mm" ? "58mm" : "80mm"),
    category: "receipt",
  };
}

/**
 * A wish for a language not accepted here, such as "escpos", is passed over. Then TSPL goes before
 * IPP, and ZPL is left for the rest.
 */
function labelDialect(
  preferred: PrintDialect | undefined,
  protocol: string,
  labelKind: LabelDialect | undefined,
): PrintDialect {
  if (preferred === "zpl" || preferred === "tspl" || preferred === "ipp") return preferred;
  if (protocol === "tspl_raw" || labelKind === "tspl") return "tspl";
  return protocol === "ipp_airprint" || labelKind === "ipp_label" ? "ipp" : "zpl";
}

function officeDialect(preferred: PrintDialect | undefined, protocol: string): PrintDialect {
  if (preferred === "pcl" || preferred === "ipp") return preferred;
  // These ways carry plain bytes, so the printer gets PCL; over others it gets IPP.
  const takesBytes = ["pcl_jetdirect", "lpd_515", "raw_tcp", "local_bridge", "web_usb"];
  return takesBytes.includes(protocol) ? "pcl" : "ipp";
}

function receiptDialect(brand: Text, model: string): PrintDialect {
  // Asked first, because the brand Star alone would give "starprnt".
  if (isStarRasterModel(brand, model)) return "star_raster";
  return /star/i.test(brand ?? "") ? "starprnt" : "escpos";
}
