/*
 * Reads loyalty data through React Query: the programs with their linked restaurants, the
 * platform's reward programs, and what one restaurant's guests get now. The two lists are read
 * straight from tables, while the last answer is worked out by a database function.
 */
import { useQuery } from "@tanstack/react-query";
import { allRows } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import type { LoyaltyProgram, PlatformRewardProgram } from "./program";
import type { RewardMode } from "./reward-modes";

const WITH_PLACES =
  "*, loyalty_program_restaurants(restaurant_id, restaurants(id, name, currency, locale, timezone))";

/** Those of all restaurants that this person sees. */
export function useLoyaltyPrograms() {
  return useQuery({
    queryKey: ["loyalty_programs"],
    // Newest start first. The id settles the order of programs that start at the same moment.
    queryFn: () =>
      allRows<LoyaltyProgram>(
        supabase
          .from("loyalty_programs")
          .select(WITH_PLACES)
          .order("valid_from", { ascending: false })
          .order("id"),
      ),
  });
}

export function usePlatformRewardPrograms() {
  return useQuery({
    queryKey: ["platform_reward_programs"],
    queryFn: () =>
      allRows<PlatformRewardProgram>(
        supabase
          .from("platform_reward_programs")
          .select("*")
          .order("created_at", { ascending: false })
          .order("id"),
      ),
  });
}

export type EffectiveLoyalty = {
  enabled: boolean;
  effective_scope: "none" | "global" | "restaurant_group" | "single_restaurant";
  program_name: string;
  earn_per_100: number;
  redeem_value: number;
  min_redeem: number;
};

/** What a restaurant's guests get at this moment. */
export function useEffectiveLoyalty(restaurantId: string, mode: RewardMode) {
  // The mode is not sent to the database function. It is in the key so that a changed mode gets an
  // entry of its own, and not the answer cached for the mode before.
  return useQuery({
    queryKey: ["active_restaurant_loyalty", restaurantId, mode],
    queryFn: async () => {
      const args = { p_restaurant: restaurantId };
      // Without throwOnError a failure would come back as a value, and the query would count as
      // successful.
      const { data } = await supabase.rpc("get_active_restaurant_loyalty", args).throwOnError();
      return data as EffectiveLoyalty | null;
    },
  });
}
