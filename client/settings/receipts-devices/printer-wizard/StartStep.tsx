/*
 * Offers the two ways into the wizard: searching at once, or choosing from the hardware list
 * first. Each card hands over to a wizard function, and the step that follows is decided there,
 * not here. The cable guide below is a plain aside that opens and closes by itself and has no
 * effect on the wizard.
 */
import { useState } from "react";
import { StepHeading } from "./StepHeading";
import type { PrinterWizard } from "./use-printer-wizard";

/**
 * Shared by both cards so that they look alike and show the focus in the same way.
 */
const CARD =
  "focus-ring card grid content-start gap-2 p-4 text-left transition-colors hover:border-brand sm:p-5";

/**
 * startSearch and startWithList are given to onClick as they are, so React calls them with the
 * click event. If one of them is ever given a parameter, it must be wrapped in an arrow function
 * here, or the event would arrive as that argument.
 */
export function StartStep({ wizard }: { wizard: PrinterWizard }) {
  // Kept in this component, so the guide is closed again whenever the step is shown anew. Its two
  // pictures are rendered only while it is open, which spares loading them for those who don't
  // need them.
  const [showsGuide, setShowsGuide] = useState(false);
  return (
    <>
      <StepHeading title="How would you like to connect your printer?">
        All printer brands and generic printers (HP, Canon, Brother, Epson, TVS, Star, Rugtek,
        Xprinter, Zebra and universal printers) work over Wi-Fi, LAN, Bluetooth or USB.
      </StepHeading>
      <div className="grid gap-3 sm:grid-cols-2">
        <button type="button" className={CARD} onClick={wizard.startSearch}>
          <span className="chip tone-success justify-self-start">Fastest • 1-Tap Scan</span>
          <span className="font-bold text-base">🔍 Search for Hardware</span>
          <span className="text-muted text-sm">
            Looks through the Wi-Fi / LAN network, Bluetooth and USB ports for any connected
            printer.
          </span>
          <span className="font-semibold text-brand-text text-sm">
            Scan Network, Bluetooth & USB Now
          </span>
        </button>
        <button type="button" className={CARD} onClick={wizard.startWithList}>
          <span className="chip tone-info justify-self-start">All Brands & Generic</span>
          <span className="font-bold text-base">📋 Choose from Hardware List</span>
          <span className="text-muted text-sm">
            Pick your printer from the full list, then click Next to search for it.
          </span>
          <span className="font-semibold text-brand-text text-sm">Open Hardware List</span>
        </button>
      </div>
      <div className="tone-neutral grid gap-3 rounded-xl p-4 text-sm">
        <p>
          💡 Works across LAN Ethernet, Wi-Fi (AirPrint / Mopria / IPP / Port 9100), Bluetooth, and
          USB on Phones, Tablets & PCs.
        </p>
        <button
          type="button"
          className="btn btn-sm justify-self-start"
          aria-expanded={showsGuide}
          onClick={() => setShowsGuide(!showsGuide)}
        >
          {showsGuide ? "Hide Cable & Port Guide ▴" : "🔍 View Cable & Port Guide ▾"}
        </button>
        {showsGuide && (
          <div className="grid gap-3 sm:grid-cols-2">
            <img
              className="w-full rounded-lg bg-white"
              src="/printer-wizard/connections-4ways.svg"
              alt="Four ways to connect a printer: a LAN cable to the router, Wi-Fi, a USB cable, and Bluetooth"
            />
            <img
              className="w-full rounded-lg bg-white"
              src="/printer-wizard/back-ports-guide.svg"
              alt="The back of a receipt printer, from left to right: power, LAN, USB, and the RJ11 socket of the cash drawer"
            />
          </div>
        )}
      </div>
    </>
  );
}
