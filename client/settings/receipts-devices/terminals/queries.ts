import { useQuery } from "@tanstack/react-query";
import type { Database } from "../../../../backend/schema";
import { supabase } from "../../../core/backend/supabase";
import { changeRow, deleteRow } from "../../../core/backend/write";

export type Terminal = Database["public"]["Tables"]["devices"]["Row"];

/** Read again and again: somebody stands at a tablet and waits for its approval. */
export function useTerminals(restaurantId: string) {
  const { data = [], ...query } = useQuery({
    queryKey: ["devices", restaurantId],
    refetchInterval: 5000,
    queryFn: async () => {
      const { data } = await supabase
        .from("devices")
        .select("*")
        .eq("restaurant_id", restaurantId)
        .order("name")
        .throwOnError();
      return data;
    },
  });
  // The kitchen's stations keep the same list in another order.
  const terminals = data.toSorted((a, b) => b.created_at.localeCompare(a.created_at));
  return { ...query, terminals };
}

export const approveDevice = (id: string, code?: string) =>
  supabase.rpc("approve_device", {
    p_device_id: id,
    ...(code ? { p_code: code.trim().toUpperCase() } : {}),
  });

export const revokeDevice = (id: string) => supabase.rpc("revoke_device", { p_device_id: id });

const REFUSAL = "you may not change this terminal, or it is gone";

export const deleteDevice = (id: string) => deleteRow("devices", id, REFUSAL);

export const assignScreenRole = (id: string, role: string) =>
  changeRow("devices", id, { role }, { refusal: REFUSAL });
