/*
 * Carries a guest's payment requests to the server, mostly as remote procedures called through
 * `guestClient`. `tableDesk` binds a table's token to the operations of a `PaymentDesk`; status
 * and confirmation replies pass through `ask`, which throws refusals, and `newsOf`, which tells a
 * receipt from a progress report. `usePaymentConfig` loads what the payment screen needs and uses
 * the same desk to look for payments that were finished while the guest was away. Coupons, the
 * card checkout and the receipt by email are separate calls beside it.
 */
import { useQuery } from "@tanstack/react-query";
import type { Answer, AnyOf } from "../../core/backend/answer";
import { guestClient } from "../../core/backend/guest-client";
import { runEmailRelayJob } from "../../core/messages/mail";
import type { PaymentGateway } from "../../core/payments/ways";
import type { GuestCustomer } from "../account/queries";
import { thisPhone } from "../page/this-phone";
import type { GuestPaymentTransaction, GuestsWord, PaymentDesk, PaymentNews } from "./desk";

/** A payment as the server last knew it; once it is confirmed, its receipt. */
type Reply = AnyOf<
  Answer<"qr_get_payment_transaction_status"> | Answer<"qr_confirm_payment_transaction">
>;
/** `excess` is what the bill no longer needed when the money came: the restaurant owes it. */
export type GuestPaymentReceipt = Required<Omit<Reply, "message" | "gateway_step">>;

export const NOT_YET =
  "Payment not confirmed yet — if you have already paid, wait a moment or show this screen to your server.";
const LOOKED_AT =
  "Payment not confirmed yet — your waiter has been told and looks whether the money has arrived.";

export type GuestPaymentConfig = {
  is_demo: boolean;
  online_card_provider: "none" | PaymentGateway;
  upi: {
    vpa: string | null;
    merchant_name: string;
    mcc: string;
    provider_active: boolean;
    active_api_provider: string;
    allow_screenshot_upload: boolean;
    auto_verify_screenshot: boolean;
  };
  /** Without those that the owner has switched off. */
  ways: Partial<Record<PaymentStart["p_method"], { collector: string; is_ready: boolean }>>;
  tip_suggestions: unknown;
  /** What this phone began before it was reloaded, and a waiter is coming for. */
  started: GuestPaymentTransaction | null;
  /** Payments of this bill that went to a gateway, and of which nobody has heard since. */
  unconfirmed: string[];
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
  // The client resolves with an `error` field instead of rejecting, so without this throw a
  // refusal would pass as empty data. The cast checks nothing: the caller names the type.
  const { data, error } = await call;
  if (error) throw new Error(error.message);
  return data as Reply;
}

export function usePaymentConfig(p_token: string) {
  // `gcTime: 0` drops the answer once no component uses it, so opening the payment again doesn't
  // begin with an old bill's `started` or `unconfirmed`.
  return useQuery({
    queryKey: ["guest-table", p_token, "payment-config"],
    gcTime: 0,
    retry: 1,
    queryFn: async () => {
      const args = { p_token, p_phone: thisPhone() };
      const { data } = await guestClient.rpc("qr_get_payment_config", args).throwOnError();
      const config = data as GuestPaymentConfig;
      // The configuration is held back until the old payments have been looked up, so `found` is
      // settled when the screen first gets its data.
      return { ...config, found: await findPaid(p_token, config.unconfirmed) };
    },
  });
}

/** A gateway that doesn't answer keeps nobody from paying. */
const PATIENCE_MS = 5_000;

/** The guest has paid on the gateway's page and never came back from it. */
async function findPaid(token: string, payments: string[]) {
  // `listen` with 0 seconds is used rather than the desk's `ask` because it accepts a signal,
  // which limits the wait. The questions run side by side, and a failure or timeout becomes null,
  // so one silent gateway can't hide another's receipt. The first receipt in the order of
  // `payments` wins; an empty list gives undefined.
  const { listen } = tableDesk(token);
  const ask = (id: string) => listen?.(id, 0, AbortSignal.timeout(PATIENCE_MS)).catch(() => null);
  const news = await Promise.all(payments.map(ask));
  return news.find((one) => one?.receipt)?.receipt;
}

export function useCoupons(restaurantId: string, guest: GuestCustomer | null) {
  // The empty default gives callers a list while loading and after a failure. The guest's id is in
  // the key, so signing in fetches that customer's own coupons.
  const { data = [] } = useQuery({
    queryKey: ["guest-coupons", restaurantId, guest?.id],
    queryFn: async () => {
      const args = {
        p_restaurant_id: restaurantId,
        p_customer_id: guest?.id,
        p_session_token: guest?.token,
      };
      const { data } = await guestClient.rpc("get_available_coupons", args).throwOnError();
      return data as AvailableCoupon[];
    },
  });
  return data;
}

export const applyCoupon = (p_token: string, p_code: string) =>
  ask<null>(guestClient.rpc("qr_apply_coupon", { p_token, p_phone: thisPhone(), p_code }));

/**
 * The names are those of the procedure's parameters, because `start` is spread straight into the
 * call.
 */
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

/**
 * The presence of `total_paid` decides, not `status`.
 */
const isReceipt = (reply: Reply): reply is GuestPaymentReceipt => reply.total_paid !== undefined;

function newsOf(reply: Reply): PaymentNews<GuestPaymentReceipt> {
  if (isReceipt(reply)) return { receipt: reply };
  const { status, gateway_step: step, message } = reply;
  // The server's message goes first. `||` rather than `??` lets an empty one fall back too, to
  // `LOOKED_AT` while processing and to `NOT_YET` otherwise.
  return { status, step, message: message || (status === "processing" ? LOOKED_AT : NOT_YET) };
}

/** The bill of a table, whose code is all that a guest needs to pay it. */
export function tableDesk(p_token: string): PaymentDesk<PaymentStart, GuestPaymentReceipt> {
  // Returns the request without awaiting it, so `listen` can still add its header and signal
  // before it is sent.
  const readStatus = (id: string, saysPaid = false) =>
    guestClient.rpc("qr_get_payment_transaction_status", {
      p_token,
      p_transaction_id: id,
      p_says_paid: saysPaid,
    });
  // Every call of `tableDesk` builds a new object, and `usePaymentNews` restarts when its desk
  // changes. A component that follows a payment must therefore keep one desk across renders.
  return {
    start: (start: PaymentStart) =>
      ask<GuestPaymentTransaction>(
        guestClient.rpc("qr_initiate_payment_transaction", {
          p_token,
          p_phone: thisPhone(),
          ...start,
        }),
      ),
    ask: async (id: string, saysPaid?: boolean) =>
      newsOf(await ask<Reply>(readStatus(id, saysPaid))),
    // The seconds travel in the `prefer` header. This desk sets no `patience`, so `usePaymentNews`
    // takes its default of 6 and sends `wait=6`, or `wait=0` when the guest returns to the page.
    listen: async (id: string, seconds: number, signal: AbortSignal) =>
      newsOf(
        await ask<Reply>(readStatus(id).setHeader("prefer", `wait=${seconds}`).abortSignal(signal)),
      ),
    // A blank reference becomes undefined and is left out of the request instead of being sent as
    // an empty string.
    confirm: async (id: string, { mode, reference }: GuestsWord) =>
      newsOf(
        await ask<Reply>(
          guestClient.rpc("qr_confirm_payment_transaction", {
            p_token,
            p_transaction_id: id,
            p_utr_number: reference?.trim() || undefined,
            p_verification_mode: mode,
          }),
        ),
      ),
    cancel: (id: string) =>
      ask<null>(
        guestClient.rpc("qr_cancel_payment_transaction", { p_token, p_transaction_id: id }),
      ),
    renew: (id: string) =>
      ask<Partial<GuestPaymentTransaction> | null>(
        guestClient.rpc("regenerate_payment_qr_session", {
          p_transaction_id: id,
          p_table_token: p_token,
          p_return_url: window.location.href,
        }),
      ),
    payToOwnAddress: (id: string) =>
      ask<Partial<GuestPaymentTransaction> | null>(
        guestClient.rpc("pos_switch_upi_tx_to_direct_vpa", {
          p_transaction_id: id,
          p_table_token: p_token,
        }),
      ),
    everyMs: 900,
  };
}

/** On the page of the restaurant's card gateway, or in its window. */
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

/**
 * The server either answers with a `relay_token`, and the mail is sent by the relay job started
 * here, or without one, and nothing more is done. Resolves to the address to show the guest: the
 * server's `recipient`, or else the one typed in.
 */
export async function emailReceipt(
  order: string,
  email: string,
  customer?: string,
): Promise<string> {
  const sent = await ask<{ relay_token?: string; recipient?: string }>(
    guestClient.rpc("send_receipt_email", {
      p_order_id: order,
      p_email: email,
      p_customer_id: customer,
    }),
  );
  if (sent.relay_token) {
    const { ok, error } = await runEmailRelayJob(sent.relay_token);
    if (!ok) throw new Error(error || "Could not send receipt email right now");
  }
  return sent.recipient || email;
}
