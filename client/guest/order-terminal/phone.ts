import type { OrderTerminalConfig } from "./config";

const digitsOf = (typed: string) => typed.replace(/\D/g, "").length;

/** Whether a guest can go on with what he typed as his number. */
export function isPhoneMissing(
  typed: string,
  { smsReceipt, smsPhoneRequired }: Pick<OrderTerminalConfig, "smsReceipt" | "smsPhoneRequired">,
) {
  const digits = digitsOf(typed);
  return smsReceipt && (digits > 0 || smsPhoneRequired) && (digits < 7 || digits > 15);
}

export const phoneOf = (typed: string, { smsReceipt }: Pick<OrderTerminalConfig, "smsReceipt">) =>
  smsReceipt && digitsOf(typed) >= 7 ? typed.trim() : null;
