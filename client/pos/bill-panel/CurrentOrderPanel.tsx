import { Link } from "react-router";
import { formatMoney } from "../../core/money";
import { CHANNEL_ICONS } from "../../core/orders/order-channels";
import { cancelReasonText } from "../../core/orders/order-payments";
import { PlusSign } from "../../core/ui/PlusSign";
import { formatMinutesCompact, minutesSince } from "../../core/venue-time";
import { metaText, orderTitle, statusWords } from "../order/names";
import { quantityOf } from "../order/order-view";
import type { TillOrder } from "../order/queries";
import type { Till } from "../till/use-till";
import { OrderActions } from "./OrderActions";
import { OrderLines } from "./OrderLines";
import { OrderTotals } from "./OrderTotals";
import { PaymentChip } from "./PaymentChip";

type Props = { till: Till; now: number };

/** The bill that is being built. */
export function CurrentOrderPanel({ till, now }: Props) {
  const { order } = till;
  return (
    <section
      aria-label="Current order"
      className={`flex min-h-0 flex-col bg-surface lg:w-[22.5rem] lg:border-line lg:border-s min-[87rem]:w-[25rem] ${till.showsCart ? "flex-1 lg:flex-none" : "max-lg:hidden"}`}
    >
      {order ? (
        <>
          <OrderHeader till={till} order={order} now={now} />
          <OrderLines till={till} order={order} />
          <OrderTotals till={till} order={order} />
          <OrderActions till={till} order={order} />
        </>
      ) : (
        <NoOrder till={till} />
      )}
      <footer className="flex justify-center gap-1 border-line border-t py-1 max-sm:hidden">
        <button
          type="button"
          className="btn btn-ghost btn-sm"
          title="Open Live & Historical Incoming Payments pop-up"
          onClick={() => till.open("money")}
        >
          💸 Payments
        </button>
        <Link
          className="btn btn-ghost btn-sm"
          title="Open full Live & Historical Payments page"
          to="/payments"
        >
          Full Page ↗
        </Link>
      </footer>
    </section>
  );
}

function NoOrder({ till }: { till: Till }) {
  const { view } = till;
  if (till.isLoading) return <p className="m-auto text-muted">Loading…</p>;
  return (
    <div className="m-auto grid max-w-72 justify-items-center gap-3 p-6 text-center">
      <span className="text-5xl">🧾</span>
      <h2 className="font-bold text-xl">No order open</h2>
      <p className="text-muted">Tap a dish, or start an order.</p>
      <button type="button" className="btn btn-primary btn-op" onClick={() => till.open("new")}>
        <PlusSign /> New order
      </button>
      <div
        data-testid="pos-workflow-rule"
        className={`mt-3 rounded-xl px-4 py-3 text-sm ${view.isPayFirst ? "tone-warning" : "tone-neutral"}`}
      >
        <strong>
          💳 {view.isPayFirst ? "Pay before kitchen" : (view.timing?.label ?? "Pay at the end")}
        </strong>
        {view.isPayFirst && <p>Payment is collected when sending orders to the kitchen.</p>}
      </div>
    </div>
  );
}

function OrderHeader({ till, order, now }: Props & { order: TillOrder }) {
  const { view, restaurant, happyHour } = till;
  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);
  const isOpen = !view.isClosed;
  const guest = metaText(order, "customer_name");
  const address = metaText(order, "address");
  const phone = metaText(order, "phone");
  const waiting = quantityOf(view.qrDrafts);
  const openFor = formatMinutesCompact(minutesSince(order.opened_at, now));

  return (
    <header className="grid gap-2 border-line border-b px-3 py-2.5">
      <div className="flex items-center gap-2.5">
        <span className="text-2xl">{CHANNEL_ICONS[order.channel] ?? "🧾"}</span>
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
        <button type="button" className="btn btn-sm lg:hidden" onClick={till.showMenu}>
          <PlusSign /> Items
        </button>
      </div>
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
      {isOpen && view.isPayFirst && view.drafts.length > 0 && view.due > 0 && (
        <p className="text-sm text-warning">
          Pay before kitchen: collect payment as you send this order.
        </p>
      )}
      {isOpen && waiting > 0 && (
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
            disabled={till.isBusy}
            onClick={till.approveAndSend}
          >
            Approve & send
          </button>
        </section>
      )}
      {happyHour && isOpen && (
        <div className="tone-loyalty flex items-center gap-2.5 rounded-xl px-3 py-2 text-sm">
          <span className="text-xl">🍹</span>
          <div className="min-w-0 flex-1">
            <strong>Happy Hour Active</strong>
            {happyHour.end_time && ` until ${happyHour.end_time.slice(0, 5)}`}: {happyHour.name}
            <p className="truncate">
              {happyHour.banner_message || "Items ordered now are automatically discounted"}
            </p>
          </div>
          <strong>
            −
            {happyHour.discount_type === "percent"
              ? `${happyHour.discount_value}%`
              : money(happyHour.discount_value)}
          </strong>
        </div>
      )}
      {order.channel === "delivery" && address && (
        <p className="text-sm">
          🛵 {address}
          {phone && ` · ${phone}`}
        </p>
      )}
    </header>
  );
}
