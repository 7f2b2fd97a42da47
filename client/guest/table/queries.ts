import { useQuery, useQueryClient } from "@tanstack/react-query";
import { guestClient } from "../../core/backend/guest-client";
import { newId } from "../../core/new-id";
import { isPlainObject } from "../../core/plain-object";
import { type CartLine, orderedItems } from "../menu/cart";
import type { GuestCategory, GuestDish } from "../menu/dishes";
import { thisPhone } from "../page/this-phone";

export type Offer = {
  id: string;
  name: string;
  discount_type: string;
  discount_value: number;
  banner_message: string | null;
  start_time: string;
  end_time: string;
  days: number[] | null;
  start_date: string | null;
  end_date: string | null;
  applies_to: string;
  category_id: string | null;
  item_ids: string[] | null;
  allow_coupons: boolean;
  allow_loyalty_points: boolean;
};

export type BillLine = {
  name: string;
  qty: number;
  status: string;
  /** When its round went to the kitchen; empty until then. */
  sent_at: string;
  modifiers: string[];
  note: string | null;
  line_total: number;
  happy_hour_discount: number;
};

export type TableOrder = {
  order_no: number;
  status: string;
  subtotal: number;
  tax_total: number;
  discount_total: number;
  total: number;
  paid: number;
  /** Of what was paid. */
  returned: number;
  balance: number;
  happy_hour_savings: number;
  loyalty_discount: number;
  loyalty_points_used: number;
  items: BillLine[];
  /** Where the car is that the valet has put down for this table. */
  car?: string | null;
};

/** A paid visit that its guests may rate. */
export type FeedbackRequest = { order_id: string /** Names of dishes. */; items: string[] };

export type WaiterCall = { reason: string; status: string; created_at: string };

type Progress = {
  /** The code of the table where this phone's party sits: staff may have moved it. */
  token: string;
  table: { id: string; label: string };
  order: TableOrder | null;
  /**
   * Where several parties sit, a phone is new until its first order, for which staff are asked whose it is. Until they
   * have answered it sees no bill.
   */
  party: "alone" | "known" | "new" | "asked";
  calls: WaiterCall[];
  feedback: FeedbackRequest | null;
  server_time: string;
  /** The same as the restaurant's clocks show it. */
  clock: string;
  /** When the restaurant last changed its settings. */
  settings_at: string;
};

export type TableLoyalty = {
  enabled: boolean;
  effective_scope: string;
  program_name?: string;
  redeem_value?: number;
  min_redeem?: number;
  allow_pooling?: boolean;
  welcome_bonus?: number;
};

/** Somebody who has signed in at the table. */
export type TableGuest = {
  id: string;
  name: string;
  points: number;
  /** Welcome points that can't be spent yet. */
  waiting: number;
  is_proven: boolean;
};

export type TableState = Progress & {
  restaurant: {
    id: string;
    name: string;
    currency: string;
    locale: string;
    timezone: string;
    price_includes_tax: boolean;
    qr?: { enabled: boolean; require_confirmation: boolean };
  };
  menu: { categories: GuestCategory[]; items: GuestDish[] };
  offers: Offer[];
  happy_hour: Offer | null;
  all_offers: Offer[];
  loyalty: TableLoyalty;
  table_customers: TableGuest[];
};

const PROGRESS_MS = 5_000;
const MENU_MS = 60_000;

/** Everything that a phone at a table knows. The bill stays live while the page is open. */
export function useTable(p_token: string) {
  const cache = useQueryClient();
  const queryKey = ["guest-table", p_token];
  const asked = { p_token, p_phone: thisPhone() };

  const state = useQuery({
    queryKey: [...queryKey, "state"],
    queryFn: async () => {
      const { data } = await guestClient.rpc("qr_get_state", asked).throwOnError();
      return data as TableState | null;
    },
    refetchInterval: MENU_MS,
  });
  const branding = useQuery({
    queryKey: [...queryKey, "branding"],
    queryFn: async () => (await guestClient.rpc("qr_get_branding", { p_token })).data,
    staleTime: Number.POSITIVE_INFINITY,
  });
  const flow = useQuery({
    queryKey: [...queryKey, "flow"],
    queryFn: async () => {
      const { data } = await guestClient.rpc("qr_get_guest_flow", { p_token }).throwOnError();
      return isPlainObject(data) ? data : {};
    },
  });
  const { data: progress } = useQuery({
    queryKey: [...queryKey, "progress"],
    enabled: Boolean(state.data),
    queryFn: async () => {
      const { data } = await guestClient.rpc("qr_get_progress", asked).throwOnError();
      const progress = data as Progress | null;
      const shown = cache.getQueryData<TableState | null>([...queryKey, "state"]);
      if (progress && shown && progress.settings_at !== shown.settings_at) {
        for (const part of ["state", "branding", "flow"])
          cache.invalidateQueries({ queryKey: [...queryKey, part] });
      }
      return progress;
    },
    refetchInterval: PROGRESS_MS,
  });

  return {
    // Without its colours the page would first show itself in others.
    state: branding.isPending ? undefined : withProgress(state.data, progress),
    hasFailed: state.isError && !state.data && !state.isFetching,
    branding: branding.data,
    flow: flow.data,
    refresh: () => cache.invalidateQueries({ queryKey }),
    /** What is known of this table holds for the one to which the party has moved. */
    takeAlong(token: string) {
      for (const part of ["state", "branding", "flow", "progress"]) {
        cache.setQueryData(["guest-table", token, part], cache.getQueryData([...queryKey, part]));
      }
    },
  };
}

/** Null once the code on the table was replaced. */
function withProgress(state: TableState | null | undefined, progress: Progress | null | undefined) {
  if (!state || progress === undefined) return state;
  // Answers may arrive in another order than they were asked for.
  const isNewer = !progress || Date.parse(progress.server_time) > Date.parse(state.server_time);
  return isNewer ? progress && { ...state, ...progress } : state;
}

type Failure = { error: string };
const connectionLost: Failure = {
  error: "The connection was lost. Your order is still here — please send it again.",
};

export type PlacedOrder = { order_no: number; sent_to_kitchen: boolean };

/** The same cart, sent again after a lost connection, is the same order: the kitchen cooks it once. */
const orderKeys = new WeakMap<readonly CartLine[], string>();

export async function placeOrder(p_token: string, lines: readonly CartLine[]) {
  const key = orderKeys.get(lines) ?? newId();
  orderKeys.set(lines, key);
  const order = {
    p_token,
    p_items: orderedItems(lines),
    p_idempotency_key: key,
    p_phone: thisPhone(),
  };
  for (const pause of [1_000, 3_000, 0]) {
    const { data, error, status } = await guestClient.rpc("qr_place_order", order);
    if (!error) return data as PlacedOrder;
    if (status > 0 && status < 500) return { error: error.message };
    await new Promise((resolve) => setTimeout(resolve, pause));
  }
  return connectionLost;
}

export async function callWaiter(p_token: string, p_reason: string): Promise<Failure | undefined> {
  const { error } = await guestClient.rpc("qr_call_waiter", {
    p_token,
    p_reason,
    p_phone: thisPhone(),
  });
  return error ? { error: error.message } : undefined;
}

export async function requestBill(p_token: string): Promise<Failure | undefined> {
  const { error } = await guestClient.rpc("qr_request_bill", {
    p_token,
    p_phone: thisPhone(),
  });
  return error ? { error: error.message } : undefined;
}

type Opinion = { rating: number; comment: string; items: { name: string; up: boolean }[] };

export async function sendFeedback(p_token: string, p_order: string, opinion: Opinion) {
  const { error } = await guestClient.rpc("qr_submit_feedback", {
    p_token,
    p_order,
    p_rating: opinion.rating,
    p_comment: opinion.comment.trim() || undefined,
    p_items: opinion.items,
  });
  if (error) throw new Error(error.message);
}
