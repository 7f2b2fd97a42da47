import { useQuery, useQueryClient } from "@tanstack/react-query";
import { allRows } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import { runWithToast } from "../../core/toast";

export type StaffMember = {
  user_id: string;
  full_name: string | null;
  username: string | null;
  role: string | null;
  category: string | null;
  active: boolean;
  phone: string | null;
  avatar_url: string | null;
  supervisor_id: string | null;
  supervisor_name: string | null;
  last_sign_in_at: string | null;
  /** Has an account and was asked to join, but has not answered. */
  invited: boolean;
  /** The invitation counts no more: somebody else could answer it. */
  is_invitation_over: boolean;
};

export function useStaff(restaurantId: string) {
  return useQuery({
    queryKey: ["team", "staff", restaurantId],
    queryFn: (): Promise<StaffMember[]> =>
      allRows(supabase.rpc("list_staff", { p_restaurant: restaurantId })),
  });
}

/** After whatever changes who works here and who is on the clock. */
export function useRefreshTeam() {
  const cache = useQueryClient();
  return () =>
    Promise.all([
      cache.invalidateQueries({ queryKey: ["team"] }),
      cache.invalidateQueries({ queryKey: ["my_clock_status"] }),
    ]);
}

export type ClockAction = "clock_in" | "clock_out";

export function overrideClock(
  restaurantId: string,
  member: StaffMember,
  action: ClockAction,
  reason: string,
) {
  const args = {
    p_restaurant: restaurantId,
    p_user_id: member.user_id,
    p_action: action,
    p_reason: reason.trim(),
  };
  const done = action === "clock_in" ? "clocked in" : "clocked out";
  return runWithToast(
    () => supabase.rpc("manager_clock_override", args),
    `${member.full_name || "Staff"} ${done} by manager override`,
  );
}
