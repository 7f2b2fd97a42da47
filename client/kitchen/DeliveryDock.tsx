/*
 * Draws the side panel of online orders, with payment, rider, dishes and the next step for each
 * ticket. A ticket holds the dishes shown at the opened station, while the full set of lines is
 * used to find what other stations still cook for the same order. From these two the panel decides
 * between calling this station's part ready, handing over the whole order, or offering no step
 * yet. Details and handover go back to the caller; calling ready goes through useTicketBump.
 */
import type { Row } from "../../backend/schema";
import { formatMoney } from "../core/money";
import { partnerBadge } from "../core/orders/order-channels";
import { metaText } from "../core/orders/order-meta";
import { dueBeyondPrepayment, isPaidInFull } from "../core/orders/order-payments";
import { Icon } from "../core/ui/Icon";
import { formatMinutesCompact } from "../core/venue-time";
import { BumpButton } from "./BumpButton";
import { useKitchenBoard } from "./board";
import { findStation, stationCode } from "./stations";
import {
  cookedElsewhere,
  type KitchenLine,
  linesSummary,
  type Ticket,
  type TimedTicket,
} from "./tickets";
import { UrgencyChip } from "./UrgencyChip";
import { useTicketBump } from "./use-ticket-bump";

/**
 * Partial because other statuses have no entry here and take "tone-info" where the chip is drawn.
 */
const STATUS_TONES: Partial<Record<Row<"order_items">["status"], string>> = {
  ready: "tone-success",
  preparing: "tone-warning",
};

type Props = {
  tickets: TimedTicket[];
  /** Of all stations: an order is handed over with its last dish. */
  lines: readonly KitchenLine[];
  /**
   * The three callbacks leave the work to the caller. onHandOver takes an order id rather than a
   * ticket, because handing over concerns the order and not one station's part of it.
   */
  onClose: () => void;
  onShowDetails: (ticket: Ticket) => void;
  onHandOver: (orderId: string) => Promise<void>;
};

/**
 * Other stations' lines are worked out here per ticket, so DeliveryTicket gets just those of its
 * own order.
 */
export function DeliveryDock({ tickets, lines, onClose, onShowDetails, onHandOver }: Props) {
  const { flow, station } = useKitchenBoard();
  return (
    <section
      aria-label="Online Delivery"
      className="scroll-y absolute inset-y-0 end-0 z-20 flex w-96 max-w-full flex-col gap-3 rounded-2xl border border-line bg-surface p-3 shadow-2xl @4xl:static @4xl:shrink-0 @4xl:shadow-none"
    >
      <header className="flex items-center gap-2">
        <Icon name="map" size={24} />
        <div className="min-w-0 flex-1">
          <h2 className="font-extrabold text-lg">Online Delivery</h2>
          <p className="text-muted text-sm">
            Swiggy & Zomato · Warn {flow.warn_minutes}m / Late {flow.late_minutes}m
          </p>
        </div>
        <span className="chip">{tickets.length} active</span>
        <button
          type="button"
          className="btn btn-ghost px-3"
          title="Close online delivery dock"
          onClick={onClose}
        >
          <Icon name="close" label="Close online delivery dock" />
        </button>
      </header>
      {tickets.length === 0 && (
        <div className="grid justify-items-center gap-2 py-10 text-center">
          <Icon name="map" size={48} className="text-muted" />
          <strong>No active delivery orders</strong>
          <p className="text-muted">Swiggy and Zomato orders dock here automatically.</p>
        </div>
      )}
      {tickets.map((ticket) => (
        <DeliveryTicket
          key={ticket.orderId}
          ticket={ticket}
          elsewhere={cookedElsewhere(lines, ticket.orderId, station)}
          onShowDetails={onShowDetails}
          onHandOver={onHandOver}
        />
      ))}
    </section>
  );
}

/**
 * elsewhere holds lines of the same order from other stations. When it is empty, nothing stands in
 * the way of handing over.
 */
type TicketProps = Pick<Props, "onShowDetails" | "onHandOver"> & {
  ticket: TimedTicket;
  elsewhere: readonly KitchenLine[];
};

/**
 * The button depends on two facts. While the ticket is waiting it reads "Ready for rider" and
 * bumps this ticket, even if other stations are still busy. Once it is not waiting, it reads
 * "Handed over" and appears when elsewhere is empty; with two dishes open elsewhere there is no
 * button, just the note naming their stations.
 */
function DeliveryTicket({ ticket, elsewhere, onShowDetails, onHandOver }: TicketProps) {
  const { stations, restaurant } = useKitchenBoard();
  const bump = useTicketBump(ticket);
  const { orderId, order, lines } = ticket;
  const partner = partnerBadge(order);
  // Used when the order is not paid in full: a due of 250 shows that amount to pay, and a due of 0
  // shows plain "COD".
  const due = dueBeyondPrepayment(order);
  const otp = metaText(order, "pickup_otp");
  // Shows the first word of the rider's name. Splitting an empty text gives one empty string,
  // which then becomes "Awaiting".
  const rider = metaText(order, "rider_name").split(/\s+/)[0] || "Awaiting";

  // Station codes pass through a Set, so three dishes at one station name it once. A code without
  // a matching station is shown as it is.
  return (
    <article className={`grid gap-2 rounded-2xl border-2 p-3 ${partner.border}`}>
      <p className="flex flex-wrap items-center gap-2">
        <span className={`chip ${partner.solid}`}>{partner.name}</span>
        <strong className="text-xl">
          {metaText(order, "aggregator_order_id") || `#${order.order_no}`}
        </strong>
        <span className={`chip ${isPaidInFull(order) ? "tone-success" : "tone-danger"}`}>
          {isPaidInFull(order)
            ? "✓ Paid Online"
            : due > 0
              ? `💵 ${formatMoney(due, restaurant.currency, restaurant.locale)} to pay`
              : "💵 COD"}
        </span>
      </p>
      <p className="flex flex-wrap items-center gap-2">
        <UrgencyChip urgency={ticket.urgency} waiting={ticket.isWaiting} />
        <strong className="text-xl">{formatMinutesCompact(ticket.age)}</strong>
        {otp && <span className="chip text-base">OTP {otp}</span>}
      </p>
      <p className="flex justify-between gap-2">
        <span translate="no" className="truncate">
          {metaText(order, "customer_name") || "Online Customer"}
        </span>
        <span className="text-muted">
          {rider} ({metaText(order, "rider_status") || "unassigned"})
        </span>
      </p>
      <ul className="grid gap-1">
        {lines.map((line) => (
          <li key={line.id} className="flex items-start justify-between gap-2 text-lg leading-snug">
            <span>
              <strong>{line.qty}×</strong> <span translate="no">{line.name}</span>
              {line.note && (
                <strong className="block text-danger">
                  Note: <span translate="no">{line.note}</span>
                </strong>
              )}
            </span>
            <span className={`chip ${STATUS_TONES[line.status] ?? "tone-info"}`}>
              {line.status}
            </span>
          </li>
        ))}
      </ul>
      {elsewhere.length > 0 && (
        <p className="tone-warning rounded-xl px-3 py-2">
          <strong>Still at work:</strong>{" "}
          {[...new Set(elsewhere.map((line) => stationCode(line.station)))]
            .map((code) => findStation(stations, code)?.name ?? code)
            .join(", ")}{" "}
          <span translate="no">({linesSummary(elsewhere)})</span>
        </p>
      )}
      <div className="flex gap-2">
        <button type="button" className="btn min-h-12" onClick={() => onShowDetails(ticket)}>
          Details
        </button>
        {(ticket.isWaiting || elsewhere.length === 0) && (
          <BumpButton
            label={ticket.isWaiting ? "Ready for rider" : "Handed over"}
            icon="check"
            tone="btn-success"
            className="min-h-12 flex-1"
            onBump={() => (ticket.isWaiting ? bump({ to: "ready" }) : onHandOver(orderId))}
          />
        )}
      </div>
    </article>
  );
}
