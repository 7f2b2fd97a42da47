import { useQuery } from "@tanstack/react-query";
import { useEffect, useEffectEvent } from "react";
import { modeStorageKey } from "../../core/backend/app-mode";
import { guestClient } from "../../core/backend/guest-client";
import { runEmailRelayJob } from "../../core/messages/mail";
import { newId } from "../../core/new-id";
import type { CashfreeMode } from "../../core/payments/cashfree";

/** What the server knows of a payment while it is awaited. Once it is confirmed, the same answer is the receipt. */
export type GuestPaymentTransaction = {
  transaction_id: string;
  status: string;
  method: "upi" | "card" | "cash";
  provider_app: string | null;
  provider: string;
  total_charged: number;
  transaction_ref: string;
  expires_in_sec?: number | null;
  qr_image?: string;
  upi_uri?: string | null;
  upi_vpa?: string | null;
  upi_merchant_name?: string;
  payment_session_id?: string;
  cashfree_mode?: CashfreeMode;
  s2s_error_code?: string;
  razorpay_key_id?: string;
  rzp_order_id?: string;
  checkout_url?: string;
  fallback_vpa?: string;
  cash_tendered: number | null;
  cash_change_due: number | null;
  gateway_step?: string | null;
};

export type GuestPaymentReceipt = GuestPaymentTransaction & {
  order_id: string;
  order_no: number;
  table_name: string;
  restaurant_name: string;
  card_brand: string | null;
  card_last4: string | null;
  amount: number;
  tip: number;
  total_paid: number;
  /** What the bill no longer needed when the money came: the restaurant owes it. */
  excess: number;
  remaining_balance: number;
  utr_number: string | null;
  reference: string | null;
  settlement_bank_name: string | null;
  settlement_account_last4: string | null;
  paid_at: string;
};

export const isReceipt = (
  payment: { status?: string } | null | undefined,
): payment is GuestPaymentReceipt => payment?.status === "confirmed" && "total_paid" in payment;

export const NOT_YET =
  "Payment not confirmed yet — if you have already paid, wait a moment or show this screen to your server.";

export type GuestPaymentConfig = {
  is_demo: boolean;
  online_card_provider: "none" | "stripe" | "razorpay" | "cashfree";
  upi: {
    vpa: string | null;
    merchant_name: string;
    mcc: string;
    provider_active: boolean;
    active_api_provider: string;
    allow_screenshot_upload: boolean;
    auto_verify_screenshot: boolean;
  };
  /** What the restaurant's settings allow. */
  takes_upi: boolean;
  takes_cards: boolean;
  tip_suggestions: unknown;
  /** What this phone began before it was reloaded, and a waiter is coming for. */
  started: GuestPaymentTransaction | null;
};

export type AvailableCoupon = {
  id: string;
  code: string;
  kind: string;
  value: number;
  is_eligible: boolean;
};

type Call = PromiseLike<{ data: unknown; error: { message: string } | null }>;

/** A refusal is thrown, as a sentence for the guest. */
async function ask<Reply>(call: Call): Promise<Reply> {
  const { data, error } = await call;
  if (error) throw new Error(error.message);
  return data as Reply;
}

/** Tells the phones at a table apart: a new try on one must not end the payment on another. */
function thisPhone(): string {
  const key = modeStorageKey("dizodad.phone");
  try {
    const known = localStorage.getItem(key) ?? newId();
    localStorage.setItem(key, known);
    return known;
  } catch {
    return pagesOwn;
  }
}
const pagesOwn = newId();

export function usePaymentConfig(p_token: string) {
  return useQuery({
    queryKey: ["guest-table", p_token, "payment-config"],
    gcTime: 0,
    retry: 1,
    queryFn: async () => {
      const args = { p_token, p_phone: thisPhone() };
      const { data } = await guestClient.rpc("qr_get_payment_config", args).throwOnError();
      return data as GuestPaymentConfig;
    },
  });
}

export function useCoupons(restaurantId: string) {
  const { data = [] } = useQuery({
    queryKey: ["guest-coupons", restaurantId],
    queryFn: async () => {
      const args = { p_restaurant_id: restaurantId };
      const { data } = await guestClient.rpc("get_available_coupons", args).throwOnError();
      return data as AvailableCoupon[];
    },
  });
  return data;
}

export const applyCoupon = (p_token: string, p_code: string) =>
  ask<null>(guestClient.rpc("qr_apply_coupon", { p_token, p_code }));

export type PaymentStart = {
  p_method: "upi" | "card" | "cash";
  p_amount: number;
  p_tip: number;
  p_provider_app: string;
  p_payer_name: string;
  p_card_brand?: string;
  p_card_last4?: string;
  p_card_holder?: string;
  p_cash_tendered?: number;
  p_notes?: string;
};

export const startPayment = (p_token: string, start: PaymentStart) =>
  ask<GuestPaymentTransaction>(
    guestClient.rpc("qr_initiate_payment_transaction", { p_token, p_phone: thisPhone(), ...start }),
  );

export const startCardCheckout = (
  p_token: string,
  start: Pick<PaymentStart, "p_amount" | "p_tip" | "p_payer_name">,
) =>
  ask<GuestPaymentTransaction>(
    guestClient.rpc("qr_initiate_card_gateway_session", {
      p_token,
      p_phone: thisPhone(),
      p_return_url: window.location.href,
      ...start,
    }),
  );

/** `saysPaid`: the guest has paid by an app, and no gateway will tell of it. */
export const readPaymentStatus = (p_token: string, id: string, saysPaid = false) =>
  ask<GuestPaymentTransaction | GuestPaymentReceipt | null>(
    guestClient.rpc("qr_get_payment_transaction_status", {
      p_token,
      p_transaction_id: id,
      p_says_paid: saysPaid,
    }),
  );

const awaitPaymentNews = (p_token: string, id: string, seconds: number, signal: AbortSignal) =>
  ask<GuestPaymentTransaction | GuestPaymentReceipt | null>(
    guestClient
      .rpc("qr_get_payment_transaction_status", { p_token, p_transaction_id: id })
      .setHeader("prefer", `wait=${seconds}`)
      .abortSignal(signal),
  );

export type VerificationMode =
  | "upi_verified"
  | "card_verified"
  | "cash_confirmed"
  | "upi_live_callback"
  | "direct_bank_card_verified";

export const confirmPayment = (
  p_token: string,
  id: string,
  mode: VerificationMode,
  reference: string,
) =>
  ask<GuestPaymentReceipt | { status: string; message: string }>(
    guestClient.rpc("qr_confirm_payment_transaction", {
      p_token,
      p_transaction_id: id,
      p_utr_number: reference.trim() || undefined,
      p_verification_mode: mode,
    }),
  );

export const cancelPayment = (p_token: string, id: string) =>
  ask<null>(guestClient.rpc("qr_cancel_payment_transaction", { p_token, p_transaction_id: id }));

export const renewCode = (p_token: string, id: string) =>
  ask<(Partial<GuestPaymentTransaction> & { already_confirmed?: boolean }) | null>(
    guestClient.rpc("regenerate_payment_qr_session", {
      p_transaction_id: id,
      p_table_token: p_token,
      p_return_url: window.location.href,
    }),
  );

export const payToOwnAddress = (p_token: string, id: string) =>
  ask<Pick<GuestPaymentTransaction, "upi_vpa" | "upi_uri"> | null>(
    guestClient.rpc("pos_switch_upi_tx_to_direct_vpa", {
      p_transaction_id: id,
      p_table_token: p_token,
    }),
  );

export async function emailReceipt(order: string, email: string): Promise<string> {
  const sent = await ask<{ relay_token?: string; recipient?: string }>(
    guestClient.rpc("send_receipt_email", { p_order_id: order, p_email: email }),
  );
  if (sent.relay_token) {
    const { ok, error } = await runEmailRelayJob(sent.relay_token);
    if (!ok) throw new Error(error || "Could not send receipt email right now");
  }
  return sent.recipient || email;
}

const POLL_MS = 900;
/** Our own service keeps the question until there is news. Any longer, and it would seldom ask a gateway that says nothing. */
const PATIENCE_SECONDS = 6;
const LONGEST_ANSWER_SECONDS = 20;

/** Follows a payment until it is confirmed. Whoever comes back from his UPI app hears at once. */
export function usePaymentNews(
  token: string,
  id: string | undefined,
  hear: (news: GuestPaymentTransaction | GuestPaymentReceipt) => void,
) {
  const heard = useEffectEvent(hear);
  useEffect(() => {
    if (!id) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    let asking = new AbortController();
    const poll = async (seconds: number) => {
      const { signal } = asking;
      const start = performance.now();
      timer = setTimeout(pollNow, (seconds + LONGEST_ANSWER_SECONDS) * 1000);
      const news = await awaitPaymentNews(token, id, seconds, signal).catch(() => null);
      if (signal.aborted) return;
      clearTimeout(timer);
      if (news) heard(news);
      if (isReceipt(news)) return stop();
      const wasKept = performance.now() - start > seconds * 900;
      timer = setTimeout(poll, seconds && wasKept ? 0 : POLL_MS, PATIENCE_SECONDS);
    };
    const stop = () => {
      clearTimeout(timer);
      asking.abort();
      document.removeEventListener("visibilitychange", pollNow);
    };
    const pollNow = () => {
      if (document.hidden) return;
      // A connection seldom outlives the phone's sleep or another Wi-Fi, and nobody tells the page.
      clearTimeout(timer);
      asking.abort();
      asking = new AbortController();
      poll(0);
    };
    timer = setTimeout(poll, POLL_MS, PATIENCE_SECONDS);
    document.addEventListener("visibilitychange", pollNow);
    return stop;
  }, [token, id]);
}
