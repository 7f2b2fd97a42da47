/*
 * Shows the printer that bills go to and offers a test chit or the setup wizard. The featured
 * printer comes first, then the first station printer, and without either a note says that
 * receipts use the browser's print dialog. The test button needs a featured printer; otherwise a
 * link to the hardware page takes its place.
 */
import { useState } from "react";
import { Link } from "react-router";
import type { Restaurant } from "../../../core/session/app-context";
import { showToast } from "../../../core/toast";
import { runHardwareAction } from "../hardware/actions";
import { PrinterSetupWizard } from "../printer-wizard/PrinterSetupWizard";
import type { useReceiptPrinters } from "./queries";

type Props = {
  restaurant: Restaurant;
  printers: ReturnType<typeof useReceiptPrinters>;
  /**
   * The preview dialog belongs to the parent; this strip just asks for it.
   */
  onPreview: () => void;
};

/** Which printer bills come out of, and how to get one. */
export function PrinterStrip({ restaurant, printers, onPreview }: Props) {
  // `network` is handed to the wizard as its existing devices, while the other two decide what the
  // strip shows.
  const { network, ofStations, featured } = printers;
  // The wizard stays mounted and is told through this flag whether it is open, so closing it does
  // not by itself discard its state.
  const [isConnecting, setIsConnecting] = useState(false);
  const [isTesting, setIsTesting] = useState(false);

  // Takes the printer as an argument, so the caller has already made sure there is one.
  async function sendTestChit(printer: NonNullable<typeof featured>) {
    // Disables the button until the answer is in, which keeps a second click from sending another
    // chit.
    setIsTesting(true);
    // A simulated result is allowed for demo restaurants alone; elsewhere a printer that can't be
    // reached is reported as a failure.
    const result = await runHardwareAction(printer, "test_chit", restaurant.name, {
      allowSimulatedFallback: restaurant.is_demo,
    });
    setIsTesting(false);
    // A result that needs host setup is neither success nor a failure to announce, so it shows no
    // toast here.
    if (result.success) {
      showToast(`Test chit sent to ${printer.name} (${result.responseMessage})`);
    } else if (!result.needsHostSetup) {
      showToast(`Printer signal failed: ${result.responseMessage}`, "err");
    }
  }

  return (
    <div className="grid gap-3 rounded-xl bg-sunk p-3">
      {featured ? (
        <p className="flex flex-wrap items-center gap-2 text-sm">
          <span
            className={`chip ${featured.status === "online" ? "tone-success" : "tone-warning"}`}
          >
            {featured.status === "online" ? "Online" : featured.status}
          </span>
          <strong>{featured.name}</strong>
          <span className="text-muted">
            {featured.ip_address
              ? `${featured.ip_address}:${featured.port}`
              : featured.connection_protocol}
          </span>
        </p>
      ) : ofStations[0] ? (
        <p className="flex flex-wrap items-center gap-2 text-sm">
          <span className="chip tone-info">Configured</span>
          <strong>{ofStations[0].name}</strong>
        </p>
      ) : (
        <p className="text-sm">
          <strong>No network thermal printer paired yet.</strong> Receipts open the browser's print
          dialog until an ESC/POS LAN or Wi-Fi printer is paired in Hardware.
        </p>
      )}
      <div className="flex flex-wrap gap-2">
        <button type="button" className="btn btn-sm" onClick={() => setIsConnecting(true)}>
          ✨ Connect Printer (Wizard)
        </button>
        {featured ? (
          <button
            type="button"
            className="btn btn-sm"
            disabled={isTesting}
            onClick={() => sendTestChit(featured)}
          >
            {isTesting ? "Printing…" : "Send test chit"}
          </button>
        ) : (
          <Link className="btn btn-sm" to="/settings/receipts-devices/hardware">
            Hardware Hub
          </Link>
        )}
        <button type="button" className="btn btn-ghost btn-sm" onClick={onPreview}>
          Test print preview
        </button>
      </div>
      <PrinterSetupWizard
        open={isConnecting}
        onClose={() => setIsConnecting(false)}
        restaurantId={restaurant.id}
        restaurantName={restaurant.name}
        isDemo={restaurant.is_demo}
        existingDevices={network}
      />
    </div>
  );
}
