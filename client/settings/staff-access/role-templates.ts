/*
 * Reads and writes a restaurant's own permission templates in Supabase. Reading goes through a
 * cached query; both writes are database procedures that leave the cache alone, so the caller has
 * to invalidate "restaurant_role_templates" afterwards.
 */
import { useQuery } from "@tanstack/react-query";
import { supabase } from "../../core/backend/supabase";
import { EMPLOYEE_ROLES, type EmployeeRole } from "../../core/session/roles";

export const ROLE_TEMPLATE_ROLES = EMPLOYEE_ROLES;
export type TemplateRole = EmployeeRole;

/** Permissions by role, where this restaurant has chosen its own. */
export function useStoredTemplates(restaurantId: string) {
  // Until the first result arrives the empty object stands in, so each role looks up as undefined
  // and callers fall back to the defaults.
  const { data = {} } = useQuery({
    queryKey: ["restaurant_role_templates", restaurantId],
    queryFn: async () => {
      const { data, error } = await supabase
        .from("restaurant_role_templates")
        .select("role, permissions, updated_at")
        .eq("restaurant_id", restaurantId);
      if (error) console.error("Error fetching role templates:", error);
      // Turns rows into a lookup: a row with role "waiter" and permissions ["a"] becomes { waiter:
      // ["a"] }. Roles without a row have no key.
      return Object.fromEntries((data ?? []).map(({ role, permissions }) => [role, permissions]));
    },
  });
  return data as Partial<Record<string, string[]>>;
}

/**
 * The spreads copy the readonly lists into plain arrays for the call. The request goes out only
 * when the result is awaited.
 */
export const saveRoleTemplate = (
  restaurantId: string,
  role: TemplateRole,
  permissions: readonly string[],
  shown: readonly string[],
) =>
  supabase.rpc("save_restaurant_role_template", {
    p_restaurant_id: restaurantId,
    p_role: role,
    p_permissions: [...permissions],
    p_shown: [...shown],
  });

export const resetRoleTemplate = (restaurantId: string, role: TemplateRole) =>
  supabase.rpc("reset_restaurant_role_template", { p_restaurant_id: restaurantId, p_role: role });
