/*
 * Reads the two counts that guard a change of account kind and sends the change itself. The hooks
 * give a plain number, 0 until an answer has arrived, so the card needs no loading state. The two
 * change functions turn a server error into an exception, which the card catches and shows.
 */
import { useQuery } from "@tanstack/react-query";
import { supabase } from "../../core/backend/supabase";
import { ENDED_STATES } from "../../core/orders/order-statuses";

/** Unpaid orders of a restaurant that is about to close its till. */
export const useOpenOrderCount = (restaurantId: string, isWanted: boolean) =>
  useQuery({
    queryKey: ["convert_hq_open_orders", restaurantId],
    enabled: isWanted,
    // With `head: true` the server sends the count and no rows. ENDED_STATES goes into the filter
    // as it stands, so it must have the form PostgREST expects of a list, in round brackets.
    queryFn: async () => {
      const orders = supabase.from("orders").select("id", { count: "exact", head: true });
      const { count } = await orders
        .eq("restaurant_id", restaurantId)
        .not("status", "in", ENDED_STATES);
      return count ?? 0;
    },
  }).data ?? 0;

/**
 * Outlets are found by their parent_franchise_id, which points at the head office's own row in the
 * same table.
 */
export const useOutletCount = (restaurantId: string, isWanted: boolean) =>
  useQuery({
    queryKey: ["hq_child_outlets_count", restaurantId],
    enabled: isWanted,
    queryFn: async () => {
      const outlets = supabase.from("restaurants").select("id", { count: "exact", head: true });
      return (await outlets.eq("parent_franchise_id", restaurantId)).count ?? 0;
    },
  }).data ?? 0;

/**
 * A blank brand code is sent as null, leaving the server to deal with a missing code.
 */
export async function convertToHeadOffice(restaurantId: string, name: string, code: string) {
  const args = {
    p_restaurant_id: restaurantId,
    p_confirm_name: name.trim(),
    p_brand_code: code.trim() || null,
  };
  // supabase reports a refusal in the result and does not throw, so without the check below a
  // refused conversion would look like success.
  const { error } = await supabase.rpc("convert_standalone_to_franchise_hq", args);
  if (error) throw new Error(error.message);
}

/**
 * The typed name goes along here too, trimmed as for the conversion.
 */
export async function revertToRestaurant(restaurantId: string, name: string) {
  const args = { p_restaurant_id: restaurantId, p_confirm_name: name.trim() };
  const { error } = await supabase.rpc("revert_franchise_hq_to_standalone", args);
  if (error) throw new Error(error.message);
}
