/*
 * Previews a made-up kitchen ticket for one printer in a modal and prints it through
 * window.print(). The browser's print dialog chooses where it goes: the protocol, address and port
 * on the slip are mere text, and no connection to the printer is opened here. The hint and the
 * buttons carry the no-print class to set them apart from the slip.
 */
import { useState } from "react";
import { Modal } from "../../core/ui/Modal";
import { CUT_MARK, PaperPair, PaperRule } from "../paper";
import type { Printer } from "../stations";

/** A sample ticket as wide as the printer's paper, printed by the browser. */
export function PrinterTestSlip({ printer, onClose }: { printer: Printer; onClose: () => void }) {
  // Read once in the initialiser, so the slip shows when it was opened and the time does not
  // change when the modal renders again.
  const [now] = useState(() => new Date().toLocaleString());
  // Two widths are drawn: "58mm" gives the narrow slip, and any other value the wide one, so
  // "80mm" gets w-72. A port that is null or 0 is shown as 9100.
  return (
    <Modal
      open
      onClose={onClose}
      title={`Test Print: ${printer.name}`}
      footer={
        <div className="no-print flex justify-end gap-2">
          <button type="button" className="btn" onClick={onClose}>
            Close
          </button>
          <button type="button" className="btn btn-primary" onClick={() => window.print()}>
            🖨️ Print Test Slip
          </button>
        </div>
      }
    >
      <p className="no-print mb-3 text-muted">
        Verify formatting and ESC/POS styling for this {printer.paper_width} printer.
      </p>
      <div
        data-no-dom-translate="true"
        className={`receipt-print-root mx-auto max-w-full bg-white p-3 font-mono text-black text-sm ${printer.paper_width === "58mm" ? "w-56" : "w-72"}`}
      >
        <p className="text-center font-bold text-base">*** KITCHEN TEST TICKET ***</p>
        <p className="text-center font-bold">DIZODAD</p>
        <PaperRule />
        <p>PRINTER: {printer.name}</p>
        <p>PROTOCOL: {printer.connection_type.toUpperCase()}</p>
        {printer.ip_address && (
          <p>
            IP: {printer.ip_address}:{printer.port || 9100}
          </p>
        )}
        <p>WIDTH: {printer.paper_width}</p>
        <p>TIME: {now}</p>
        <PaperRule />
        <PaperPair start="TABLE 4 (DINE-IN)" end="#104" />
        <PaperPair start="2x Butter Chicken" end="[C1]" />
        <p className="ps-4 text-xs">* Extra spicy, cilantro on top</p>
        <PaperPair start="1x Garlic Naan" end="[C1]" />
        <PaperRule />
        <p className="text-center text-xs">=== END OF TEST SLIP ===</p>
        <p className="text-center">{CUT_MARK}</p>
      </div>
    </Modal>
  );
}
