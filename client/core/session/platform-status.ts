import { useQuery } from "@tanstack/react-query";
import { supabase } from "../backend/supabase";
import { useApp } from "./app-context";
import type { PlatformModule } from "./platform-modules";

/** What `platform_status` answers everybody. */
export type PlatformStatus = {
  maintenance: { active: boolean; platform_name: string | null; support_email: string | null };
  disabled_modules: string[];
  /** Whether people can apply as sellers of the daily market. */
  takes_sellers?: boolean;
  /** Tells this database from others, whatever their addresses say. */
  database: string | null;
};

/** Whether the platform is open, and what it has switched off. Until that is known, nothing is. */
export function usePlatformStatus(): PlatformStatus | undefined {
  const { data } = useQuery({
    queryKey: ["platform_status"],
    queryFn: async () => {
      const { data } = await supabase.rpc("platform_status").throwOnError();
      return data as PlatformStatus;
    },
    staleTime: 30_000,
    refetchInterval: ({ state }) => (state.data?.maintenance.active ? 10_000 : 60_000),
  });
  return data;
}

const NONE: readonly string[] = [];
export const useClosedModules = () => usePlatformStatus()?.disabled_modules ?? NONE;

/** For what has neither a page nor a right of its own. The platform's operators still use what they have switched off. */
export function useIsModuleOpen(module: PlatformModule) {
  const closed = useClosedModules();
  return useApp().isPlatformAdmin || !closed.includes(module);
}
