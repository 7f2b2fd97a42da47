/*
 * Fetches the order behind a bill with its dishes, payments, guest and taxes, and tells the
 * backend about printing. The print functions stand apart from the query and need nothing but the
 * order's id.
 */
import { useQuery } from "@tanstack/react-query";
import { supabase } from "../../core/backend/supabase";

/** Read afresh whenever the dialog opens: the payment that opens it has just changed the order. */
export function useBillOrder(orderId: string, isDrawn: boolean, isOutlet: boolean) {
  return useQuery({
    queryKey: ["order", orderId, "bill"],
    gcTime: 0,
    // The name is looked up last because it needs opened_by from the loaded order. The other
    // requests don't depend on one another and run together, and if one of them fails the whole
    // query fails.
    queryFn: async () => {
      const [{ data }, { data: taxes }, seller] = await Promise.all([
        supabase
          .from("orders")
          .select(
            "*, dining_tables(label), order_items(*), payments(*), customers(name, phone, points)",
          )
          .eq("id", orderId)
          .order("created_at", { referencedTable: "order_items" })
          .order("created_at", { referencedTable: "payments" })
          .single()
          .throwOnError(),
        supabase.rpc("order_taxes", { p_order: orderId }).throwOnError(),
        isOutlet
          ? supabase.rpc("seller_of_bill", { p_order: orderId }).maybeSingle().throwOnError()
          : undefined,
      ]);
      return {
        ...data,
        taxes,
        seller: seller?.data,
        server_name: isDrawn ? await nameOf(data.opened_by) : null,
      };
    },
  });
}

async function nameOf(userId: string | null) {
  if (!userId) return null;
  // The error is not looked at: a bill whose server can't be read appears without a name.
  const { data } = await supabase
    .from("profiles")
    .select("full_name")
    .eq("id", userId)
    .maybeSingle();
  return data?.full_name ?? null;
}

/** Whether this device prints the bill of the latest payment: the one that took it, else the first to ask. */
export async function claimBillPrint(orderId: string, tookPayment: boolean): Promise<boolean> {
  const args = { p_order_id: orderId, p_took_payment: tookPayment };
  // A failed call leaves data without true, so the device then doesn't claim the print.
  const { data } = await supabase.rpc("claim_bill_print", args);
  return data === true;
}

export async function logBillPrint(orderId: string) {
  const { error } = await supabase.rpc("log_paper_receipt_printed", { p_order_id: orderId });
  if (error) console.warn("Could not log paper print", error.message);
}
