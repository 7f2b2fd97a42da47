/*
 * Checks the breakage and disciplinary helpers: period starts, the suggested charge, totals,
 * ranking, monthly trend and CSV text. Those tests run on small rows built by two factories, with
 * no backend. The last test opens a test backend and sends one breakage twice through the real
 * write, so it has to swap in its own client before the queries module loads.
 */
import { expect, test, vi } from "vitest";
import { openTestBackend } from "../../../backend/testing";
import { sampleRestaurant } from "../../../database/sample-restaurant";
import type { StaffMember } from "../staff/queries";
import { type Breakage, breakageTotals, chargeForCost } from "./breakages";
import type { DisciplinaryAction } from "./disciplinary";
import { conductMatrix, exportConductCsv, monthlyTrend, periodStart } from "./report";

// The May rows pin the overflow: three months before 31 May is "31 February", which becomes 3
// March in 2026 and 2 March in the leap year 2028. The February row crosses into the previous
// year.
test.each([
  ["30d", "2026-03-15", "2026-02-13"],
  ["3m", "2026-05-31", "2026-03-03"],
  ["3m", "2028-05-31", "2028-03-02"],
  ["6m", "2026-02-10", "2025-08-10"],
  ["year", "2026-05-31", "2026-01-01"],
] as const)("%s until %s starts on %s", (period, today, start) => {
  expect(periodStart(period, today)).toBe(start);
});

// A charge equal to the old cost follows the new one, a charge of 60 against a cost of 120 was set
// by hand and stays, and an empty charge is filled in.
test.each([
  { old: { cost: "1", charge: "1" }, cost: "12", charge: "12" },
  { old: { cost: "120", charge: "60" }, cost: "1200", charge: "60" },
  { old: { cost: "120", charge: "" }, cost: "90", charge: "90" },
])("cost $cost after $old charges $charge", ({ old, cost, charge }) => {
  expect(chargeForCost(cost, old)).toBe(charge);
});

/**
 * The cost equals the charge unless `more` overrides it. The cast lets the row leave out columns
 * that these tests don't read.
 */
const broke = (user_id: string, amount_charged: number, more: Partial<Breakage> = {}) =>
  ({
    user_id,
    amount_charged,
    total_cost: amount_charged,
    incident_date: "2026-04-02",
    item_name: "Plate",
    category: "other",
    payment_status: "pending_payroll_deduction",
    notes: null,
    staff: { id: user_id, full_name: user_id },
    ...more,
  }) as Breakage;
/**
 * `staff` is null here, which makes the CSV test cover the "Staff" fallback for a missing name.
 */
const warned = (user_id: string, more: Partial<DisciplinaryAction> = {}) =>
  ({
    user_id,
    incident_date: "2026-05-01",
    status: "active",
    severity: "high",
    action_type: "pip",
    title: "Late",
    infraction_category: "attendance",
    documents: [],
    staff: null,
    ...more,
  }) as unknown as DisciplinaryAction;

test("settled charges count as charged, and as neither pending nor deducted", () => {
  const rows = [
    broke("a", 100),
    broke("a", 40, { payment_status: "waived" }),
    broke("a", 5, { payment_status: "deducted_in_payroll" }),
  ];
  expect(breakageTotals(rows)).toEqual({
    count: 3,
    loss: 145,
    charged: 145,
    pending: 100,
    deducted: 5,
  });
});

// The weights are 200 for "two", 150 for "charged" and 100 for "one", the reverse of the order the
// members are given in. "gone" has a warning but is no member, so it gets no row.
test("two warnings weigh more than a charge of 150, one less, and who left has no row", () => {
  const members = ["one", "charged", "two"].map((user_id) => ({ user_id }) as StaffMember);
  const actions = [warned("one"), warned("two"), warned("two"), warned("gone")];
  const rows = conductMatrix(members, [broke("charged", 150)], actions);
  expect(rows.map(({ member }) => member.user_id)).toEqual(["two", "charged", "one"]);
});

// The range starts and ends in mid-month, yet March and May both get a full entry. "Mar 26" is
// March 2026, not a day.
test("the trend has every month of the period", () => {
  const months = monthlyTrend("2026-03-15", "2026-05-02", [broke("a", 10)], [warned("a")]);
  expect(months.map((month) => [month.monthLabel, month.breakagesCount])).toEqual([
    ["Mar 26", 0],
    ["Apr 26", 1],
    ["May 26", 0],
  ]);
  // A start month after the end month gives an empty list rather than an error.
  expect(monthlyTrend("2026-05-15", "2026-04-02", [], [])).toEqual([]);
});

test("the file quotes what people typed and writes amounts with two decimals", () => {
  const csv = exportConductCsv('The "Corner"', "INR", [broke("Asha", 12.5)], [warned("b")]);
  expect(csv.split("\r\n")).toEqual([
    '"STAFF BREAKAGES & LOSSES REPORT - The ""Corner"" (Currency: INR)"',
    "Incident Date,Employee Name,Item / Damage,Category,Total Cost,Amount Charged,Status,Notes",
    '"2026-04-02","Asha","Plate","Other Damage / Loss",12.50,12.50,"pending_payroll_deduction",""',
    "",
    '"STAFF DISCIPLINARY & DEVELOPMENT ACTIONS - The ""Corner"""',
    "Incident Date,Employee Name,Action Type,Severity,Title,Infraction Category,Improvement Plan / Suggestions,Review Date,Status,Documents Attached",
    '"2026-05-01","Staff","Performance Improvement Plan (PIP)","HIGH","Late","Attendance & Punctuality","","N/A","active","0 document(s)"',
  ]);
});

// The id is made once and used for both calls, which is what lets the second be recognised as the
// same charge.
test("what somebody broke is charged once, also when it is sent again after a lost reply", async () => {
  const back = await openTestBackend();
  const place = await sampleRestaurant(back);
  const supabase = await place.as("supervisor");
  // `doMock` isn't hoisted and affects modules imported after it, so the queries module is
  // imported dynamically below.
  vi.doMock("../../core/backend/supabase", () => ({ supabase }));
  const { addBreakage } = await import("./queries");
  const plate = {
    id: crypto.randomUUID(),
    restaurant_id: place.id,
    user_id: await back.userId("waiter-corner"),
    incident_date: "2026-04-02",
    item_name: "Plate",
    category: "other" as const,
    total_cost: 300,
    amount_charged: 300,
    payment_status: "pending_payroll_deduction" as const,
    notes: null,
  };
  const answers = [await addBreakage(plate), await addBreakage(plate)];
  expect(answers.map(({ error }) => error)).toEqual([null, null]);
  // A second row would bring the sum to 600. The cast makes it an integer that can be compared
  // with 300.
  const [owed] = await back.sql("select sum(amount_charged)::int from staff_breakages");
  expect(owed).toEqual({ sum: 300 });
  await back.close();
});
