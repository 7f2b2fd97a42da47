/*
 * Moves an open order to another table of the same restaurant. The tables come from one query and
 * the paid orders from another; together they decide which tables are offered and which chip each
 * one carries. A tap first puts the guests-left question, then calls the move_table procedure, and
 * only a successful move refreshes the caller's data and closes the dialog.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { useDiningTables } from "../../core/records/tables";
import { runWithToast } from "../../core/toast";
import { EmptyState } from "../../core/ui/EmptyState";
import { Modal } from "../../core/ui/Modal";
import { compareTableLabels, useGuestsLeft, usePaidOrders } from "../../floor";
import type { Order } from "../order/names";

type Props = {
  open: boolean;
  order: Order;
  restaurant: { id: string };
  /** Reads again what the move has changed. */
  refresh: () => void;
  onClose: () => void;
};

export function MoveOrderDialog({ open, ...props }: Props) {
  return (
    <Modal
      open={open}
      wide
      onClose={props.onClose}
      title={`🔀 Move Order #${props.order.order_no}`}
    >
      <TableChoice {...props} />
    </Modal>
  );
}

function TableChoice({ order, restaurant, onClose, refresh }: Omit<Props, "open">) {
  // The empty default stands in while the tables load, so the empty state also checks isPending;
  // otherwise it would claim that no table is free before the answer has come.
  const { data: tables = [], isPending } = useDiningTables(restaurant.id);
  const { data: paidOrders = [] } = usePaidOrders(restaurant.id);
  const guestsLeft = useGuestsLeft();
  // A non-empty result makes the chip say "Paid" whatever the table's own status, and the same
  // list goes into the guests-left question.
  const paidAt = (tableId: string) => paidOrders.filter(({ table_id }) => table_id === tableId);
  const [isMoving, setIsMoving] = useState(false);
  // Leaves out the order's own table and accepts just two exact statuses, so the last chip branch
  // can only mean needs_cleaning. The filter also makes a new array, which keeps the sort from
  // reordering the cached query data. Size is no criterion: 6 guests at a table with 4 seats get
  // "+2 extra people" but can still be moved there.
  const candidates = tables
    .filter(({ id, status }) => id !== order.table_id && /^(free|needs_cleaning)$/.test(status))
    .sort(compareTableLabels);

  async function moveTo(table: { id: string; label: string }) {
    // A refusal ends here, before anything has been sent or disabled.
    if (!(await guestsLeft.ask({ table, paid: paidAt(table.id) }))) return;
    setIsMoving(true);
    const { ok } = await runWithToast(
      () => supabase.rpc("move_table", { p_order_id: order.id, p_target_table_id: table.id }),
      `Order #${order.order_no} moved to Table ${table.label}`,
    );
    // Stands before the check of ok so that the buttons work again after a failed move and another
    // table can be tried.
    setIsMoving(false);
    if (!ok) return;
    refresh();
    onClose();
  }

  return (
    <>
      <p className="mb-4 text-muted">
        Transfer this open ticket to another free table. The previous table will be automatically
        freed.
      </p>
      {candidates.length === 0 && !isPending && (
        <EmptyState
          icon="🪑"
          title="No free tables"
          hint="All other tables are currently occupied."
        />
      )}
      <div
        className="grid grid-cols-[repeat(auto-fill,minmax(9rem,1fr))] gap-3"
        data-meaning="table"
      >
        {candidates.map((table) => (
          <button
            key={table.id}
            type="button"
            className="btn flex-col gap-1 py-3"
            disabled={isMoving}
            onClick={() => moveTo(table)}
          >
            <span translate="no" className="font-extrabold text-2xl">
              {table.label}
            </span>
            <span className="font-medium text-muted text-sm">
              {table.seats} seats · {table.shape}
            </span>
            {order.guest_count > table.seats && (
              <span className="text-sm text-warning">
                +{order.guest_count - table.seats} extra people
              </span>
            )}
            {paidAt(table.id).length > 0 ? (
              <span className="chip tone-active">Paid</span>
            ) : table.status === "free" ? (
              <span className="chip tone-success">Available</span>
            ) : (
              <span className="chip tone-warning">Needs cleaning</span>
            )}
          </button>
        ))}
      </div>
      {guestsLeft.dialog}
    </>
  );
}
