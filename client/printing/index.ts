export { escapeXmlText, openBrowserPrint } from "./browser-print";
export { type DeviceEnvironment, detectDeviceEnvironment } from "./device-environment";
export {
  openPrinterProvisioning,
  PRINTER_PROVISION_EVENT,
  type PrintOptions,
  type PrintResult,
  type ProvisionRequest,
  printDocument,
} from "./dispatcher";
export type {
  PaperWidth,
  PrintDialect,
  PrintDocument,
  PrinterRecord,
  PrintItem,
  PrintTotal,
} from "./document";
export { bytesToBase64, DIALECT_LABELS, encodePrintDocument } from "./encode";
export {
  hasWayTo,
  type PrintServiceStatus,
  probePrintServices,
} from "./print-service-status";
export { padTwoColumns, printColumnsForPaper, sanitizePrintText } from "./print-text";
export {
  isOfficePrinterName,
  isStarRasterModel,
  labelDialectForModel,
  type PrinterProfile,
  resolvePrinterProfile,
} from "./profile";
