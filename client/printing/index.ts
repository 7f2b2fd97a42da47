export { bytesToBase64 } from "./base64";
export { escapeXmlText, openBrowserPrint } from "./browser-print";
export { encodeCode128 } from "./code128";
export {
  DEVICES_NEED_HTTPS,
  type DeviceEnvironment,
  detectDeviceEnvironment,
} from "./device-environment";
export { openSerialPrinter, pairBluetoothPrinter } from "./device-links";
export {
  type DiscoveredPrinter,
  hasNetworkAddress,
  subnetPrefix,
} from "./discovery/discovered-printer";
export { detectLocalSubnet, type LocalSubnetInfo } from "./discovery/lan-probes";
export { scanForPrinters } from "./discovery/scan";
export { type PrintOptions, type PrintResult, printDocument } from "./dispatcher";
export type {
  PaperWidth,
  PrintDialect,
  PrintDocument,
  PrinterRecord,
  PrintItem,
  PrintPicture,
  PrintTotal,
} from "./document";
export { drawText, wrapText } from "./drawn-text";
export { columnsOf, DIALECT_LABELS, encodePrintDocument } from "./encode";
export { installOsPrintQueue, pingPrinter } from "./print-service";
export {
  hasWayTo,
  type OtherDevice,
  type PrintServiceStatus,
  probePrintServices,
  reachesPrinters,
} from "./print-service-status";
export { padTwoColumns, printColumnsForPaper, sanitizePrintText } from "./print-text";
export { findPrinterBrand, PRINTER_BRAND_CATALOGUE, type PrinterBrand } from "./printer-brands";
export { DEFAULT_PORTS } from "./printer-port";
export {
  isOfficePrinterName,
  isStarRasterModel,
  labelDialectForModel,
  type PrinterProfile,
  resolvePrinterProfile,
} from "./profile";
export { openPrinterProvisioning, type ProvisionRequest } from "./setup/provision-request";
export { buildTestPageDocument, type TestPage } from "./test-page";
export { type PairedUsbPrinter, pairWebUsbPrinter } from "./usb-pairing";
export { legible, writtenOut } from "./written-out";
