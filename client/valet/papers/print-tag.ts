import { findBillPrinter } from "../../core/records/bill-printer";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { carLink } from "../../core/valet/car-link";
import { type PrinterRecord, printDocument, resolvePrinterProfile } from "../../printing";
import type { ValetTicket } from "../queries";

/** On the restaurant's bill printer, as the page shows it; without one through the browser. */
export async function printTag(paper: HTMLElement, ticket: ValetTicket, restaurant: Restaurant) {
  const printer = await findBillPrinter(restaurant.id);
  if (printer && printer.connection_protocol !== "airprint_os") {
    const { ok, needsHostSetup, outcomeUnknown, error } = await printDocument(
      printer,
      {
        title: restaurant.name,
        subtitle: "VALET PARKING CLAIM RECEIPT",
        orderBadge: ticket.tag_number,
        metaLines: [ticket.license_plate, ticket.parking_spot ?? ""].filter(Boolean),
        footerLines: ["Track & call your car:", carLink(ticket)],
        picture: await drawFor(printer, paper),
      },
      { allowSimulatedFallback: restaurant.is_demo },
    );
    if (needsHostSetup) return;
    if (ok) {
      showToast(`Tag ${ticket.tag_number} printed on ${printer.name}`);
      return;
    }
    showToast(error ?? `${printer.name} did not print.`, "err");
    // Paper may have come out: two tags for one car would confuse the valets.
    if (outcomeUnknown) return;
  }
  window.print();
}

const DOTS = { "80mm": 576, "58mm": 384 } as const;

/** With the code, which printers can't write in letters. */
async function drawFor(printer: PrinterRecord, paper: HTMLElement) {
  const { category, paperWidth } = resolvePrinterProfile(printer);
  if (category !== "receipt" || !(paperWidth in DOTS)) return undefined;
  const { drawInBlack } = await import("../../receipts");
  return drawInBlack(paper, DOTS[paperWidth as keyof typeof DOTS]);
}
