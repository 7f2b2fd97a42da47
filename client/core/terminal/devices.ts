import type { Database } from "../../../backend/schema";
import { supabase } from "../backend/supabase";

export type Device = Database["public"]["Tables"]["devices"]["Row"];

/** The tablets and screens of a restaurant, the newest first. */
export async function listDevices(restaurantId: string): Promise<Device[]> {
  const { data } = await supabase
    .from("devices")
    .select("*")
    .eq("restaurant_id", restaurantId)
    .order("created_at", { ascending: false })
    .throwOnError();
  return data;
}
