/*
 * Reads team data from Supabase through React Query. A database error is thrown inside the query,
 * so React Query sees a failed read, and the hook's default stands in as long as nothing has been
 * loaded. Both keys carry the restaurant, which keeps the cached answers of two restaurants apart.
 */
import { useQuery } from "@tanstack/react-query";
import { supabase } from "../core/backend/supabase";

export type OpenTimeEntry = {
  id: string;
  user_id: string;
  clock_in: string;
  is_gps_verified: boolean;
  clock_in_distance_m: number | null;
  note: string | null;
};

/** Whether somebody reports to this person, whatever his own role. */
export function useLeadsPeople(restaurantId: string, userId: string) {
  const { data = false } = useQuery({
    queryKey: ["team", "leads_people", restaurantId, userId],
    enabled: userId !== "",
    queryFn: async () => {
      // One active membership under this person settles the question, so a single row is fetched,
      // not the whole team.
      const { data } = await supabase
        .from("memberships")
        .select("user_id")
        .eq("restaurant_id", restaurantId)
        .eq("supervisor_id", userId)
        .eq("active", true)
        .limit(1)
        .throwOnError();
      return data.length > 0;
    },
  });
  return data;
}

/**
 * One array shared by all renders: a fresh [] as the default would look like changed data to memos
 * and effects.
 */
const NOBODY: readonly OpenTimeEntry[] = [];

/** Who is on the clock. A failed read counts nobody. */
export function useOpenTimeEntries(restaurantId: string, isLeader: boolean) {
  const { data = NOBODY } = useQuery({
    queryKey: ["team", "open_time_entries", restaurantId],
    enabled: isLeader,
    refetchInterval: 30_000,
    queryFn: async (): Promise<readonly OpenTimeEntry[]> => {
      const { data } = await supabase
        .from("time_entries")
        .select("id, user_id, clock_in, is_gps_verified, clock_in_distance_m, note")
        .eq("restaurant_id", restaurantId)
        .is("clock_out", null)
        .throwOnError();
      return data;
    },
  });
  return data;
}
