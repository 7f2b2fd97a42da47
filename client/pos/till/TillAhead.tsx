import { useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { loadAhead } from "../../core/part-files";
import { useApp } from "../../core/session/app-context";
import { menuQuery } from "../../menu";

/**
 * Brings the till and its menu to a waiter's phone while it has a network, whatever screen it was opened on: between the
 * tables it may have none.
 */
export function TillAhead() {
  const { restaurant, can, isTerminalLocked } = useApp();
  const cache = useQueryClient();
  const restaurantId = can("pos") && !isTerminalLocked ? restaurant?.id : undefined;
  useEffect(() => {
    if (!restaurantId) return;
    cache.prefetchQuery({ ...menuQuery(restaurantId), gcTime: Number.POSITIVE_INFINITY });
    loadAhead({ load: () => import("./PosOrderScreen").then(() => undefined) });
  }, [restaurantId, cache]);
  return null;
}
