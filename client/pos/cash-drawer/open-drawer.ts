import { findBillPrinter } from "../../core/records/bill-printer";
import type { Restaurant } from "../../core/session/app-context";
import { printDocument, resolvePrinterProfile } from "../../printing";

/**
 * Opens the drawer for cash that goes back to a guest, with a slip to lay in its place. The money is booked already:
 * a drawer that stays shut is opened with its key, so nothing is asked here.
 */
export async function openDrawerForRefund(restaurant: Restaurant, amount: string) {
  const printer = await findBillPrinter(restaurant.id);
  if (!printer || printer.connection_protocol === "airprint_os") return;
  if (resolvePrinterProfile(printer).category !== "receipt") return;
  const slip = {
    title: restaurant.name,
    subtitle: "CASH REFUND",
    totals: [{ label: "GIVEN BACK", value: amount, bold: true }],
    openCashDrawer: true,
  };
  await printDocument(printer, slip, {
    allowSimulatedFallback: false,
    suppressProvisionModal: true,
  });
}
