/*
 * Offers the printer actions beside the terminal's printer choice: connecting a new one, sending a
 * test chit to the chosen one, and a link to the full printer list. The choice belongs to the
 * parent; a newly paired printer is only reported by its id. The list of network printers serves
 * both the test and the wizard, which gets it as the devices that already exist.
 */
import { useState } from "react";
import { Link } from "react-router";
import type { Restaurant } from "../../../core/session/app-context";
import { showToast } from "../../../core/toast";
import { runHardwareAction } from "../../receipts-devices/hardware/actions";
import type { Hardware } from "../../receipts-devices/hardware/queries";
import { PrinterSetupWizard } from "../../receipts-devices/printer-wizard/PrinterSetupWizard";

type Props = {
  restaurant: Restaurant;
  network: readonly Hardware[];
  /**
   * May name something that isn't in the network list, such as the browser's print dialog or a
   * removed printer. The test has to expect that.
   */
  printerId: string;
  onPaired: (printerId: string) => void;
};

export function PrinterTools({ restaurant, network, printerId, onPaired }: Props) {
  const [isConnecting, setIsConnecting] = useState(false);
  const [isTesting, setIsTesting] = useState(false);

  async function test() {
    // Only printers from the network list can be sent a test. Any other choice ends with an
    // explaining toast, before the button is put into its testing state.
    const printer = network.find(({ id }) => id === printerId);
    if (!printer) {
      showToast("Selected printer will use system/station print routing during Kiosk checkout.");
      return;
    }
    setIsTesting(true);
    // The outcome comes back as a value with a message for both cases. A simulated result is
    // allowed for demo restaurants only, so elsewhere a success isn't one made up for show.
    const { success, responseMessage } = await runHardwareAction(
      printer,
      "test_chit",
      restaurant.name,
      { allowSimulatedFallback: restaurant.is_demo },
    );
    // Cleared before the outcome is looked at, so the button can be used again after a failed test
    // as well.
    setIsTesting(false);
    if (success) showToast(`Test chit sent to ${printer.name} (${responseMessage})`);
    else showToast(`Printer test failed: ${responseMessage}`, "err");
  }

  return (
    <div className="flex flex-wrap gap-2">
      <button type="button" className="btn btn-sm" onClick={() => setIsConnecting(true)}>
        ✨ Connect Printer
      </button>
      <button type="button" className="btn btn-sm" disabled={isTesting} onClick={test}>
        {isTesting ? "Testing…" : "Test printer"}
      </button>
      <Link className="btn btn-ghost btn-sm" to="/settings/receipts-devices/hardware">
        Manage printers
      </Link>
      <PrinterSetupWizard
        open={isConnecting}
        onClose={() => setIsConnecting(false)}
        restaurantId={restaurant.id}
        restaurantName={restaurant.name}
        isDemo={restaurant.is_demo}
        existingDevices={network}
        onPaired={({ id }) => onPaired(id)}
      />
    </div>
  );
}
