import { sectionOf } from "../../core/plain-object";

export const DEFAULT_TERMINAL_TITLE = "Order & Pay Here";
export const DEFAULT_TERMINAL_SUBTITLE =
  "Tap your favourites, pay in seconds, and pick up when your number is called.";

/** What a restaurant's order terminals offer. There is always a way to eat and a way to pay. */
export function readOrderTerminalConfig(settings: unknown) {
  const stored = sectionOf(settings, "order_terminal");
  const isOffered = (key: string) => stored[key] !== false;
  const text = (key: string) => {
    const value = stored[key];
    return typeof value === "string" ? value.trim() : "";
  };
  return {
    enabled: Boolean(stored.enabled),
    welcomeTitle: text("welcome_title") || DEFAULT_TERMINAL_TITLE,
    welcomeSubtitle: text("welcome_subtitle") || DEFAULT_TERMINAL_SUBTITLE,
    allowEatIn: isOffered("allow_eat_in") || !isOffered("allow_takeaway"),
    allowTakeaway: isOffered("allow_takeaway"),
    allowUpi: isOffered("allow_upi") || !isOffered("allow_card"),
    allowCard: isOffered("allow_card"),
    printReceipt: Boolean(stored.print_receipt),
    assignedPrinterId: text("assigned_printer_id") || null,
    assignedPrinterName: text("assigned_printer_name") || null,
    smsReceipt: Boolean(stored.sms_receipt),
    smsPhoneRequired: isOffered("sms_phone_required"),
    autoResetSeconds: Math.min(120, Math.max(8, Number(stored.auto_reset_seconds) || 20)),
  };
}

export type OrderTerminalConfig = ReturnType<typeof readOrderTerminalConfig>;

/** By what guests can pay: what the terminal offers of the ways that are set up. */
export const offeredWays = (
  { allowUpi, allowCard }: Pick<OrderTerminalConfig, "allowUpi" | "allowCard">,
  ways: readonly string[],
) =>
  (["upi", "card"] as const).filter(
    (method) => ways.includes(method) && (method === "upi" ? allowUpi : allowCard),
  );
