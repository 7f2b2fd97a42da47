/*
 * Shows one past order of a guest as a row that opens to its bill. The head is drawn from the
 * order already at hand, while `Bill` asks for the lines and totals by order id through
 * `useOrderLines`. The parent holds which row is open and passes it in as `isOpen`, so the row
 * keeps no state of its own.
 */
import { formatMoney } from "../../core/money";
import { channelIcon } from "../../core/orders/order-channels";
import { metaText } from "../../core/orders/order-meta";
import { isPlainObject } from "../../core/plain-object";
import { useRestaurant } from "../../core/session/app-context";
import { ErrorState } from "../../core/ui/ErrorState";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { formatVenueDateTime } from "../../core/venue-time";
import type { GuestOrder } from "../profiles/profile";
import { useOrderLines } from "../profiles/queries";

type Props = {
  order: GuestOrder;
  /**
   * Label of the table. Without one, the chip names the order's channel instead.
   */
  table: string | undefined;
  isOpen: boolean;
  onToggle: () => void;
};

export function GuestOrderHistoryRow({ order, table, isOpen, onToggle }: Props) {
  const { currency, locale, timezone } = useRestaurant();
  // Written in the restaurant's time zone, so the hour does not depend on where the screen is.
  const when = formatVenueDateTime(order.opened_at, timezone, "EEEE, dd MMM yyyy · HH:mm");
  // Decides whether the partner's chip appears: an order without an aggregator in its meta has
  // none.
  const partner = metaText(order, "aggregator");
  return (
    <ExpandableListRow
      open={isOpen}
      onToggle={onToggle}
      summary={
        <span className="grid gap-0.5">
          <span className="flex flex-wrap items-center gap-2">
            <strong>
              {channelIcon(order.channel)} Order #{order.order_no}
            </strong>
            <span className="chip">{table ? `Table ${table}` : order.channel}</span>
            {partner && (
              <span className="chip" translate="no">
                {partner.toUpperCase()} #{metaText(order, "aggregator_order_id")}
              </span>
            )}
          </span>
          <span className="text-muted text-sm">
            <span>{when}</span>
            {order.guest_count > 1 && <span> · Party of {order.guest_count}</span>}
          </span>
        </span>
      }
      amount={formatMoney(order.total, currency, locale)}
      amountNote={order.status === "paid" ? "✓ Paid" : order.status}
    >
      <Bill order={order} />
    </ExpandableListRow>
  );
}

function Bill({ order }: { order: GuestOrder }) {
  const { currency, locale } = useRestaurant();
  const { data: bill, error, refetch } = useOrderLines(order.id);
  // The error is tested before the missing bill. After a failed first load both hold, and the
  // other order would leave the loading rows standing with no way to retry.
  if (error) return <ErrorState error={error} onRetry={refetch} />;
  if (!bill) return <LoadingRows />;
  const money = (amount: number) => formatMoney(amount, currency, locale);
  // Read from the meta of the fetched bill, not from that of the order in the list.
  const address = metaText(bill, "delivery_address");
  // A line shows its unit price times its quantity, so 2 at 4.50 read 9.00; extras are listed by
  // name without an amount. Discount and tip appear only above zero, while subtotal, tax and total
  // are shown even when they are zero. The status that picks "Total Paid:" comes from `order`, the
  // amounts from `bill`.
  return (
    <div className="grid gap-3">
      {bill.order_items.length === 0 && (
        <p className="text-muted">No individual line items stored for this ticket.</p>
      )}
      <ul className="grid gap-1">
        {bill.order_items.map((line) => (
          <li key={line.id} className="flex gap-3" translate="no">
            <span className="flex-1">
              {line.qty}x {line.name}
              <span className="block text-muted text-sm">{extrasOf(line.modifiers)}</span>
            </span>
            <span>{money(line.unit_price * line.qty)}</span>
          </li>
        ))}
      </ul>
      <dl className="grid grid-cols-[1fr_auto] gap-x-3 border-line border-t pt-2">
        <dt>Subtotal:</dt>
        <dd className="text-end">{money(bill.subtotal)}</dd>
        {bill.discount_total > 0 && (
          <>
            <dt>Discount ({bill.discount_reason || "Promo / Coupon"}):</dt>
            <dd className="text-end">- {money(bill.discount_total)}</dd>
          </>
        )}
        <dt>Tax / VAT:</dt>
        <dd className="text-end">{money(bill.tax_total)}</dd>
        {bill.tip_total > 0 && (
          <>
            <dt>Tip:</dt>
            <dd className="text-end">{money(bill.tip_total)}</dd>
          </>
        )}
        <dt className="font-bold">{order.status === "paid" ? "Total Paid:" : "Total:"}</dt>
        <dd className="text-end font-bold">{money(bill.total)}</dd>
      </dl>
      {address && (
        <p>
          📍 Delivery Destination: <span translate="no">{address}</span>
        </p>
      )}
    </div>
  );
}

/**
 * `modifiers` has no known shape, so anything but an array gives an empty text and entries that
 * are not plain objects are dropped. Two entries named Cheese and Bacon read "+ Cheese, Bacon".
 */
function extrasOf(modifiers: unknown): string {
  const names = Array.isArray(modifiers)
    ? modifiers.filter(isPlainObject).map(({ name }) => String(name))
    : [];
  return names.length ? `+ ${names.join(", ")}` : "";
}
