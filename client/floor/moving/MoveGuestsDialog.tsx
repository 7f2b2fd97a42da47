/*
 * Asks who leaves a table before its destination is picked. With several orders at the table whole
 * parties are offered through PickParties; otherwise a form lets staff tap chairs and add guests
 * without one. Both paths end in onProceedToTarget, the form with a total alone and PickParties
 * with the chosen order ids as well.
 */
import { useState } from "react";
import { Modal } from "../../core/ui/Modal";
import { ExtraGuests } from "../ExtraGuests";
import type { DiningTable, OpenOrder } from "../rows";
import { guests, movingAtFirst } from "../seating/seating";
import { chairsOf, TablePreview } from "../seating/TablePreview";
import { MovingButtons } from "./MovingButtons";
import { PickParties } from "./PickParties";

type Props = {
  table: DiningTable | undefined;
  orders: readonly OpenOrder[];
  open: boolean;
  onClose: () => void;
  /** `parties` where only some of those at the table move. */
  onProceedToTarget: (total: number, parties?: string[]) => void;
};

export function MoveGuestsDialog({ table, orders, open, onClose, onProceedToTarget }: Props) {
  if (!table) return null;
  // The key gives the form fresh state when the table changes; without it the chairs ticked for
  // one table would carry over to the next.
  return (
    <Modal open={open} onClose={onClose} title={`Move Table ${table.label}: Select Guests`}>
      {orders.length > 1 ? (
        <PickParties parties={orders} onClose={onClose} onProceedToTarget={onProceedToTarget} />
      ) : (
        <MoveGuestsForm
          key={table.id}
          table={table}
          order={orders[0]}
          onClose={onClose}
          onProceedToTarget={onProceedToTarget}
        />
      )}
    </Modal>
  );
}

type FormProps = Pick<Props, "onClose" | "onProceedToTarget"> & {
  table: DiningTable;
  order: OpenOrder | undefined;
};

function MoveGuestsForm({ table, order, onClose, onProceedToTarget }: FormProps) {
  const chairs = chairsOf(table);
  // Kept in state so that it is worked out once: both the ticked chairs and the extra guests start
  // from this same split, and later changes to the order don't overwrite what staff have chosen.
  const [first] = useState(() => movingAtFirst(order, table.seats, chairs.length));
  const [chosen, setChosen] = useState<ReadonlySet<string>>(
    () => new Set(chairs.slice(0, first.seated).map(({ id }) => id)),
  );
  const [extraGuests, setExtraGuests] = useState(first.extraGuests);
  // Three ticked chairs and one extra guest make 4.
  const total = chosen.size + extraGuests;

  function toggle(id: string) {
    // A copy is needed because React ignores a set that is the same object as before. delete
    // returns false for a chair that wasn't ticked, which is then added. Unticking the last chair
    // has no effect while there are no extra guests.
    const next = new Set(chosen);
    if (!next.delete(id)) next.add(id);
    // Somebody has to move.
    if (next.size + extraGuests > 0) setChosen(next);
  }

  // Next passes on the sum; which chairs were tapped stays in this form. It is disabled at 0,
  // which the extra guests field could otherwise lead to when no chair is ticked.
  return (
    <div className="grid gap-4">
      <p>
        Select which seats/guests from <b>Table {table.label}</b> are moving:
      </p>
      <TablePreview
        table={table}
        tone="border-purple-400 bg-purple-100 text-purple-950 dark:bg-purple-950 dark:text-purple-100"
        lines={[`${chosen.size} / ${table.seats} moving`]}
        describeSeat={({ id, label }) =>
          chosen.has(id)
            ? {
                title: `Seat ${label}: Moving`,
                colours: "border-purple-800 bg-purple-600 text-white",
              }
            : {
                title: `Seat ${label}: Not moving`,
                colours: "border-slate-400 bg-white text-slate-700",
              }
        }
        onTapSeat={({ id }) => toggle(id)}
      />
      <button
        type="button"
        className="btn btn-sm justify-self-center"
        onClick={() => setChosen(new Set(chairs.map(({ id }) => id)))}
      >
        Select All Seats
      </button>
      <section className="flex flex-wrap items-center gap-3 rounded-xl bg-sunk p-3">
        <div className="min-w-52 flex-1">
          <strong>Extra Guests Moving (Temporary)</strong>
          <p className="text-muted text-sm">Include extra people without fixed seats.</p>
        </div>
        <ExtraGuests value={extraGuests} onChange={setExtraGuests} label="Extra guests moving" />
      </section>
      <p className="text-center">
        Total Guests Moving: <strong>{guests(total)}</strong>
        <br />
        <span className="text-muted text-sm">
          ({chosen.size} seated {extraGuests > 0 && `+ ${extraGuests} extra`})
        </span>
      </p>
      <MovingButtons
        disabled={total === 0}
        onClose={onClose}
        onNext={() => onProceedToTarget(total)}
      />
    </div>
  );
}
