export { bytesToBase64 } from "./base64";
export { escapeXmlText, openBrowserPrint } from "./browser-print";
export { type DeviceEnvironment, detectDeviceEnvironment } from "./device-environment";
export { openSerialPrinter, pairBluetoothPrinter } from "./device-links";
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
export { columnsOf, DIALECT_LABELS, encodePrintDocument } from "./encode";
export { installOsPrintQueue } from "./print-service";
export {
  hasWayTo,
  type PrintServiceStatus,
  probePrintServices,
} from "./print-service-status";
export { padTwoColumns, printColumnsForPaper, sanitizePrintText } from "./print-text";
export { PRINTER_BRAND_CATALOGUE, type PrinterBrand } from "./printer-brands";
export {
  isOfficePrinterName,
  isStarRasterModel,
  labelDialectForModel,
  type PrinterProfile,
  resolvePrinterProfile,
} from "./profile";
export { buildTestPageDocument, type TestPage } from "./test-page";
export { type PairedUsbPrinter, pairWebUsbPrinter } from "./usb-pairing";
