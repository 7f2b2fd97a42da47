/*
 * Checks the rules of a tender without rendering anything: its sums and when it can be charged,
 * the cash amounts offered, the reference that a slip needs, and the suggested tips.
 */
import { expect, test } from "vitest";
import { readTipSuggestions } from "../../core/payments/tips";
import { quickTenders, readTender } from "./tender";
import { referenceProblem, TENDER_METHODS } from "./tender-methods";

/**
 * A bill of 80 paid in full with a tip of 5; each row below overrides only what it names.
 */
const entry = { method: "cash", due: 80, pay: "80", tip: "5", tendered: "" } as const;

// Being 35 short stops cash but not a card. A lone "." counts as 0, so only the tip of 5 remains
// and can't be charged. The last row needs rounding, as 0.1 + 0.2 isn't exactly 0.3 in floating
// point.
test.each([
  { typed: {}, charge: 85, change: 0, canCharge: true },
  { typed: { tendered: "100" }, charge: 85, change: 15, canCharge: true },
  { typed: { tendered: "50" }, charge: 85, change: -35, canCharge: false },
  { typed: { method: "card", tendered: "50" } as const, charge: 85, change: -35, canCharge: true },
  { typed: { pay: "80.01" }, charge: 85.01, change: 0, canCharge: false },
  { typed: { pay: "." }, charge: 5, change: 0, canCharge: false },
  { typed: { pay: "0.1", tip: "0.2" }, charge: 0.3, change: 0, canCharge: true },
])("$typed comes to $charge with $change change", ({ typed, ...expected }) => {
  expect(readTender({ ...entry, ...typed })).toMatchObject(expected);
});

test.each([
  { charge: 237, offered: [237, 240, 250, 300] },
  { charge: 500, offered: [500] },
  { charge: 1012.5, offered: [1012.5, 1020, 1050, 1100] },
])("for $charge a guest may hand over $offered", ({ charge, offered }) => {
  expect(quickTenders(charge, "INR")).toEqual(offered);
});

// The result is a list, so a method that isn't in TENDER_METHODS gives [] and fails the test
// instead of passing unnoticed.
test("a card machine's slip needs its code, except in a demo", () => {
  const problem = (method: string, typed: string, isDemo = false) =>
    TENDER_METHODS.filter(({ id }) => id === method).map((way) =>
      referenceProblem(way, typed, isDemo),
    );
  expect(problem("card", " 123 ")).toEqual([expect.stringContaining("Approval Code")]);
  expect(problem("card", "1234")).toEqual([""]);
  expect(problem("card", "", true)).toEqual([""]);
  expect(problem("cash", "")).toEqual([""]);
});

test("an owner who clears the suggested tips wants none", () => {
  expect(readTipSuggestions(undefined)).toEqual([5, 10, 15]);
  // Zero and the repeated 3 are dropped.
  expect(readTipSuggestions([0, 3, 3, 7.5])).toEqual([3, 7.5]);
  expect(readTipSuggestions([])).toEqual([]);
});
