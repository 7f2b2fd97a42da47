import { useQuery, useQueryClient } from "@tanstack/react-query";
import type { Answer } from "../../core/backend/answer";
import { guestClient } from "../../core/backend/guest-client";
import { isPlainObject } from "../../core/plain-object";
import type { TaxRules } from "../../core/taxes";
import {
  type Cart,
  type CartLine,
  estimatedTotal,
  orderedItems,
  withoutArrived,
} from "../menu/cart";
import { thisPhone } from "../page/this-phone";

export type TableState = Answer<"qr_get_state">;
type Progress = Answer<"qr_get_progress">;
export type Offer = TableState["offers"][number];
export type TableOrder = NonNullable<TableState["order"]>;
export type BillLine = TableOrder["items"][number];
/** A paid visit that its guests may rate, with the names of its dishes. */
export type FeedbackRequest = NonNullable<TableState["feedback"]>;
export type TableLoyalty = TableState["loyalty"];
/** Somebody who has signed in at the table. Welcome points may be `waiting`: they can't be spent yet. */
export type TableGuest = TableState["table_customers"][number];

const PROGRESS_MS = 5_000;
const MENU_MS = 60_000;

/** Everything that a phone at a table knows. The bill stays live while the page is open. */
export function useTable(p_token: string) {
  const cache = useQueryClient();
  const queryKey = ["guest-table", p_token] as const;
  const asked = { p_token, p_phone: thisPhone() };

  const state = useQuery({
    queryKey: [...queryKey, "state"],
    queryFn: async () => {
      const { data } = await guestClient.rpc("qr_get_state", asked).throwOnError();
      return data;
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
      const progress = data;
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

export type PlacedOrder = Answer<"qr_place_order">;

/** A phone that waits longer than this has lost its connection, or the server's answer. */
const PATIENCE_MS = 15_000;

/**
 * Sends what is in the cart. An earlier try may have arrived though its answer got lost: then only what was added since
 * is sent, as an order of its own.
 */
export async function placeOrder(
  p_token: string,
  cart: Cart,
  { currency, price_includes_tax: p_includes_tax }: TaxRules,
): Promise<{ placed?: PlacedOrder; error?: string }> {
  let placed: PlacedOrder | undefined;
  let wanted = cart.getLines();
  for (let tries = 0; tries < 2 && wanted.length > 0; tries++) {
    const orderKey = cart.send();
    const p_total = estimatedTotal(wanted, currency);
    const shown = { p_token, p_total, p_includes_tax };
    const answer = await sendOrder(shown, wanted, orderKey);
    if ("error" in answer) return { placed, error: answer.error };
    placed = answer;
    cart.hasArrived(orderKey, answer.lines);
    wanted = withoutArrived(wanted, answer.lines);
  }
  return { placed };
}

type Shown = { p_token: string; p_total: number; p_includes_tax: boolean };

async function sendOrder(shown: Shown, lines: readonly CartLine[], p_idempotency_key: string) {
  const order = { ...shown, p_items: orderedItems(lines), p_idempotency_key, p_phone: thisPhone() };
  for (const pause of [1_000, 3_000, 0]) {
    const { data, error, status } = await guestClient
      .rpc("qr_place_order", order)
      .abortSignal(AbortSignal.timeout(PATIENCE_MS));
    if (!error) return data;
    if (status > 0 && status < 500) return { error: error.message };
    await new Promise((resolve) => setTimeout(resolve, pause));
  }
  return {
    error: "The connection was lost. Your order is still here — please send it again.",
  };
}

/** The order that was sent under this name, if it has arrived. */
export async function findOrder(p_idempotency_key: string): Promise<PlacedOrder | null> {
  return (await guestClient.rpc("qr_find_order", { p_idempotency_key })).data;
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
