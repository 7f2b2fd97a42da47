import { useQuery } from "@tanstack/react-query";
import type { Answer } from "../../core/backend/answer";
import { supabase } from "../../core/backend/supabase";
import { refundByGateway } from "../../core/payments/refund-by-gateway";
import { GATEWAYS } from "../../core/payments/ways";

/**
 * `is_covered`: points or a discount paid for all of it, so no money can go back. A refund without a method is still owed.
 */
export type BillRefunds = Omit<Answer<"bill_refunds">, "gateways"> & {
  /** What each gateway took and can send back. */
  gateways: Record<string, number>;
};
/** A whole line: what it is `worth` after the bill's discount, and how many portions haven't gone back yet. */
export type BillDish = BillRefunds["dishes"][number];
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
  dishes: { id: string; qty: number }[];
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
    p_dishes: refund.dishes,
  });
  if (error) return error.message;
  if (refund.way !== "gateway") return;
  for (const id of data.refunds) {
    const { error } = await refundByGateway(id);
    if (error) return error.message;
  }
}

export const gatewayName = (provider: string) => GATEWAYS[provider] ?? provider;
