import type { QueryClient, QueryKey } from "@tanstack/react-query";

const GATHER_MS = 200;

type Gathering = { keys: Map<string, QueryKey>; timer?: ReturnType<typeof setTimeout> };
const gatherings = new WeakMap<QueryClient, Gathering>();

/**
 * For whoever hears that something changed elsewhere: reads the lists under these keys again, once
 * for all changes of a moment. An order of twenty dishes tells of forty, and a full house of thousands.
 */
export function refreshSoon(cache: QueryClient, ...keys: QueryKey[]) {
  const gathering: Gathering = gatherings.get(cache) ?? { keys: new Map() };
  gatherings.set(cache, gathering);
  for (const key of keys) gathering.keys.set(JSON.stringify(key), key);
  gathering.timer ??= setTimeout(() => {
    gatherings.delete(cache);
    refresh(cache, [...gathering.keys.values()]);
  }, GATHER_MS);
}

function refresh(cache: QueryClient, keys: readonly QueryKey[]) {
  const changed = new Set(keys.flatMap((queryKey) => cache.getQueryCache().findAll({ queryKey })));
  for (const query of changed) {
    if (query.state.fetchStatus === "idle") continue;
    // The read under way may have been answered before the change. Another one beside it would
    // only make both slower, so it follows.
    changed.delete(query);
    const readAgain = () => refreshSoon(cache, query.queryKey);
    query.promise?.then(readAgain, readAgain);
  }
  cache.invalidateQueries({ predicate: (query) => changed.has(query) });
}
