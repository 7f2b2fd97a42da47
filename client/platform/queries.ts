import { useQuery } from "@tanstack/react-query";
import { APP_ENV, probeSupabaseHealth } from "../core/backend/environments";
import { supabase } from "../core/backend/supabase";
import type { PlatformDbDiagnostics } from "./diagnostics";

/** One answer for the overview, the database's status and the system's map. */
export function usePlatformDbDiagnostics() {
  return useQuery({
    queryKey: ["platform_db_diagnostics", APP_ENV],
    staleTime: 15_000,
    queryFn: async () => {
      const { data } = await supabase.rpc("get_platform_database_diagnostics").throwOnError();
      return data as PlatformDbDiagnostics;
    },
  });
}

/** Never fails as a whole: each environment tells of its own trouble. */
export function useDualBackendProbes() {
  return useQuery({
    queryKey: ["platform_dual_supabase_probes"],
    staleTime: 15_000,
    queryFn: async () => {
      const [live, demo] = await Promise.all([
        probeSupabaseHealth("live"),
        probeSupabaseHealth("demo"),
      ]);
      return { live, demo };
    },
  });
}
