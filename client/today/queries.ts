import { keepPreviousData, useQuery } from "@tanstack/react-query";
import { supabase } from "../core/backend/supabase";
import type { PaidOrder } from "../core/orders/order-payments";

export type OpenOrder = PaidOrder & {
  id: string;
  order_no: number;
  table_id: string | null;
  channel: string;
  status: string;
  guest_count: number;
  total: number;
  still_due: number;
  opened_at: string;
};
export type KitchenLine = {
  id: string;
  name: string;
  qty: number;
  station: string | null;
  status: "new" | "preparing" | "ready";
  sent_at: string | null;
  ready_at: string | null;
};
export type KitchenOrder = PaidOrder & {
  id: string;
  order_no: number;
  status: string;
  channel: string;
  table: string | null;
  closed_at: string | null;
  still_due: number;
  lines: KitchenLine[];
};
export type ServiceCall = {
  id: string;
  table_id: string;
  order_id: string | null;
  reason: string;
  created_at: string;
};

/** How the restaurant stands at this moment, as far as the signed-in account may know. */
export type Digest = {
  tables: { id: string; label: string; status: string }[];
  open_orders: OpenOrder[];
  paid: { orders: number; total: number; guests: number };
  calls: ServiceCall[];
  kitchen: KitchenOrder[];
  cash_session: { opened_at: string; opening_float: number } | null;
  bookings: { starts_at: string; party_size: number }[];
  waiting: { parties: number; guests: number };
  clocked_in: number;
  leave_requests: number;
  low_reviews: number;
  dishes: { total: number; sold_out: number };
  override_requests: number;
};

/** The change feed tells of orders, tables and calls at once; the drawer and the team are looked at now and then. */
export function useDigest(restaurantId: string, businessDate: string) {
  return useQuery({
    queryKey: ["today", restaurantId, businessDate],
    placeholderData: keepPreviousData,
    refetchInterval: 30_000,
    refetchOnMount: "always",
    queryFn: async () => {
      const args = { p_restaurant: restaurantId };
      const { data } = await supabase.rpc("today_digest", args, { get: true }).throwOnError();
      return data as Digest | null;
    },
  });
}

/** The cars that are here. Only the valets' own view tells of them. */
export function useActiveValet(restaurantId: string) {
  const { data = [] } = useQuery({
    queryKey: ["today", "valet", restaurantId],
    refetchInterval: 15_000,
    queryFn: async () => {
      const { data } = await supabase
        .from("valet_tickets")
        .select("id, status, retrieval_requested_at")
        .eq("restaurant_id", restaurantId)
        .not("status", "in", "(completed,cancelled)")
        .throwOnError();
      return data;
    },
  });
  return data;
}
