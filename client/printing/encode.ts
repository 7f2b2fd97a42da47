import type { PrintDialect, PrintDocument } from "./document";
import { encodeEscPosDocument } from "./escpos";
import { encodeTsplLabel, encodeZplLabel } from "./label";
import { renderPclDocument } from "./pcl";
import { printColumnsForPaper } from "./print-text";
import { encodeStarRasterDocument, starRasterColumns } from "./star-raster";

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

/** The document in the printer's language. Over IPP the page is drawn elsewhere, so `ipp` has text commands here. */
export function encodePrintDocument(
  document: PrintDocument,
  dialect: PrintDialect = document.dialect ?? "escpos",
): Uint8Array {
  switch (dialect) {
    case "zpl":
      return encodeZplLabel(document);
    case "tspl":
      return encodeTsplLabel(document);
    case "star_raster":
      return encodeStarRasterDocument(document);
    case "pcl":
      return renderPclDocument(document);
    default:
      return encodeEscPosDocument({
        ...document,
        dialect: dialect === "starprnt" ? "starprnt" : "escpos",
      });
  }
}

/** How many characters a line holds in this language, on this paper. */
export const columnsOf = ({
  dialect,
  paperWidth,
}: Pick<PrintDocument, "dialect" | "paperWidth">) =>
  dialect === "star_raster" ? starRasterColumns(paperWidth) : printColumnsForPaper(paperWidth);
