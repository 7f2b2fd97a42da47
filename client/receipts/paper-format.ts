/*
 * Fits a template to another paper by scaling places and widths with the paper's width, then
 * keeping elements inside its margins.
 */
import { RECEIPT_PAPER_FORMATS } from "./catalogue";
import type { ReceiptTemplate } from "./template";

const CANVAS_HEIGHTS: Record<string, number> = {
  thermal_80mm: 890,
  thermal_58mm: 740,
  invoice_a4: 1123,
  digital_slip: 820,
};

/** The template on other paper: positions and widths follow, sizes of letters stay. */
export function switchPaperFormat(template: ReceiptTemplate, format: string): ReceiptTemplate {
  const paper = RECEIPT_PAPER_FORMATS.find((entry) => entry.format === format);
  // An unknown format gives back the same template, unchanged.
  if (!paper) return template;
  const paperWidth = paper.widthPx;
  const factor = paperWidth / template.canvasWidthPx;
  return {
    ...template,
    format,
    paperWidthMm: paper.widthMm,
    canvasWidthPx: paperWidth,
    canvasHeightPx: CANVAS_HEIGHTS[format] ?? template.canvasHeightPx,
    elements: template.elements.map((element) => {
      let x = Math.round(element.x * factor);
      let width = Math.round(element.width * factor);
      // From 560 to 384, x 300 and width 250 become 206 and 171, which ends beyond 374, so x moves
      // to 203. A width of 560 still doesn't fit at x 10 and shrinks to 364.
      if (x + width > paperWidth - 10) {
        x = Math.max(10, paperWidth - width - 10);
        if (x + width > paperWidth) width = paperWidth - 20;
      }
      return { ...element, x: Math.max(10, x), width: Math.max(40, width) };
    }),
  };
}
