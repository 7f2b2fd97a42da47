/*
 * Holds the one move in progress and takes it through its stages: start, proceed with the guests,
 * pick a target, confirm. The floor plan gets a pick object once the guests are settled, and a tap
 * there sets the target. Confirming sends the move to the database and then announces the changed
 * records.
 */
import { useCallback, useMemo, useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { useRecordsChanged } from "../../core/records/changes";
import { showToast } from "../../core/toast";
import type { TableView } from "../room-view";
import type { TablePick } from "../table-pick";
import type { FloorWrites } from "../use-floor-writes";

type Move = {
  source: string;
  guests: number;
  /** Their orders, where others stay at the table. */
  parties?: string[];
  /**
   * While true, no pick is offered, so a tap on the plan can't set a target.
   */
  isChoosingGuests: boolean;
  target?: string;
};

/** A party on its way to another table: who goes, where to, and the move itself. */
export function useMoving({ setBusy }: FloorWrites) {
  const changed = useRecordsChanged();
  const [move, setMove] = useState<Move | null>(null);
  const cancel = useCallback(() => setMove(null), []);
  // A plain id, so the memo below keeps the same pick object while just the target changes.
  const source = move && !move.isChoosingGuests ? move.source : undefined;
  const pick = useMemo<TablePick | undefined>(
    () =>
      source
        ? {
            party: source,
            roleOf: ({ table }) => (table.id === source ? "leaves" : "takes party"),
            // Updating from the current state leaves a cancelled move cancelled instead of
            // reviving it.
            pick: ({ table }) => {
              if (table.id === source) showToast("Cannot move table onto itself", "err");
              else setMove((current) => current && { ...current, target: table.id });
            },
          }
        : undefined,
    [source],
  );

  return {
    move,
    pick,
    // Without an order the table's seats serve as the first count; proceed replaces it.
    start: ({ table, orders }: TableView) =>
      setMove({
        source: table.id,
        guests: orders[0]?.guest_count ?? table.seats,
        isChoosingGuests: true,
      }),
    /** The whole party goes. */
    startWithAll: ({ table, orders }: TableView) =>
      setMove({
        source: table.id,
        guests: orders[0]?.guest_count || 1,
        // Of several somebody has to say which.
        isChoosingGuests: orders.length > 1,
      }),
    proceed: (guests: number, parties?: string[]) => {
      // Parties are overwritten too, so a choice made earlier doesn't linger when none are passed.
      setMove((current) => current && { ...current, guests, parties, isChoosingGuests: false });
      showToast(`Tap the destination table on the floor plan for ${guests} guests`);
    },
    // Guests and source stay, so the plan goes on waiting for another table.
    unpick: () => setMove((current) => current && { ...current, target: undefined }),
    cancel,
    async confirm(targetLabel: string, seated: number, extraGuests: number) {
      if (!move?.target) return;
      // Closes the dialog at once. The calls below still read this render's move, which the reset
      // doesn't touch.
      setMove(null);
      setBusy(move.target);
      const { error } = await supabase.rpc("move_table_order", {
        p_source_table_id: move.source,
        p_target_table_id: move.target,
        p_moving_seats: seated,
        p_extra_guests: extraGuests,
        p_orders: move.parties,
      });
      setBusy(null);
      // On failure nothing is announced as changed, and the move has to be started again.
      if (error) return showToast(`Move failed: ${error.message}`, "err");
      showToast(
        `✓ Moved to Table ${targetLabel}: ${seated} seated, ${extraGuests} accommodated as extra people.`,
      );
      changed("dining_tables", "orders", "order_items");
    },
  };
}
export type Moving = ReturnType<typeof useMoving>;
