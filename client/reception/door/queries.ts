import { useQuery } from "@tanstack/react-query";
import { supabase } from "../../core/backend/supabase";
import type { Restaurant } from "../../core/session/app-context";
import { businessDayWindow, venueBusinessDate } from "../../core/venue-time";
import { waitingSince } from "../../floor";

/** Who waits at the door, and who of today's guests sits at a table. */
export function useDoorEntries({ id, timezone, business_day_start }: Restaurant) {
  return useQuery({
    queryKey: ["entry_register", id],
    refetchInterval: 4000,
    queryFn: async () => {
      const today = venueBusinessDate(timezone, business_day_start);
      const { from } = businessDayWindow(today, timezone, business_day_start);
      const { data } = await supabase
        .from("entry_register")
        .select("*")
        .eq("restaurant_id", id)
        // Nobody takes yesterday's guests off the list one by one.
        .or(
          `and(status.eq.waiting,created_at.gte.${waitingSince()}),and(status.eq.seated,seated_at.gte.${from.toISOString()})`,
        )
        .order("created_at")
        .throwOnError();
      return data;
    },
  });
}
