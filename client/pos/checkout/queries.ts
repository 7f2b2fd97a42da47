import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent } from "react";
import type { Database } from "../../../backend/schema";
import { followTables } from "../../core/backend/follow-tables";
import { supabase } from "../../core/backend/supabase";
import { type PaymentWay, phonesWayBack } from "../../core/payments/ways";
import { countHandOvers } from "../../core/session/kept-writes";
import type { CrosscheckReply, LiveUpiSession, StatusReply } from "./live-collection";

export type PaymentTransaction = Database["public"]["Tables"]["payment_transactions"]["Row"];
export type PaymentResult = { closed: boolean; change: number; balance: number };

/** `dueNow` comes with the refusal of a charge that knew another balance than the server. */
type Refusal = { reply?: never; error: string; dueNow?: number };
type Answer<Reply> = { reply: Reply; error?: never } | Refusal;

type Call = PromiseLike<{
  data: unknown;
  error: { message: string; code: string; details: string } | null;
  /** 0 when the server could not be reached or did not answer. */
  status: number;
}>;

const BILL_CHANGED = "PT409";

/** Calls one function of the back end; a refusal comes back as its sentence. */
async function ask<Reply>(call: Call): Promise<Answer<Reply>> {
  const { data, error, status } = await call;
  if (!error) return { reply: data as Reply };
  if (error.code === BILL_CHANGED) {
    return { error: error.message, dueNow: JSON.parse(error.details).due };
  }
  if (status !== 0) return { error: error.message };
  return { error: "No answer from the server. Try again: no payment is taken twice." };
}

export type WayToPay = {
  method: string;
  /** Who brings the money in: a gateway, the restaurant's own UPI address, its people. */
  collector: string;
  /** What has to be set up before it takes any money. */
  missing: string | null;
  upi_vpa: string | null;
  upi_merchant_name: string;
};

/** How this restaurant's till can be paid. The server decides it for all places. */
export function useWaysToPay(p_restaurant_id: string): readonly WayToPay[] | undefined {
  const { data } = useQuery({
    queryKey: ["ways-to-pay", p_restaurant_id],
    queryFn: async () =>
      (await supabase.rpc("get_ways_to_pay", { p_restaurant_id }).throwOnError()).data,
  });
  return data;
}

type Tender = {
  orderId: string;
  /** The whole balance that the cashier sees. Where it is no longer true, nothing is charged. */
  due: number;
  method: PaymentWay;
  amount: number;
  tip: number;
  tendered: number | null;
  reference: string;
  /** Makes a repeated tender find the first one instead of taking the money twice. */
  key: string;
};
/** Of a repeated tender, the reply also says what the first one had recorded. */
type TenderReply = Partial<PaymentResult> & {
  duplicate?: boolean;
  method?: string;
  amount?: number;
};

/** Wi-Fi fails for moments: the same tender is sent again before anybody needs to know. */
export async function payOrder(tender: Tender) {
  const pay = () =>
    supabase
      .rpc("pay_order", {
        p_order: tender.orderId,
        p_method: tender.method,
        p_amount: tender.amount,
        p_tip: tender.tip,
        p_tendered: tender.tendered,
        p_reference: tender.reference || null,
        p_idempotency_key: tender.key,
        p_expected_due: tender.due,
      })
      .abortSignal(AbortSignal.timeout(10_000));
  const before = countHandOvers();
  let answer = await pay();
  for (const pauseMs of [500, 2000]) {
    if (answer.status !== 0) break;
    await new Promise((resolve) => setTimeout(resolve, pauseMs));
    // The books name who has taken the money, and not who stands there next.
    if (countHandOvers() !== before) break;
    answer = await pay();
  }
  return ask<TenderReply>(Promise.resolve(answer));
}

export const closeZeroBalanceOrder = (orderId: string) =>
  ask<Partial<PaymentResult>>(supabase.rpc("close_zero_balance_order", { p_order: orderId }));

const startedHere = new Set<string>();
/** The last one that this device began for an order. Before another is opened, the gateway says whether it was paid. */
const lastOf = new Map<string, string>();
async function askAboutLast(orderId: string) {
  const last = lastOf.get(orderId);
  if (last) await readCollectionStatus(last);
}
function remember(orderId: string, { reply }: Answer<LiveUpiSession>) {
  if (!reply) return;
  startedHere.add(reply.transaction_id);
  lastOf.set(orderId, reply.transaction_id);
}
/** Whether this device asked for the money; it may arrive long after the code has left the screen. */
export const wasStartedHere = (transactionId: string) => startedHere.has(transactionId);

export async function startUpiCollection(
  tender: Pick<Tender, "orderId" | "amount" | "tip" | "due">,
) {
  await askAboutLast(tender.orderId);
  const answer = await ask<LiveUpiSession>(
    supabase.rpc("pos_initiate_upi_payment", {
      p_order_id: tender.orderId,
      p_amount: tender.amount,
      p_tip: tender.tip,
      p_expected_due: tender.due,
    }),
  );
  remember(tender.orderId, answer);
  return answer;
}

/** By card on the gateway's own page, or on the guest's phone by a code that leads there. */
export async function startCardCollection(tender: Pick<Tender, "orderId" | "amount" | "tip">) {
  await askAboutLast(tender.orderId);
  const answer = await ask<LiveUpiSession>(
    supabase.rpc("pos_initiate_card_gateway_session", {
      p_order_id: tender.orderId,
      p_amount: tender.amount,
      p_tip: tender.tip,
      p_return_url: phonesWayBack(),
    }),
  );
  remember(tender.orderId, answer);
  return answer;
}

export const switchToDirectVpa = (transactionId: string) =>
  ask<Partial<LiveUpiSession> | null>(
    supabase.rpc("pos_switch_upi_tx_to_direct_vpa", {
      p_transaction_id: transactionId,
      p_table_token: null,
    }),
  );

/** Longer than any gateway is asked. A lost answer must not keep the till from looking for the money. */
const PATIENCE_MS = 20_000;

export const readCollectionStatus = (transactionId: string) =>
  ask<StatusReply | null>(
    supabase
      .rpc("pos_check_upi_transaction_status", { p_transaction_id: transactionId })
      .abortSignal(AbortSignal.timeout(PATIENCE_MS)),
  );

export const renewCode = (transactionId: string) =>
  ask<(Partial<LiveUpiSession> & { already_confirmed?: boolean; status?: string }) | null>(
    supabase.rpc("regenerate_payment_qr_session", {
      p_transaction_id: transactionId,
      p_table_token: null,
      p_return_url: phonesWayBack(),
    }),
  );

export const simulateGuestPayment = (transactionId: string, app: string, payer: string) =>
  ask<{ utr_number: string | null } | null>(
    supabase.rpc("pos_simulate_customer_upi_webhook", {
      p_transaction_id: transactionId,
      p_provider_app: app,
      p_customer_vpa: payer,
    }),
  );

export const crosscheckReference = (transactionId: string, utr: string, pin: string | null) =>
  ask<CrosscheckReply | null>(
    supabase.rpc("pos_manager_crosscheck_upi_transaction", {
      p_transaction_id: transactionId,
      p_entered_tx_id: utr,
      p_manager_pin: pin,
    }),
  );

type PinReply = { ok: boolean; error: string | null; full_name: string | null; role: string };
export const verifyPin = (restaurantId: string, pin: string) =>
  ask<PinReply | null>(
    supabase.rpc("verify_staff_pin", { p_restaurant_id: restaurantId, p_pin: pin }),
  );

type ConfirmReply = {
  utr_number: string | null;
  remaining_balance: number;
  cash_change_due: number | null;
};
export const confirmTransaction = (transactionId: string, utr: string) =>
  ask<ConfirmReply>(
    supabase.rpc("pos_confirm_payment_transaction", {
      p_transaction_id: transactionId,
      p_utr_number: utr || null,
    }),
  );

/** The order's live collections, newest first; `onChange` hears of every change to them. */
export function useOrderTransactions(orderId: string, onChange: () => void) {
  const cache = useQueryClient();
  const queryKey = ["payment_transactions", orderId] as const;
  const changed = useEffectEvent(() => {
    cache.invalidateQueries({ queryKey });
    onChange();
  });

  useEffect(
    () =>
      followTables(
        `pos-pay-tx-${orderId}`,
        ["payment_transactions"],
        `order_id=eq.${orderId}`,
        () => changed(),
      ),
    [orderId],
  );

  const { data = [], refetch } = useQuery({
    queryKey,
    queryFn: async () => {
      const { data } = await supabase
        .from("payment_transactions")
        .select("*")
        .eq("order_id", orderId)
        .order("created_at", { ascending: false })
        .throwOnError();
      return data;
    },
  });
  return { transactions: data, reload: refetch };
}
