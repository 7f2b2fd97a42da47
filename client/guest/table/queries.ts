import { useQuery, useQueryClient } from "@tanstack/react-query";
import type { Answer } from "../../core/backend/answer";
import { guestClient } from "../../core/backend/guest-client";
import { newId } from "../../core/new-id";
import { isPlainObject } from "../../core/plain-object";
import { type CartLine, orderedItems } from "../menu/cart";
import { thisPhone } from "../page/this-phone";

export type TableState = Answer<"qr_get_state">;
type Progress = Answer<"qr_get_progress">;
export type Offer = TableState["offers"][number];
export type TableOrder = NonNullable<TableState["order"]>;
export type BillLine = TableOrder["items"][number];
/** A paid visit that its guests may rate, with the names of its dishes. */
export type FeedbackRequest = NonNullable<TableState["feedback"]>;
export type WaiterCall = TableState["calls"][number];
export type TableLoyalty = TableState["loyalty"];
/** Somebody who has signed in at the table. Welcome points may be `waiting`: they can't be spent yet. */
export type TableGuest = TableState["table_customers"][number];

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
const connectionLost: Failure = {
  error: "The connection was lost. Your order is still here — please send it again.",
};

export type PlacedOrder = Answer<"qr_place_order">;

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
    if (!error) return data;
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
