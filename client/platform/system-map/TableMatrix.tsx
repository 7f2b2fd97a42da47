/*
 * Draws the database's tables as a matrix that can be narrowed by scope and by a piece of the
 * table name. Scope and search text are the component's own state; filterTables derives the
 * visible rows from them and from the given tables on each render, so no filtered copy can fall
 * behind the data. Rows come out in the order in which they arrive. When none is left, a single
 * row spanning the five columns says whether the catalog is still loading or nothing matched.
 */
import { useState } from "react";
import { APP_ENV } from "../../core/backend/environments";
import { withCount } from "../../core/counted";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { SideScroll } from "../../core/ui/SideScroll";
import type { PlatformDbDiagnostics } from "../diagnostics";
import { filterTables, type ScopeFilter } from "./table-filter";

/**
 * A missing list and an empty one look alike in the component, as both become []. isLoading is
 * what tells "not here yet" from "nothing there", in the count and in the message of the empty
 * body.
 */
type Props = { tables?: PlatformDbDiagnostics["tables"]; isLoading: boolean };

/**
 * Looked up by tenancy_scope. A scope without an entry, such as global_platform, gets tone-neutral
 * where the chip is drawn, so an unknown key still renders.
 */
const SCOPE_TONES: Record<string, string> = {
  restaurant_id: "tone-success",
  brand_id: "tone-primary",
  client_id: "tone-primary",
  seller_id: "tone-warning",
};

/** Every table with what ties its rows to a tenant. */
export function TableMatrix({ tables = [], isLoading }: Props) {
  // Both filters apply together: "tenant" with "ord" typed leaves the tenant tables whose names
  // contain "ord".
  const [scope, setScope] = useState<ScopeFilter>("all");
  const [search, setSearch] = useState("");
  const shown = filterTables(tables, scope, search);
  // The count is of the tables given, not of those shown, so typing doesn't change it. During
  // loading it is undefined instead of 0, because the default empty list would otherwise pass for
  // a real count. The const assertion keeps the values as literals, which lets them match
  // ScopeFilter.
  const filters = [
    { value: "all", label: withCount("All", isLoading ? undefined : tables.length) },
    { value: "tenant", label: "Tenant-Scoped" },
    { value: "global", label: "Global / Platform" },
  ] as const;

  return (
    <section className="card grid grid-cols-1 gap-3">
      <header>
        <h2 className="font-bold">3. Live PostgreSQL Table & RLS Isolation Matrix</h2>
        <p className="mt-1 text-muted text-sm">
          Showing core & largest tables directly from pg_class and pg_policies on the active{" "}
          {APP_ENV.toUpperCase()} server.
        </p>
      </header>
      <div className="flex flex-wrap items-center gap-2">
        <SegmentedButtons label="Tables" options={filters} value={scope} onChange={setScope} />
        <input
          type="search"
          className="input min-w-0 flex-1 basis-48"
          aria-label="Filter table name…"
          placeholder="Filter table name…"
          value={search}
          onChange={({ target }) => setSearch(target.value)}
        />
      </div>
      <SideScroll
        label="3. Live PostgreSQL Table & RLS Isolation Matrix"
        className="max-h-[36rem] rounded-xl border border-line"
      >
        <table className="w-full text-sm">
          <thead className="sticky top-0 bg-surface text-left text-muted">
            <tr>
              <th className="p-2">PostgreSQL Table</th>
              <th className="p-2">Partition / Scope Key</th>
              <th className="p-2">Row-Level Security</th>
              <th className="p-2 text-right">Approx. Rows</th>
              <th className="p-2 text-right">Disk Size</th>
            </tr>
          </thead>
          <tbody>
            {shown.map((table) => (
              <tr key={table.table_name} className="border-line border-t">
                <td className="p-2 font-bold font-mono" translate="no">
                  public.{table.table_name}
                </td>
                <td className="p-2">
                  <span className={`chip ${SCOPE_TONES[table.tenancy_scope] ?? "tone-neutral"}`}>
                    {table.tenancy_scope === "global_platform"
                      ? "global / platform"
                      : `FK: ${table.tenancy_scope}`}
                  </span>
                </td>
                <td className="whitespace-nowrap p-2">
                  {table.rls_enabled ? (
                    `🔒 RLS Enabled (${table.policy_count} ${table.policy_count === 1 ? "policy" : "policies"})`
                  ) : (
                    <span className="text-danger">⚠️ Unprotected</span>
                  )}
                </td>
                <td className="p-2 text-right">{table.approx_rows.toLocaleString()}</td>
                <td className="whitespace-nowrap p-2 text-right">{table.size_pretty}</td>
              </tr>
            ))}
            {shown.length === 0 && (
              <tr>
                <td colSpan={5} className="p-4 text-center text-muted">
                  {isLoading ? "Loading PostgreSQL catalog…" : "No matching tables"}
                </td>
              </tr>
            )}
          </tbody>
        </table>
      </SideScroll>
    </section>
  );
}
