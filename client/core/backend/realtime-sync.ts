import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useState, useSyncExternalStore } from "react";
import { refreshSoon } from "./refresh-soon";
import { supabase } from "./supabase";

type Connectivity = { online: boolean; realtime: "connecting" | "live" | "down" };

let connectivity: Connectivity = {
  online: globalThis.navigator?.onLine ?? true,
  realtime: "connecting",
};
const listeners = new Set<() => void>();

export function setConnectivity(change: Partial<Connectivity>) {
  connectivity = { ...connectivity, ...change };
  for (const listener of listeners) listener();
}

/** Whether this device is online and how its change feed is doing. */
export function useConnectivityStore(): Connectivity {
  return useSyncExternalStore(subscribe, () => connectivity);
}

function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

/** Which cached lists a change to a table makes stale. Query keys start with these words. */
const STALE_KEYS: Record<string, string[]> = {
  orders: ["orders", "order", "today", "aggregator_orders"],
  order_items: ["order", "kds", "orders", "today"],
  dining_tables: ["tables", "today"],
  floor_plans: ["tables"],
  menu_items: ["menu", "today"],
  kitchen_stations: ["kitchen_stations"],
  service_calls: ["calls", "today"],
  reservations: ["today"],
  waitlist: ["today"],
  staff_incident_reports: ["sos", "incidents", "my_incidents"],
};
/** What steers every screen: the restaurant's own record with all that hangs on it, and where its dishes are cooked. */
const SETTINGS_KEYS = ["restaurants", "settings_history", "workflow_versions"];
const STEERING_KEYS = [...SETTINGS_KEYS, "kitchen_stations"];
const MISSED_KEYS = ["orders", "tables", "kds", "calls", "sos", "today", ...STEERING_KEYS];
const FALLBACK_KEYS = ["orders", "order", "kds", "tables", "calls", "sos", "today"];
const FALLBACK_MS = 5_000;
const SETTINGS_FALLBACK_MS = 60_000;

/**
 * Keeps the screens of one restaurant fresh. Changes carry no data here: they mark cached
 * results as stale, and each screen reads again through its own query.
 */
export function useRealtimeSync(restaurantId: string | null | undefined) {
  const cache = useQueryClient();
  const { realtime } = useConnectivityStore();
  const [attempt, setAttempt] = useState(0);

  useEffect(() => {
    const update = () => setConnectivity({ online: navigator.onLine });
    update();
    window.addEventListener("online", update);
    window.addEventListener("offline", update);
    return () => {
      window.removeEventListener("online", update);
      window.removeEventListener("offline", update);
    };
  }, []);

  useEffect(() => {
    if (!restaurantId) return;
    let isCurrent = true;
    let retry: ReturnType<typeof setTimeout> | undefined;
    const refresh = (keys: string[]) => {
      if (isCurrent) refreshSoon(cache, ...keys.map((key) => [key]));
    };
    setConnectivity({ realtime: "connecting" });
    let wasLive = attempt > 0;
    const channel = supabase.channel(`rest:${restaurantId}`);
    const follow = (table: string, column: string, keys: string[]) => {
      const filter = `${column}=eq.${restaurantId}`;
      const changes = { event: "*", schema: "public", table, filter } as const;
      channel.on("postgres_changes", changes, () => refresh(keys));
    };
    for (const [table, keys] of Object.entries(STALE_KEYS)) follow(table, "restaurant_id", keys);
    follow("restaurants", "id", SETTINGS_KEYS);
    // A connection can die without a word, and the browser reports its end a minute after it was given up. A demo in the
    // page itself has none.
    channel.socket?.onHeartbeat((beat) => {
      if (isCurrent && beat === "timeout") setConnectivity({ realtime: "down" });
    });
    channel.subscribe((status) => {
      if (!isCurrent) return;
      if (status === "SUBSCRIBED") {
        setConnectivity({ realtime: "live" });
        // The menu is large, and has just been read when the page opens: after a gap a dish may have sold out.
        refresh(wasLive ? [...MISSED_KEYS, "menu"] : MISSED_KEYS);
        wasLive = true;
      } else if (["CHANNEL_ERROR", "TIMED_OUT", "CLOSED"].includes(status)) {
        setConnectivity({ realtime: "down" });
        // The client retries failed channels by itself, but gives up on a closed one for good.
        if (status === "CLOSED") retry = setTimeout(() => setAttempt(attempt + 1), 5000);
      }
    });
    return () => {
      isCurrent = false;
      clearTimeout(retry);
      supabase.removeChannel(channel);
    };
  }, [restaurantId, cache, attempt]);

  useEffect(() => {
    if (!restaurantId || realtime !== "down") return;
    const readEvery = (pause: number, keys: string[]) =>
      setInterval(() => {
        if (document.visibilityState === "hidden" || navigator.onLine === false) return;
        refreshSoon(cache, ...keys.map((key) => [key]));
      }, pause);
    const timers = [
      readEvery(FALLBACK_MS, FALLBACK_KEYS),
      readEvery(SETTINGS_FALLBACK_MS, [...STEERING_KEYS, "menu"]),
    ];
    return () => timers.forEach(clearInterval);
  }, [restaurantId, realtime, cache]);
}
