export { BUILTIN_RECEIPT_TEMPLATES, DEFAULT_RECEIPT_TEMPLATE } from "./builtin-templates";
export {
  RECEIPT_FONTS,
  RECEIPT_ICONS,
  RECEIPT_PAPER_FORMATS,
  RECEIPT_TEMPLATE_VARIABLES,
  SAMPLE_RECEIPT_ITEMS,
} from "./catalogue";
export { drawInBlack } from "./draw-in-black";
export { drawBelowLogo, drawReceipt } from "./draw-receipt";
export { switchPaperFormat } from "./paper-format";
export { unprintedElements } from "./paper-rows";
export { applyPrintFilter, type PrintFilter } from "./print-filter";
export { useReceiptQrImages } from "./qr-images";
export { ReceiptElementBox, ReceiptElementRenderer } from "./ReceiptElementRenderer";
export { PrintedReceipt, paperZoom, type Receipt } from "./ReceiptPaper";
export { withLogo } from "./restaurant-logo";
export { buildSampleReceiptValues, sampleTip } from "./sample-values";
export { suggestedTips, withWorkedOutTips } from "./suggested-tips";
export type {
  ReceiptElement,
  ReceiptElementType,
  ReceiptTemplate,
  ReceiptVariable,
} from "./template";
