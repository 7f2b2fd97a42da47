/*
 * Finds the tables a party could take now and offers them as buttons. Open orders decide which
 * tables are taken, and paid orders merely add a mark. The picker does not seat anybody: it hands
 * the chosen table to its parent, which sets isBusy while the request runs.
 */
import { type DiningTable, useDiningTables } from "../../core/records/tables";
import { useRestaurant } from "../../core/session/app-context";
import { compareTableLabels, useOpenOrders, usePaidOrders } from "../../floor";
import { freeTablesFor } from "../seating/table-choice";

type Props = {
  party: number;
  isBusy: boolean;
  onPick: (table: DiningTable) => void;
};

/** Every table without an open order, those first that fit the party best. */
export function useFreeTables(partySize: number): DiningTable[] {
  const { id } = useRestaurant();
  const { data: tables = [] } = useDiningTables(id);
  const { data: openOrders = [] } = useOpenOrders(id);
  // Orders without a table add null here, which matches no table and so blocks none.
  const takenIds = new Set(openOrders.map(({ table_id }) => table_id));
  // For a party of 4, tables with 2, 6 and 4 seats come out as 4, 6, 2. Equal sizes are ordered by
  // label.
  return freeTablesFor(tables, takenIds, partySize, compareTableLabels);
}

export function FreeTablePicker({ party, isBusy, onPick }: Props) {
  const free = useFreeTables(party);
  const { data: paidOrders = [] } = usePaidOrders(useRestaurant().id);
  if (free.length === 0) {
    return (
      <p className="tone-warning rounded-xl px-4 py-3">
        No free tables right now. Close or move an active table on the Floor page first.
      </p>
    );
  }
  return (
    <div className="grid grid-cols-2 gap-2.5 sm:grid-cols-4">
      {free.map((table) => {
        // The same test that sorts small tables to the end. They look paler but can still be
        // picked.
        const isTight = table.seats < party;
        return (
          <button
            key={table.id}
            type="button"
            className={`btn h-auto flex-col gap-0 py-3 ${isTight ? "opacity-70" : "btn-primary"}`}
            disabled={isBusy}
            onClick={() => onPick(table)}
          >
            <span className="font-extrabold text-lg">
              Table <span translate="no">{table.label}</span>
            </span>
            <span className="text-sm">
              <span>{table.seats} seats</span>
              {isTight && <span> · tight</span>}
              {paidOrders.some(({ table_id }) => table_id === table.id) ? (
                <span> · Paid</span>
              ) : (
                table.status === "needs_cleaning" && <span> · clean</span>
              )}
            </span>
          </button>
        );
      })}
    </div>
  );
}
