import { findBillPrinter } from "../../core/records/bill-printer";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import {
  drawText,
  type PrintDocument,
  type PrinterRecord,
  type PrintPicture,
  printDocument,
  resolvePrinterProfile,
} from "../../printing";
import type { Receipt } from "../../receipts";
import type { Bill, CouponSplit, Layout } from "./bill";
import { thermalPapers } from "./thermal-papers";

type Choice = { layout: Layout; split: CouponSplit; receipt?: Receipt; opensDrawer: boolean };

/**
 * Prints on the restaurant's bill printer, else through the browser, which prints the bill that the page
 * holds ready. It "waits" when a person has to act first.
 */
export async function printBill(
  bill: Bill,
  restaurant: Restaurant,
  choice: Choice,
): Promise<"printed" | "waits" | "by browser"> {
  const printer = await findBillPrinter(restaurant.id);
  if (printer && printer.connection_protocol !== "airprint_os") {
    const outcome = await printOn(printer, bill, choice);
    if (outcome !== "failed") return outcome;
  }
  window.print();
  return "by browser";
}

async function printOn(printer: PrinterRecord, bill: Bill, choice: Choice) {
  const [text, ...coupons] = thermalPapers(bill, choice);
  const paper: PrintDocument = {
    ...text,
    picture: await drawFor(printer, text, bill.logo, choice),
  };
  const send = (document: typeof paper) =>
    printDocument(printer, document, { allowSimulatedFallback: false });

  const result = await send(paper);
  if (result.needsHostSetup) {
    // The window that has opened prints the bill as soon as the print service answers.
    if (coupons.length > 0) showToast("The food coupons are not printed yet. Print again.", "err");
    return "waits";
  }
  if (result.outcomeUnknown) {
    showToast(result.error ?? "The printer did not answer. Look whether it printed.", "err");
    return "waits";
  }
  if (!result.ok) {
    // The bill isn't lost: the browser's print window opens with it, and this says why.
    showToast(result.error ?? `${printer.name} did not print.`, "err");
    return "failed";
  }

  for (const [place, coupon] of coupons.entries()) {
    const { ok, error } = await send(coupon);
    if (ok) continue;
    const missing = coupons.length > 1 ? `Food coupon ${place + 1}` : "The food coupon";
    showToast(`${missing} did not print, but the bill did. ${error ?? ""}`, "err");
    return "waits";
  }
  return "printed";
}

/** The bill in the owner's layout, or else with his logo, where there is one and the printer takes pictures. */
async function drawFor(
  printer: PrinterRecord,
  text: PrintDocument,
  logo: string | undefined,
  { layout, receipt }: Choice,
): Promise<PrintPicture | undefined> {
  const { category, paperWidth } = resolvePrinterProfile(printer);
  if (category !== "receipt") return undefined;
  try {
    if (receipt && layout.id !== "bill_as_food_coupon") {
      const { drawReceipt } = await import("../../receipts");
      return await drawReceipt(receipt, paperWidth);
    }
    const drawn = logo && drawText(text, paperWidth);
    if (!drawn) return undefined;
    const { drawBelowLogo } = await import("../../receipts");
    return await drawBelowLogo(logo, drawn);
  } catch (error) {
    // A guest who waits for the bill gets it in plain text.
    console.error("The bill could not be drawn", error);
    return undefined;
  }
}
