import { useQuery } from "@tanstack/react-query";
import { supabase } from "../backend/supabase";
import { isPlainObject } from "../plain-object";
import type { Restaurant } from "../session/app-context";

/** The rules by which guests earn and spend points at a restaurant. */
export type Loyalty = {
  enabled: boolean;
  effective_scope: "global" | "restaurant_group" | "single_restaurant" | "none";
  program_name: string;
  /** What one point is worth. */
  redeem_value: number;
  /** The fewest points a guest must hold to spend any. */
  min_redeem: number;
  /** How much of a bill points may pay, in percent. */
  max_bill_discount_pct: number;
  allow_pooling: boolean;
};

/** Without an answer from the server the restaurant's settings count. */
export function useActiveLoyalty(restaurant: Pick<Restaurant, "id" | "settings">): Loyalty {
  const { data } = useQuery({
    queryKey: ["active_restaurant_loyalty", restaurant.id],
    queryFn: async () => {
      const args = { p_restaurant: restaurant.id };
      const { data } = await supabase.rpc("get_active_restaurant_loyalty", args).throwOnError();
      return data as Partial<Loyalty> | null;
    },
  });
  return data ? withDefaults(data) : loyaltyOfSettings(restaurant.settings.loyalty);
}

export function loyaltyOfSettings(section: unknown): Loyalty {
  const settings: Partial<Loyalty> = isPlainObject(section) ? section : {};
  const enabled = Boolean(settings.enabled);
  return withDefaults({
    ...settings,
    enabled,
    effective_scope: enabled ? "single_restaurant" : "none",
    max_bill_discount_pct: 100,
  });
}

function withDefaults(rules: Partial<Loyalty>): Loyalty {
  return {
    enabled: Boolean(rules.enabled),
    effective_scope: rules.effective_scope ?? "single_restaurant",
    program_name: rules.program_name || "Local Restaurant Rewards",
    redeem_value: Number(rules.redeem_value) || 1,
    min_redeem: Number(rules.min_redeem ?? 50),
    max_bill_discount_pct: Number(rules.max_bill_discount_pct) || 100,
    allow_pooling: rules.allow_pooling ?? true,
  };
}
