/*
 * Narrows the matrix's tables by scope and name, without changing the given list.
 */
import type { PlatformDbDiagnostics } from "../diagnostics";

export type ScopeFilter = "all" | "tenant" | "global";
type Table = PlatformDbDiagnostics["tables"][number];

/** The rows of the matrix that pass, in their order. */
export function filterTables(tables: readonly Table[], scope: ScopeFilter, search: string) {
  // Blank input becomes "", which includes() finds in any name.
  const wanted = search.trim().toLowerCase();
  return tables.filter(({ table_name, tenancy_scope }) => {
    const isGlobal = tenancy_scope === "global_platform";
    // For "tenant", scope === "global" is false, so a global table differs and is dropped; for
    // "global" it is the reverse.
    if (scope !== "all" && isGlobal !== (scope === "global")) return false;
    return table_name.toLowerCase().includes(wanted);
  });
}
