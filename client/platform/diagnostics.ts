/** What `get_platform_database_diagnostics` answers about the database that the console is connected to. */
export type PlatformDbDiagnostics = {
  engine: {
    pg_version: string;
    /** The database that comes with this program, in place of a PostgreSQL server. */
    is_embedded?: boolean;
    uptime_seconds: number;
    server_timezone: string;
    db_size_pretty: string;
    cache_hit_ratio: number;
    database_name: string;
    total_connections: number;
    max_connections: number;
    active_connections: number;
    idle_connections: number;
    xact_commit: number;
  };
  storage_buckets: { id: string; name: string; public: boolean; object_count: number }[];
  rls: {
    rls_enabled_tables: number;
    total_public_tables: number;
    total_rls_policies: number;
    tenant_scoped_tables: number;
    unprotected_tables: string[];
  };
  tenancy: Record<
    | "clients"
    | "brands"
    | "restaurants"
    | "profiles"
    | "memberships"
    | "menu_items"
    | "orders"
    | "payments",
    number
  >;
  migrations: {
    applied_count: number;
    latest: { name: string } | null;
    recent: { name: string; applied_at: string }[];
  };
  tables: {
    table_name: string;
    tenancy_scope: string;
    rls_enabled: boolean;
    policy_count: number;
    approx_rows: number;
    size_pretty: string;
  }[];
  db_config: Partial<DatabaseConfig> | null;
  last_checkpoint: { action: string; created_at: string } | null;
  /** The newest copy that was due, when it could not be written. */
  failed_snapshot?: { created_at: string; reason: string | null } | null;
};

export type DatabaseConfig = {
  backup_cadence: "hourly" | "daily" | "weekly";
  retention_days: number;
  webhook_log_retention_days: number;
  audit_retention_days: number;
  slow_query_threshold_ms: number;
  auto_prune_webhook_logs: boolean;
  enforce_rls_shield: boolean;
};

/** A moment as these screens write it: `2026-11-21 19:05:12`, or shorter. */
export const utcText = (instant: string, length = 19) => instant.replace("T", " ").slice(0, length);
