import { useQuery, useQueryClient } from "@tanstack/react-query";
import { supabase } from "../../core/backend/supabase";
import { useApp } from "../../core/session/app-context";
import { describeRpcError } from "../../core/toast";
import type { DirectoryUser } from "./directory";
import { type PackedDirectory, unpackDirectory } from "./unpack";

/** More than a tall screen shows. */
const IN_VIEW = 12;

async function readDirectory(first?: number) {
  const wanted = { p_packed: true, ...(first && { p_first: first }) };
  const { data, error } = await supabase.rpc("platform_directory_tree", wanted);
  if (error) throw new Error(describeRpcError(error));
  return data ? unpackDirectory(data as unknown as PackedDirectory) : undefined;
}

/** First what is in view, within a moment; the thousands below it once `isAllWanted`. */
export function useDirectory(isAllWanted: boolean) {
  const first = useQuery({
    queryKey: ["platform", "directory_tree", "first"],
    queryFn: () => readDirectory(IN_VIEW),
  });
  const all = useQuery({
    queryKey: ["platform", "directory_tree", "all"],
    enabled: isAllWanted && !first.isLoading,
    // Comparing twenty thousand people with those of before takes longer than drawing what is in view.
    structuralSharing: false,
    queryFn: () => readDirectory(),
  });
  return {
    data: all.data ?? first.data,
    isLoading: first.isLoading && !all.data,
    isFetching: first.isFetching || all.isFetching,
    error: all.error ?? first.error,
    refetch: () => {
      first.refetch();
      if (isAllWanted) all.refetch();
    },
  };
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

/** What somebody has sold on the daily market, been paid for by its buyers, and not delivered yet. */
export const useOpenSales = (userId: string) =>
  useQuery({
    queryKey: ["platform", "open_sales", userId],
    queryFn: async () => {
      const { count } = await supabase
        .from("grocery_orders")
        .select("id, seller:grocery_sellers!inner(user_id)", { count: "exact", head: true })
        .eq("seller.user_id", userId)
        .eq("payment_status", "paid")
        .in("status", ["confirmed", "packed", "out_for_delivery"])
        .throwOnError();
      return count ?? 0;
    },
  });
