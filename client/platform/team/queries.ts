/*
 * Holds the server calls for the platform team: one query for the list and two mutations that
 * change it. All three share one cache key, so a mutation refreshes the table by invalidating that
 * key.
 */
import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { supabase } from "../../core/backend/supabase";
import { runWithToast } from "../../core/toast";
import type { PlatformRole } from "./roles";

/**
 * Reading and invalidating must use the same key, or the table would keep its old rows after a
 * change.
 */
const TEAM = ["platform_team"] as const;

export type PlatformTeamMember = {
  user_id: string;
  full_name: string | null;
  username: string | null;
  email: string | null;
  platform_role: string;
  active: boolean;
  created_at: string;
};

export function usePlatformTeam() {
  return useQuery({
    queryKey: TEAM,
    queryFn: async () => {
      // Supabase returns errors as a value; `throwOnError` turns them into a rejection, so the
      // query fails instead of showing an empty team.
      const { data } = await supabase.rpc("platform_list_team").throwOnError();
      return (data ?? []) as PlatformTeamMember[];
    },
  });
}

export function useSetPlatformRole() {
  const cache = useQueryClient();
  return useMutation({
    mutationFn: ({ userId, role, name }: { userId: string; role: PlatformRole; name: string }) => {
      const args = { p_user_id: userId, p_role: role };
      return runWithToast(
        () => supabase.rpc("platform_set_user_platform_role", args),
        `Platform role updated for ${name}`,
      );
    },
    // A refusal resolves with `ok` false instead of throwing, so it lands here too. Nothing
    // changed then, and the list is not refetched.
    onSuccess: ({ ok }) => (ok ? cache.invalidateQueries({ queryKey: TEAM }) : undefined),
  });
}

/**
 * Passed to the database function as it stands, so the field names must equal its parameter names.
 */
export type Invitation = {
  p_email: string;
  p_username: string;
  p_full_name: string;
  p_password: string;
  p_role: string;
  p_new_id: string;
};

export function useInviteTeamMember() {
  const cache = useQueryClient();
  return useMutation({
    mutationFn: ({ invitation, name }: { invitation: Invitation; name: string }) =>
      runWithToast(
        () => supabase.rpc("platform_create_team_member", invitation),
        `Platform member ${name} invited`,
      ),
    // Also after a refusal: a try whose answer was lost may have made the account.
    onSuccess: () => cache.invalidateQueries({ queryKey: TEAM }),
  });
}
