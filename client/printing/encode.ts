import type { PrintDialect, PrintDocument } from "./document";
import { encodeEscPosDocument } from "./escpos";

/** The dialect's name in messages. */
export const DIALECT_LABELS: Record<PrintDialect, string> = {
  escpos: "ESC/POS",
  starprnt: "StarPRNT",
  star_raster: "Star Graphic Raster",
  zpl: "ZPL II Barcode",
  tspl: "TSPL2 Barcode",
  pcl: "PCL5 300-DPI Raster",
  ipp: "IPP 2.0 PWG-Raster",
};

export function dialectLabel(dialect: string): string {
  return DIALECT_LABELS[dialect as PrintDialect] ?? dialect.toUpperCase();
}

const UNSUPPORTED: PrintDialect[] = ["zpl", "tspl", "star_raster", "pcl"];

export function canEncode(dialect: PrintDialect): boolean {
  return !UNSUPPORTED.includes(dialect);
}

/** The bytes for a printer of this dialect. Throws where we have no encoder for it. */
export function encodePrintDocument(
  document: PrintDocument,
  dialect: PrintDialect = document.dialect ?? "escpos",
): Uint8Array {
  // Text commands would come out of these printers as pages of garbage.
  if (!canEncode(dialect)) {
    throw new Error(`Printers that need ${dialectLabel(dialect)} are not supported`);
  }
  return encodeEscPosDocument({
    ...document,
    dialect: dialect === "starprnt" ? "starprnt" : "escpos",
  });
}

export function bytesToBase64(bytes: Uint8Array): string {
  let text = "";
  // A call takes a limited number of arguments, and a page image is larger than that.
  for (let start = 0; start < bytes.length; start += 0x8000) {
    text += String.fromCharCode(...bytes.subarray(start, start + 0x8000));
  }
  return btoa(text);
}
