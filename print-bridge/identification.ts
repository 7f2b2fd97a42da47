/** Names what was found: from texts that printers give of themselves, and from their network addresses. */

const BRANDS: [string, RegExp][] = [
  ["HP", /\bhp\b|hewlett|deskjet|laserjet|officejet|smart\s*tank|ink\s*tank|envy/i],
  ["Canon", /\bcanon\b|pixma|imageclass|maxify|megatank/i],
  ["Brother", /\bbrother\b|\b(dcp|mfc|hl|ql|td)[-_\s]/i],
  ["Dymo", /\bdymo\b|labelwriter/i],
  ["Epson", /\bepson\b|ecotank|workforce|tm-[tm]/i],
  ["Star Micronics", /\bstar\b|mc-print|tsp1/i],
  ["TVS Electronics", /\btvs\b|rp-?3[21]/i],
  ["Rugtek", /\brugtek\b/i],
  ["Everycom / Xprinter", /\b(xprinter|everycom)\b/i],
  ["Bixolon", /\bbixolon\b|s[rl]p-/i],
  ["Citizen", /\bcitizen\b|c[tl]-s/i],
  ["Zebra", /\bzebra\b|z[dt]\d|gk42|gx4|zq\d|link-?os|znet/i],
  ["TSC", /\btsc\b|te2\d\d|t[dt]p-?\d/i],
  ["Honeywell", /\b(honeywell|intermec|datamax)\b|p[cm]4[23]/i],
  ["SATO", /\bsato\b|cg4|ws4|cl4nx/i],
  ["Godex", /\b(godex|argox)\b/i],
  ["Munbyn", /\bmunbyn\b|itpp/i],
  ["Rongta", /\brongta\b|rp4[012]0/i],
  ["HPRT", /\bhprt\b/i],
  ["Lexmark", /\blexmark\b/i],
  ["Kyocera", /\bkyocera\b|ecosys/i],
  ["Xerox", /\bxerox\b|phaser|versalink|workcentre/i],
  ["Ricoh", /\bricoh\b|aficio/i],
  ["Samsung", /\bsamsung\b/i],
  ["Pantum", /\bpantum\b/i],
  ["Konica Minolta", /\bkonica\b|bizhub/i],
  ["OKI", /\boki\b/i],
];

export const inferBrandFromString = (text: string): string =>
  BRANDS.find(([, pattern]) => pattern.test(text))?.[0] ?? "";

export type LabelKind = "ipp_label" | "tspl" | "zpl";

const LABEL_KINDS: [LabelKind, RegExp][] = [
  ["ipp_label", /\bbrother\b.*\b(ql|td)[-_\s\d]|\bdymo\b|labelwriter/i],
  [
    "tspl",
    /\b(tsc|godex|argox|tspl)\b|te2\d\d|t[dt]p-?\d|xp-?(235|365|370|420|470|d46)|rp4[012]0|itpp(941|130)/i,
  ],
  [
    "zpl",
    /\b(zebra|honeywell|intermec|datamax|sato|zpl)\b|z[dtq]\d{3}|gk42|gx4|p[cm]4[23]|slp-|cl-[se]\d|link-?os|znet/i,
  ],
];

export function classifyBarcodeKind(
  brand: string,
  model: string,
  hint = "",
): LabelKind | undefined {
  const text = `${brand} ${model} ${hint}`;
  return LABEL_KINDS.find(([, pattern]) => pattern.test(text))?.[0];
}

const RECEIPT =
  /tm-[tmp]|tsp|mc-print|rp-?3|rp80|ec-80|xp-|srp-|ct-s|munbyn|rongta|retsol|sunmi|pos|thermal|receipt/i;
const OFFICE =
  /\bhp\b|deskjet|laserjet|officejet|smart tank|ink tank|envy|canon|pixma|imageclass|megatank|brother|ecotank|workforce|lexmark|kyocera|xerox|ricoh|pantum|samsung|konica|\boki|a4|legal|pclm|pwg-raster|urf/i;

/** The hint is a page size, a list of languages or a command set. */
export function isOfficeSheetPrinter(brand: string, model: string, hint = ""): boolean {
  const text = `${brand} ${model} ${hint}`;
  return !classifyBarcodeKind(brand, model, hint) && !RECEIPT.test(text) && OFFICE.test(text);
}

export type Classification = { device_type: string; paper_width: string };

/** What kind of device it is and what paper it holds. */
export function classifyPrinter(brand: string, model: string, hint = ""): Classification {
  if (classifyBarcodeKind(brand, model, hint)) {
    return { device_type: "barcode_printer", paper_width: "label_50x30" };
  }
  return isOfficeSheetPrinter(brand, model, hint)
    ? { device_type: "desktop_printer", paper_width: "a4" }
    : { device_type: "bill_printer", paper_width: "80mm" };
}
