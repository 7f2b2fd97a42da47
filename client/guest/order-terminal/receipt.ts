/*
 * Turns a terminal's order into a receipt, prints it and has the order number texted to the guest.
 * Printing goes one of two ways: through the browser's own print dialog, or through a printer
 * picked from the network and station lists and sent a document built from the order. Paper that
 * went out is logged on the server, without the guest waiting for it. A missing printer or a
 * refused print comes back as a result rather than as an exception, so the caller can tell the
 * guest.
 */
import { supabase } from "../../core/backend/supabase";
import { formatMoney, roundMoney } from "../../core/money";
import { sectionOf } from "../../core/plain-object";
import type { useNetworkPrinters, usePrinters } from "../../core/records/stations";
import type { Restaurant } from "../../core/session/app-context";
import { type TaxAtRate, taxesOnReceipt } from "../../core/taxes";
import { type PrintDocument, type PrinterRecord, printDocument } from "../../printing";
import type { OrderTerminalConfig } from "./config";
import { padOrderNumber } from "./order-number";
import type { DiningOption } from "./queries";

/** An order as its guest takes it along. */
export type KioskOrder = {
  orderId: string;
  orderNo: number;
  diningOption: DiningOption;
  items: { qty: number; name: string; unitPrice: number; modifiers: string[] }[];
  subtotal: number;
  taxTotal: number;
  taxes: readonly TaxAtRate[];
  total: number;
  method: string;
  /**
   * Empty when there is none; the receipt then leaves out its line.
   */
  reference: string;
  customerPhone: string | null;
};
/**
 * `error` is set when no printer was found, but not when a printer was found and the print failed.
 */
export type KioskPrintResult = { printed: boolean; printerName?: string; error?: string };
export type KioskSmsResult = { sent: boolean; error?: string };

type NetworkPrinter = ReturnType<typeof useNetworkPrinters>[number];
type StationPrinter = ReturnType<typeof usePrinters>[number];
export type Printers = { network: readonly NetworkPrinter[]; stations: readonly StationPrinter[] };

/**
 * Stands in the place of a printer's id in the settings and is compared before any printer is
 * looked up.
 */
export const BROWSER_PRINT = "browser_print";
const BROWSER_PRINTER = "Browser / USB Thermal Printer";
const NO_PRINTER = "Assigned receipt printer is offline or not configured yet.";

/**
 * Connection types that aren't listed here fall back to "airprint_os" in `recordOf`.
 */
const PROTOCOLS: Record<string, string> = {
  network_ip: "raw_tcp",
  bluetooth: "web_bluetooth",
  usb: "direct_usb",
};

/** A station's printer as the printing engine takes one. The set-up assistant may know more of it. */
function recordOf(printer: StationPrinter, network: readonly NetworkPrinter[]): PrinterRecord {
  const known = network.find(({ id }) => id === printer.hardware_id);
  // The order of the spreads decides who wins: the matching network record overrides the two
  // defaults above it, and the station's own name, address, port and paper width override that
  // record. Its other settings are kept.
  return {
    device_type: "kitchen_printer",
    connection_protocol: PROTOCOLS[printer.connection_type] ?? "airprint_os",
    ...known,
    name: printer.name,
    ip_address: printer.ip_address,
    port: printer.port,
    settings: { ...sectionOf(known?.settings), paper_width: printer.paper_width },
  };
}

/** The assigned printer and no other; where none is assigned, the first that answers. */
export function pickPrinter(assignedId: string | null, { network, stations }: Printers) {
  // With nothing assigned, a network printer that is online goes first, and failing that the first
  // in the list, whatever its status. An assigned id gets no such substitute.
  const device = assignedId
    ? network.find(({ id }) => id === assignedId)
    : (network.find(({ status }) => status === "online") ?? network[0]);
  if (device) {
    const { name, ip_address, port, connection_protocol } = device;
    // Guests see the address alone, while the log also gets the port; without an address both name
    // the protocol.
    return {
      record: device as PrinterRecord,
      shownName: `${name} (${ip_address ?? connection_protocol})`,
      loggedName: `${name} (${ip_address ? `${ip_address}:${port}` : connection_protocol})`,
    };
  }
  // Reached only when the network list gave nothing, so an assigned id may belong to either list.
  const station = assignedId ? stations.find(({ id }) => id === assignedId) : stations[0];
  if (!station) return;
  const { name } = station;
  return { record: recordOf(station, network), shownName: name, loggedName: name };
}

/**
 * Gives an empty string for a missing or non-text id, which `kioskReceipt` takes as the sign to
 * leave the line out.
 */
export function taxIdOf({ settings }: Pick<Restaurant, "settings">): string {
  const { tax_id } = sectionOf(settings, "receipt");
  return typeof tax_id === "string" ? tax_id.trim() : "";
}

/**
 * Builds the document without printing it; `now` is a parameter so that the printed time can be
 * fixed by the caller.
 */
export function kioskReceipt(order: KioskOrder, restaurant: Restaurant, now = new Date()) {
  const { currency, locale, timezone: timeZone, settings, name, legal_name } = restaurant;
  const money = (amount: number) => formatMoney(amount, currency, locale);
  const number = padOrderNumber(order.orderNo);
  const isEatIn = order.diningOption === "eat_in";
  // Uses the restaurant's time zone, because the device may be set to another.
  const time = now.toLocaleTimeString(locale, { hour: "2-digit", minute: "2-digit", timeZone });
  // The settings are untyped, so the footer is printed only if it is text and not blank; otherwise
  // the receipt ends with "Thank you!".
  const { footer } = sectionOf(settings, "receipt");
  const taxId = taxIdOf(restaurant);
  const taxes = taxesOnReceipt(order.taxes, money);
  return {
    title: name,
    subtitle: isEatIn ? "EAT IN ORDER RECEIPT" : "TAKEAWAY ORDER RECEIPT",
    orderBadge: `ORDER #${number}`,
    metaLines: [
      `Order # : ${number} (${isEatIn ? "EAT IN" : "TAKEAWAY"})`,
      `Time    : ${time}`,
      ...(order.reference ? [`Ref     : ${order.reference}`] : []),
      ...(taxId ? [`Tax ID  : ${taxId}`] : []),
    ],
    items: order.items.map(({ qty, name, unitPrice, modifiers }) => ({
      qty,
      name,
      amount: money(roundMoney(qty * unitPrice)),
      notes: modifiers,
    })),
    totals: [
      { label: "Subtotal", value: money(order.subtotal) },
      { label: taxes.label, value: money(order.taxTotal) },
      ...taxes.rows,
      { label: "PAID TOTAL", value: money(order.total), bold: true },
    ],
    footerLines: [
      ...(legal_name?.trim() ? [legal_name.trim()] : []),
      `Please watch screen for #${number}`,
      typeof footer === "string" && footer.trim() ? footer : "Thank you!",
    ],
    cutPaper: true,
  } satisfies PrintDocument;
}

type Order = { order: KioskOrder; restaurant: Restaurant };

export async function printKioskReceipt(
  { order, restaurant }: Order,
  config: OrderTerminalConfig,
  printers: Printers,
): Promise<KioskPrintResult> {
  // The query is sent only once `then` is called, so the bare `.then()` is what starts it. Nobody
  // awaits it, and the receipt's result doesn't depend on the log.
  const log = (p_printer_name: string) =>
    void supabase
      .rpc("log_paper_receipt_printed", {
        p_order_id: order.orderId,
        p_restaurant_id: restaurant.id,
        p_printer_name,
      })
      .then();
  // Returns before the print dialog opens, so `printed` here means that printing was requested,
  // not that paper came out.
  if (config.assignedPrinterId === BROWSER_PRINT) {
    // The receipt has to be on the page first.
    setTimeout(() => window.print(), 120);
    log(BROWSER_PRINTER);
    return { printed: true, printerName: BROWSER_PRINTER };
  }
  const printer = pickPrinter(config.assignedPrinterId, printers);
  if (!printer) return { printed: false, error: NO_PRINTER };
  // Only a demo restaurant may have its print simulated; elsewhere a printer that can't be reached
  // has to count as a failure.
  const { ok } = await printDocument(printer.record, kioskReceipt(order, restaurant), {
    allowSimulatedFallback: restaurant.is_demo,
    // What has to be set up is nothing for guests.
    suppressProvisionModal: true,
  });
  if (!ok) return { printed: false };
  // Logged only after the printer has accepted the document, so failed attempts leave no entry.
  log(printer.loggedName);
  return { printed: true, printerName: printer.shownName };
}

/** The server writes the text, and sends it to the number that the guest has typed. */
export async function textOrderNumber(p_order_id: string): Promise<KioskSmsResult> {
  // The function answers with a reason when it didn't send, and with nothing when it did. So a
  // text counts as sent only if both `error` and `data` are empty; a failed call itself gives
  // `sent: false` without a reason.
  const { data, error } = await supabase.rpc("kiosk_text_order_number", { p_order_id });
  return { sent: !error && !data, error: data ?? undefined };
}
