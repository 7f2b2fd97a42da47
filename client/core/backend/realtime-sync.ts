import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useState, useSyncExternalStore } from "react";
import type { Published } from "../../../backend/schema";
import { type KeptTable, keptFrom } from "../records/kept";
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

/** Whether changes are told as they happen: then what this page has written comes back by itself. */
export const hearsChanges = () => connectivity.online && connectivity.realtime === "live";

function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

/** What happens here all evening. */
const EVENING = [
  "orders",
  "order_items",
  "dining_tables",
  "floor_plans",
  "service_calls",
  "reservations",
  "waitlist",
  "staff_incident_reports",
] as const satisfies readonly Published[];
/** What steers every screen: the restaurant's own record with all that hangs on it, and where its dishes are cooked. */
const STEERING = ["restaurants", "kitchen_stations"] as const satisfies readonly Published[];
/** A change to any part of the menu is told as one of a dish. */
const MENU = "menu_items" satisfies Published;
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
    const refresh = (...tables: KeptTable[]) => {
      if (isCurrent) refreshSoon(cache, ...keptFrom(...tables).map((kind) => [kind] as const));
    };
    setConnectivity({ realtime: "connecting" });
    let wasLive = attempt > 0;
    const channel = supabase.channel(`rest:${restaurantId}`);
    for (const table of [...EVENING, ...STEERING, MENU] as const) {
      const filter = `${table === "restaurants" ? "id" : "restaurant_id"}=eq.${restaurantId}`;
      const changes = { event: "*", schema: "public", table, filter } as const;
      channel.on("postgres_changes", changes, () => refresh(table));
    }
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
        refresh(...EVENING, ...STEERING, ...(wasLive ? ([MENU] as const) : []));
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
    const readEvery = (pause: number, ...tables: KeptTable[]) =>
      setInterval(() => {
        if (document.visibilityState === "hidden" || navigator.onLine === false) return;
        refreshSoon(cache, ...keptFrom(...tables).map((kind) => [kind] as const));
      }, pause);
    const timers = [
      readEvery(FALLBACK_MS, ...EVENING),
      readEvery(SETTINGS_FALLBACK_MS, ...STEERING, MENU),
    ];
    return () => timers.forEach(clearInterval);
  }, [restaurantId, realtime, cache]);
}
