/*
 * Lets staff put a coupon on an order or take it off. It shows one of three views: a notice while
 * Happy Hour rules coupons out, the applied discount with a remove button, or a code field above
 * the list of available coupons. A typed code and a tapped row both end in onApply; the change
 * itself is left to the caller, who also supplies isBusy and the money format.
 */
import { useState } from "react";
import type { Row } from "../../../backend/schema";
import { entryOf } from "../../core/plain-object";
import { submits } from "../../core/ui/submits";
import type { HappyHour } from "../../floor";
import type { TillOrder } from "../order/queries";
import { HappyHourBan } from "./HappyHourBan";
import { type AvailableCoupon, useAvailableCoupons } from "./queries";

type Props = {
  order: TillOrder;
  happyHour: HappyHour | null;
  isBusy: boolean;
  money: (amount: number) => string;
  onApply: (code: string) => void;
  onRemove: () => void;
};

export function CouponTab({ order, happyHour, isBusy, money, onApply, onRemove }: Props) {
  const [code, setCode] = useState("");
  // Called before the early returns below, because React needs the same hooks in the same order on
  // each render.
  const coupons = useAvailableCoupons(order);

  // Comes before the check for an applied coupon, so the notice wins when both hold. With no Happy
  // Hour, or one that allows coupons, the tab goes on as usual.
  if (happyHour && !happyHour.allow_coupons) {
    return (
      <HappyHourBan happyHour={happyHour}>
        Coupons cannot be applied while Happy Hour is active as per restaurant policy.
      </HappyHourBan>
    );
  }
  // The code field and the list are not shown while a discount is in place, so here a coupon has
  // to be removed before another can be entered.
  if (order.coupon_discount > 0) {
    return (
      <div className="tone-success flex flex-wrap items-center justify-between gap-3 rounded-xl px-4 py-3">
        <strong>🎟 A coupon is applied: −{money(order.coupon_discount)}</strong>
        <button type="button" className="btn" disabled={isBusy} onClick={onRemove}>
          Remove coupon
        </button>
      </div>
    );
  }
  // The field turns letters into capitals as they are typed, and submitting also trims the ends: "
  // save10 " is sent as "SAVE10". A code made of spaces sends nothing. Tapping a row passes its
  // code on unchanged.
  return (
    <div className="grid gap-3">
      <form
        className="flex gap-2"
        onSubmit={submits(() => code.trim() && onApply(code.trim().toUpperCase()))}
      >
        <input
          // biome-ignore lint/a11y/noAutofocus: guests read their code out
          autoFocus
          className="input flex-1"
          aria-label="Coupon code"
          autoComplete="off"
          placeholder="Enter coupon code"
          value={code}
          onChange={(event) => setCode(event.target.value.toUpperCase())}
        />
        <button type="submit" className="btn btn-primary" disabled={!code.trim() || isBusy}>
          Apply
        </button>
      </form>
      <p className="text-muted text-sm">
        The code will be verified for qualifying spend limits, period, and customer/table usage
        rules.
      </p>
      {coupons.length > 0 && (
        <>
          <h3 className="font-bold">Available Coupons ({coupons.length}):</h3>
          <ul className="kv-list scroll-y max-h-[40dvh]">
            {coupons.map((coupon) => (
              <CouponRow
                key={coupon.id}
                coupon={coupon}
                isBusy={isBusy}
                money={money}
                onApply={onApply}
              />
            ))}
          </ul>
        </>
      )}
    </div>
  );
}

type RowProps = Pick<Props, "isBusy" | "money" | "onApply"> & { coupon: AvailableCoupon };

function CouponRow({ coupon, isBusy, money, onApply }: RowProps) {
  // The kind decides how value is read: a value of 10 is shown as "10%" for a percent coupon and
  // as an amount of money for the others.
  const { code, kind, value, is_eligible, reason_ineligible } = coupon;
  // An ineligible coupon stays in the list, greyed and with its reason, but cannot be applied. If
  // the reason is empty, the button's tooltip falls back to "Ineligible".
  return (
    <li
      className={`kv-list-row flex items-center gap-3 px-3 py-2.5 ${is_eligible ? "" : "kv-off"}`}
    >
      <div className="min-w-0 flex-1">
        <p className="flex flex-wrap items-center gap-x-2">
          <strong>{code}</strong>
          {kind === "percent" ? `${value}%` : money(value)} off
          <span className="chip text-xs">
            {entryOf(USES, coupon.usage_scope) ?? "1× per Order"}
          </span>
        </p>
        <p className="text-muted text-sm">
          {[spendWindow(coupon, money), coupon.description].filter(Boolean).join(" · ")}
        </p>
        {!is_eligible && <p className="text-sm text-warning">⚠️ {reason_ineligible}</p>}
      </div>
      <button
        type="button"
        className="btn btn-sm"
        title={is_eligible ? `Apply ${code}` : reason_ineligible || "Ineligible"}
        aria-label={`Apply ${code}`}
        disabled={!is_eligible || isBusy}
        onClick={() => onApply(code)}
      >
        Apply
      </button>
    </li>
  );
}

/**
 * Partial, because a scope may be left out; the row then shows "1× per Order". A new scope without
 * an entry here would get that text too.
 */
const USES: Partial<Record<Row<"coupons">["usage_scope"], string>> = {
  per_customer: "1× per Customer",
  per_table: "1× per Table",
  unlimited: "Unlimited",
};

/**
 * Puts the spending limits into words. A minimum of 0 means no lower limit, and a maximum that is
 * null or 0 means no upper one.
 */
function spendWindow({ min_order, max_order }: AvailableCoupon, money: Props["money"]) {
  // Needs both limits: 200 and 1000 give a range, while 200 without a maximum falls through to the
  // next line.
  if (min_order > 0 && max_order) return `Orders ${money(min_order)} – ${money(max_order)}`;
  if (min_order > 0) return `Min order ${money(min_order)}`;
  // The minimum is known to be no limit by now, so only the maximum is left to decide.
  return max_order ? `Max order ${money(max_order)}` : "Any order amount";
}
