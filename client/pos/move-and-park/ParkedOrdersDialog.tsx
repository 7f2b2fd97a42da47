/*
 * Lists the orders that are on hold and takes them off hold again. The rows come from
 * useParkedOrders; the Resume button of a row calls hold_order with the held flag off. After a
 * success the dialog closes, the caller's data is refreshed and the till goes to the resumed
 * order.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { formatMoney } from "../../core/money";
import { runWithToast } from "../../core/toast";
import { EmptyState } from "../../core/ui/EmptyState";
import { Modal } from "../../core/ui/Modal";
import { formatMinutesCompact, minutesSince } from "../../core/venue-time";
import type { StationProps } from "../till/capability";
import { useParkedOrders } from "./queries";

type Props = StationProps & { open: boolean; onClose: () => void };

export function ParkedOrdersDialog({ open, restaurant, refresh, goTo, onClose }: Props) {
  const { currency, locale } = restaurant;
  // Passing open as the enabled flag keeps the query from fetching while the dialog is closed.
  // Until the first answer arrives the empty default applies, so the title counts 0, and isPending
  // holds back the "No parked orders" message.
  const { data: parked = [], isPending } = useParkedOrders(restaurant.id, open);
  // One flag serves the whole list: while one order is being resumed, the Resume buttons of the
  // other rows are disabled as well.
  const [isBusy, setIsBusy] = useState(false);

  async function resume(orderId: string) {
    setIsBusy(true);
    // Sends no p_note, which ParkForm does send when it parks an order.
    const args = { p_order_id: orderId, p_is_held: false };
    const { ok } = await runWithToast(() => supabase.rpc("hold_order", args), "Order resumed");
    setIsBusy(false);
    // After a failure the dialog stays open with its list, and the buttons already work again.
    if (!ok) return;
    onClose();
    refresh();
    // Needs the id because the resumed order was picked from a list and need not be the one that
    // was open before.
    goTo(orderId);
  }

  return (
    <Modal open={open} wide onClose={onClose} title={`⏸️ Parked / Held Orders (${parked.length})`}>
      <p className="mb-4 text-muted">
        Walk-in tickets and held orders parked for later seating or checkout.
      </p>
      {parked.length === 0 && !isPending && (
        <EmptyState
          icon="⏸️"
          title="No parked orders"
          hint="Use 'Park' on any open ticket to hold it here."
        />
      )}
      <ul className="kv-list">
        {parked.map((order) => (
          <li key={order.id} className="kv-list-row flex items-center gap-3 p-3">
            <div className="min-w-0 flex-1">
              <p className="flex flex-wrap items-center gap-2">
                <strong className="text-lg">#{order.order_no}</strong>
                <span className="chip tone-warning">
                  Parked {formatMinutesCompact(minutesSince(order.opened_at))} ago
                </span>
              </p>
              {order.notes && (
                <p translate="no" className="truncate">
                  {order.notes}
                </p>
              )}
              <p className="text-muted text-sm">
                {order.guest_count} {order.guest_count > 1 ? "guests" : "guest"} ·{" "}
                {formatMoney(order.total, currency, locale)}
              </p>
            </div>
            <button
              type="button"
              className="btn btn-primary"
              disabled={isBusy}
              onClick={() => resume(order.id)}
            >
              ▶ Resume
            </button>
          </li>
        ))}
      </ul>
    </Modal>
  );
}
