/*
 * Pins the pure coupon helpers: which status wins when several could apply, how the amount range
 * reads, what a search finds and which instants a validity period covers. No backend takes part.
 * Dates far in the past and future keep the status cases independent of the day the tests run.
 */
import { expect, test } from "vitest";
import { couponAmountRangeLabel, couponStatus, matchesSearch, validityOf } from "./coupon";

/**
 * Unlimited, undated and active, so each case below overrides just the terms it is about.
 */
const terms = { active: true, valid_from: null, valid_to: null, max_uses: null };
const [past, future] = ["2020-01-01T00:00Z", "2099-01-01T00:00Z"];

// Several rows fit two statuses on purpose and so fix the precedence: paused beats expired, while
// scheduled and expired both beat used up. The limit is reached at uses equal to max_uses, so 50
// of 50 is used up and 49 is still live.
test.each([
  { status: "live", coupon: {}, uses: 900 },
  { status: "paused", coupon: { active: false, valid_to: past }, uses: 0 },
  { status: "scheduled", coupon: { valid_from: future, max_uses: 1 }, uses: 1 },
  { status: "expired", coupon: { valid_to: past, max_uses: 1 }, uses: 1 },
  { status: "used up", coupon: { valid_to: future, max_uses: 50 }, uses: 50 },
  { status: "live", coupon: { max_uses: 50 }, uses: 49 },
])("a coupon is $status", ({ status, coupon, uses }) => {
  expect(couponStatus({ ...terms, ...coupon }, uses).text).toBe(status);
});

test("says for which bills a coupon is", () => {
  // String stands in for the money formatter, which keeps currency and locale out of the expected
  // texts.
  const label = (min_order: number, max_order: number | null) =>
    couponAmountRangeLabel({ min_order, max_order }, String);
  expect(label(500, 900)).toBe("Orders 500 – 900");
  expect(label(500, null)).toBe("Orders from 500 (unlimited)");
  expect(label(0, 900)).toBe("Orders up to 900");
  expect(label(0, null)).toBe("Any order amount");
});

test("searches code and description as typed", () => {
  const coupon = { code: "SAVE123", description: "Lunch for two" };
  // A blank search matches everything, and "e123" shows that a match may start in the middle of
  // the code.
  expect(["save", "LUNCH", "  ", "e123"].map((text) => matchesSearch(coupon, text))).toEqual(
    Array(4).fill(true),
  );
  expect(matchesSearch(coupon, "123 ")).toBe(false);
});

test("a coupon's days are the restaurant's, not the device's", () => {
  // Kolkata is 5:30 ahead of UTC, so midnight on 10 March there is 18:30 UTC on the 9th.
  expect(validityOf("2025-03-10", "2025-03-17", "Asia/Kolkata")).toEqual({
    valid_from: "2025-03-09T18:30:00.000Z",
    valid_to: "2025-03-17T18:29:59.000Z",
  });
  expect(validityOf("", "", "Asia/Kolkata")).toEqual({ valid_from: null, valid_to: null });
});
