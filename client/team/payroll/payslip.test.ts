/*
 * Runs the payroll arithmetic on fixed people and days and compares the figures with ones worked
 * out by hand. Clock entries are first summed by day into regular and overtime hours; a payslip
 * then joins those hours with the days and months that are due, and takes the deductions off. The
 * later cases share one monthly paid employee and one June, which each case spreads and overrides,
 * so a change to either shifts many expected figures. The last cases cover which position and rate
 * somebody is paid by.
 */
import { describe, expect, test } from "vitest";
import { computePayslip, guessedPay, hoursFromTimeEntries, positionToPayBy } from "./payslip";

/**
 * Times are UTC and no day is given, so an entry counts for the UTC date of its clock-in. A later
 * last argument makes a night shift.
 */
const work = (day: number, from: string, to: string, until = day) => ({
  clock_in: `2026-06-${String(day).padStart(2, "0")}T${from}:00+00:00`,
  clock_out: `2026-06-${String(until).padStart(2, "0")}T${to}:00+00:00`,
});

test.each([
  {
    what: "two stays on one day add up",
    entries: [work(1, "08:00", "12:00"), work(1, "13:00", "18:00")],
    hours: [1, 8, 1],
  },
  {
    what: "a night belongs to its first day",
    entries: [work(30, "23:30", "23:59"), work(2, "23:30", "01:30", 3)],
    hours: [2, 2.48, 0],
  },
  {
    what: "whoever is still here counts later",
    entries: [{ clock_in: "2026-06-01T08:00:00Z", clock_out: null }],
    hours: [0, 0, 0],
  },
  { what: "a clock that ran backwards", entries: [work(1, "10:00", "09:00")], hours: [1, 0, 0] },
  {
    what: "other months",
    entries: [{ clock_in: "2026-07-01T00:00:00Z", clock_out: "2026-07-01T09:00:00Z" }],
    hours: [0, 0, 0],
  },
])("worked hours: $what", ({ entries, hours: [workedDaysCount, regularHours, overtimeHours] }) => {
  const worked = hoursFromTimeEntries(entries, "2026-06-01", "2026-06-30");
  expect(worked).toMatchObject({ workedDaysCount, regularHours, overtimeHours });
});

test("without overtime a long day is a regular one", () => {
  const entries = [work(1, "08:00", "18:00")];
  const worked = hoursFromTimeEntries(entries, "2026-06-01", "2026-06-30", 8, false);
  expect(worked).toMatchObject({ regularHours: 10, overtimeHours: 0 });
});

/**
 * An hour of this salary is worth 30,000 / (6 * 4.33 * 8), about 144.34, which is what overtime is
 * reckoned from.
 */
const cook = {
  title: "Cook",
  pay_type: "monthly",
  base_pay: 30_000,
  daily_working_hours: 8,
  working_days_per_week: 6,
  allowances: [{ amount: 5000 }, { amount: 2000 }],
};
const june = {
  userId: "x",
  periodStart: "2026-06-01",
  periodEnd: "2026-06-30",
  country: "IN",
  position: cook,
  profile: { overtime_eligible: true, overtime_multiplier: 1.5 },
  timeEntries: [work(1, "08:00", "18:00")],
};

describe("a payslip", () => {
  // Two hours over eight at 1.5 * 144.34 make 433; with 30,000 and 7000 that is the gross of
  // 37,433.
  test("pays a month with overtime, and adds up", () => {
    expect(computePayslip(june)).toMatchObject({
      regularHours: 8,
      overtimeHours: 2,
      overtimePay: 433,
      allowances: 7000,
      grossPay: 37_433,
      totalDeductions: 2000,
      netPay: 35_433,
      totalEmployerCost: 40_825,
      isPartialPeriod: false,
    });
  });

  // From the 16th, 15 of 30 days are due, half of salary and allowances. The shift of 1 June lies
  // before the joining date and is dropped, hence no hours.
  test("of somebody who came in the middle of the month pays from that day on", () => {
    const profile = { joining_date: "2026-06-16" };
    expect(computePayslip({ ...june, profile })).toMatchObject({
      daysCompensated: 15,
      baseSalary: 15_000,
      allowances: 3500,
      isPartialPeriod: true,
      hoursWorked: 0,
    });
    const later = computePayslip({ ...june, profile: { joining_date: "2026-07-02" } });
    expect(later).toMatchObject({ daysCompensated: 0, grossPay: 0 });
  });

  // A part is measured against the shorter of the months in which the period starts and ends, and
  // capped at one: 15 of 29 days in February 2028 give 15,517, while 30 January to 28 February, 30
  // days against 28, is one month.
  test.each([
    ["2026-06-01", "2026-06-15", 15_000, 3500],
    ["2028-02-01", "2028-02-15", 15_517, 3621],
    ["2028-02-16", "2028-02-29", 14_483, 3379],
    // Months that don't begin on the first are whole ones, too.
    ["2026-02-26", "2026-03-25", 30_000, 7000],
    ["2026-06-26", "2026-07-25", 30_000, 7000],
    ["2026-01-30", "2026-02-28", 30_000, 7000],
  ])(
    "from %s to %s has its part of a month's pay",
    (periodStart, periodEnd, baseSalary, allowances) => {
      const slip = computePayslip({ ...june, timeEntries: [], periodStart, periodEnd });
      expect(slip).toMatchObject({ baseSalary, allowances });
    },
  );

  // Whole months are counted from the first day of the period and the rest by days: 15 July to 14
  // August is one, and 15 to 31 August adds 17/31. In the last case only July is unpaid, 14/31 +
  // 17/31, so one month is due.
  test.each([
    { months: 2, of: ["2026-06-01", "2026-07-31"] },
    { months: 2, of: ["2026-06-26", "2026-08-25"] },
    { months: 1 + 17 / 31, of: ["2026-07-15", "2026-08-31"] },
    { months: 12, of: ["2026-01-31", "2027-01-30"] },
    { months: 1.5, of: ["2026-06-01", "2026-07-31"], profile: { joining_date: "2026-06-16" } },
    {
      ...{ months: 1, of: ["2026-06-15", "2026-07-31"] },
      overlapInfo: {
        ...{ already_paid_days: 16, remaining_days: 31, remaining_start: "2026-07-01" },
        paid_periods: [{ start: "2026-06-15", end: "2026-06-30" }],
      },
    },
  ])("from $of.0 to $of.1 is $months months' pay", ({ months, of, ...more }) => {
    const [periodStart = "", periodEnd = ""] = of;
    const position = { ...cook, custom_deductions: [{ amount: 1000 }] };
    const slip = computePayslip({
      ...{ ...june, position, timeEntries: [], periodStart, periodEnd },
      ...more,
    });
    // Deductions go by started months, limited to the length of the period. Joining on 16 June
    // earns 1.5 months but owes 2, while 1 + 17/31 stays as it is because the period is no longer
    // than that.
    const owed = Math.ceil(months) === 2 && months === 1.5 ? 2 : months;
    expect(slip).toMatchObject({
      baseSalary: Math.round(30_000 * months),
      allowances: Math.round(7000 * months),
      customDeductions: Math.round(1000 * owed),
      statutoryDeductions: { "Professional Tax (PT)": Math.round(200 * owed) },
    });
  });

  test("takes no more from both halves of a month than from the whole", () => {
    const loan = { ...cook, custom_deductions: [{ amount: 1000 }] };
    const slip = (periodStart: string, periodEnd: string) =>
      computePayslip({ ...june, position: loan, timeEntries: [], periodStart, periodEnd });
    const month = slip("2026-06-01", "2026-06-30");
    const halves = [slip("2026-06-01", "2026-06-15"), slip("2026-06-16", "2026-06-30")];
    // Each half takes 0.5 of the monthly deductions, 500 of the loan's 1000, so the sums must meet
    // the whole month exactly.
    for (const figure of ["grossPay", "totalDeductions", "netPay", "totalEmployerCost"] as const) {
      const sum = halves.reduce((total, half) => total + half[figure], 0);
      expect(sum, figure).toBe(month[figure]);
    }
    // The same when the second run is for the whole month, and finds half of it paid.
    const overlapInfo = {
      already_paid_days: 15,
      remaining_days: 15,
      remaining_start: "2026-06-16",
    };
    // Days paid before make the deductions follow the due half. Without that, half a month would
    // round up to a whole one and the loan would be taken in full again.
    const rest = computePayslip({ ...june, position: loan, timeEntries: [], overlapInfo });
    expect(rest.totalDeductions).toBe(halves[1]?.totalDeductions);
  });

  test("pays neither days nor hours again that an earlier run paid", () => {
    const overlapInfo = {
      already_paid_days: 15,
      remaining_days: 15,
      remaining_start: "2026-06-01",
      hint: "16 to 30 June were paid",
      paid_periods: [{ start: "2026-06-16", end: "2026-06-30" }],
    };
    // The twentieth was paid with its salary: its overtime came after payday.
    const timeEntries = [
      work(10, "08:00", "18:00"),
      { ...work(20, "08:00", "20:00"), day: "2026-06-20", is_salaried: true },
    ];
    // The tenth gives 8 regular hours and 2 overtime; the salaried twentieth adds only its 4 hours
    // beyond eight.
    expect(computePayslip({ ...june, timeEntries, overlapInfo })).toMatchObject({
      daysCompensated: 15,
      priorCompensatedDays: 15,
      regularHours: 8,
      overtimeHours: 6,
      overlapHint: "16 to 30 June were paid",
    });
    // An ad-hoc run ignores what was paid and counts all 30 employed days, but the salaried mark
    // on the entry still keeps its regular hours out.
    const all = { ...june, timeEntries, overlapInfo, isAdHoc: true };
    expect(computePayslip(all)).toMatchObject({ daysCompensated: 30, overtimeHours: 6 });

    const nothingLeft = { ...overlapInfo, remaining_days: 0 };
    const empty = computePayslip({ ...june, timeEntries: [], overlapInfo: nothingLeft });
    expect(empty).toMatchObject({ baseSalary: 0, allowances: 0, isPartialPeriod: true });
  });

  test("tells who is paid which days it pays, and leaves out what only the office has to do", () => {
    // A notice is left out of the remarks only when it equals a whole line of the hint, so both
    // use the same string.
    const notice = "500 was paid ad hoc. If it was an advance, take it off as an adjustment.";
    const overlapInfo = {
      hint: `5 of these 30 days were paid.\n${notice}`,
      notices: { a: notice },
    };
    // The given day wins over the clock-in date, which puts this June shift before the period and
    // makes it late work.
    const timeEntries = [{ ...work(1, "08:00", "14:00"), day: "2026-05-30" }];
    // By the hour all 6 late hours are named; on a monthly salary only overtime would be, and 6
    // hours hold none.
    const position = { ...cook, pay_type: "hourly" };
    const { remarks, overlapHint } = computePayslip({
      ...june,
      position,
      timeEntries,
      overlapInfo,
    });
    const late = "Also pays 6 hours of 2026-05-30, which an earlier run left out.";
    expect(remarks).toEqual(["5 of these 30 days were paid.", late]);
    expect(overlapHint).toContain(notice);
  });

  // The days last 9.5 and 7 hours: 15 regular, 1.5 overtime. Hourly overtime is 1.5 * 1.5 * 200 =
  // 450; by the day that is divided by 8 hours, 56.
  test.each([
    { payType: "hourly", baseSalary: 3000, overtimePay: 450, daysWorked: 30 },
    { payType: "daily", baseSalary: 400, overtimePay: 56, daysWorked: 2 },
  ])("by $payType pay of 200 follows the clock", ({ payType, ...expected }) => {
    const position = { base_pay: 200, pay_type: payType };
    const timeEntries = [work(1, "08:00", "17:30"), work(2, "08:00", "15:00")];
    expect(computePayslip({ ...june, position, timeEntries })).toMatchObject(expected);
  });

  test("names whoever would be paid by a guess, and what he would get", () => {
    const positions = [{ id: "1", ...cook, pay_type: "daily", base_pay: 900 }];
    const guess = (position_id: string | null, custom_base_pay: number | null) =>
      guessedPay({ positions, profile: { position_id, custom_base_pay } });
    expect(guess(null, null)).toEqual({ title: "Cook", amount: 900, per: "a day" });
    // An own position or an own pay ends the guessing, and a pay of 0 counts as entered.
    expect([guess("1", null), guess(null, 0)]).toEqual([undefined, undefined]);
    expect(guessedPay({ positions: [] })).toEqual({
      title: "Staff",
      amount: 20_000,
      per: "a month",
    });
  });

  test("takes a person's own rate as it was meant, not as the first position is paid", () => {
    const profile = { position_id: null, custom_base_pay: 200 };
    // No position is found for somebody with a pay of their own, so Cook's allowances and monthly
    // pay stay out: 8 hours at 200 give 1600.
    const position = positionToPayBy([{ id: "1", ...cook }], profile);
    const payslip = computePayslip({ ...june, profile, position, payType: "hourly" });
    expect(payslip).toMatchObject({ baseSalary: 1600, allowances: 0, positionTitle: "Staff" });
    expect(positionToPayBy([{ id: "1", ...cook }], null)?.title).toBe("Cook");
    // Zero is a rate, too: only a missing one falls back to the position's 30,000.
    const nothing = { ...june, profile: { custom_base_pay: 0 } };
    expect(computePayslip(nothing)).toMatchObject({ baseSalary: 0 });
  });

  // Deductions above 90,000 exceed the gross of 37,433, and the net pay stops at zero.
  test("never asks money from a person", () => {
    const position = { ...cook, custom_deductions: [{ amount: 90_000 }] };
    expect(computePayslip({ ...june, position }).netPay).toBe(0);
  });
});
