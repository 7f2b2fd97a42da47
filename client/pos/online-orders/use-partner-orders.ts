/*
 * Loads a restaurant's partner orders and moves single ones to another stage. While the portal is
 * open the list is read again every three seconds, so new orders show up without a tap. update
 * works from that list: it looks the order up, asks the server for the new status, tells staff the
 * result and then reports the changed records. The page learns from busyId which order is on its
 * way.
 */
import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { PARTNER_ORDERS } from "../../core/orders/order-channels";
import { isAwaitingAcceptance, keptForLater } from "../../core/orders/order-payments";
import { useRecordsChanged } from "../../core/records/changes";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";

/** The newest orders of all partners, and the way from one stage to the next. */
export function usePartnerOrders(restaurant: Restaurant, isOpen: boolean) {
  const { id: restaurantId, timezone } = restaurant;
  const changed = useRecordsChanged();
  const [busyId, setBusyId] = useState<string>();
  const query = useQuery({
    queryKey: ["aggregator_orders", restaurantId],
    enabled: isOpen,
    refetchInterval: 3000,
    // throwOnError turns a failed read into the query's error, so data is never mistaken for an
    // empty list. Sorting by opened_at before the limit keeps the newest 100.
    queryFn: async () => {
      const { data } = await supabase
        .from("orders")
        .select(
          "id, order_no, channel, status, opened_at, total, meta, order_items(id, qty, name, station, modifiers, note, unit_price, line_total)",
        )
        .eq("restaurant_id", restaurantId)
        .or(PARTNER_ORDERS)
        .order("opened_at", { ascending: false })
        .order("created_at", { referencedTable: "order_items" })
        .limit(100)
        .throwOnError();
      return data;
    },
  });

  async function update(orderId: string, status: string, riderStatus?: string, reason?: string) {
    setBusyId(orderId);
    const order = query.data?.find(({ id }) => id === orderId);
    // Starting a placed order can also mean accepting it, which the server is told apart from the
    // status. It is judged by the order as it was before the call.
    const accepts = status === "preparing" && isAwaitingAcceptance(order);
    const { error } = await supabase.rpc("update_aggregator_order_status", {
      p_order_id: orderId,
      p_status: status,
      p_rider_status: riderStatus ?? null,
      p_cancel_reason: reason ?? null,
      p_accepts: accepts,
    });
    setBusyId(undefined);
    if (error) return showToast(`Update failed: ${error.message}`, "err");
    // An accepted order may be kept for later; that text then replaces the plain message about the
    // new status.
    const kept = accepts && keptForLater(order, timezone);
    showToast(kept || `✓ Order updated to ${status.toUpperCase()}`);
    await changed("orders", "order_items");
  }
  return { ...query, busyId, update };
}

/**
 * Derived from the query, so a column added to or dropped from the select changes this type with
 * it.
 */
export type PartnerOrder = NonNullable<ReturnType<typeof usePartnerOrders>["data"]>[number];
