/*
 * Looks up one online bill printer of a restaurant, and gives null when no row matches.
 */
import { supabase } from "../backend/supabase";

export async function findBillPrinter(restaurantId: string) {
  const { data } = await supabase
    .from("network_hardware")
    .select("*")
    .eq("restaurant_id", restaurantId)
    .eq("device_type", "bill_printer")
    .eq("status", "online")
    .limit(1)
    .maybeSingle();
  return data;
}
