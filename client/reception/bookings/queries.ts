/*
 * Reads the day's bookings and the running partner orders from Supabase, and asks again every five
 * seconds while a screen uses them. throwOnError turns a database error into a rejected query, so
 * React Query reports it instead of handing out null data.
 */
import { useQuery } from "@tanstack/react-query";
import { supabase } from "../../core/backend/supabase";
import { PARTNER_ORDERS } from "../../core/orders/order-channels";
import type { Restaurant } from "../../core/session/app-context";
import { businessDayWindow } from "../../core/venue-time";

const POLL_MS = 5000;

/** A business day's bookings: one at half past midnight belongs to the evening before. */
export function useDayBookings({ id, timezone, business_day_start }: Restaurant, date: string) {
  // The key starts with "reservations" and the restaurant's id, the same prefix useArrivals
  // refreshes by, so that one refresh reaches whichever date is open. Keep the two in step.
  return useQuery({
    queryKey: ["reservations", id, date],
    refetchInterval: POLL_MS,
    queryFn: async () => {
      // The window includes its start and excludes its end, so a booking exactly on the boundary
      // belongs to one business day, not two.
      const { from, to } = businessDayWindow(date, timezone, business_day_start);
      const { data } = await supabase
        .from("reservations")
        .select("*")
        .eq("restaurant_id", id)
        .gte("starts_at", from.toISOString())
        .lt("starts_at", to.toISOString())
        .order("starts_at")
        // Of ten at half past seven, none may jump away under a finger.
        .order("created_at")
        .throwOnError();
      return data;
    },
  });
}

export function usePartnerDeliveries(restaurantId: string) {
  return useQuery({
    queryKey: ["aggregator_orders_live", restaurantId],
    refetchInterval: POLL_MS,
    // Orders come newest first, while the items inside each order keep the sequence in which they
    // were added.
    queryFn: async () => {
      const { data } = await supabase
        .from("orders")
        .select("*, order_items(*)")
        .eq("restaurant_id", restaurantId)
        .or(PARTNER_ORDERS)
        .in("status", ["placed", "preparing", "ready"])
        .order("opened_at", { ascending: false })
        .order("created_at", { referencedTable: "order_items" })
        .throwOnError();
      return data;
    },
  });
}
/**
 * Derived from the query, so the type follows the select string, nested order_items included.
 */
export type PartnerDelivery = NonNullable<ReturnType<typeof usePartnerDeliveries>["data"]>[number];
