/*
 * Shows a help card with a summary of ports and a button that unfolds three panels of fixed text.
 * One boolean drives the button's label, its aria-expanded state and the hidden attribute of the
 * panels, so the three cannot disagree. Nothing is fetched or passed in, and the port numbers are
 * plain prose: changing a default port elsewhere does not change them here.
 */
import { useId, useState } from "react";

/**
 * Each title doubles as the React key of its panel, so two panels must not share one.
 */
const PANELS = [
  {
    title: "Desktop & Thermal Printers",
    text: "Desktop printers take IPP / AirPrint / Mopria on port 631, LPD on 515 and JetDirect on 9100, and show their web page on 80, 443 or 8080. POS thermal printers take ESC/POS on 9100, Epson ePOS on 8008 or 8043, or Star WebPRNT on 80 or 443.",
  },
  {
    title: "Electronic Cash Drawers",
    text: "A drawer has no network chip. Its RJ11/RJ12 cable goes into the receipt printer's drawer-kick port, and the printer fires a 24 V pulse (ESC p 0 25 250).",
  },
  {
    title: "Card Payment Machines (EDC)",
    text: "PAX POSLink on port 10009, Pine Labs Plutus on port 8080, Stripe Terminal. The bill amount is pushed to the terminal, where the customer taps or inserts a card.",
  },
];

export function ProtocolGuide() {
  const [isOpen, setIsOpen] = useState(false);
  // An id of its own for each mounted guide, so that aria-controls points at the right panel even
  // when two guides stand on one page.
  const id = useId();
  return (
    <section className="grid gap-3 rounded-xl border border-line p-4 text-sm">
      <div className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-72">
          <h4 className="font-bold">
            How Printers & POS Hardware Connect: Desktop Printers, Thermal Printers, Drawers & EDC
          </h4>
          <p className="text-muted">
            IPP/AirPrint (:631), JetDirect/ESC-POS (:9100–9102), LPD (:515), Web/ePOS
            (:80/:443/:8008/:8043/:8080), and EDC (:10009).
          </p>
        </div>
        <button
          type="button"
          className="btn btn-sm"
          aria-expanded={isOpen}
          aria-controls={id}
          onClick={() => setIsOpen(!isOpen)}
        >
          {isOpen ? "Hide Protocol Guide" : "Read Hardware & Protocol Guide ▾"}
        </button>
      </div>
      <div id={id} hidden={!isOpen}>
        <div className="grid gap-3 lg:grid-cols-3">
          {PANELS.map(({ title, text }) => (
            <div key={title} className="rounded-lg bg-sunk p-3">
              <h5 className="font-semibold">{title}</h5>
              <p className="text-muted">{text}</p>
            </div>
          ))}
        </div>
      </div>
    </section>
  );
}
