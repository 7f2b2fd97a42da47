import { useQuery } from "@tanstack/react-query";
import { supabase } from "../../core/backend/supabase";
import { refundByGateway } from "../../core/payments/refund-by-gateway";
import { keepKnownRows } from "../../core/records/known-rows";

type StoreRefund = { refunded_amount?: number; gateway?: string[]; is_owed?: boolean };

export type OnlineOrderAnswer = {
  error?: string;
  refunded: number;
  /** The money hasn't gone yet: it is on the list of what is owed to guests. */
  isOwed?: boolean;
  /** What the gateway said to it. */
  refusal?: string;
};

/** The gateway is asked once the refund is written down: what it refuses isn't forgotten. */
async function sendRefund({ refunded_amount = 0, gateway = [], is_owed }: StoreRefund) {
  const answer: OnlineOrderAnswer = { refunded: Number(refunded_amount), isOwed: is_owed };
  for (const id of gateway) {
    const { error } = await refundByGateway(id);
    if (error) Object.assign(answer, { isOwed: true, refusal: error.message });
  }
  return answer;
}

/** Sends a paid order of the online store to the kitchen, and what its missing dishes cost back to the guest. */
export async function confirmOnlineOrder(orderId: string): Promise<OnlineOrderAnswer> {
  const { data, error } = await supabase.rpc("confirm_direct_online_order", {
    p_order_id: orderId,
    p_auto_refund_difference: true,
  });
  if (error) return { error: error.message, refunded: 0 };
  return sendRefund((data as { refund?: StoreRefund }).refund ?? {});
}

/** Without an amount all of it goes back, and the order is cancelled. */
export async function refundOnlineOrder(
  orderId: string,
  amount?: number,
): Promise<OnlineOrderAnswer> {
  const isWhole = amount === undefined;
  const { data, error } = await supabase.rpc("refund_direct_online_order", {
    p_order_id: orderId,
    p_refund_amount: isWhole ? null : amount,
    p_reason: isWhole
      ? "Order could not be confirmed — full online refund issued"
      : "Partial refund issued for unavailable item(s)",
    p_cancel_entire_order: isWhole,
  });
  return error ? { error: error.message, refunded: 0 } : sendRefund(data as StoreRefund);
}

/** Orders whose guests say that they have paid, where no gateway tells or answers: somebody has to look. */
export function usePaymentsToCheck(restaurantId: string) {
  const { data = [] } = useQuery({
    queryKey: ["orders", "online-payments-to-check", restaurantId],
    refetchInterval: 4000,
    structuralSharing: keepKnownRows,
    queryFn: async () => {
      const { data } = await supabase
        .from("payment_transactions")
        .select("id, total_charged, payer_name, created_at, meta, orders!inner(order_no, channel)")
        .eq("restaurant_id", restaurantId)
        .eq("status", "processing")
        .eq("orders.channel", "direct_online")
        .order("created_at")
        .limit(50)
        .throwOnError();
      return data;
    },
  });
  return data;
}

export const takeOnlinePayment = (id: string) =>
  supabase.rpc("pos_confirm_payment_transaction", { p_transaction_id: id });

export const dismissOnlinePayment = (id: string) =>
  supabase.rpc("dismiss_guests_payment", { p_transaction_id: id });

export const acceptPartnerOrder = (orderId: string) =>
  supabase.rpc("update_aggregator_order_status", {
    p_order_id: orderId,
    p_status: "preparing",
    p_accepts: true,
  });
