/*
 * Checks what `rowOfSlot` makes of typed text: the fallback and the floor of the duration, and the
 * conversion of both prices.
 */
import { expect, test } from "vitest";
import { rowOfSlot } from "./slot-edit";

/**
 * Valid as it stands; the duration cases replace `days` alone.
 */
const EDIT = { pricing: "auction" as const, price: "12.5", minBid: "", days: "7", active: true };

test.each([
  ["", 30],
  ["0", 30],
  ["-3", 1],
  ["7.9", 7],
])("a duration of “%s” is %i days", (days, saved) => {
  expect(rowOfSlot({ ...EDIT, days }).slot_duration_days).toBe(saved);
});

test("both prices are saved, whichever counts", () => {
  expect(rowOfSlot(EDIT)).toMatchObject({ fixed_price_cents: 1250, min_bid_cents: null });
});
