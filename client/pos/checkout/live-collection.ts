import type { Answer, AnyOf } from "../../core/backend/answer";

/** One live collection as the till follows it, from the code on the screen to the money in the bank. */

type Started = Answer<"pos_initiate_upi_payment"> | Answer<"pos_initiate_card_gateway_session">;
/**
 * The server's answer when a collection starts; the dialog keeps a copy and renews its code. What a gateway made for the
 * guest, a picture of a code or what its own page needs, may be missing, as may what only demo restaurants get.
 */
export type LiveUpiSession = { [Part in keyof AnyOf<Started>]: AnyOf<Started>[Part] | null } & Pick<
  Started,
  "transaction_id" | "transaction_ref" | "provider" | "amount" | "tip" | "total_charged"
>;

/** What a new code replaces: none of the last one's may stay. */
export const NO_CODE = {
  qr_image: null,
  checkout_url: null,
  payment_session_id: null,
  cf_upi_enabled: null,
  s2s_error_code: null,
  razorpay_key_id: null,
  rzp_order_id: null,
} satisfies Partial<LiveUpiSession>;

type Status = Answer<"pos_check_upi_transaction_status">;
export type StatusReply = AnyOf<Status> & Pick<Status, "status">;

export type CrosscheckReply = {
  valid: boolean;
  code?: string;
  message?: string;
  expected_amount?: number;
  bank_amount?: number;
  utr_number?: string;
  transaction_ref?: string;
  verified_by?: string;
  remaining_balance?: number;
};

export type VerificationMode =
  | "auto_webhook"
  | "ai_screenshot_verified"
  | "screenshot_uploaded"
  | "manager_crosscheck"
  | "staff_confirmed";

export type LiveUpiConfirmation = {
  utr_number: string;
  transaction_ref: string;
  total_charged: number;
  bank_verified_amount: number;
  verification_mode: VerificationMode;
  verified_by_name?: string | null;
  provider_app?: string | null;
  customer_vpa?: string | null;
  remaining_balance: number;
};

/** The last piece of the reference is the order's number. */
export function orderLabel(session: LiveUpiSession, orderNo: number): string {
  const reference = session.transaction_ref || session.transaction_id || "TX";
  return reference.split("-").at(-1) || `#${orderNo}`;
}

/** Nothing while the server is still waiting for the money. */
export function readConfirmation(
  reply: StatusReply,
  session: LiveUpiSession,
): LiveUpiConfirmation | null {
  const reference = reply.utr_number || reply.transaction_ref;
  if (reply.status !== "confirmed" || !reference) return null;
  return {
    utr_number: reference,
    transaction_ref: reply.transaction_ref || session.transaction_ref,
    total_charged: reply.total_charged ?? session.total_charged,
    bank_verified_amount: reply.bank_verified_amount ?? session.total_charged,
    verification_mode: readMode(reply.verification_mode || reply.verification_source),
    verified_by_name: reply.verified_by_name,
    provider_app: reply.provider_app,
    customer_vpa: reply.customer_vpa,
    remaining_balance: reply.remaining_balance ?? 0,
  };
}

function readMode(mode: string | null | undefined): VerificationMode {
  if (mode === "ai_screenshot_verified" || mode === "screenshot_uploaded") return mode;
  if (mode === "staff_confirmed") return mode;
  return mode === "manager_manual_crosscheck" ? "manager_crosscheck" : "auto_webhook";
}

/** What the checkout hands to the till once the money is there. */
export const resultOf = ({ remaining_balance: balance }: { remaining_balance: number }) => ({
  closed: balance <= 0.005,
  change: 0,
  balance,
});
