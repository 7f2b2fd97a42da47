/*
 * Loads the invoices, newest first, and records one as paid. Recording leaves the cache alone, so
 * callers invalidate `my_invoices` themselves.
 */
import { useQuery } from "@tanstack/react-query";
import { allRows } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";

export const useMyInvoices = () =>
  useQuery({
    queryKey: ["my_invoices"],
    // Sorting by `id` as well keeps invoices created at the same moment in a steady order.
    queryFn: () =>
      allRows(
        supabase.rpc("get_my_invoices").order("created_at", { ascending: false }).order("id"),
      ),
  });

export type MyInvoice = NonNullable<ReturnType<typeof useMyInvoices>["data"]>[number];

export const recordInvoicePaid = (id: string) =>
  supabase.rpc("seller_pay_invoice", { p_invoice_id: id });
