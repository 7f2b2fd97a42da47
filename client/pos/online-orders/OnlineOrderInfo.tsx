/*
 * Renders three separate pieces of the till screen for an order that came in online: who the guest
 * is, what staff still have to do, and which dishes were taken off. The pieces share no state:
 * each works out its facts with viewOnlineOrder from the props it gets, so they agree as long as
 * they are given the same ones. For an order that isn't direct they stay empty, except that the
 * tasks piece hands it to PartnerFaults. Once a direct order is closed, its tasks and removed
 * dishes go, while the guest's details and the refunds stay.
 */
import { formatMoney } from "../../core/money";
import { metaText } from "../../core/orders/order-meta";
import { PartnerFaults } from "../../kitchen";
import type { OrderProps } from "../till/capability";
import { viewOnlineOrder } from "./online-order";

/** Who waits at home for this order. */
export function OnlineOrderInfo(props: OrderProps) {
  const { order, restaurant } = props;
  const online = viewOnlineOrder(props);
  if (!online.isDirect) return null;
  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);
  // An empty text counts as missing, here and for the notes: the phone link and the notes line are
  // then left out, while name and address get a fallback text.
  const phone = metaText(order, "customer_phone");
  const notes = metaText(order, "delivery_notes");
  return (
    <div
      className="grid gap-1 border-line border-b px-3 py-2 text-sm"
      data-testid="pos-direct-online-info"
    >
      <p className="[overflow-wrap:anywhere]">
        👤 <span translate="no">{metaText(order, "customer_name") || "Online Customer"}</span>
        {phone && (
          <>
            {" · 📞 "}
            <a className="font-semibold underline" href={`tel:${phone}`} translate="no">
              {phone}
            </a>
          </>
        )}
      </p>
      <p className="[overflow-wrap:anywhere]">
        {online.isPickup ? (
          "🛍️ Self Pickup at Restaurant"
        ) : (
          <>
            📍 Delivery:{" "}
            <span translate="no">
              {metaText(order, "delivery_address") || "Address not provided"}
            </span>
          </>
        )}
      </p>
      {notes && (
        <p translate="no" className="[overflow-wrap:anywhere]">
          📝 {notes}
        </p>
      )}
      {online.refunded > 0 && (
        <p>
          💸 Refunded so far: {money(online.refunded)} (Originally paid {money(online.paid)})
        </p>
      )}
    </div>
  );
}

/** What staff have to do about it. Below the dishes, which they look at first. */
export function OnlineOrderTasks(props: OrderProps) {
  const { view, restaurant } = props;
  const online = viewOnlineOrder(props);
  if (!online.isDirect) {
    // Returned before the check for a closed order, so a partner's order keeps this block after it
    // is closed.
    return <PartnerFaults order={props.order} restaurant={restaurant} className="m-3" />;
  }
  // The refund due is already 0 for a closed order; this line is what keeps the confirmation
  // banner away too.
  if (view.isClosed) return null;
  return (
    <div className="grid gap-1 p-3 text-sm empty:hidden">
      {online.needsConfirmation && (
        <p
          className="tone-warning rounded-xl px-3 py-2"
          data-testid="pos-direct-online-confirm-banner"
        >
          <strong>🛎️ Needs Waiter Confirmation:</strong> Customer already paid online. Verify the
          items — if any dish is missing, remove it to refund the difference before sending to
          Kitchen.
        </p>
      )}
      {online.refundDue > 0 && (
        <p
          className="tone-danger rounded-xl px-3 py-2 font-semibold"
          data-testid="pos-direct-online-refund-due"
        >
          💸 Missing item removed — Refund due to customer:{" "}
          {formatMoney(online.refundDue, restaurant.currency, restaurant.locale)}
        </p>
      )}
    </div>
  );
}

/** Below the dishes that are left. */
export function RemovedItems(props: OrderProps) {
  const { restaurant, view } = props;
  // An order without removed dishes gives an empty list and renders nothing. A dish without
  // line_total shows no amount, but one with a total of 0 does.
  const { isDirect, removed } = viewOnlineOrder(props);
  if (!isDirect || view.isClosed) return null;
  return removed.map(({ qty, name, line_total }) => (
    <li
      key={name}
      className="flex items-center gap-2 border-line border-b px-3 py-2 text-muted text-sm line-through"
    >
      <span className="min-w-0 flex-1">
        {qty}× <span translate="no">{name}</span> (removed — missing)
      </span>
      {line_total !== undefined && (
        <span>−{formatMoney(line_total, restaurant.currency, restaurant.locale)}</span>
      )}
    </li>
  ));
}
