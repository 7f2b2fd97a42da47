/*
 * Builds a test document and a temporary printer record from a candidate, then hands both to
 * printDocument. Nothing is saved, so a printer can be tried before it is registered.
 */
import { buildTestPageDocument, type PaperWidth, printDocument } from "../../../printing";
import { isLabelPaper, type PrinterCandidate } from "./candidate";

/** A page, a page that opens the drawer, or the kitchen's chime alone. */
export type TestKind = "page" | "drawer" | "chime";

type Test = {
  restaurantName: string;
  printerName: string;
  paper: PaperWidth;
  kind: TestKind;
  opensDrawer: boolean;
  isDemo: boolean;
};

export function printTest(candidate: PrinterCandidate, test: Test) {
  const { restaurantName, printerName, paper, kind, opensDrawer, isDemo } = test;
  const { brand, model, protocol, ip_address: ip, port, device_type, settings } = candidate;
  // One sign is enough: the device type, the paper or a label protocol. A bill printer set to
  // zpl_raw therefore still gets the barcode page.
  const isLabel =
    device_type === "barcode_printer" ||
    isLabelPaper(paper) ||
    ["zpl_raw", "tspl_raw"].includes(protocol);
  // The chime skips the test page and the cut, and carries just a title and the buzzer flag.
  const document =
    kind === "chime"
      ? { title: restaurantName, cutPaper: false, ringKitchenBuzzer: true, paperWidth: paper }
      : {
          ...buildTestPageDocument({
            restaurantName,
            printerName,
            brand,
            protocol,
            ipOrPortLabel: ip ? `${ip}:${port || 9100}` : protocol,
            paperWidth: paper,
            isBarcodePrinter: isLabel,
            barcodeValue: isLabel ? "KV-TEST-2026" : undefined,
            isKitchen: device_type === "kitchen_printer",
            openCashDrawer: opensDrawer,
          }),
          // The printer's own record says what it speaks, as it will for every bill.
          dialect: undefined,
        };
  // The chosen paper is written after the candidate's settings, so it wins over a width they may
  // already hold.
  const printer = {
    name: printerName,
    brand,
    model,
    device_type,
    connection_protocol: protocol,
    ip_address: ip,
    port: port || 9100,
    settings: { ...settings, paper_width: paper },
  };
  return printDocument(printer, document, { allowSimulatedFallback: isDemo });
}
