import { useQuery, useQueryClient } from "@tanstack/react-query";
import { supabase } from "../../core/backend/supabase";
import { useApp } from "../../core/session/app-context";
import { describeRpcError } from "../../core/toast";
import type { DirectoryUser } from "./directory";
import { type PackedDirectory, unpackDirectory } from "./unpack";

export function useDirectory() {
  return useQuery({
    queryKey: ["platform", "directory_tree"],
    // Comparing twenty thousand people with those of before takes longer than drawing what is in view.
    structuralSharing: false,
    queryFn: async () => {
      const { data, error } = await supabase.rpc("platform_directory_tree", { p_packed: true });
      if (error) throw new Error(describeRpcError(error));
      return data ? unpackDirectory(data as unknown as PackedDirectory) : undefined;
    },
  });
}

/** After every change here; the restaurants that one may enter change with them. */
export function useDirectoryChanged() {
  const cache = useQueryClient();
  const { refreshRestaurants } = useApp();
  return () => {
    cache.invalidateQueries({ queryKey: ["platform"] });
    refreshRestaurants();
  };
}

/** For a form that begins with the account as it is now, and isn't disturbed by later changes. */
export function useDirectoryUser(userId?: string) {
  return useQuery({
    queryKey: ["platform_account", userId],
    enabled: Boolean(userId),
    gcTime: 0,
    staleTime: Number.POSITIVE_INFINITY,
    queryFn: () => readDirectoryUser(userId as string),
  });
}

/** Colleagues may have changed the account since the directory was read. */
export async function readDirectoryUser(userId: string): Promise<DirectoryUser | null> {
  const { data, error } = await supabase.rpc("platform_directory_user", { p_user_id: userId });
  if (error) throw new Error(describeRpcError(error));
  return data as DirectoryUser | null;
}
