/*
 * Shows the open orders in a sheet, with buttons to filter them by channel, start a new order, or
 * go to parked and online ones. The till holds the chosen group, the counts and which dialog is
 * open, so a tap on a filter changes the till and not a state of its own. The orders to list are
 * given by the caller. Each row works out its facts from the till and, when tapped, closes the
 * sheet and moves the till to that order.
 */
import { cancelReasonText } from "../../core/orders/order-payments";
import { Modal } from "../../core/ui/Modal";
import { PlusSign } from "../../core/ui/PlusSign";
import { formatMinutesCompact, minutesSince } from "../../core/venue-time";
import { HandOverButton } from "../hand-over/HandOverDialog";
import { ParkedOrdersDialog } from "../move-and-park/ParkedOrdersDialog";
import { CHANNEL_GROUPS } from "../order/channel-groups";
import { type Order, statusWords } from "../order/names";
import { Dot } from "./OrderTabs";
import { orderFacts } from "./order-facts";
import { PARTNER_LOOK } from "./TopBar";
import type { Till } from "./use-till";

/**
 * The current time comes from outside, so that all rows measure how long they have been open
 * against the same moment.
 */
type Props = { till: Till; orders: readonly Order[]; now: number };

export function OrdersPopup({ till, orders, now }: Props) {
  // The counts are kept by group id. The title uses the one for all, so it does not shrink with
  // the filter: with 12 open orders and 3 in the chosen channel, it still says 12 above the
  // shorter list.
  const { counts, group, parkedCount, partnerCount } = till;
  return (
    <Modal
      open={till.dialog === "orders"}
      sheet
      onClose={() => till.close("orders")}
      title={`Open & Active Orders (${counts.all})`}
    >
      <div className="grid gap-4">
        {/* biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend */}
        <div
          role="group"
          aria-label="Filter by Order Channel"
          className="grid grid-cols-3 gap-2 sm:grid-cols-6"
        >
          {CHANNEL_GROUPS.map(({ id, icon, label }) => (
            <button
              key={id}
              type="button"
              aria-pressed={group === id}
              className={`btn flex-col gap-0.5 px-1 py-2 ${group === id ? "btn-primary" : ""}`}
              onClick={() => till.setGroup(id)}
            >
              <span>
                {icon} {counts[id]}
              </span>
              <span className="text-sm">{label}</span>
            </button>
          ))}
        </div>
        <div className="grid grid-cols-3 gap-2">
          <button type="button" className="btn btn-primary" onClick={() => till.open("new")}>
            <PlusSign /> New Order
          </button>
          <button type="button" className="btn" onClick={() => till.open(ParkedOrdersDialog)}>
            ⏸️ Parked {parkedCount > 0 && <span className="badge">{parkedCount}</span>}
          </button>
          <button
            type="button"
            className={`btn ${partnerCount > 0 ? PARTNER_LOOK : ""}`}
            onClick={() => till.open("online")}
          >
            🛵 Online {partnerCount > 0 && <span className="badge">{partnerCount}</span>}
          </button>
          <HandOverButton restaurant={till.restaurant} className="col-span-3" onOpen={till.open} />
        </div>
        {orders.length === 0 && (
          <p className="py-6 text-center text-muted">No open orders in this channel right now.</p>
        )}
        <ul className="kv-list">
          {orders.map((order) => (
            <li key={order.id}>
              <OrderRow till={till} order={order} now={now} />
            </li>
          ))}
        </ul>
      </div>
    </Modal>
  );
}

/**
 * One order as a wide button. A pointer entering it lets the till read ahead, so the order may
 * already be there when the tap follows.
 */
function OrderRow({ till, order, now }: { till: Till; order: Order; now: number }) {
  // The flags for cancelled and paid are checked separately here, so an order that is both shows
  // both chips, unlike a tab, where cancelled hides the rest.
  const facts = orderFacts(order, till);
  // An order opened at 12:00 counts 45 minutes when now is 12:45. A cancelled one shows its reason
  // in this place instead of the time and the status.
  const openFor = formatMinutesCompact(minutesSince(order.opened_at, now));
  return (
    <button
      type="button"
      className="kv-list-row focus-ring flex min-h-16 w-full items-center gap-3 px-3 py-2 text-start"
      onPointerEnter={() => till.readAhead(order.id)}
      onClick={() => {
        // The sheet has to be closed here, as its visibility depends on the till's dialog and not
        // on which order is in hand. Tapping the order that is already current therefore still
        // leads back to the till.
        till.close("orders");
        till.goTo(order.id);
      }}
    >
      <Dot order={order} />
      <span className="min-w-0 flex-1">
        <span className="flex flex-wrap items-center gap-2 font-bold">
          <span className={facts.isCancelled ? "line-through" : ""}>
            {facts.isAtTable ? "🪑" : (facts.icon ?? "🧾")} {facts.label}
          </span>
          {facts.isCancelled && <span className="chip tone-danger">✕ Cancelled</span>}
          {facts.isPaid && <span className="chip tone-success">✓ Paid Online</span>}
        </span>
        <span className="block truncate text-muted text-sm">
          {facts.isCancelled
            ? cancelReasonText(order)
            : `${openFor} open · ${statusWords(order.status)}`}
        </span>
      </span>
      <span className="grid justify-items-end gap-1">
        <strong>{facts.amount}</strong>
        {order.id === till.orderId && <span className="chip tone-primary">Current</span>}
      </span>
    </button>
  );
}
