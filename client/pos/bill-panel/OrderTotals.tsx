/*
 * Shows the total of an order in large type and beneath it a line of small remarks on tax,
 * discounts and payments. The figures are taken from `till.view` and from the order; worked out
 * here are just the sum of the happy hour discounts and the amount paid in excess. The remarks on
 * payment are for open orders and vanish once the bill is closed.
 */
import { formatMoney, roundMoney } from "../../core/money";
import { isOnlineOrder } from "../../core/orders/order-channels";
import { orderDisplayTotal } from "../../core/orders/order-payments";
import { hasTaxOnTop } from "../order/lines";
import type { TillOrder } from "../order/queries";
import type { Till } from "../till/use-till";

export function OrderTotals({ till, order }: { till: Till; order: TillOrder }) {
  const { view, restaurant } = till;
  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);
  const isCancelled = order.status === "cancelled";
  // Summed over the full set of lines, as happy hour is kept per line and not in the order's
  // `discount_total`, which has its own remark.
  const happyHour = view.lines.reduce((sum, line) => sum + line.happy_hour_discount, 0);
  // Kinds that don't apply become `false` and are filtered out: a coupon with points reads "🎟
  // Coupon + ⭐ Points discount". If none applies but `discount_total` is above 0, plain "discount"
  // remains.
  const discountKind = [
    order.coupon_discount > 0 && "🎟 Coupon",
    order.loyalty_discount > 0 && "⭐ Points",
    order.manual_discount > 0 && "％ Manual",
  ];
  // A dish was voided after others had paid.
  const isOverpaid = !isOnlineOrder(order) && view.paid > view.total;

  // One line with tax on top is enough for "+ tax" instead of "incl. tax". With 50 paid on a total
  // of 40 the remark says 10 too much; with 15 paid on an order of 40 that isn't settled it gives
  // both the paid and the due amount.
  return (
    <div className="grid gap-0.5 border-line border-t px-4 py-2">
      <p className="flex items-baseline justify-between gap-3">
        <span className="font-bold text-lg">{isCancelled ? "Cancelled Total" : "Total"}</span>
        <output
          aria-label="Total"
          className={`font-extrabold text-3xl ${isCancelled ? "text-muted line-through" : ""}`}
        >
          {money(isCancelled ? orderDisplayTotal(order, view.lines) : view.total)}
        </output>
      </p>
      <div className="flex flex-wrap justify-between gap-x-3 text-muted text-sm">
        <span>
          {view.lines.some(hasTaxOnTop) ? "+ tax" : "incl. tax"} {money(view.tax)}
        </span>
        {happyHour > 0 && <span>🍹 Happy Hour −{money(happyHour)}</span>}
        {order.discount_total > 0 && (
          <span>
            {discountKind.filter(Boolean).join(" + ")} discount −{money(order.discount_total)}
          </span>
        )}
        {!view.isClosed && view.isPaid && (
          <span className="text-success">
            {isOnlineOrder(order) ? "✓ Paid Online" : "✓ Paid"} · {money(0)} due
          </span>
        )}
        {!view.isClosed && isOverpaid && (
          <span className="font-semibold text-warning">
            {money(roundMoney(view.paid - view.total))} too much: owed to the guest once the bill is
            closed
          </span>
        )}
        {!view.isClosed && !view.isPaid && view.paid > 0 && (
          <span className="font-semibold text-ink">
            paid {money(view.paid)} · due {money(view.due)}
          </span>
        )}
      </div>
    </div>
  );
}
