/*
 * Translates the terminal's settings between three shapes: the config as it is read, the form's
 * fields, and the section as it is stored. fieldsOf fills the form, terminalErrors judges it and
 * terminalSection turns it back, trimming texts and putting defaults in place of empty ones.
 * Rounding belongs to that last step, so the fields should have passed terminalErrors before: a
 * blank reset time would otherwise be stored as 0.
 */
import {
  DEFAULT_TERMINAL_SUBTITLE,
  DEFAULT_TERMINAL_TITLE,
  type OrderTerminalConfig,
} from "../../../guest";

/**
 * Stands in the place of a printer id when there is no printer to name, so the form's printer
 * field is a plain string.
 */
export const BROWSER_PRINT = "browser_print";

/**
 * Differs from the config where a form needs it: the reset time is text as typed, and the printer
 * id can't be missing. The on/off state and the printer's name are left out, as the form edits
 * neither; terminalSection gets the one as an argument and looks the other up.
 */
export type TerminalFields = Omit<
  OrderTerminalConfig,
  "enabled" | "assignedPrinterId" | "assignedPrinterName" | "autoResetSeconds"
> & { assignedPrinterId: string; autoResetSeconds: string };

export type PrinterOption = { id: string; label: string };

/**
 * A stored printer id is kept even if no printer has it any more. Without one the first printer is
 * taken, and with an empty list it is "browser_print".
 */
export function fieldsOf(
  config: OrderTerminalConfig,
  printers: readonly PrinterOption[],
): TerminalFields {
  // enabled and assignedPrinterName are picked out only to keep them from the rest, which goes
  // into the form as it is.
  const { enabled, assignedPrinterId, assignedPrinterName, autoResetSeconds, ...fields } = config;
  return {
    ...fields,
    assignedPrinterId: assignedPrinterId ?? printers[0]?.id ?? BROWSER_PRINT,
    autoResetSeconds: String(autoResetSeconds),
  };
}

/**
 * Returns a text for each rule, empty when it is met. The keys name the field under which the form
 * shows the message.
 */
export function terminalErrors(fields: TerminalFields) {
  // Blank text becomes NaN, for which both comparisons below are false, so it gets the message.
  // "20.6" becomes 20.6 and passes.
  const seconds = fields.autoResetSeconds.trim() === "" ? Number.NaN : +fields.autoResetSeconds;
  return {
    allowEatIn:
      fields.allowEatIn || fields.allowTakeaway
        ? ""
        : "Enable at least Eat In or Take Away for kiosk guests.",
    allowUpi:
      fields.allowUpi || fields.allowCard
        ? ""
        : "Enable at least UPI QR or Card payment for kiosk checkout.",
    autoResetSeconds:
      seconds >= 8 && seconds <= 120 ? "" : "Auto-reset timer must be between 8 and 120 seconds.",
  };
}

/** The whole section as it is stored. */
export const terminalSection = (
  fields: TerminalFields,
  enabled: boolean,
  printers: readonly PrinterOption[],
) => ({
  enabled,
  welcome_title: fields.welcomeTitle.trim() || DEFAULT_TERMINAL_TITLE,
  welcome_subtitle: fields.welcomeSubtitle.trim() || DEFAULT_TERMINAL_SUBTITLE,
  allow_eat_in: fields.allowEatIn,
  allow_takeaway: fields.allowTakeaway,
  allow_upi: fields.allowUpi,
  allow_card: fields.allowCard,
  print_receipt: fields.printReceipt,
  assigned_printer_id: fields.assignedPrinterId || BROWSER_PRINT,
  assigned_printer_name: printers.find(({ id }) => id === fields.assignedPrinterId)?.label ?? null,
  sms_receipt: fields.smsReceipt,
  sms_phone_required: fields.smsPhoneRequired,
  auto_reset_seconds: Math.round(Number(fields.autoResetSeconds)),
});
