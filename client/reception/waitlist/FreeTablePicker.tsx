import type { DiningTable } from "../../core/records/tables";
import { compareTableLabels } from "../../floor";
import { freeTablesFor } from "../seating/table-choice";

type Props = {
  party: number;
  tables: readonly DiningTable[];
  occupiedTableIds: ReadonlySet<string | null>;
  isBusy: boolean;
  onPick: (table: DiningTable) => void;
};

/** The free tables, those first that fit the party best. */
export function FreeTablePicker({ party, tables, occupiedTableIds, isBusy, onPick }: Props) {
  const free = freeTablesFor(tables, occupiedTableIds, party, compareTableLabels);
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
              {table.status === "needs_cleaning" && <span> · clean</span>}
            </span>
          </button>
        );
      })}
    </div>
  );
}
