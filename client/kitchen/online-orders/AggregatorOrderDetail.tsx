/*
 * Shows one online order in a wide dialog: reference and times, the partner's faults, customer,
 * rider and dishes. Much of it comes from the order's meta, with fixed words where an entry is
 * missing. It saves nothing itself: the stage buttons hand the next status to onUpdateStatus, and
 * without that callback they aren't there. The order may be a kitchen ticket turned into one by
 * onlineOrderOfTicket, and then its status and total come from that ticket's lines.
 */
import type { ReactNode } from "react";
import type { Database } from "../../../backend/schema";
import { formatMoney } from "../../core/money";
import { channelBadge } from "../../core/orders/order-channels";
import { type MetaKey, metaText } from "../../core/orders/order-meta";
import { isAwaitingAcceptance } from "../../core/orders/order-payments";
import { isPlainObject } from "../../core/plain-object";
import { Modal } from "../../core/ui/Modal";
import { formatVenueTime } from "../../core/venue-time";
import { PartnerFaults } from "./PartnerFaults";
import { useRejection } from "./use-rejection";

type Tables = Database["public"]["Tables"];
/**
 * Only the columns that the dialog shows, with the id as React's key, so that a kitchen ticket's
 * lines fit as well.
 */
type Line = Pick<
  Tables["order_items"]["Row"],
  "id" | "qty" | "name" | "station" | "modifiers" | "note" | "line_total"
>;
/**
 * The status is left out of the picked columns and added by hand, since a ticket brings a dish's
 * status where an orders row has its own.
 */
export type OnlineOrder = Pick<
  Tables["orders"]["Row"],
  "id" | "order_no" | "channel" | "opened_at" | "total" | "meta"
> & {
  /** On a kitchen ticket, that of its slowest dish. */
  status: Tables["orders"]["Row"]["status"] | Tables["order_items"]["Row"]["status"];
  /**
   * Shown in the order given. The heading counts lines, not portions: one line of 12 naans counts
   * as 1.
   */
  order_items: readonly Line[];
};

type Props = {
  order: OnlineOrder;
  restaurant: { currency: string; locale: string; timezone: string };
  /**
   * The dialog is open for as long as it is rendered, so the parent has to stop rendering it here.
   * A change of status doesn't call this.
   */
  onClose: () => void;
  /** Without it the order is only shown. */
  onUpdateStatus?: (status: string, riderStatus?: string) => void;
};

export function AggregatorOrderDetail({ order, restaurant, onClose, onUpdateStatus }: Props) {
  // The results are tested with ||, so an empty text counts as missing and gets the substitute,
  // such as "Guest Diner".
  const text = (...keys: MetaKey[]) => metaText(order, ...keys);
  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);
  // In the restaurant's time zone, not the device's: 14:45 UTC reads 20:15 for a restaurant in
  // Kolkata.
  const time = (moment: string) => formatVenueTime(moment, restaurant.timezone);
  const badge = channelBadge(order.channel);
  // The partner's number is what its rider and customer know; without one our own stands in, such
  // as "#1042". Title and header share it.
  const reference = text("aggregator_order_id") || `#${order.order_no}`;

  return (
    <Modal
      open
      wide
      onClose={onClose}
      title={`${badge.name} Order Details: ${reference}`}
      footer={
        <div className="flex flex-wrap justify-end gap-2">
          {onUpdateStatus && (
            <StageButtons
              order={order}
              isNew={isAwaitingAcceptance(order)}
              onUpdateStatus={onUpdateStatus}
            />
          )}
          <button type="button" className="btn btn-op" onClick={onClose}>
            Close
          </button>
        </div>
      }
    >
      <div className="grid gap-4 md:grid-cols-2">
        <section className={`grid gap-3 rounded-2xl p-4 md:col-span-2 ${badge.soft}`}>
          <p className="flex flex-wrap items-center gap-3">
            <span className={`chip ${badge.solid}`}>
              {badge.icon} {badge.name.toUpperCase()}
            </span>
            <strong className="text-xl">{reference}</strong>
            <span className="ms-auto font-bold">STATUS: {order.status.toUpperCase()}</span>
          </p>
          <dl className="grid grid-cols-2 gap-3 sm:grid-cols-4">
            <Figure label="ORDERED AT">{time(order.opened_at)}</Figure>
            <Figure label="PICKUP OTP">{text("pickup_otp") || "—"}</Figure>
            <Figure label="TARGET PREP">
              {text("target_ready_at") ? time(text("target_ready_at")) : "20 mins"}
            </Figure>
            <Figure label="BILL TOTAL">{money(order.total)}</Figure>
          </dl>
        </section>
        <PartnerFaults order={order} restaurant={restaurant} className="md:col-span-2" />
        <section className="card">
          <h3 className="mb-2 font-bold">👤 Customer Information</h3>
          <p translate="no">{text("customer_name") || "Guest Diner"}</p>
          <p>📞 {text("customer_phone", "phone") || "Phone not provided"}</p>
          {text("delivery_address") && <p>📍 {text("delivery_address")}</p>}
          {text("delivery_notes") && <p>📝 Instructions: {text("delivery_notes")}</p>}
        </section>
        <section className="card">
          <h3 className="mb-2 font-bold">🛵 Delivery Partner / Rider</h3>
          <p>{text("rider_name") || "Awaiting Rider Assignment"}</p>
          <p>📞 {text("rider_phone") || "Pending partner dispatch"}</p>
          <p>
            Rider Status:{" "}
            <span className="chip">{(text("rider_status") || "unassigned").toUpperCase()}</span>
          </p>
        </section>
        <section className="card md:col-span-2">
          <h3 className="mb-2 font-bold">Order Items ({order.order_items.length})</h3>
          <ul className="grid gap-2">
            {order.order_items.map((line) => (
              <li key={line.id} className="flex gap-3">
                <div className="min-w-0 flex-1">
                  <strong>{line.qty}×</strong> <span translate="no">{line.name}</span>{" "}
                  {line.station && <span className="chip">{line.station}</span>}
                  <Options modifiers={line.modifiers} />
                  {line.note && <p translate="no">📝 {line.note}</p>}
                </div>
                {money(line.line_total)}
              </li>
            ))}
          </ul>
          <p className="mt-3 flex justify-between border-line border-t pt-3 font-bold">
            Total Payable: <span>{money(order.total)}</span>
          </p>
        </section>
      </div>
    </Modal>
  );
}

/**
 * A dt and dd pair, which belongs inside a dl. The children may be plain text or a whole element.
 */
function Figure({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div>
      <dt className="text-sm">{label}</dt>
      <dd className="font-extrabold text-lg">{children}</dd>
    </div>
  );
}

/**
 * Modifiers are stored as JSON, so their shape is checked here before use. An array with the names
 * "Extra spicy" and "Large" gives "Extra spicy, Large"; null or anything else that isn't an array
 * gives nothing.
 */
function Options({ modifiers }: { modifiers: unknown }) {
  // An entry that isn't an object, or has no name, is dropped by the filter, so that no stray
  // comma is left.
  const names = (Array.isArray(modifiers) ? modifiers : [])
    .map((option) => (isPlainObject(option) ? option.name : ""))
    .filter(Boolean);
  // With no names this is false, which React renders as nothing, so no empty paragraph takes up
  // room.
  return names.length > 0 && <p className="text-muted">{names.join(", ")}</p>;
}

/**
 * The callback is required here though optional above: the parent renders these buttons only when
 * it has one, so no button needs to check.
 */
type StageProps = Pick<Props, "order"> & {
  isNew: boolean;
  onUpdateStatus: (status: string, riderStatus?: string) => void;
};

/**
 * The status alone decides which buttons appear. A placed order can be rejected, started or marked
 * ready straight away, one in preparation can be marked ready, and a ready one handed over, which
 * sends "paid" and the rider's "picked_up" in one call. Any other status, such as "cancelled", has
 * no stage button. isNew changes only the label: accepting and starting both send "preparing".
 */
function StageButtons({ order, isNew, onUpdateStatus }: StageProps) {
  const { status } = order;
  // Rejecting waits for mayReject, and "cancelled" is sent only if its answer is truthy. The
  // hook's dialog is rendered outside the status checks, so it stays mounted when the order moves
  // on while the question is open.
  const { mayReject, dialog } = useRejection();
  return (
    <>
      {dialog}
      {status === "placed" && (
        <>
          <button
            type="button"
            className="btn btn-op tone-danger"
            onClick={async () => (await mayReject(order)) && onUpdateStatus("cancelled")}
          >
            ✕ Reject Order
          </button>
          <button
            type="button"
            className="btn btn-op tone-info-solid"
            onClick={() => onUpdateStatus("preparing")}
          >
            {isNew ? "✓ Accept & Start Prep" : "▶ Start Prep"}
          </button>
        </>
      )}
      {(status === "placed" || status === "preparing") && (
        <button
          type="button"
          className="btn btn-success btn-op"
          onClick={() => onUpdateStatus("ready")}
        >
          ✓ Mark Food Ready
        </button>
      )}
      {status === "ready" && (
        <button
          type="button"
          className="btn btn-success btn-op"
          onClick={() => onUpdateStatus("paid", "picked_up")}
        >
          🛵 Handover to Delivery Partner
        </button>
      )}
    </>
  );
}
