import { useMemo } from "react";
import type { Restaurant } from "../../core/session/app-context";
import { useStageItems } from "../queries";
import type { DiningTable } from "../rows";
import type { FloorSteps } from "../use-floor-steps";
import { linesToApprove, linesToServe, type WaitingLines } from "./queues";

const NONE: never[] = [];
const tablesOf = (entries: readonly WaitingLines[]): ReadonlySet<string> =>
  new Set(entries.flatMap(({ order }) => order.table_id ?? []));

/** Guests' own orders that a waiter has to check, and dishes that are ready to be served. */
export function useServiceQueues(
  restaurant: Restaurant,
  tables: readonly DiningTable[],
  { isServingOn }: FloorSteps,
) {
  const { data: items = NONE } = useStageItems(restaurant);
  return useMemo(() => {
    // Also where orders go to the kitchen by themselves: some came before that was switched on.
    const toApprove = linesToApprove({ items, tables });
    const toServe = isServingOn ? linesToServe({ items, tables }) : NONE;
    return {
      toApprove,
      toServe,
      tablesToApprove: tablesOf(toApprove),
      tablesToServe: tablesOf(toServe),
    };
  }, [items, tables, isServingOn]);
}
