/*
 * Draws the head of the bill: title, number, age and status, the badges for step and payment, and
 * below them the notices that need attention. The notices are small components that look at the
 * same `till` or `order` and return null when they have nothing to say, so `OrderHeader` can list
 * them without conditions. Nothing is stored here; taps go to functions of `till`, which open a
 * dialog, show the menu or approve guests' dishes.
 */
import { formatMoney } from "../../core/money";
import { channelIcon } from "../../core/orders/order-channels";
import { metaText } from "../../core/orders/order-meta";
import { cancelReasonText } from "../../core/orders/order-payments";
import { PlusSign } from "../../core/ui/PlusSign";
import { formatMinutesCompact, minutesSince } from "../../core/venue-time";
import { CustomerDetailsDialog } from "../guests/CustomerDetailsDialog";
import { GuestOfBill } from "../guests/GuestOfBill";
import { NotesOnGuests } from "../guests/NotesOnGuests";
import { orderTitle, statusWords } from "../order/names";
import { quantityOf } from "../order/order-view";
import type { TillOrder } from "../order/queries";
import { orderProps, type Till } from "../till/use-till";
import { PaymentChip } from "./PaymentChip";

/**
 * `now` is handed in and not read from the clock here, so the age of the order moves on when the
 * parent passes a newer value.
 */
type Props = { till: Till; order: TillOrder; now: number };

/** Whose order this is and what it waits for. A capability's line stands below the badges: `<Its {...orderProps(till, order)} />`. */
export function OrderHeader({ till, order, now }: Props) {
  const { view } = till;
  // Without a name the second line ends after the status, with no dangling dot.
  const guest = metaText(order, "customer_name");
  // Counted from `opened_at` for closed orders too, so this is the time since opening and not how
  // long the order took.
  const openFor = formatMinutesCompact(minutesSince(order.opened_at, now));
  // The pencil for customer details needs an open order whose channel is exactly `takeaway` or
  // `delivery`; the anchors in the pattern keep longer channel names out. "Cancelled" takes the
  // place of the step badge, so the two never stand side by side. The hint to pay before the
  // kitchen needs both drafts and an amount due, and goes away as soon as one of them is gone.
  return (
    <header className="grid grid-cols-1 gap-2 border-line border-b px-3 py-2.5">
      <div className="flex items-center gap-2.5">
        <span className="text-2xl">{channelIcon(order.channel)}</span>
        <div className="min-w-0 flex-1">
          <h2 className="flex items-baseline gap-2">
            <span className="truncate font-extrabold text-xl leading-tight">
              {orderTitle(order)}
            </span>
            <span className="text-muted">#{order.order_no}</span>
          </h2>
          <p className="truncate text-muted text-sm">
            {openFor} open · {statusWords(order.status)}
            {guest && ` · ${guest}`}
          </p>
        </div>
        {!view.isClosed && /^(takeaway|delivery)$/.test(order.channel) && (
          <button
            type="button"
            className="btn btn-sm"
            aria-label="Customer details"
            onClick={() => till.openOnOrder(CustomerDetailsDialog)}
          >
            ✎
          </button>
        )}
        <button type="button" className="btn btn-sm lg:hidden" onClick={till.showMenu}>
          <PlusSign /> Items
        </button>
      </div>
      {!view.isClosed && <NotesOnGuests order={order} />}
      <div className="flex flex-wrap gap-1.5" data-testid="pos-workflow-rule">
        {order.status === "cancelled" ? (
          <span className="chip tone-danger" data-testid="pos-order-cancelled-badge">
            ✕ Order Cancelled
          </span>
        ) : (
          view.step && (
            <span className={`chip ${view.step.tone}`}>
              Step {view.step.number} · {view.step.name}
            </span>
          )
        )}
        <PaymentChip order={order} view={view} />
      </div>
      {order.status === "cancelled" && (
        <div role="alert" className="tone-danger rounded-xl px-3 py-2 text-sm">
          <strong>✕ This order was cancelled</strong>
          <p>{cancelReasonText(order)} — kitchen preparation stopped.</p>
        </div>
      )}
      {!view.isClosed && view.isPayFirst && view.drafts.length > 0 && view.due > 0 && (
        <p className="text-sm text-warning">
          Pay before kitchen: collect payment as you send this order.
        </p>
      )}
      <QrApproval till={till} />
      <HappyHourNotice till={till} />
      <GuestOfBill {...orderProps(till, order)} />
      <DeliveryAddress order={order} />
    </header>
  );
}

/** What guests ordered from their phones waits here for a waiter. */
function QrApproval({ till: { view, isBusy, approveAndSend } }: { till: Till }) {
  // Taken from the guests' drafts alone, apart from what staff have tapped in: a count of 1 reads
  // "1 QR item", 3 reads "3 QR items".
  const waiting = quantityOf(view.qrDrafts);
  // A closed order can't be approved any more, so its leftover drafts raise no banner.
  if (view.isClosed || waiting === 0) return null;
  // `approveAndSend` was taken out of `till` and is called by the button without it, so it must
  // not rely on `this`. It also gets the click event as its first argument, which matters if it is
  // ever given a parameter.
  return (
    <section
      aria-label="QR order approval"
      data-testid="pos-qr-approval-banner"
      className="tone-warning flex items-center gap-3 rounded-xl px-3 py-2"
    >
      <strong className="flex-1 text-sm">
        {waiting} QR {waiting === 1 ? "item" : "items"} waiting for waiter approval
      </strong>
      <button
        type="button"
        className="btn btn-success btn-sm"
        disabled={isBusy}
        onClick={approveAndSend}
      >
        Approve & send
      </button>
    </section>
  );
}

/**
 * Tells staff that a happy hour is running and what it takes off. The discount itself isn't worked
 * out here.
 */
function HappyHourNotice({ till: { view, happyHour, restaurant } }: { till: Till }) {
  // New dishes can't join a closed order, so the notice would be of no use there.
  if (!happyHour || view.isClosed) return null;
  // `discount_type` decides how `discount_value` reads: 20 with `percent` shows "−20%", with
  // another type it is an amount in the restaurant's currency. `end_time` is cut to five
  // characters, so "18:30:00" shows as "18:30"; without an end time the "until" part is left out.
  const { name, end_time, banner_message, discount_type, discount_value } = happyHour;
  return (
    <div className="tone-loyalty flex items-center gap-2.5 rounded-xl px-3 py-2 text-sm">
      <span className="text-xl">🍹</span>
      <div className="min-w-0 flex-1">
        <strong>Happy Hour Active</strong>
        {end_time && ` until ${end_time.slice(0, 5)}`}: {name}
        <p className="truncate">
          {banner_message || "Items ordered now are automatically discounted"}
        </p>
      </div>
      <strong>
        −
        {discount_type === "percent"
          ? `${discount_value}%`
          : formatMoney(discount_value, restaurant.currency, restaurant.locale)}
      </strong>
    </div>
  );
}

/**
 * Shows the rider's destination, with the phone number behind it if there is one.
 */
function DeliveryAddress({ order }: { order: TillOrder }) {
  const address = metaText(order, "address");
  const phone = metaText(order, "phone");
  // An address alone isn't enough: an order that has one but runs on another channel shows
  // nothing. A delivery without an address shows nothing either, even if a phone number is known.
  if (order.channel !== "delivery" || !address) return null;
  return (
    <p className="text-sm">
      🛵 {address}
      {phone && ` · ${phone}`}
    </p>
  );
}
