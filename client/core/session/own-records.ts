import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useEffect, useMemo } from "react";
import type { AppMode } from "../backend/app-mode";
import { followTables } from "../backend/follow-tables";
import { refreshSoon } from "../backend/refresh-soon";
import { getDataProvider } from "../backend/supabase";
import type { Profile, Restaurant } from "./app-context";
import type { Membership } from "./restaurant-choice";

const NO_MEMBERSHIPS: Membership[] = [];
const NO_RESTAURANTS: Restaurant[] = [];
const NO_TEMPLATES: Record<string, string[]> = {};

/** What the back end knows about the signed-in person. A part that can't be read is simply missing. */
export function useOwnRecords(mode: AppMode, userId = "", supportedId: string | null = null) {
  const provider = getDataProvider(mode);
  const enabled = userId !== "";
  const profile = useQuery({
    queryKey: ["profile", mode, userId],
    enabled,
    queryFn: async () => {
      const { data } = await provider.rpc("own_profile").single().throwOnError();
      return data as Profile;
    },
  });
  const memberships = useQuery({
    queryKey: ["memberships", mode, userId],
    enabled,
    queryFn: async () => {
      const columns = "restaurant_id, role, extra_perms";
      const own = provider
        .from("memberships")
        .select(columns)
        .eq("user_id", userId)
        .eq("active", true);
      return (await own.throwOnError()).data as Membership[];
    },
  });
  const restaurants = useQuery({
    queryKey: ["restaurants", mode, userId],
    enabled,
    queryFn: async () => {
      const { data } = await provider.from("restaurants").select("*").order("name").throwOnError();
      return data as Restaurant[];
    },
  });
  // A platform's administrator may read thousands, and a back end answers with a thousand at most: the one that he
  // supports may be missing, or its head office, whose rules hold there.
  const first = restaurants.data;
  const isMissing =
    Boolean(supportedId && first) &&
    (first?.length === 1000 || !first?.some(({ id }) => id === supportedId));
  const supported = useQuery({
    queryKey: ["restaurants", mode, userId, supportedId],
    enabled: enabled && isMissing,
    queryFn: async () => {
      const read = async (filter: string) => {
        const found = provider.from("restaurants").select("*").or(filter);
        return (await found.throwOnError()).data as Restaurant[];
      };
      const withOutlets = await read(`id.eq.${supportedId},parent_franchise_id.eq.${supportedId}`);
      const office = withOutlets.find(({ id }) => id === supportedId)?.parent_franchise_id;
      return office ? [...withOutlets, ...(await read(`id.eq.${office}`))] : withOutlets;
    },
  });
  const cache = useQueryClient();
  useEffect(() => {
    if (!userId) return;
    // Whoever is switched off or gets other rights reads it at once: his till would look like an empty restaurant.
    return followTables(`own-work-${userId}`, ["memberships"], `user_id=eq.${userId}`, (table) => {
      if (table) refreshSoon(cache, ["memberships"], ["restaurants"]);
    });
  }, [userId, cache]);
  const all = useMemo(() => {
    const rows = restaurants.data ?? NO_RESTAURANTS;
    if (!isMissing || !supported.data) return rows;
    const known = new Set(rows.map(({ id }) => id));
    return [...rows, ...supported.data.filter(({ id }) => !known.has(id))];
  }, [restaurants.data, isMissing, supported.data]);
  return {
    profile: profile.data ?? null,
    memberships: memberships.data ?? NO_MEMBERSHIPS,
    restaurants: all,
    isLoading:
      profile.isLoading || memberships.isLoading || restaurants.isLoading || supported.isLoading,
  };
}

/** The restaurant's own permission lists by role; until they are there, each role's defaults hold. */
export function useRoleTemplates(mode: AppMode, restaurantId = ""): Record<string, string[]> {
  const { data } = useQuery({
    queryKey: ["restaurant_role_templates", mode, restaurantId],
    enabled: restaurantId !== "",
    queryFn: async () => {
      const templates = getDataProvider(mode)
        .from("restaurant_role_templates")
        .select("role, permissions");
      const { data } = await templates.eq("restaurant_id", restaurantId).throwOnError();
      return Object.fromEntries(data.map(({ role, permissions }) => [role, permissions]));
    },
  });
  return data ?? NO_TEMPLATES;
}
