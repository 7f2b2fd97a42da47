/*
 * Reads and changes a person's clock through Supabase. Two polled queries fetch the open time
 * entry and the nearby shifts, and two RPC wrappers clock in and out with the position they are
 * given. The wrappers leave the cache alone, so a caller runs the function from useClockChanged
 * after a success to make the queries fetch again.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { supabase } from "../../core/backend/supabase";
import type { GpsFix, UpcomingShift } from "./eligibility";

/**
 * One shared array, so shifts keeps its identity while nothing is loaded and memos that depend on
 * it don't recompute on each render.
 */
const NO_SHIFTS: readonly UpcomingShift[] = [];
const HOURS_SHOWN_AFTER_END = 6;

export function useOpenEntry(restaurantId: string, userId: string) {
  return useQuery({
    queryKey: ["my_clock_status", restaurantId, userId],
    enabled: userId !== "",
    refetchInterval: 30_000,
    // No open entry gives null, while more than one open row is an error that throwOnError turns
    // into a failed query.
    queryFn: async () => {
      const { data } = await supabase
        .from("time_entries")
        .select("id, clock_in, is_gps_verified, clock_in_distance_m")
        .eq("restaurant_id", restaurantId)
        .eq("user_id", userId)
        .is("clock_out", null)
        .maybeSingle()
        .throwOnError();
      return data;
    },
  });
}

export function useOwnNextShifts(restaurantId: string, userId: string) {
  const { data = NO_SHIFTS, isLoading } = useQuery({
    queryKey: ["my_clock_shifts", restaurantId, userId],
    enabled: userId !== "",
    refetchInterval: 120_000,
    queryFn: async (): Promise<readonly UpcomingShift[]> => {
      // At 14:00 UTC this is 08:00, so a shift that ended at 09:00 is still listed and one that
      // ended at 07:00 is not.
      const since = new Date(Date.now() - HOURS_SHOWN_AFTER_END * 3_600_000).toISOString();
      const { data } = await supabase
        .from("shifts")
        .select("id, starts_at, ends_at, label")
        .eq("restaurant_id", restaurantId)
        .eq("user_id", userId)
        .gte("ends_at", since)
        .order("starts_at")
        .limit(10)
        .throwOnError();
      return data;
    },
  });
  return { shifts: data, isLoading };
}

export function useClockChanged() {
  const cache = useQueryClient();
  // The one-part keys match by prefix, so entries for any restaurant or user are invalidated. The
  // promise settles after the active queries have refetched.
  return () =>
    Promise.all(
      (["my_clock_status", "my_clock_shifts", "my_attendance"] as const).map((key) =>
        cache.invalidateQueries({ queryKey: [key] }),
      ),
    );
}

/** How the clock was set, for whoever checks the hours. */
type Occasion = "manual" | "auto-geofence" | "auto-geofence-exit";

/**
 * The browser text is cut before the occasion is appended, so a long one can't push the occasion
 * out.
 */
const clockArgs = (restaurantId: string, at: GpsFix | null, occasion: Occasion) => ({
  p_restaurant: restaurantId,
  p_lat: at?.lat ?? null,
  p_lng: at?.lng ?? null,
  p_device_info: `${navigator.userAgent.slice(0, 80)} (${occasion})`,
});

/**
 * A database error is returned rather than thrown, so callers must check error before they report
 * success.
 */
export async function clockIn(restaurantId: string, at: GpsFix | null, isAutomatic: boolean) {
  const occasion = isAutomatic ? "auto-geofence" : "manual";
  const { data, error } = await supabase.rpc("clock_in_gps", clockArgs(restaurantId, at, occasion));
  return { error, distanceM: (data as { distance_m: number | null } | null)?.distance_m ?? null };
}

export async function clockOut(restaurantId: string, at: GpsFix | null, isAutomatic: boolean) {
  const occasion = isAutomatic ? "auto-geofence-exit" : "manual";
  const { data, error } = await supabase.rpc(
    "clock_out_gps",
    clockArgs(restaurantId, at, occasion),
  );
  return { error, hours: (data as { hours: number } | null)?.hours };
}
