import { useQuery, useQueryClient } from "@tanstack/react-query";
import type { CallSource } from "../../../database/backup";
import type { SqlFile } from "../../../database/script";
import type { BackendEnvironment } from "../../core/backend/environments";
import { clientFor, supabase } from "../../core/backend/supabase";
import { useRecordForm } from "../../core/forms/row-form";
import { runWithToast } from "../../core/toast";
import type { DatabaseConfig } from "../diagnostics";

type Answer = PromiseLike<{ data: unknown; error: { message: string } | null }>;

/** Calls a server function of one environment, whichever the console shows. */
export const callOn =
  (env: BackendEnvironment): CallSource =>
  async <T>(name: string, args?: Record<string, unknown>) => {
    const client = clientFor(env) as unknown as { rpc(name: string, args?: object): Answer };
    const { data, error } = await client.rpc(name, args);
    if (error) throw new Error(error.message);
    return data as T;
  };

/** After a save, an action or a copy the database tells something else about itself. */
export function useRefreshDiagnostics() {
  const cache = useQueryClient();
  return () => cache.invalidateQueries({ queryKey: ["platform_db_diagnostics"] });
}

export const saveDatabaseConfig = (changes: Partial<DatabaseConfig>, success: string) =>
  runWithToast(
    () => supabase.rpc("save_platform_database_settings", { p_db_config: changes }),
    success,
  );

export type MaintenanceAction = "verify_checkpoint" | "analyze_tables" | "prune_webhook_logs";

/** Its outcome, or the error's text. */
export async function runMaintenance(p_action: MaintenanceAction) {
  const { data, error } = await supabase.rpc("run_platform_database_maintenance", { p_action });
  return { data, failure: error && (error.message || "Database error") };
}

export type PlatformSettings = {
  platform_name: string | null;
  support_email: string | null;
  allow_public_seller_registration: boolean | null;
  maintenance_mode: boolean | null;
  smtp_host: string | null;
  smtp_port: number | null;
  smtp_user: string | null;
  smtp_from_name: string | null;
  smtp_from_email: string | null;
  smtp_secure: boolean | null;
};

/** Null where nobody has saved anything yet. */
export function usePlatformSettings() {
  return useQuery({
    queryKey: ["platform_settings"],
    queryFn: async () => {
      const { data, error } = await supabase
        .from("platform_settings")
        .select("*")
        .eq("id", "default")
        .maybeSingle();
      if (error) throw error;
      return data as PlatformSettings | null;
    },
  });
}

/** The form of some of its columns: other tabs keep theirs in the same row. */
export function usePlatformForm(
  stored: PlatformSettings | null,
  columns: Partial<PlatformSettings> & { smtp_password?: string },
  success: string,
) {
  const cache = useQueryClient();
  const row = { ...columns, updated_at: new Date().toISOString() };
  const saveRow = useRecordForm("platform_settings", { id: "default" }, stored, row, [
    ["smtp_host", "smtp_port", "smtp_secure", "smtp_user", "smtp_password"],
    // The server keeps a password for one host and one user: a new name alone would have none.
    ["smtp_user", "smtp_host", "smtp_password"],
  ]);
  return async () => {
    const { ok } = await runWithToast(saveRow, success);
    if (!ok) return;
    await cache.invalidateQueries({ queryKey: ["platform_settings"] });
    await cache.invalidateQueries({ queryKey: ["platform_status"] });
  };
}

export async function fetchMigrationsBundle(): Promise<SqlFile[]> {
  const response = await fetch(`/backup-migrations-bundle.json?cb=${Date.now()}`);
  if (!response.ok) {
    throw new Error(`Could not load SQL schema migrations bundle (HTTP ${response.status})`);
  }
  return (await response.json()).migrations ?? [];
}
