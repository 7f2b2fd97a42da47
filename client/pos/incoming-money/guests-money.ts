import { useQuery } from "@tanstack/react-query";
import { supabase } from "../../core/backend/supabase";
import { isPlainObject } from "../../core/plain-object";

export type GuestPayment = {
  id: string;
  method: string;
  status: string;
  total_charged: number;
  cash_tendered: number | null;
  cash_change_due: number | null;
  payer_name: string | null;
  meta: unknown;
  orders: {
    status: string;
    order_no: number;
    channel: string;
    dining_tables: { label: string } | null;
  } | null;
};

/**
 * Payments that guests began at their tables and that need somebody of the staff. Each comes with a call from its
 * table, whose key makes this one stale, too. So do those, from wherever, of which their gateway has said nothing for a week.
 */
export function useAwaitedPayments(restaurantId: string) {
  const { data = [] } = useQuery({
    queryKey: ["calls", "payments", restaurantId],
    queryFn: async () => {
      const { data } = await supabase
        .from("payment_transactions")
        .select(
          "id, method, status, total_charged, cash_tendered, cash_change_due, payer_name, meta, orders(status, order_no, channel, dining_tables(label))",
        )
        .eq("restaurant_id", restaurantId)
        .or("status.eq.processing,and(status.eq.pending,provider.eq.waiter)")
        .order("created_at")
        .limit(50)
        .throwOnError();
      return data as unknown as GuestPayment[];
    },
    // Nothing calls from an online order.
    refetchInterval: 5_000,
  });
  return data;
}

/** What the restaurant has to give back. A payment changes its order, so this key is fresh like the orders. */
export function useMoneyOwed(restaurantId: string) {
  const { data = [] } = useQuery({
    queryKey: ["orders", "owed", restaurantId],
    queryFn: async () => {
      const args = { p_restaurant: restaurantId };
      const { data } = await supabase.rpc("money_owed", args).throwOnError();
      return data;
    },
    refetchInterval: 60_000,
  });
  return data;
}

export const isUnconfirmed = ({ meta }: Pick<GuestPayment, "meta">) =>
  isPlainObject(meta) && meta.gateway_silent === true;

export const returnOwedMoney = (id: string, fromDrawer: boolean) =>
  supabase.rpc("return_owed_money", { p_id: id, p_from_drawer: fromDrawer });

export const dismissPayment = (id: string) =>
  supabase.rpc("dismiss_guests_payment", { p_transaction_id: id });
