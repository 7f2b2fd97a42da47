import { useQuery } from "@tanstack/react-query";
import { supabase } from "../../core/backend/supabase";
import type { Customer } from "../../core/guests/directory";

export type Contact = Pick<
  Customer,
  "name" | "phone" | "email" | "birthday" | "notes" | "marketing_opt_in"
>;

/** Answers with the whole row as it is stored now. */
export async function changeCustomer(id: string, contact: Contact) {
  const rows = supabase.from("customers");
  const saved = await rows.update(contact).eq("id", id).select("*").maybeSingle();
  if (saved.error || saved.data) return saved;
  return { data: null, error: { message: "This guest is gone, or you may not change them" } };
}

export function usePointsHistory(customerId: string | undefined, enabled: boolean) {
  return useQuery({
    queryKey: ["customers", "ledger", customerId],
    enabled: enabled && Boolean(customerId),
    queryFn: async () => {
      const { data } = await supabase
        .from("loyalty_ledger")
        .select("id, delta, reason, created_at")
        .eq("customer_id", customerId as string)
        .order("created_at", { ascending: false })
        .order("id", { ascending: false })
        .limit(8)
        .throwOnError();
      return data;
    },
  });
}
