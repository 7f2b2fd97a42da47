/*
 * Renders a side panel with two tabs, one for partner table bookings and one for partner delivery
 * orders. The parent owns both lists; the panel itself keeps the open tab and the id of the
 * selected order. Seating and booking details go back to the parent through callbacks, while a
 * delivery's status is changed from here: the detail view calls updateDelivery, which calls the
 * database function, then asks the parent to refresh and closes the detail. Simulation buttons
 * appear only when usePartnerSimulation allows them.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { withCount } from "../../core/counted";
import { formatMoney } from "../../core/money";
import { partnerBadge as deliveryBadge } from "../../core/orders/order-channels";
import { metaText } from "../../core/orders/order-meta";
import { isAwaitingAcceptance, keptForLater } from "../../core/orders/order-payments";
import type { DiningTable } from "../../core/records/tables";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import { Tabs } from "../../core/ui/Tabs";
import { formatMinutesCompact, formatVenueDateTime, minutesSince } from "../../core/venue-time";
import { AggregatorOrderDetail } from "../../kitchen";
import { BookingStateText } from "./BookingStateText";
import { type Booking, partnerOffer } from "./booking";
import { partnerBadge } from "./channels";
import type { PartnerDelivery } from "./queries";
import { usePartnerSimulation } from "./use-partner-simulation";

type Props = {
  /** Unknown while the day is being loaded. */
  bookings?: readonly Booking[];
  deliveries: readonly PartnerDelivery[];
  tables: readonly DiningTable[];
  restaurant: Restaurant;
  onSeat: (booking: Booking, table: DiningTable) => void;
  onSelectBooking: (booking: Booking) => void;
  /**
   * Called after a delivery update, failed or not, and also handed to usePartnerSimulation.
   */
  onRefresh: () => void;
  onClose: () => void;
};

/** What delivery partners bring to the host's desk. */
export function PartnerChannelsPanel(props: Props) {
  const { bookings, deliveries, tables, restaurant, onRefresh, onClose } = props;
  const [tab, setTab] = useState<"bookings" | "delivery">("bookings");
  // Only the id is kept, so the detail view shows the order as the newest deliveries list has it,
  // not a copy from the moment of the click.
  const [selectedId, setSelectedId] = useState<string>();
  const { canSimulate, simulating, simulateBooking, simulateOrder } = usePartnerSimulation(
    restaurant,
    onRefresh,
  );
  // Undefined when nothing is selected or when the selected order has dropped out of the list
  // after a refresh; the detail view is not rendered then.
  const selected = deliveries.find(({ id }) => id === selectedId);

  // Given to the detail view as its onUpdateStatus. It works on the order selected in the render
  // that created it, so the checks before and after the await look at the same order.
  async function updateDelivery(status: string, riderStatus?: string) {
    // Moving to "preparing" counts as accepting only if the order still awaits acceptance; the
    // same status on any other order sends false.
    const accepts = status === "preparing" && isAwaitingAcceptance(selected);
    // Missing values are sent as null because JSON drops undefined keys, and the call would then
    // lack these arguments.
    const { error } = await supabase.rpc("update_aggregator_order_status", {
      p_order_id: selectedId ?? null,
      p_status: status,
      p_rider_status: riderStatus ?? null,
      p_accepts: accepts,
    });
    // Either a text to show or something falsy. It is asked for only when this call was to accept
    // the order, and the error is tested first, so the notice does not appear for an update that
    // failed.
    const kept = accepts && keptForLater(selected, restaurant.timezone);
    if (error) showToast(`Failed to update online order: ${error.message}`, "err");
    else if (kept) showToast(kept);
    // Both steps run after an error result too: the parent is asked to refresh, and the host has
    // to pick the order anew.
    onRefresh();
    setSelectedId(undefined);
  }

  // While bookings is undefined, neither the empty message nor a card appears, because comparing
  // an undefined length with 0 gives false; only a loaded, empty list shows the message. The order
  // detail stands outside the tab switch, so changing tabs does not close it.
  return (
    <aside
      aria-label="Partner channels"
      className="card grid content-start gap-3 p-4 max-xl:order-first"
    >
      <header className="flex items-start gap-2">
        <div className="min-w-0 flex-1">
          <h2 className="kv-section-title">Partner Channels</h2>
          <p className="text-muted text-sm">Swiggy Dineout, Zomato & Magicpin</p>
        </div>
        <button type="button" className="btn btn-ghost btn-sm px-2.5" onClick={onClose}>
          <Icon name="close" size={18} label="Close partner channels panel" />
        </button>
      </header>
      <Tabs
        isSmall
        label="Partner channels"
        tabs={[
          { id: "bookings", label: "Table Bookings", badge: bookings?.length },
          { id: "delivery", label: "Deliveries", badge: deliveries.length },
        ]}
        value={tab}
        onChange={setTab}
      />
      {tab === "bookings" ? (
        <>
          <div className="flex flex-wrap items-center gap-2">
            <p className="flex-1 text-muted text-sm">
              {withCount("Partner bookings", bookings?.length)}
            </p>
            {canSimulate &&
              (["swiggy_dineout", "zomato_dining"] as const).map((source) => (
                <button
                  key={source}
                  type="button"
                  className="btn btn-sm"
                  disabled={Boolean(simulating)}
                  onClick={() => simulateBooking(source)}
                >
                  {source === "swiggy_dineout" ? "+ Swiggy" : "+ Zomato"}
                </button>
              ))}
          </div>
          {bookings?.length === 0 && (
            <div className="grid justify-items-center gap-3 py-4">
              <p className="text-center">No partner table bookings for this date.</p>
              {canSimulate && (
                <button
                  type="button"
                  className="btn btn-sm"
                  onClick={() => simulateBooking("swiggy_dineout")}
                >
                  Simulate partner booking
                </button>
              )}
            </div>
          )}
          {bookings?.map((booking) => (
            <PartnerBookingCard
              key={booking.id}
              booking={booking}
              table={tables.find(({ id }) => id === booking.table_id)}
              timezone={restaurant.timezone}
              onSeat={props.onSeat}
              onSelect={props.onSelectBooking}
            />
          ))}
        </>
      ) : (
        <>
          <div className="flex flex-wrap items-center gap-2">
            <p className="flex-1 text-muted text-sm">Active deliveries ({deliveries.length})</p>
            {canSimulate && (
              <button
                type="button"
                className="btn btn-sm"
                disabled={Boolean(simulating)}
                onClick={() => simulateOrder("swiggy")}
              >
                + Simulate order
              </button>
            )}
          </div>
          {deliveries.length === 0 && (
            <p className="py-4 text-center">No active partner delivery orders right now.</p>
          )}
          {deliveries.map((order) => (
            <PartnerDeliveryRow
              key={order.id}
              order={order}
              restaurant={restaurant}
              onSelect={() => setSelectedId(order.id)}
            />
          ))}
        </>
      )}
      {selected && (
        <AggregatorOrderDetail
          order={selected}
          restaurant={restaurant}
          onClose={() => setSelectedId(undefined)}
          onUpdateStatus={updateDelivery}
        />
      )}
    </aside>
  );
}

type CardProps = {
  booking: Booking;
  /**
   * Undefined when the booking has no table or its table is not in the list passed to the panel;
   * the card then reads "Unassigned" and offers no Seat button.
   */
  table: DiningTable | undefined;
  timezone: string;
  onSeat: Props["onSeat"];
  onSelect: Props["onSelectBooking"];
};

/**
 * Shows one partner booking. Seat needs both a known table and the status "confirmed", since
 * onSeat takes the table as an argument. The state text is given arrived_at as null, so it is told
 * the status alone.
 */
function PartnerBookingCard({ booking, table, timezone, onSeat, onSelect }: CardProps) {
  const badge = partnerBadge(booking.source);
  // Without an offer the whole line is left out.
  const offer = partnerOffer(booking);
  return (
    <article className="grid gap-2 rounded-2xl border border-line p-3">
      <p className="flex flex-wrap justify-between gap-2">
        <span className={`chip ${badge.tone}`}>{badge.label}</span>
        <span className="chip">
          <BookingStateText booking={{ status: booking.status, arrived_at: null }} />
        </span>
      </p>
      <p>
        <strong translate="no">{booking.guest_name}</strong> · {booking.party_size} guests
      </p>
      <p className="text-muted text-sm">
        {formatVenueDateTime(booking.starts_at, timezone, "h:mm a")} ·{" "}
        {booking.phone ? <span translate="no">{booking.phone}</span> : "No phone"}
      </p>
      {offer && (
        <p className="text-warning">
          Offer: <span translate="no">{offer}</span>
        </p>
      )}
      <div className="flex items-center gap-2">
        <span className="flex-1">{table ? `Table ${table.label}` : "Unassigned"}</span>
        {table && booking.status === "confirmed" && (
          <button
            type="button"
            className="btn btn-success btn-sm"
            onClick={() => onSeat(booking, table)}
          >
            Seat
          </button>
        )}
        <button type="button" className="btn btn-sm" onClick={() => onSelect(booking)}>
          Details
        </button>
      </div>
    </article>
  );
}

type RowProps = { order: PartnerDelivery; restaurant: Restaurant; onSelect: () => void };

/**
 * The whole row is one button, which is why its parts are spans and not paragraphs or divs. The
 * heading falls back to the order number, such as "#42", when the metadata yields no partner order
 * id. Items are joined into one text, for example "2× Naan, 1× Dal", and cut after two lines.
 */
function PartnerDeliveryRow({ order, restaurant, onSelect }: RowProps) {
  // The age of the order is worked out during rendering, so it moves on only when the row renders
  // again.
  return (
    <button
      type="button"
      className="focus-ring grid gap-1 rounded-2xl border border-line p-3 text-start"
      onClick={onSelect}
    >
      <span className="flex justify-between gap-2">
        <strong translate="no">
          {deliveryBadge(order).name.toUpperCase()} ·{" "}
          {metaText(order, "aggregator_order_id") || `#${order.order_no}`}
        </strong>
        <span className="chip">{formatMinutesCompact(minutesSince(order.opened_at))}</span>
      </span>
      <span translate="no" className="line-clamp-2 text-muted text-sm">
        {order.order_items.map(({ qty, name }) => `${qty}× ${name}`).join(", ")}
      </span>
      <span className="flex justify-between gap-2">
        <span>{formatMoney(order.total, restaurant.currency, restaurant.locale)}</span>
        <span className="text-brand-text">Open order</span>
      </span>
    </button>
  );
}
