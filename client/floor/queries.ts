/*
 * Reads what the floor screens show from the database, one React Query hook for each kind of
 * record. A failed request throws, so it ends up as the query's error and not as an empty list.
 * Keys of four hooks begin with "orders", so invalidating that prefix reaches them together.
 * Several hooks poll, and those that pass keepKnownRows hand the old and new answers to it before
 * components see them. Time windows are worked out inside the query functions, so they move on
 * with each fetch.
 */
import { useQuery } from "@tanstack/react-query";
import { supabase } from "../core/backend/supabase";
import { orderDisplayTotal, UNPAID_CHECKOUT } from "../core/orders/order-payments";
import { ENDED_STATES } from "../core/orders/order-statuses";
import { keepKnownRows } from "../core/records/known-rows";
import type { Restaurant } from "../core/session/app-context";
import { wasBeforeToday } from "../core/venue-time";

const POLL_MS = 4000;
const MINUTE_MS = 60_000;
/**
 * Negative minutes lie in the past: at 12:00 UTC, momentIn(-30) is 11:30 UTC as an ISO string.
 */
const momentIn = (minutes: number) => new Date(Date.now() + minutes * MINUTE_MS).toISOString();

/**
 * Callers get the oldest order first. The request sorts the other way round, so that a cut-off
 * answer loses the oldest rows, and the result is then reversed in place.
 */
export function useOpenOrders(restaurantId: string) {
  return useQuery({
    queryKey: ["orders", "open", restaurantId],
    refetchInterval: POLL_MS,
    structuralSharing: keepKnownRows,
    queryFn: async () => {
      const { data } = await supabase
        .from("orders")
        .select("*")
        .eq("restaurant_id", restaurantId)
        .not("status", "in", ENDED_STATES)
        .not("meta", "cs", UNPAID_CHECKOUT)
        .order("opened_at", { ascending: false })
        // A large party's tables are opened in one moment.
        .order("order_no", { ascending: false })
        .throwOnError();
      // Of more than an answer holds the newest count: some kitchens never close what partners have fetched.
      return data.reverse();
    },
  });
}

/**
 * Cancelled within the last 24 hours, newest first.
 */
export function useRecentlyCancelled(restaurantId: string) {
  return useQuery({
    queryKey: ["orders", "cancelled_recent", restaurantId],
    refetchInterval: POLL_MS,
    queryFn: async () => {
      const { data } = await supabase
        .from("orders")
        .select("*")
        .eq("restaurant_id", restaurantId)
        .eq("status", "cancelled")
        .not("meta", "cs", UNPAID_CHECKOUT)
        .gte("closed_at", momentIn(-24 * 60))
        .order("closed_at", { ascending: false })
        .limit(10)
        .throwOnError();
      // Runs after the limit of ten, so fewer than ten may come back even if older cancelled
      // orders with a total exist.
      return data.filter((order) => orderDisplayTotal(order) > 0);
    },
  });
}

/** Guests who signed in at their table. */
export function useGuestsAtTables(restaurantId: string) {
  // The customer is embedded without !inner, so a session without one still comes back, with
  // `customers` null. Whoever was active last comes first.
  return useQuery({
    queryKey: ["table_sessions", restaurantId],
    refetchInterval: POLL_MS,
    queryFn: async () => {
      const { data } = await supabase
        .from("table_customer_sessions")
        .select("table_id, party_id, customers(id, name, points)")
        .eq("restaurant_id", restaurantId)
        .order("last_active_at", { ascending: false })
        .throwOnError();
      return data;
    },
  });
}

/**
 * Every call that isn't done, the longest waiting first. It sets no polling interval of its own
 * and marks the query as urgent in its meta.
 */
export function useServiceCalls(restaurantId: string) {
  return useQuery({
    queryKey: ["calls", restaurantId],
    meta: { isUrgent: true },
    queryFn: async () => {
      const { data } = await supabase
        .from("service_calls")
        .select("*")
        .eq("restaurant_id", restaurantId)
        .neq("status", "done")
        .order("created_at")
        .throwOnError();
      return data;
    },
  });
}
/**
 * Derived from the hook, so it follows the selected columns by itself.
 */
export type ServiceCall = NonNullable<ReturnType<typeof useServiceCalls>["data"]>[number];

/**
 * Confirmed bookings with a table, from 30 minutes ago to two hours ahead: at 19:00 those from
 * 18:30 to 21:00, so late guests are still expected. The sort matters, as viewTables takes the
 * first booking it finds for a table.
 */
export function useUpcomingBookings(restaurantId: string) {
  return useQuery({
    queryKey: ["guests", "upcoming", restaurantId],
    queryFn: async () => {
      const { data } = await supabase
        .from("reservations")
        .select("*")
        .eq("restaurant_id", restaurantId)
        .eq("status", "confirmed")
        .not("table_id", "is", null)
        .gte("starts_at", momentIn(-30))
        .lte("starts_at", momentIn(120))
        .order("starts_at")
        .order("created_at")
        .throwOnError();
      return data;
    },
  });
}

/**
 * The rpc's answer is cast to this type and nothing checks it at run time, so the names must match
 * what the database function returns.
 */
export type HappyHour = {
  name: string;
  end_time: string | null;
  banner_message: string | null;
  discount_type: string;
  discount_value: number;
  allow_coupons: boolean;
  allow_loyalty_points: boolean;
};

/**
 * Gives null, not an empty object, when the function answers with none.
 */
export function useActiveHappyHour(restaurantId: string) {
  return useQuery({
    queryKey: ["active_happy_hour", restaurantId],
    refetchInterval: 30_000,
    queryFn: async () => {
      const args = { p_restaurant_id: restaurantId };
      const { data } = await supabase.rpc("get_active_happy_hour", args).throwOnError();
      return data as HappyHour | null;
    },
  });
}

/** Food that was paid minutes before the business day ended is carried out all the same. */
const isStillOwed = (paidAt: string | null, venue: Restaurant) =>
  !wasBeforeToday(paidAt, venue) || (paidAt ?? "") > momentIn(-180);

/**
 * Lines that ask something of a waiter: guests' own ones to approve, and ready dishes to serve, also
 * to guests who have paid before their dessert.
 */
export function useStageItems(venue: Restaurant) {
  // The inner join makes the filter on the order's status drop the line itself; with a plain embed
  // the line would stay and only its order would be null.
  return useQuery({
    queryKey: ["orders", "floor-stage-items", venue.id],
    refetchInterval: POLL_MS,
    structuralSharing: keepKnownRows,
    queryFn: async () => {
      const { data } = await supabase
        .from("order_items")
        .select(
          "id, name, qty, status, source, created_at, ready_at, orders!inner(id, table_id, opened_at, status, closed_at)",
        )
        .eq("restaurant_id", venue.id)
        .in("status", ["draft", "ready"])
        // Carts that nobody paid keep their lines for ever, and an answer ends after a thousand.
        .or("status.eq.ready,source.eq.qr")
        .neq("orders.status", "cancelled")
        .order("created_at")
        .throwOnError();
      // A ready dish outlives the payment for as long as isStillOwed allows: paid 40 minutes ago
      // but before the day changed, it still shows. A draft goes as soon as its order has a
      // closing time.
      return data.filter(({ status, orders: order }) =>
        status === "ready" ? isStillOwed(order.closed_at, venue) : !order.closed_at,
      );
    },
  });
}
export type StageItem = NonNullable<ReturnType<typeof useStageItems>["data"]>[number];

/** Of today's paid orders those whose food isn't all served yet. */
export function usePaidOrders(restaurantId: string) {
  return useQuery({
    queryKey: ["orders", "paid-to-serve", restaurantId],
    refetchInterval: POLL_MS,
    structuralSharing: keepKnownRows,
    queryFn: async () => {
      const args = { p_restaurant: restaurantId };
      // `get` sends the call as a GET request, which PostgREST runs in a read-only transaction:
      // the database function can't write.
      const { data } = await supabase
        .rpc("paid_orders_to_serve", args, { get: true })
        .throwOnError();
      return data;
    },
  });
}
export type PaidOrder = NonNullable<ReturnType<typeof usePaidOrders>["data"]>[number];
