/*
 * Checks computeCreditStanding for when an outlet is put on hold and which statements count
 * towards its balance. The table varies terms and amounts with nothing late, and the second test
 * keeps one late statement and varies whose it is and its state.
 */
import { expect, test } from "vitest";
import { computeCreditStanding } from "./standing";

/**
 * Without a due date a statement can't be late, so the table tests the limit alone. Fields in more
 * come last and replace the defaults.
 */
const statement = (total_amount: number, more = {}) => ({
  franchisor_id: "hq",
  franchisee_id: "o1",
  of_former_partner: false,
  status: "issued" as const,
  due_date: null as string | null,
  total_amount,
  ...more,
});
const PAST = "2020-01-01";

// Exactly 100 of 100 is not a hold, 101 is. A limit of 0 gives 0% used, which avoids dividing by
// zero.
test.each([
  { why: "nothing owed", terms: {}, owed: [], held: false, used: 0 },
  { why: "at the limit", terms: { credit_limit: 100 }, owed: [100], held: false, used: 100 },
  { why: "over it", terms: { credit_limit: 100 }, owed: [100, 1], held: true, used: 101 },
  {
    why: "allowed by hand",
    terms: { credit_limit: 0, credit_hold_override: true },
    owed: [5],
    held: false,
    used: 0,
  },
  {
    why: "the company's own",
    terms: { ownership_model: "COCO", credit_limit: 1 },
    owed: [5],
    held: false,
    used: 500,
  },
])("$why: on hold $held", ({ terms, owed, held, used }) => {
  const found = computeCreditStanding(
    { id: "o1", parent_franchise_id: "hq", franchise_policies: terms } as never,
    owed.map((amount) => statement(amount)),
  );
  expect([found.holdActive, found.utilizationPct]).toEqual([held, used]);
});

test("what is late holds; what is paid, another's or a former head office's doesn't", () => {
  const standing = (more: object) =>
    computeCreditStanding(
      { id: "o1", parent_franchise_id: "hq", franchise_policies: null } as never,
      [statement(10, { due_date: PAST, ...more })],
    );
  expect(standing({})).toMatchObject({ holdActive: true, overdueCount: 1, overdueAmount: 10 });
  // Each case changes one field, so a failure points to one filter condition.
  for (const more of [
    { status: "paid" },
    { status: "cancelled" },
    { franchisee_id: "o2" },
    { franchisor_id: "former" },
    { of_former_partner: true },
  ]) {
    expect(standing(more)).toMatchObject({ holdActive: false, openBalance: 0 });
  }
  // Taken in UTC, as the function does; a statement due today isn't late yet.
  const today = new Date().toISOString().slice(0, 10);
  expect(standing({ due_date: today }).holdActive).toBe(false);
});
