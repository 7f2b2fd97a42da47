import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { refreshSoon } from "../../core/backend/refresh-soon";
import { supabase } from "../../core/backend/supabase";
import { formatMoney } from "../../core/money";
import type { Restaurant } from "../../core/session/app-context";
import { buildIncomingMoney } from "./feed";

const ORDER = "id, order_no, table_id, dining_tables(label)" as const;

/** The latest money from all three places where it is recorded. A read that fails leaves its part out. */
export async function loadIncomingMoney({ id, currency, locale }: Restaurant) {
  const [transactions, orders, notices] = await Promise.all([
    supabase
      .from("payment_transactions")
      .select(`*, orders(${ORDER})`)
      .eq("restaurant_id", id)
      .order("created_at", { ascending: false })
      .limit(400),
    supabase
      .from("orders")
      .select(
        `${ORDER}, payments(id, method, amount, tip, tendered, reference, idempotency_key, created_at)`,
      )
      .eq("restaurant_id", id)
      .order("opened_at", { ascending: false })
      .limit(300),
    supabase
      .from("upi_bank_webhook_feed")
      .select("*")
      .eq("restaurant_id", id)
      .order("created_at", { ascending: false })
      .limit(100),
  ]);
  const failure = transactions.error && orders.error && notices.error;
  if (failure) throw new Error(failure.message);
  const records = {
    transactions: transactions.data ?? [],
    orders: orders.data ?? [],
    notices: notices.data ?? [],
  };
  return buildIncomingMoney(records, (amount) => formatMoney(amount, currency, locale));
}

/** The feed, read again every 8 seconds and whenever money moves. */
export function useIncomingMoney(restaurant: Restaurant) {
  const cache = useQueryClient();
  const { id } = restaurant;

  useEffect(() => {
    const refresh = () => refreshSoon(cache, ["incoming_money", id]);
    const channel = supabase.channel(`incoming-money-monitor-${id}`);
    for (const table of ["payment_transactions", "payments", "upi_bank_webhook_feed"]) {
      const changes = { event: "*", schema: "public", table } as const;
      channel.on("postgres_changes", { ...changes, filter: `restaurant_id=eq.${id}` }, refresh);
    }
    channel.subscribe();
    return () => void supabase.removeChannel(channel);
  }, [id, cache]);

  return useQuery({
    queryKey: ["incoming_money", id],
    refetchInterval: 8000,
    queryFn: () => loadIncomingMoney(restaurant),
  });
}
