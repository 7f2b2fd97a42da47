import { type QueryClient, useQuery, useQueryClient } from "@tanstack/react-query";
import { useCallback, useEffect, useMemo, useSyncExternalStore } from "react";
import { getAppMode } from "../../core/backend/app-mode";
import { hearsChanges } from "../../core/backend/realtime-sync";
import { refreshSoon } from "../../core/backend/refresh-soon";
import { supabase } from "../../core/backend/supabase";
import { deviceStore } from "../../core/device/device-store";
import type { Restaurant } from "../../core/session/app-context";
import { keepsWrites, keptWrites } from "../../core/session/kept-writes";
import { showToast } from "../../core/toast";
import {
  createLineStore,
  type LineState,
  type LineStore,
  type LineWrites,
  type Memory,
} from "./line-store";
import { lineWrites } from "./line-writes";
import { linesWithEdits } from "./lines";

const ORDER_COLUMNS = "*, dining_tables(label), order_items(*), payments(*)" as const;

/** Guests' lines that wait for a waiter's approval. */
export function useQrDrafts(restaurantId: string) {
  return useQuery({
    queryKey: ["orders", "qr-drafts", restaurantId],
    refetchInterval: 4000,
    queryFn: async () => {
      const { data } = await supabase
        .from("order_items")
        .select("order_id, qty")
        .eq("restaurant_id", restaurantId)
        .eq("source", "qr")
        .eq("status", "draft")
        .throwOnError();
      return data;
    },
  });
}

const lineStores = new Map<string, LineStore>();

function memoryAt<Kept>(name: string): Memory<Kept> {
  const device = deviceStore(getAppMode());
  return {
    read: () => device.readJson<Kept[]>(name),
    write: (all) => {
      if (all.length === 0) device.remove([name], "Failed to forget saved items");
      else device.write(name, JSON.stringify(all), "Failed to keep unsaved items");
    },
  };
}

/** What was typed without a connection is saved when somebody stands there who takes orders. */
function whenAllowed(restaurantId: string, writes: LineWrites): LineWrites {
  const bring = keptWrites(restaurantId, "pos");
  return {
    enter: (...args) => bring(() => writes.enter(...args)),
    change: (...args) => bring(() => writes.change(...args)),
    remove: (...args) => bring(() => writes.remove(...args)),
    find: (...args) => bring(() => writes.find(...args)),
  };
}

type Place = Pick<Restaurant, "id" | "currency">;

/** One for each restaurant and as long as the page lives, so that leaving the till interrupts no write. */
function lineStoreOf({ id: restaurantId, currency }: Place, cache: QueryClient): LineStore {
  const mode = getAppMode();
  const key = `${mode} ${restaurantId}`;
  let store = lineStores.get(key);
  if (!store) {
    store = createLineStore({
      writes: whenAllowed(restaurantId, lineWrites(supabase)),
      onRefused: (reason, isOld) => {
        if (!isOld) showToast(reason, "err");
        // Most often the dish or its options are no longer what this till shows.
        refreshSoon(cache, ["menu"]);
      },
      memory: memoryAt(`till-unsaved-${restaurantId}`),
      missedMemory: memoryAt(`till-missed-${restaurantId}`),
      currency,
    });
    lineStores.set(key, store);
    keepsWrites(store.resume);
  }
  return store;
}

export function useLineStore(place: Place): LineStore {
  const cache = useQueryClient();
  const store = lineStoreOf(place, cache);
  useEffect(() => {
    // The screen already shows what was typed, so it needs no read for each dish.
    const stop = store.onSaved(() => {
      if (!hearsChanges()) refreshSoon(cache, ["order"], ["orders"]);
    });
    store.resume();
    window.addEventListener("online", store.resume);
    return () => {
      stop();
      window.removeEventListener("online", store.resume);
    };
  }, [store, cache]);
  return store;
}

const NONE: never[] = [];

/** Spares the till the wait for an order that it is about to show. */
export function useOrderCache(store: LineStore) {
  const cache = useQueryClient();
  return {
    /** A new order is known before it is read: nothing stands on it. */
    rememberNew(order: OrderAnswer["order"]) {
      const answer: OrderAnswer = { order, items: [], payments: [], readAt: store.now() };
      cache.setQueryData(["order", order.id], answer);
    },
    /** A finger on its tab is on its way to the order. */
    readAhead(orderId: string) {
      cache.prefetchQuery({
        queryKey: ["order", orderId],
        queryFn: () => readOrder(orderId, store),
      });
    },
  };
}

async function readOrder(orderId: string, store: LineStore) {
  const readAt = store.now();
  const { data } = await supabase
    .from("orders")
    .select(ORDER_COLUMNS)
    .eq("id", orderId)
    .order("created_at", { referencedTable: "order_items" })
    .order("created_at", { referencedTable: "payments" })
    .single()
    .throwOnError();
  const { order_items: items, payments, ...order } = data;
  return { order, items, payments, readAt };
}
type OrderAnswer = Awaited<ReturnType<typeof readOrder>>;
export type TillOrder = OrderAnswer["order"];
export type Payment = OrderAnswer["payments"][number];

/** The order on screen, with everything that was typed here whether or not the server has it yet. */
export function useOrder(
  orderId: string | undefined,
  store: LineStore,
  currency: string,
  listed?: TillOrder,
) {
  const { data, isPending, error } = useQuery({
    queryKey: ["order", orderId],
    enabled: Boolean(orderId),
    refetchInterval: 4000,
    queryFn: () => readOrder(orderId as string, store),
  });
  const state = useSyncExternalStore(store.subscribe, store.state);

  const items = data?.items ?? NONE;
  const readAt = data?.readAt ?? -1;
  const withEdits = useCallback(
    ({ edits, rounds }: LineState) => {
      const here = edits.filter(({ line }) => line.order_id === orderId);
      const sent = rounds.filter((round) => round.orderId === orderId);
      return linesWithEdits(items, here, sent, readAt, currency);
    },
    [orderId, items, readAt, currency],
  );
  const lines = useMemo(() => withEdits(state), [withEdits, state]);

  useEffect(() => {
    if (data) store.forget(data.order.id, data.readAt);
  }, [data, store]);

  return {
    order: data?.order ?? (isPending ? listed : undefined),
    stored: items,
    lines,
    /** For taps that come faster than the screen is drawn. */
    newestLines: () => withEdits(store.state()),
    payments: data?.payments ?? NONE,
    isLoading: Boolean(orderId) && isPending,
    error,
  };
}
