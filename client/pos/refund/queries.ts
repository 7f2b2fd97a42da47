import { useQuery } from "@tanstack/react-query";
import { supabase } from "../../core/backend/supabase";
import { refundByGateway } from "../../core/payments/refund-by-gateway";

export type BillRefunds = {
  left: number;
  tip: number;
  is_paid: boolean;
  /** What each gateway took and can send back. */
  gateways: Record<string, number>;
  waiting_dishes: number;
  refunds: {
    id: string;
    amount: number;
    reason: string;
    /** Null while the money is still owed. */
    method: string | null;
    at: string;
    by: string | null;
  }[];
};
export type RefundWay = "drawer" | "gateway" | "owed";

export function useBillRefunds(orderId: string) {
  return useQuery({
    queryKey: ["order", "refunds", orderId],
    queryFn: async () => {
      const { data } = await supabase.rpc("bill_refunds", { p_order: orderId }).throwOnError();
      return data as BillRefunds;
    },
  });
}

type Refund = {
  orderId: string;
  amount: number;
  reason: string;
  way: RefundWay;
  left: number;
  cancelDishes: boolean;
  key: string;
};

/** Returns what went wrong, if anything did. A gateway that refuses leaves the money on the list of what is owed. */
export async function refundBill(refund: Refund): Promise<string | undefined> {
  const { data, error } = await supabase.rpc("refund_bill", {
    p_order: refund.orderId,
    p_amount: refund.amount,
    p_reason: refund.reason,
    p_way: refund.way,
    p_expected_left: refund.left,
    p_cancel_dishes: refund.cancelDishes,
    p_idempotency_key: refund.key,
  });
  if (error) return error.message;
  if (refund.way !== "gateway") return;
  for (const id of (data as { refunds: string[] }).refunds) {
    const { error } = await refundByGateway(id);
    if (error) return error.message;
  }
}

const NAMES: Record<string, string> = {
  cashfree: "Cashfree",
  razorpay: "Razorpay",
  stripe: "Stripe",
};
export const gatewayName = (provider: string) => NAMES[provider] ?? provider;
