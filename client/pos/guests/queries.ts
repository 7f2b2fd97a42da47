import { useQuery } from "@tanstack/react-query";
import type { Row } from "../../../backend/schema";
import { supabase } from "../../core/backend/supabase";
import { type Customer, lookupGlobalGuest } from "../../core/guests/directory";
import { metaText } from "../../core/orders/order-meta";
import { runWithToast } from "../../core/toast";
import { partyOf } from "../../floor";

/** The guest whose bill it is. */
export function useBillCustomer(customerId: string | null) {
  const { data = null } = useQuery({
    queryKey: ["customer", customerId],
    enabled: Boolean(customerId),
    queryFn: async () => {
      const rows = supabase
        .from("customers")
        .select("*")
        .eq("id", customerId as string);
      return (await rows.maybeSingle().throwOnError()).data;
    },
  });
  return customerId ? data : null;
}

/** What staff have noted about the party, on its booking or at the door, and about the guest himself. */
export function useNotesOnGuests({ id, meta, customer_id }: Row<"orders">) {
  const { data } = useQuery({
    // Whose table it is may be said later.
    queryKey: ["guests", "notes", id, metaText({ meta }, "entry_id"), customer_id],
    queryFn: async () => {
      const args = { p_order: id };
      return (await supabase.rpc("notes_on_guests", args, { get: true }).throwOnError()).data;
    },
  });
  return data?.[0];
}

/** Whose account the phone that shows this number would open; null while the number isn't typed. */
export function useGuestAtDesk(restaurantId: string, number: string) {
  return useQuery({
    queryKey: ["guests", "at desk", restaurantId, number],
    enabled: number.length === 4,
    retry: false,
    // The next phone with this number may be another guest's.
    gcTime: 0,
    queryFn: async () => {
      const args = { p_restaurant_id: restaurantId, p_number: number };
      const { data } = await supabase.rpc("guest_at_desk", args).throwOnError();
      return data[0] ?? null;
    },
  });
}

export type PartysBill = { id: string; party_id: string | null; table_id: string | null };

/** Who of the bill's party has signed in at the table from a phone, the last active first. */
export function useTableGuests(order: PartysBill) {
  const tableId = order.table_id;
  const party = partyOf(order);
  const { data = [] } = useQuery({
    queryKey: ["table_guests", tableId, party],
    enabled: Boolean(tableId),
    refetchInterval: 4000,
    queryFn: async () => {
      const { data } = await supabase
        .from("table_customer_sessions")
        .select("last_active_at, customers(id, name, phone, email, points)")
        .eq("table_id", tableId as string)
        .eq("party_id", party)
        .order("last_active_at", { ascending: false });
      return (data ?? []).flatMap(({ customers, last_active_at }) =>
        customers ? [{ ...customers, last_active_at }] : [],
      );
    },
  });
  return data;
}
export type TableGuest = ReturnType<typeof useTableGuests>[number];

export function useCustomerSearch(restaurantId: string, text: string) {
  const { data = [], isPending } = useQuery({
    queryKey: ["customers", "search", restaurantId, text],
    // What was found for the text before stays until there is news: rows must not jump away under a finger.
    placeholderData: (before) => before,
    queryFn: async () => {
      const args = { p_restaurant: restaurantId, p_query: text };
      return (await supabase.rpc("search_customers", args).throwOnError()).data as Customer[];
    },
  });
  return { found: data, isPending };
}

export function useGlobalSearch(restaurantId: string, text: string) {
  const { data = [], isPending } = useQuery({
    queryKey: ["global_customers", "search", restaurantId, text],
    placeholderData: (before) => before,
    queryFn: () => lookupGlobalGuest(text || "*"),
  });
  return { found: data, isPending };
}

export async function setOrderCustomer(orderId: string, customerId: string | null, said: string) {
  // The argument may be null: that takes the guest off the bill.
  const args = { p_order: orderId, p_customer: customerId as string };
  return (await runWithToast(() => supabase.rpc("set_order_customer", args), said)).ok;
}
