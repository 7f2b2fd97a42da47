import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useMemo } from "react";
import { guestClient } from "../../core/backend/guest-client";
import type { GuestCategory, GuestDish, OptionGroup } from "../menu/dishes";
import { refusal } from "../menu/told-total";
import {
  type GuestPaymentTransaction,
  type PaymentDesk,
  type PaymentNews,
  usePaymentNews,
} from "../payment/desk";

export type StoreRules = {
  /** Whether orders are taken now. */
  enabled: boolean;
  allow_delivery: boolean;
  allow_pickup: boolean;
  min_order: number;
  delivery_fee: number;
  free_delivery_above: number | null;
  estimated_prep_minutes: number;
  welcome_note: string | null;
};

type StoredGroup = Pick<OptionGroup, "id" | "name"> & {
  min_select: number;
  max_select: number;
  modifiers: OptionGroup["options"];
};
type StoredDish = Omit<GuestDish, "groups" | "available"> & { modifier_groups: StoredGroup[] };

export type OnlineStoreState = {
  restaurant: {
    id: string;
    name: string;
    address: string | null;
    /** Where the owner has set the pin. */
    lat: number | null;
    lng: number | null;
    currency: string;
    locale: string;
    price_includes_tax: boolean;
    default_tax_rate: number;
    branding: unknown;
    is_demo: boolean;
  };
  direct_online: StoreRules;
  payment_config: {
    upi_enabled: boolean;
    card_enabled: boolean;
    upi_provider: string;
    card_provider: string;
  };
  categories: GuestCategory[];
  items: GuestDish[];
  loyalty: { enabled: boolean; welcome_bonus?: number };
};

/** Read once; who is refused a dish or its price reads it again. */
export function useStore(p_slug: string) {
  const cache = useQueryClient();
  const queryKey = ["online-store", p_slug];
  const store = useQuery({
    queryKey,
    staleTime: Number.POSITIVE_INFINITY,
    refetchOnWindowFocus: false,
    queryFn: async (): Promise<OnlineStoreState | null> => {
      const { data } = await guestClient.rpc("online_store_get_state", { p_slug }).throwOnError();
      const answer = data as (Omit<OnlineStoreState, "items"> & { items: StoredDish[] }) | null;
      return answer && { ...answer, items: answer.items.map(asGuestDish) };
    },
  });
  return { ...store, reread: () => cache.invalidateQueries({ queryKey }) };
}

const asGuestDish = ({ modifier_groups, ...dish }: StoredDish): GuestDish => ({
  ...dish,
  available: true,
  groups: modifier_groups.map(({ id, name, min_select: min, max_select: max, modifiers }) => ({
    id,
    name,
    min,
    max,
    options: modifiers,
  })),
});

/** An order as its guest follows it. */
export type OnlineOrderStatus = {
  order: {
    order_no: number;
    status: string;
    fulfillment_type: "delivery" | "pickup";
    awaiting_online_payment: boolean;
    awaiting_staff_confirmation: boolean;
    estimated_prep_minutes: number;
    customer_name: string | null;
    customer_phone: string | null;
    delivery_address: string | null;
    delivery_fee: number;
    tax_total: number;
    discount_total: number;
    total: number;
    net_paid_amount: number;
    original_paid_amount: number;
    refunded_amount: number;
    /** Decided, and not sent yet. */
    refund_on_its_way: boolean;
    cancel_reason: string | null;
    removed_items: { qty: number; name: string; line_total: number | null }[];
  };
  restaurant: { name: string; currency: string; locale: string };
  items: {
    id: string;
    qty: number;
    name: string;
    note: string | null;
    options: string[];
    line_total: number;
  }[];
  /** What he began to pay and hasn't. */
  payment: { transaction_id: string; method: string; provider: string; status: string } | null;
};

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
  return (await question.throwOnError()).data as OnlineOrderStatus | null;
};

const FOLLOW_MS = 4_000;
const isOver = ({ order }: OnlineOrderStatus) => /^(paid|cancelled)$/.test(order.status);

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
  const desk = useMemo(() => {
    const listen = async (token: string, seconds: number, signal?: AbortSignal) => {
      const status = await readStatus(token, signal, seconds);
      if (!status) return {};
      cache.setQueryData(["online-order", token], status);
      return { receipt: isOver(status) ? status : undefined };
    };
    return { listen, ask: (token: string) => listen(token, 0), everyMs: FOLLOW_MS, patience: 20 };
  }, [cache]);
  usePaymentNews(desk, token ?? undefined, () => {});
  return { tracking: data ?? null, isRefreshing: isFetching, refresh: () => refetch(), remember };
}

/** An order that waits for its payment. */
export type OnlineCheckout = GuestPaymentTransaction & {
  order_no: number;
  tracking_token: string;
  total: number;
  is_demo: boolean;
};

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

export const createCheckout = (start: CheckoutStart) =>
  ask<OnlineCheckout>(
    guestClient.rpc("online_store_create_checkout", {
      ...start,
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
