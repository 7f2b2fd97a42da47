import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { printDocument } from "../../printing";
import { type Bill, thermalBill } from "./bill";
import { findBillPrinter } from "./queries";

/**
 * Prints on the restaurant's bill printer, else through the browser, which prints the bill that the page
 * holds ready. False when a person has to act first.
 */
export async function printBill(bill: Bill, restaurant: Restaurant) {
  const printer = await findBillPrinter(restaurant.id);
  if (printer && printer.connection_protocol !== "airprint_os") {
    const paper = thermalBill(bill, restaurant.locale);
    const result = await printDocument(printer, paper, { allowSimulatedFallback: false });
    if (result.ok) return true;
    if (result.needsHostSetup) return false;
    if (result.outcomeUnknown) {
      showToast(result.error ?? "The printer did not answer. Look whether it printed.", "err");
      return false;
    }
  }
  window.print();
  return true;
}
