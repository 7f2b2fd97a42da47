/*
 * Pins how billing days are clipped and grouped for display, and which outlets' cancelled
 * statements carry over.
 */
import { expect, test } from "vitest";
import { describeBillingDays, isOfThisStay } from "./fees";

test("a bill says which days are billed, once for fees that have the same", () => {
  const span = (fee: string, is_billed: boolean, first_day: string, last_day: string) => ({
    fee,
    is_billed,
    first_day,
    last_day,
  });
  const days = [
    span("royalty", true, "2026-11-01", "2026-11-09"),
    span("royalty", false, "2026-11-10", "2026-11-30"),
    span("fixed_fee", false, "2026-11-01", "2026-11-30"),
    span("per_order_fee", false, "2026-11-01", "2026-11-30"),
  ];
  // The unbilled royalty span from 10 to 30 November is cut to start on the 20th; the end of 31
  // December lies past it and changes nothing. Billed days are never cut.
  expect(describeBillingDays(days, "2026-11-20", "2026-12-31")).toEqual([
    {
      fees: ["Royalty"],
      billed: ["01 Nov 2026 – 09 Nov 2026"],
      taken: ["20 Nov 2026 – 30 Nov 2026"],
    },
    { fees: ["Fixed Fee", "Per-Order Fee"], billed: [], taken: ["20 Nov 2026 – 30 Nov 2026"] },
  ]);
  // A start after the span's last day leaves nothing to take.
  expect(describeBillingDays(days, "2026-12-01")[0]?.taken).toEqual([]);
});

test("no next statement takes what an outlet was billed for before it left", () => {
  const outlets = [{ id: "store", franchise_policies: { _joined_on: "2026-06-10" } }];
  const isTaken = (franchisee_id: string, period_end: string) =>
    isOfThisStay({ franchisee_id, period_end }, outlets);
  // The joining day itself counts as part of the stay.
  expect(isTaken("store", "2026-06-10")).toBe(true);
  expect(isTaken("store", "2026-05-31")).toBe(false);
  expect(isTaken("gone", "2026-06-10")).toBe(false);
});
