import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { isPublicDemo } from "../../core/backend/app-mode";
import { supabase } from "../../core/backend/supabase";
import { newId } from "../../core/new-id";

export function useTablesByPlan(restaurantId: string) {
  const plans = useQuery({
    queryKey: ["tables", "plans", restaurantId],
    queryFn: async () => {
      const plans = supabase.from("floor_plans").select("*").eq("restaurant_id", restaurantId);
      return (await plans.order("sort_order").throwOnError()).data;
    },
  });
  const tables = useQuery({
    queryKey: ["tables", "list", restaurantId],
    queryFn: async () => {
      const tables = supabase.from("dining_tables").select("*").eq("restaurant_id", restaurantId);
      return (await tables.throwOnError()).data;
    },
  });
  return {
    plans: plans.data ?? [],
    tables: tables.data ?? [],
    isLoading: plans.isPending || tables.isPending,
  };
}

/** From now on the old code leads nowhere. */
export function useNewTableCode() {
  const cache = useQueryClient();
  return useMutation({
    mutationFn: async (tableId: string) => {
      const { data } = await supabase
        .from("dining_tables")
        .update({ qr_token: newTableToken() })
        .eq("id", tableId)
        .select("id")
        .throwOnError();
      if (data.length === 0) throw new Error("You may not change the code of this table.");
    },
    onSuccess: () => cache.invalidateQueries({ queryKey: ["tables"] }),
  });
}

function newTableToken(): string {
  const token = newId().replaceAll("-", "");
  return isPublicDemo() ? `demo-local-${token.slice(0, 16)}` : token;
}
