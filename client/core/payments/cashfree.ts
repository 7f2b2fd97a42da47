import { aboveDialogs } from "./above-dialogs";
import { sharedLoad } from "./load-script";

type CashfreeMode = "production" | "sandbox";
type Failure = { code?: string; message?: string; description?: string } | string;
export type CashfreeResult = { error?: Failure; paymentDetails?: unknown; redirect?: boolean };
export type CashfreeElement = {
  on(
    event: string,
    listener: (event: { error?: { code?: string; message?: string } }) => void,
  ): void;
  mount(container: HTMLElement): void;
  unmount(): void;
  destroy(): void;
};
type CashfreeInstance = {
  checkout(options: { paymentSessionId: string; redirectTarget: string }): Promise<CashfreeResult>;
  create(name: string, options: { values: Record<string, string> }): CashfreeElement;
  pay(options: {
    paymentMethod: CashfreeElement;
    paymentSessionId: string;
    redirect: string;
  }): Promise<CashfreeResult>;
};

declare global {
  var Cashfree: ((options: { mode: CashfreeMode }) => CashfreeInstance) | undefined;
}

const loadSdk = sharedLoad("https://sdk.cashfree.com/js/v3/cashfree.js");

/** `mode` as the server says it. */
export async function loadCashfree(mode?: string | null): Promise<CashfreeInstance> {
  if (!globalThis.Cashfree) await loadSdk();
  const make = globalThis.Cashfree;
  if (!make) throw new Error("The Cashfree SDK loaded, but its global factory was not initialized");
  return make({ mode: mode === "sandbox" ? mode : "production" });
}

/** Opens the gateway's own page over ours. What it says proves no payment: ask the server afterwards. */
export async function openCashfreeCheckout(
  paymentSessionId: string,
  mode?: string | null,
): Promise<CashfreeResult> {
  const cashfree = await loadCashfree(mode);
  return aboveDialogs(() => cashfree.checkout({ paymentSessionId, redirectTarget: "_modal" }));
}

/** The gateway's error as a sentence; empty where there was none. */
export function cashfreeError({ error }: CashfreeResult): string {
  if (!error) return "";
  if (typeof error === "string") return error;
  return error.message || error.description || error.code || "Payment failed in Cashfree Checkout";
}

/** What to change at the gateway, for its two usual refusals of a code; else its own words. */
export function explainCashfreeQrError(code: string | null | undefined, message: string): string {
  const refusal = (code ?? "").toLowerCase();
  const words = message.trim();
  if (refusal.includes("domain_name_not_approved") || /not enabled or approved/i.test(words)) {
    return blocked(globalThis.location?.origin ?? "your domain", words || "domain not whitelisted");
  }
  if (
    refusal.includes("payment_method_not_enabled") ||
    /payment method is not enabled/i.test(words)
  ) {
    return 'Standard Bank UPI QR ("upi") is not enabled on your Cashfree Merchant Account yet. Enable "UPI" in Cashfree Dashboard → Payment Gateway → Payment Methods.';
  }
  return words || "Cashfree could not generate a live UPI QR for this account.";
}

const blocked = (origin: string, detail: string) =>
  `Cashfree blocked embedded UPI QR on ${origin} (${detail}). Whitelist ${origin} in Cashfree Dashboard → Developers → Whitelisting, and ensure "UPI" is enabled under Payment Methods.`;
