import { PRINTER_PROVISION_EVENT } from "../../core/device/printer-setup-event";
import type { PrintDocument, PrinterRecord } from "../document";

export type ProvisionRequest = {
  device: PrinterRecord;
  /** The job that waits for the print service. */
  job?: PrintDocument;
  reason: "print_needs_bridge" | "connect";
};

/** Opens the set-up dialog that the frame of the staff's screens holds ready. */
export function openPrinterProvisioning(detail: ProvisionRequest): void {
  if (typeof window === "undefined") return;
  window.dispatchEvent(new CustomEvent(PRINTER_PROVISION_EVENT, { detail }));
}
