/*
 * Checks the points limit and the shortcut amounts together, one table row per bill.
 */
import { expect, test } from "vitest";
import { loyaltyOfSettings } from "../../core/guests/loyalty";
import { quickPoints, usablePoints } from "./points";

/**
 * Whatever is off goes into the manual discount; the other two stay zero.
 */
const bill = (gross: number, off = 0) => ({
  gross,
  manual_discount: off,
  coupon_discount: 0,
  loyalty_discount: 0,
});
const rules = loyaltyOfSettings({ enabled: true });

// In the second row 10 percent of 300 caps the use at 30. In the last, 0.3 / 0.1 falls just below
// 3 in floating point and must still give 3.
test.each([
  { gross: 300, held: 250, percent: 100, value: 1, usable: 250, quick: [50, 100, 200, 250] },
  { gross: 300, held: 250, percent: 10, value: 1, usable: 30, quick: [10, 30] },
  { gross: 300, off: 300, held: 250, percent: 100, value: 1, usable: 0, quick: [] },
  { gross: 0.3, held: 250, percent: 100, value: 0.1, usable: 3, quick: [3] },
])("$held points on a bill of $gross, up to $percent %", ({ quick, usable, ...given }) => {
  const loyalty = { ...rules, max_bill_discount_pct: given.percent, redeem_value: given.value };
  expect(usablePoints(bill(given.gross, given.off), given.held, loyalty)).toBe(usable);
  expect(quickPoints(usable, loyalty.min_redeem)).toEqual(quick);
});
