import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useMemo } from "react";
import type { Answer } from "../../core/backend/answer";
import { guestClient } from "../../core/backend/guest-client";
import type { ArrivedLine } from "../menu/cart";
import type { GuestDish } from "../menu/dishes";
import { refusal } from "../menu/told-total";
import {
  type GuestPaymentTransaction,
  type PaymentDesk,
  type PaymentNews,
  usePaymentNews,
} from "../payment/desk";

type StoreAnswer = Answer<"online_store_get_state">;
type StoredDish = StoreAnswer["items"][number];
export type OnlineStoreState = Omit<StoreAnswer, "items"> & { items: GuestDish[] };

/** Read once; who is refused a dish or its price reads it again. */
export function useStore(p_slug: string) {
  const cache = useQueryClient();
  const queryKey = ["online-store", p_slug] as const;
  const store = useQuery({
    queryKey,
    staleTime: Number.POSITIVE_INFINITY,
    refetchOnWindowFocus: false,
    queryFn: async (): Promise<OnlineStoreState | null> => {
      const { data } = await guestClient.rpc("online_store_get_state", { p_slug }).throwOnError();
      return data && { ...data, items: data.items.map(asGuestDish) };
    },
  });
  return { ...store, reread: () => cache.invalidateQueries({ queryKey }) };
}

const asGuestDish = ({ modifier_groups, tax_rate, ...dish }: StoredDish): GuestDish => ({
  ...dish,
  tax_rate,
  available: true,
  groups: modifier_groups.map(({ id, name, min_select: min, max_select: max, modifiers }) => ({
    id,
    name,
    min,
    max,
    options: modifiers,
  })),
});

/** An order as its guest follows it, with the payment that he began and hasn't ended. */
export type OnlineOrderStatus = Answer<"online_store_get_order_status">;

type Call = PromiseLike<{ data: unknown; error: { message: string } | null }>;

/** A refusal is thrown, as a sentence for the guest. */
async function ask<Reply>(call: Call, ifEmpty: string): Promise<Reply> {
  const { data, error } = await call;
  if (error || !data) throw refusal(error, ifEmpty);
  return data as Reply;
}

const readStatus = async (p_tracking_token: string, signal?: AbortSignal, seconds = 0) => {
  const question = guestClient.rpc("online_store_get_order_status", { p_tracking_token });
  if (signal) question.abortSignal(signal).setHeader("prefer", `wait=${seconds}`);
  return (await question.throwOnError()).data;
};

/** Asked before an order is paid anew: its money may have come by the page that the guest had left. */
export async function readPaid(token: string) {
  const status = await readStatus(token);
  return {
    paid: status?.order.awaiting_online_payment === false ? status : undefined,
    isOver: status?.order.status === "cancelled",
  };
}

/** An order that the guest has changed since: its money may still come while he pays the new one. */
export const earlierOrder = {
  ask: async (token: string) => ({ receipt: (await readPaid(token)).paid }),
  everyMs: 5_000,
};

const FOLLOW_MS = 4_000;
/** Of an order that ended unpaid, money may still come. */
const isOver = ({ order }: OnlineOrderStatus) =>
  /^(paid|cancelled)$/.test(order.status) && !order.awaiting_online_payment;

/** Follows an order until it is eaten. What failed keeps the last answer on screen. */
export function useTracking(token: string | null) {
  const cache = useQueryClient();
  const remember = (token: string, status: OnlineOrderStatus) =>
    cache.setQueryData(["online-order", token], status);
  const { data, isFetching, refetch } = useQuery({
    queryKey: ["online-order", token],
    enabled: token !== null,
    staleTime: FOLLOW_MS,
    queryFn: () => readStatus(token ?? ""),
  });
  // While money is on its way its gateway has to be asked, and nobody else brings news.
  const isAwaited = data?.order.awaiting_online_payment && data.order.status !== "cancelled";
  const patience = isAwaited ? undefined : 20;
  const desk = useMemo(() => {
    const listen = async (token: string, seconds: number, signal?: AbortSignal) => {
      const status = await readStatus(token, signal, seconds);
      if (!status) return {};
      cache.setQueryData(["online-order", token], status);
      return { receipt: isOver(status) ? status : undefined };
    };
    return { listen, ask: (token: string) => listen(token, 0), everyMs: FOLLOW_MS, patience };
  }, [cache, patience]);
  usePaymentNews(desk, token ?? undefined, () => {});
  return { tracking: data ?? null, isRefreshing: isFetching, refresh: () => refetch(), remember };
}

/** What a phone learns that has paid by the code of a terminal or a till. */
export type PhonePaymentState = "waiting" | "paid" | "owed" | "returned" | "ended";
type PhonePayment = Answer<"get_phone_payment"> & { state: PhonePaymentState };

export function usePhonePayment(p_transaction_id: string) {
  return useQuery({
    queryKey: ["phone-payment", p_transaction_id],
    refetchInterval: ({ state: { data } }) =>
      data?.state === "waiting" || data?.state === "ended" ? FOLLOW_MS : false,
    queryFn: async () => {
      const question = guestClient.rpc("get_phone_payment", { p_transaction_id });
      return (await question.throwOnError()).data as PhonePayment | null;
    },
  });
}

/** An order that waits for its payment. */
export type OnlineCheckout = GuestPaymentTransaction &
  Pick<Answer<"online_store_create_checkout">, "order_no" | "tracking_token" | "total" | "is_demo">;

export type CheckoutStart = {
  p_slug: string;
  p_items: object[];
  p_fulfillment_type: "delivery" | "pickup";
  p_customer_name: string;
  p_customer_phone: string;
  p_delivery_address: string | null;
  p_delivery_notes: string | null;
  p_payment_method: "upi" | "card";
  p_customer_id: string | null;
  p_session_token: string | null;
  p_return_url: string;
  /** What the guest has seen. */
  p_total: number;
};
/** An order that a guest has begun to pay, and what was in his cart then. */
export type BegunOrder = { order: OnlineCheckout; wish: string; items: readonly ArrivedLine[] };

/** `insteadOf` is the tracking token of an order that this one replaces, and whose money may still be on its way. */
export const createCheckout = (start: CheckoutStart, insteadOf?: string) =>
  ask<OnlineCheckout>(
    guestClient.rpc("online_store_create_checkout", {
      ...start,
      p_instead_of: insteadOf,
      p_items: start.p_items as never,
    }),
    "Could not initiate online payment.",
  );

export const confirmPayment = (token: string, transaction: string, reference?: string) =>
  ask<OnlineOrderStatus>(
    guestClient.rpc("online_store_confirm_payment", {
      p_tracking_token: token,
      p_transaction_id: transaction,
      p_utr_number: reference?.trim() || null,
    }),
    "Payment not confirmed yet.",
  );

/** A new code, or the gateway's page again, for an order that isn't paid yet. */
export const renewPayment = (token: string, transaction: string) =>
  ask<GuestPaymentTransaction & { is_demo: boolean }>(
    guestClient.rpc("regenerate_payment_qr_session", {
      p_transaction_id: transaction,
      p_table_token: token,
      p_return_url: `${window.location.origin}${window.location.pathname}?track=${token}`,
    }),
    "Could not generate a new QR code. Please try again.",
  );

/** Where an order of the store is paid. Its receipt is the order itself, which the page goes on to. */
export function storeDesk({
  tracking_token: token,
  ...checkout
}: OnlineCheckout): PaymentDesk<never, OnlineOrderStatus> {
  const newsOf = (status: OnlineOrderStatus | null): PaymentNews<OnlineOrderStatus> =>
    status && !status.order.awaiting_online_payment
      ? { receipt: status }
      : { status: status?.payment?.status };
  const confirm = async (id: string, reference?: string) => ({
    receipt: await confirmPayment(token, id, reference),
  });
  return {
    start: async () => ({ ...checkout }),
    ask: async (id, saysPaid) => (saysPaid ? confirm(id) : newsOf(await readStatus(token))),
    listen: async (_, seconds, signal) => newsOf(await readStatus(token, signal, seconds)),
    confirm: (id, { reference }) => confirm(id, reference),
    cancel: async () => {},
    renew: (id) => renewPayment(token, id),
    everyMs: 3_500,
  };
}
