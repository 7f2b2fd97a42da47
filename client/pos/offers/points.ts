import type { Loyalty } from "../../core/guests/loyalty";
import { roundMoney } from "../../core/money";

type Bill = {
  gross: number;
  manual_discount: number;
  coupon_discount: number;
  loyalty_discount: number;
};

/** The most points that the guest can use on this bill. */
export function usablePoints(bill: Bill, held: number, loyalty: Loyalty): number {
  const left = bill.gross - bill.manual_discount - bill.coupon_discount - bill.loyalty_discount;
  const cap = roundMoney((bill.gross * loyalty.max_bill_discount_pct) / 100);
  const coverable = Math.max(0, Math.min(roundMoney(left), cap));
  // Taken to the digits a double keeps faithfully: 0.3 / 0.1 are three points, not two.
  return Math.min(held, Math.floor(Number((coverable / loyalty.redeem_value).toPrecision(12))));
}

/** The amounts that staff are asked for most. */
export function quickPoints(most: number, fewest: number): number[] {
  const amounts = [most >= fewest ? fewest : 0, most < fewest ? 10 : 0, 100, 200, most].filter(
    (points) => points > 0 && points <= most,
  );
  return [...new Set(amounts)].sort((one, other) => one - other);
}
