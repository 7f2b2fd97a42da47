import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import { useMemo } from "react";
import { type KeptTable, keptFrom } from "./kept";

/** Whoever changed something names its tables, and everything on screen that was read from them is read again. */
export async function recordsChanged(cache: QueryClient, ...tables: KeptTable[]) {
  await Promise.all(
    keptFrom(...tables).map((kind) => cache.invalidateQueries({ queryKey: [kind] })),
  );
}

/** `changed("orders", "dining_tables")` after a write that touched them. */
export function useRecordsChanged() {
  const cache = useQueryClient();
  return useMemo(() => recordsChanged.bind(null, cache), [cache]);
}
