import type { QueryClient, QueryKey } from "@tanstack/react-query";

const GATHER_MS = 200;

/** Nobody waits longer than this for what others have changed. */
const LONGEST_PAUSE_MS = 1000;
/** After each reading a device has so many times as long for its taps as it was busy drawing the lists. */
const REST = 4;

type Pace = {
  keys: Map<string, QueryKey>;
  timer?: ReturnType<typeof setTimeout>;
  restsUntil: number;
};
const paces = new WeakMap<QueryClient, Pace>();

/**
 * For whoever hears that something changed elsewhere: reads the lists under these keys again, once
 * for all changes of a moment. An order of twenty dishes tells of forty, and a full house of thousands.
 * The first news is read at once. In a rush, a device that draws slowly reads less often.
 */
export function refreshSoon(cache: QueryClient, ...keys: QueryKey[]) {
  const pace: Pace = paces.get(cache) ?? { keys: new Map(), restsUntil: 0 };
  paces.set(cache, pace);
  for (const key of keys) pace.keys.set(JSON.stringify(key), key);
  const rest = Math.min(pace.restsUntil - performance.now(), LONGEST_PAUSE_MS);
  pace.timer ??= setTimeout(
    () => {
      const gathered = [...pace.keys.values()];
      pace.keys.clear();
      pace.timer = undefined;
      refresh(cache, gathered, pace);
    },
    Math.max(GATHER_MS, rest),
  );
}

function refresh(cache: QueryClient, keys: readonly QueryKey[], pace: Pace) {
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
  for (const query of changed) {
    if (query.state.fetchStatus === "idle") continue;
    const rest = () => restAfterDrawing(pace);
    query.promise?.then(rest, rest);
  }
}

/** The screens draw what has just arrived before the next timer gets its turn. */
function restAfterDrawing(pace: Pace) {
  const arrived = performance.now();
  setTimeout(() => {
    const now = performance.now();
    pace.restsUntil = Math.max(pace.restsUntil, now) + REST * (now - arrived);
  });
}
