import { useEffect } from "react";
import { supabase } from "../../core/backend/supabase";
import { addSmallCopy } from "../../core/files/store";
import { menuImageUrl } from "../dish";

const A_YEAR = 31_536_000;

/**
 * Lists show small copies of the dishes' photos. Photos from before there were any get theirs here, one after the other,
 * while somebody who may change the menu has it open.
 */
export function useSmallCopies(restaurantId: string, isReady: boolean) {
  useEffect(() => {
    if (!isReady || isMetered()) return;
    const leaving = new AbortController();
    makeSmallCopies(restaurantId, leaving.signal).catch(() => undefined);
    return () => leaving.abort();
  }, [restaurantId, isReady]);
}

async function makeSmallCopies(restaurantId: string, signal: AbortSignal) {
  const asked = supabase.rpc("photos_without_small_copy", { p_restaurant: restaurantId });
  const { data } = await asked.abortSignal(signal);
  for (const { path, version } of data ?? []) {
    const photo = await fetch(menuImageUrl(path) ?? path, { signal, priority: "low" });
    if (photo.ok) await addSmallCopy("menu-images", path, version, await photo.blob(), A_YEAR);
    if (signal.aborted) return;
  }
}

/** Hundreds of photos would cost somebody's own phone its month's data. */
function isMetered() {
  const { connection } = navigator as { connection?: { type?: string; saveData?: boolean } };
  return connection?.saveData === true || connection?.type === "cellular";
}
