/*
 * Loads a restaurant's categories and one month of expenses through React Query, and provides the
 * insert and the refresh that go with them. Both query keys start with "expenses", the name that
 * the refresh passes to `recordsChanged`.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import type { Database } from "../../../backend/schema";
import { allRows } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import { sayOnce } from "../../core/backend/write";
import { recordsChanged } from "../../core/records/changes";
import { wagesLine } from "./figures";
import { nextMonthStart } from "./months";

export const useExpenseCategories = (restaurantId: string) =>
  useQuery({
    queryKey: ["expenses", "cats", restaurantId],
    // Inactive categories are left out, so their expenses are grouped as uncategorised. The id
    // comes last to settle ties in the order.
    queryFn: () =>
      allRows(
        supabase
          .from("expense_categories")
          .select("*")
          .eq("restaurant_id", restaurantId)
          .eq("active", true)
          .order("sort_order")
          .order("name")
          .order("id"),
      ),
  });

export const useExpensesOfMonth = (restaurantId: string, month: string) =>
  useQuery({
    queryKey: ["expenses", "list", restaurantId, month],
    queryFn: async () => {
      // Exclusive end of the range: for 2026-12-01 it is 2027-01-01, so no month length is needed.
      const next = nextMonthStart(month);
      // If either request fails the whole query fails, so a total without its wages is never shown
      // as complete.
      const [expenses, wages] = await Promise.all([
        allRows(
          supabase
            .from("expenses")
            .select("*")
            .eq("restaurant_id", restaurantId)
            .gte("spent_on", month)
            .lt("spent_on", next)
            .order("spent_on", { ascending: false })
            .order("created_at", { ascending: false })
            .order("id"),
        ),
        supabase
          .rpc("hidden_wages", { p_restaurant: restaurantId, p_from: month, p_to: next })
          .throwOnError(),
      ]);
      // Wages sums go in front; the expenses keep their newest-first order.
      return [...wages.data.map(wagesLine), ...expenses];
    },
  });

/** It brings its own id: sent again after a lost reply, it is still one expense, and says what the form says now. */
export const addExpense = (expense: Database["public"]["Tables"]["expenses"]["Insert"]) =>
  sayOnce("expenses", expense);

export function useRefreshExpenses() {
  const cache = useQueryClient();
  return () => recordsChanged(cache, "expenses");
}
