/*
 * Draws one partner's order as a card: a large button with the facts of the order, which selects
 * it, and below it the buttons that move it on. The card keeps no copy of the order's stage. A
 * step goes out through onUpdate, and the card looks different once its parent passes the changed
 * order down. The steps run from placed over preparing and ready to paid; a placed order may also
 * go straight to ready or be rejected.
 */
import type { Row } from "../../../backend/schema";
import { formatMoney } from "../../core/money";
import { partnerBadge } from "../../core/orders/order-channels";
import { type MetaKey, metaText } from "../../core/orders/order-meta";
import {
  cancelReasonText,
  isAwaitingAcceptance,
  isForLater,
  orderDisplayTotal,
} from "../../core/orders/order-payments";
import type { Restaurant } from "../../core/session/app-context";
import { formatVenueTime } from "../../core/venue-time";
import { PartnerFaults, useRejection } from "../../kitchen";
import { hoverOf, isOverdue } from "./partner-stages";
import type { PartnerOrder } from "./use-partner-orders";

/**
 * A status without an entry here isn't an error: the card then shows the raw status as its label
 * and gives it no tone.
 */
const STAGES: Partial<Record<Row<"orders">["status"], { label: string; tone: string }>> = {
  cancelled: { label: "✕ Order Cancelled", tone: "tone-danger" },
  placed: { label: "🍳 Sent to Kitchen", tone: "tone-warning" },
  preparing: { label: "🍳 In Kitchen", tone: "tone-info" },
  ready: { label: "✅ Food Ready", tone: "tone-success" },
};

/**
 * What the card needs for show is taken out by name; isBusy, onUpdate and onOpenOrder travel on to
 * Actions as they are.
 */
type Props = {
  order: PartnerOrder;
  restaurant: Restaurant;
  /**
   * Milliseconds, as isOverdue compares them. The overdue warning appears when the parent renders
   * again with a later time, since the card has no clock of its own.
   */
  now: number;
  isBusy: boolean;
  onSelect: () => void;
  /**
   * The order of the arguments counts: a rejection has a reason but no rider status, so it must
   * pass undefined in the middle.
   */
  onUpdate: (status: string, riderStatus?: string, cancelReason?: string) => void;
  onOpenOrder?: () => void;
};

export function PartnerOrderCard({ order, restaurant, now, onSelect, ...actions }: Props) {
  const { status } = order;
  // Takes several keys because the phone and the address may each stand under one of two names in
  // the order's meta.
  const text = (...keys: MetaKey[]) => metaText(order, ...keys);
  const badge = partnerBadge(order);
  const phone = text("customer_phone", "phone");
  const address = text("delivery_address", "address");
  const isCancelled = status === "cancelled";
  const isWaiting = isAwaitingAcceptance(order);
  // The first match wins. An order with status "placed" that still awaits acceptance reads "Waits
  // for acceptance" and not "Sent to Kitchen", and one for later reads "For later" whatever its
  // status says.
  const stage = isWaiting
    ? { label: "🛎️ Waits for acceptance", tone: "tone-danger-solid" }
    : isForLater(order)
      ? { label: "⏰ For later", tone: "tone-info" }
      : (STAGES[status] ?? { label: status, tone: "" });

  // Actions stands beside the large button and not inside it: HTML allows no button within a
  // button, and a click on "Mark Ready" would bubble up and select the order as well.
  return (
    <article className={`rounded-2xl border border-line ${hoverOf(order)}`}>
      <button
        type="button"
        className="focus-ring grid w-full gap-1.5 rounded-2xl p-3 text-start"
        onClick={onSelect}
      >
        <span className="flex flex-wrap items-center gap-2">
          <span className={`chip ${badge.solid}`}>{`${badge.icon} ${badge.name}`}</span>
          <strong className="text-lg" translate="no">
            {text("aggregator_order_id") || `#${order.order_no}`}
          </strong>
          <span className="text-muted">
            ({formatVenueTime(order.opened_at, restaurant.timezone)})
          </span>
          <span className={`chip uppercase ${stage.tone}`}>{stage.label}</span>
          <PaymentChip isCancelled={isCancelled} mode={text("payment_mode")} />
          {text("pickup_otp") && <span className="chip">{`OTP: ${text("pickup_otp")}`}</span>}
        </span>
        <span className="[overflow-wrap:anywhere]">
          👤 <span translate="no">{text("customer_name") || "Online Customer"}</span>
          {phone && <span translate="no"> ({phone})</span>}
        </span>
        {address && (
          <span translate="no" className="text-muted text-sm">
            📍 {address}
          </span>
        )}
        {text("delivery_notes") && (
          <span className="font-semibold text-warning">
            📝 <span>Note:</span> <span translate="no">{text("delivery_notes")}</span>
          </span>
        )}
        <span className="text-sm">
          🛵 <span>Rider:</span>{" "}
          <strong translate={text("rider_name") ? "no" : undefined}>
            {text("rider_name") || "Awaiting Rider Assignment"}
          </strong>{" "}
          · <span>Status:</span> {(text("rider_status") || "unassigned").toUpperCase()}
          {text("rider_eta_min") && <span>{` · ETA ${text("rider_eta_min")} min`}</span>}
        </span>
        {isOverdue(order, now) && (
          <strong className="text-danger">⚠ Prep overdue · Rider waiting</strong>
        )}
        <Dishes order={order} restaurant={restaurant} />
      </button>
      <PartnerFaults order={order} restaurant={restaurant} className="mx-3 mb-3" />
      <Actions order={order} isWaiting={isWaiting} {...actions} />
    </article>
  );
}

function PaymentChip({ isCancelled, mode }: { isCancelled: boolean; mode: string }) {
  if (isCancelled) return <span className="chip uppercase">Paid Online · Refunded</span>;
  // "COD" and "cod" both match; any other mode, an empty one included, gets the chip for paid
  // online.
  return mode.toLowerCase() === "cod" ? (
    <span className="chip tone-danger">💵 COD</span>
  ) : (
    <span className="chip tone-success uppercase">✓ Paid Online</span>
  );
}

function Dishes({ order, restaurant }: Pick<Props, "order" | "restaurant">) {
  const { order_items: lines, total } = order;
  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);
  // The names carry the quantities, while the number in front counts lines: 2 coffees and 1 thali
  // read "2 items: 2× Coffee, 1× Thali".
  const names = lines.map(({ qty, name }) => `${qty}× ${name}`).join(", ");
  // A cancelled order shows its dishes and the sum from orderDisplayTotal struck through, with the
  // reason beside it. Any other shows the stored total.
  const isCancelled = order.status === "cancelled";
  return (
    <span className="[overflow-wrap:anywhere]">
      <strong>{`${lines.length} ${lines.length === 1 ? "item" : "items"}:`}</strong>{" "}
      <span translate="no" className={isCancelled ? "line-through" : ""}>
        {names}
      </span>{" "}
      {isCancelled ? (
        <span>
          (<s>{money(orderDisplayTotal(order, lines))}</s> · <span>{cancelReasonText(order)}</span>)
        </span>
      ) : (
        <strong>({money(total)})</strong>
      )}
    </span>
  );
}

type ActionProps = Pick<Props, "order" | "isBusy" | "onUpdate" | "onOpenOrder"> & {
  isWaiting: boolean;
};

function Actions({ order, isWaiting, isBusy, onUpdate, onOpenOrder }: ActionProps) {
  const { status } = order;
  // The question and its dialog come from one hook. The dialog is rendered for placed orders, the
  // same ones that offer Reject.
  const { mayReject, dialog } = useRejection();
  // The rest arguments are those of onUpdate, so the types check them. The handover passes "paid",
  // "picked_up" after label and look, and a click calls onUpdate("paid", "picked_up").
  const step = (label: string, look: string, ...change: Parameters<typeof onUpdate>) => (
    <button
      type="button"
      className={`btn ${look}`}
      disabled={isBusy}
      onClick={() => onUpdate(...change)}
    >
      {label}
    </button>
  );
  const isPlaced = status === "placed";
  async function reject() {
    // Nothing is sent unless mayReject resolves to a yes, so the order stays placed when staff
    // back out.
    if (await mayReject(order)) onUpdate("cancelled", undefined, "Rejected at restaurant POS");
  }
  // A placed order gets start, ready and reject; a preparing one gets ready; a ready one gets the
  // handover. With another status and no onOpenOrder the row has no children, and empty:hidden
  // takes its padding away.
  return (
    <div className="flex flex-wrap gap-2 px-3 pb-3 empty:hidden">
      {isPlaced && dialog}
      {isPlaced &&
        step(isWaiting ? "✓ Accept & Prep" : "▶ Start Prep", "tone-info-solid", "preparing")}
      {(isPlaced || status === "preparing") && step("✓ Mark Ready", "btn-success", "ready")}
      {status === "ready" && step("🛵 Handover to Rider", "btn-success", "paid", "picked_up")}
      {isPlaced && (
        <button type="button" className="btn text-danger" disabled={isBusy} onClick={reject}>
          ✕ Reject
        </button>
      )}
      {onOpenOrder && (
        <button
          type="button"
          className="btn btn-ghost ms-auto"
          title="Open in POS order editor"
          onClick={onOpenOrder}
        >
          Open POS ➔
        </button>
      )}
    </div>
  );
}
