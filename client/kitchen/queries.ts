import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { supabase } from "../core/backend/supabase";
import { keepKnownRows } from "../core/records/known-rows";
import { useStations } from "../core/records/stations";
import type { Restaurant } from "../core/session/app-context";
import { wasBeforeToday } from "../core/venue-time";
import type { LineStatus } from "./bump-actions";
import { DEFAULT_KITCHEN_STATIONS } from "./stations";
import { ALL_STATIONS, type CancelledOrder, isAtStation, type KitchenLine } from "./tickets";

const LINE_COLUMNS =
  "*, orders!inner(order_no, status, channel, total, meta, closed_at, dining_tables(label))" as const;
const PAGE = 1000;
const A_DAY_MS = 86_400_000;

const isNotCancelled = (line: KitchenLine) => line.orders.status !== "cancelled";

export function useDisplayedStations(restaurantId: string) {
  const stations = useStations(restaurantId);
  return stations.length > 0 ? stations : DEFAULT_KITCHEN_STATIONS;
}

/** Every line that the kitchen still holds. The restaurant's change feed makes it stale at once. */
export function useActiveLines(venue: Restaurant) {
  return useQuery({
    queryKey: ["kds", venue.id],
    refetchInterval: 4000,
    structuralSharing: keepKnownRows,
    queryFn: async () => {
      const lines: KitchenLine[] = [];
      // A back end cuts long answers off, and it is the newest tickets that would be missing.
      for (let page = 0; lines.length === page * PAGE; page++) {
        const { data } = await supabase
          .from("order_items")
          .select(LINE_COLUMNS)
          .eq("restaurant_id", venue.id)
          .in("status", ["new", "preparing", "ready"])
          .order("sent_at")
          .order("id")
          .range(page * PAGE, (page + 1) * PAGE - 1)
          .throwOnError();
        lines.push(...data);
      }
      // Whoever paid on an earlier day has long eaten, though nobody tapped the dishes.
      return lines.filter(
        (line) => isNotCancelled(line) && !wasBeforeToday(line.orders.closed_at, venue),
      );
    },
  });
}

export function useCompletedLines(restaurantId: string) {
  return useQuery({
    queryKey: ["kds_completed", restaurantId],
    refetchInterval: 6000,
    queryFn: async () => {
      const { data } = await supabase
        .from("order_items")
        .select(LINE_COLUMNS)
        .eq("restaurant_id", restaurantId)
        .eq("status", "served")
        .order("served_at", { ascending: false })
        .limit(60)
        .throwOnError();
      return data.filter(isNotCancelled);
    },
  });
}

export function useCancelledOrders(restaurantId: string) {
  return useQuery({
    queryKey: ["kds_cancelled", restaurantId],
    refetchInterval: 4000,
    queryFn: async () => {
      const { data } = await supabase
        .from("orders")
        .select("*, order_items(*), dining_tables(label)")
        .eq("restaurant_id", restaurantId)
        .eq("status", "cancelled")
        .gte("closed_at", new Date(Date.now() - A_DAY_MS).toISOString())
        .order("closed_at", { ascending: false })
        .limit(12)
        .throwOnError();
      return (data satisfies CancelledOrder[]).filter(({ order_items }) => order_items.length > 0);
    },
  });
}

/** Moves lines at one station on or back. What the display then shows is what the server holds. */
export function useBumping(restaurantId: string, station: string) {
  const cache = useQueryClient();
  const [error, setError] = useState<string | null>(null);
  const refresh = (...keys: string[]) =>
    Promise.all(
      ["kds", "kds_completed", ...keys].map((key) => cache.invalidateQueries({ queryKey: [key] })),
    );
  const heldLines = (key: string) => cache.getQueryData<KitchenLine[]>([key, restaurantId]) ?? [];

  async function bumpTicket(orderId: string, to: LineStatus, from?: LineStatus) {
    setError(null);
    const failed = await supabase.rpc("set_order_items_status", {
      p_order_id: orderId,
      p_status: to,
      p_from_status: from ?? null,
      p_station: station === ALL_STATIONS ? null : station,
    });
    if (failed.error) {
      const lines = from
        ? [...heldLines("kds"), ...heldLines("kds_completed")].filter(
            ({ status }) => status === from,
          )
        : heldLines("kds");
      await Promise.all(
        lines
          .filter((line) => line.order_id === orderId && isAtStation(line, station))
          .map((line) => supabase.rpc("set_item_status", { p_item: line.id, p_status: to })),
      );
    }
    await refresh();
  }

  async function setLineStatus(lineId: string, to: LineStatus) {
    setError(null);
    const moved = await supabase.rpc("set_item_status", { p_item: lineId, p_status: to });
    if (moved.error) setError(moved.error.message);
    await refresh();
  }

  async function setOnlineOrderStatus(orderId: string, status: string, riderStatus?: string) {
    await supabase.rpc("update_aggregator_order_status", {
      p_order_id: orderId,
      p_status: status,
      p_rider_status: riderStatus ?? null,
    });
    await refresh("aggregator_orders", "orders");
  }

  return { error, bumpTicket, setLineStatus, setOnlineOrderStatus };
}
