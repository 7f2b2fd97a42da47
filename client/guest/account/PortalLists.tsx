/*
 * Draws the four lists of a guest's account: past orders, discount offers, coupons and points
 * history. Each component gets its entries as props and returns an EmptyState for an empty array,
 * else one card or row for each entry. Amounts go through the money function that is passed in,
 * and times are written in the given timezone rather than that of the phone. Only CouponList has
 * state, for the short mark after a code was copied.
 */
import { useEffect, useState } from "react";
import { copyText } from "../../core/device/copy-text";
import { EmptyState } from "../../core/ui/EmptyState";
import { formatVenueDateTime } from "../../core/venue-time";
import { DealCard } from "../table/DealCard";
import { COUPON_USES, couponLimits, ORDER_STATUS_CHIPS } from "./portal";
import type { CustomerPortalData, GuestCoupon, PastOrder, PointsEntry } from "./queries";

type Money = (amount: number) => string;
/**
 * Shared by orders and points history; the end date of a coupon gets its own pattern in
 * couponLimits.
 */
const MOMENT = "yyyy-MM-dd HH:mm";

type OrdersProps = { orders: readonly PastOrder[]; money: Money; timezone: string };

export function OrderList({ orders, money, timezone }: OrdersProps) {
  if (orders.length === 0) {
    return <EmptyState icon="🧾" title="No past orders recorded under this account yet." />;
  }
  // The amount beside an item is the total of its line and is not multiplied by the quantity
  // again: a quantity of 2 with a total of 300 shows 2× and the price 300.
  return (
    <ul className="grid gap-3">
      {orders.map((order) => {
        // If a status arrives that the table of chips does not have, this is undefined; the chip
        // then shows the raw status without a tone instead of failing.
        const status = ORDER_STATUS_CHIPS[order.status];
        return (
          <li key={order.id} className="grid gap-2 rounded-2xl border border-line p-4">
            <p className="flex flex-wrap justify-between gap-x-3">
              <b>Order #{order.order_no}</b>
              <span className="text-muted text-sm">
                {formatVenueDateTime(order.created_at, timezone, MOMENT)}
              </span>
            </p>
            <ul>
              {order.items.map(({ qty, name, total }, place) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: an old bill's lines stay in their places
                <li key={place} className="flex justify-between gap-3 text-sm">
                  <span translate="no" className="min-w-0 [overflow-wrap:anywhere]">
                    {qty}× {name}
                  </span>
                  <span>{money(total)}</span>
                </li>
              ))}
            </ul>
            <p className="flex flex-wrap items-center gap-2">
              <span data-meaning="state" className={`chip ${status?.tone ?? ""}`}>
                {status?.text ?? order.status}
              </span>
              {order.loyalty_points_used > 0 && (
                <span className="chip tone-loyalty">⭐ {order.loyalty_points_used} pts used</span>
              )}
              <b className="ml-auto text-lg">{money(order.total)}</b>
            </p>
          </li>
        );
      })}
    </ul>
  );
}

/**
 * Other values of applies_to are shown as selected dishes.
 */
const SCOPES: Record<string, string> = { all: "Entire Menu", category: "Category" };
type OffersProps = {
  offers: CustomerPortalData["offers"];
  /**
   * Used only to look up ids. An active offer that is not among the offers is not drawn, because
   * the list walks through the offers.
   */
  active: CustomerPortalData["active_offers"];
  money: Money;
};

export function OfferList({ offers, active, money }: OffersProps) {
  if (offers.length === 0) {
    return (
      <EmptyState
        icon="🏷️"
        title="No special discount offers currently scheduled. Check back soon for exciting weekly deals and promotions!"
      />
    );
  }
  // An offer stays in the list whether it is running or not; the match by id only tells DealCard
  // which of the two it is.
  return (
    <div className="grid gap-3">
      {offers.map((offer) => (
        <DealCard
          key={offer.id}
          offer={offer}
          isActive={active.some(({ id }) => id === offer.id)}
          money={money}
        >
          {offer.description && <p className="mt-2 text-sm">{offer.description}</p>}
          <p className="mt-1 text-muted text-sm">
            Scope: <span>{SCOPES[offer.applies_to] ?? "Selected Dishes"}</span>
          </p>
        </DealCard>
      ))}
    </div>
  );
}

type CouponsProps = { coupons: readonly GuestCoupon[]; money: Money; timezone: string };
/**
 * How long a button says that its code was copied, in milliseconds.
 */
const COPIED_MS = 2_500;

export function CouponList({ coupons, money, timezone }: CouponsProps) {
  // The id of one coupon, not a flag for each, so copying a second code takes the mark from the
  // first.
  const [copied, setCopied] = useState<string | null>(null);
  // Copying another code changes the id, and the cleanup stops the old timer before a new one
  // starts; without it, the first timer would remove the second mark too early. The cleanup also
  // runs when the list leaves the page. Copying the same code again leaves the id as it is, so the
  // first timer goes on.
  useEffect(() => {
    if (!copied) return;
    const timer = setTimeout(() => setCopied(null), COPIED_MS);
    return () => clearTimeout(timer);
  }, [copied]);

  // This return has to stay below the hooks, since the list can become empty between two renders.
  if (coupons.length === 0) {
    return <EmptyState icon="🎟" title="No active promotional coupons available right now." />;
  }
  // A value of 10 reads as 10% for the kind "percent"; any other kind is taken as an amount of
  // money. A coupon without a usage scope gets no chip for it.
  return (
    <ul className="grid gap-3">
      {coupons.map((coupon) => (
        <li key={coupon.id} className="grid gap-2 rounded-2xl border border-line border-dashed p-4">
          <p className="flex flex-wrap items-center gap-2">
            <b translate="no" className="text-lg tracking-wide">
              {coupon.code}
            </b>
            <span className="chip tone-success">
              {coupon.kind === "percent" ? `${coupon.value}% OFF` : `−${money(coupon.value)} OFF`}
            </span>
            {coupon.usage_scope && <span className="chip">{COUPON_USES[coupon.usage_scope]}</span>}
          </p>
          {coupon.description && <p className="text-sm">{coupon.description}</p>}
          <p className="text-muted text-sm">{couponLimits(coupon, money, timezone)}</p>
          <button
            type="button"
            className="btn"
            onClick={async () => {
              // The mark is set only if copyText reports success, so a failed copy leaves the
              // label unchanged.
              if (await copyText(coupon.code)) setCopied(coupon.id);
            }}
          >
            {copied === coupon.id ? "✓ Copied" : "Copy Code"}
          </button>
        </li>
      ))}
    </ul>
  );
}

type PointsProps = { entries: readonly PointsEntry[]; timezone: string };

export function PointsList({ entries, timezone }: PointsProps) {
  if (entries.length === 0) {
    return <EmptyState icon="⭐" title="No points history recorded yet." />;
  }
  // Entries carry no id, so the place in the list serves as key. A negative delta brings its own
  // minus sign and only the plus is added by hand: 30 becomes "+30 pts", -50 becomes "-50 pts".
  return (
    <ul>
      {entries.map(({ reason, created_at, delta }, place) => (
        <li
          // biome-ignore lint/suspicious/noArrayIndexKey: two entries may be alike
          key={place}
          className="flex items-center justify-between gap-3 border-line border-b py-3"
        >
          <div className="min-w-0">
            <p className="font-semibold">{reason}</p>
            <p className="text-muted text-sm">
              {formatVenueDateTime(created_at, timezone, MOMENT)}
            </p>
          </div>
          <b className={`shrink-0 ${delta > 0 ? "text-success" : "text-danger"}`}>
            {delta > 0 ? `+${delta} pts` : `${delta} pts`}
          </b>
        </li>
      ))}
    </ul>
  );
}
