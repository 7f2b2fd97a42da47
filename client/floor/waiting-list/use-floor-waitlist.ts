/*
 * Reads the waiting parties of one restaurant from two tables and keeps them current. Changes to
 * either table trigger a refresh, and a poll every four seconds covers what those miss. The second
 * hook lets callers refresh at once after a write of their own.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { followTables } from "../../core/backend/follow-tables";
import { refreshSoon } from "../../core/backend/refresh-soon";
import { supabase } from "../../core/backend/supabase";
import { mergeWaitingParties, waitingSince } from "./parties";

/** Who waits for a table, from the waiting list and from the door register. */
export function useFloorWaitlist(restaurantId: string | null | undefined) {
  const cache = useQueryClient();

  useEffect(() => {
    if (!restaurantId) return;
    // What `followTables` returns is the effect's cleanup, so a change of restaurant ends the old
    // subscription.
    return followTables(
      `floor_waitlist_${restaurantId}`,
      ["waitlist", "entry_register"],
      `restaurant_id=eq.${restaurantId}`,
      () => refreshSoon(cache, ["floor_waitlist", restaurantId]),
    );
  }, [restaurantId, cache]);

  return useQuery({
    queryKey: ["floor_waitlist", restaurantId],
    enabled: Boolean(restaurantId),
    refetchInterval: 4000,
    // Runs only with a restaurant id, which the casts rely on. A failed read leaves `data` null
    // and counts as an empty list.
    queryFn: async () => {
      const [waitlist, atDoor] = await Promise.all([
        supabase
          .from("waitlist")
          .select(
            "id, guest_name, party_size, phone, notes, quoted_wait_min, status, created_at, notified_at",
          )
          .eq("restaurant_id", restaurantId as string)
          .in("status", ["waiting", "notified"])
          .gte("created_at", waitingSince())
          .order("created_at"),
        supabase
          .from("entry_register")
          .select("id, guest_name, party_size, phone, notes, status, created_at")
          .eq("restaurant_id", restaurantId as string)
          .eq("status", "waiting")
          .gte("created_at", waitingSince())
          .order("created_at"),
      ]);
      // One list still helps while the other can't be read.
      return mergeWaitingParties(waitlist.data ?? [], atDoor.data ?? []);
    },
  });
}

/**
 * Returns a function that marks the floor's list and the other cached lists of these tables as
 * stale. Keys match by their beginning, so longer keys that start the same are included.
 */
export function useRefreshWaitingParties(restaurantId: string) {
  const cache = useQueryClient();
  return () => {
    for (const queryKey of [
      ["floor_waitlist", restaurantId],
      ["guests", "waitlist"],
      ["entry_register"],
    ] as const)
      cache.invalidateQueries({ queryKey });
  };
}
