/*
 * Checks how a person's pay status is worked out from runs, payslips and payments, and how a
 * payment is refused or let through. Small builders make one row with plain defaults, and a case
 * overrides just the fields it is about. No back end is needed: the functions under test take rows
 * and return values.
 */
import { expect, test } from "vitest";
import { checkPayrollPayment, payrollErrorMessage } from "./payment-check";
import { payrollStatusForUser } from "./payroll-status";

const run = (id: string, status: string) => ({
  id,
  status,
  title: null,
  period_month: "2026-06",
  period_start: "2026-06-01",
  period_end: "2026-06-30",
  run_type: null,
  paid_at: null,
});
/**
 * Both dates are null, so a payslip covers its run's whole June unless a case narrows it. The
 * entry in custom_adjustments counts as an adjustment: the topped-up case expects 2, this line and
 * the extra payment.
 */
const slip = (id: string, runId: string, more = {}) => ({
  id,
  user_id: "ann",
  payroll_run_id: runId,
  period_start: null,
  period_end: null,
  payment_status: "unpaid",
  net_pay: 1000,
  paid_via: null,
  paid_at: null,
  custom_adjustments: [{}],
  ...more,
});
const payment = (more = {}) => ({
  user_id: "ann",
  payroll_run_id: null,
  payroll_slip_id: "1",
  amount: 1000,
  is_adjustment: false,
  payment_method: null,
  period_from: "2026-06-01",
  period_to: "2026-06-30",
  created_at: "2026-07-01T10:00:00Z",
  ...more,
});
const runs = [
  run("draft", "draft"),
  run("ok", "approved"),
  run("paid", "paid"),
  run("off", "cancelled"),
];

// The cases with open days turn on 20 June, the end of the period asked for. A payslip that stops
// on the 15th leaves days owed, unless another one goes on from the 16th or the next month's
// payslip is paid.
test.each([
  {
    what: "two drafts: the first",
    slips: [slip("1", "draft"), slip("2", "draft")],
    is: { status: "draft", slipId: "1", paidAmount: 0 },
  },
  {
    what: "approved beats draft",
    slips: [slip("1", "draft"), slip("2", "ok")],
    is: { status: "approved", slipId: "2" },
  },
  {
    what: "a paid run pays its payslips",
    slips: [slip("1", "draft"), slip("2", "paid")],
    is: { status: "paid", paidAmount: 1000, runTitle: "Payroll 2026-06" },
  },
  {
    what: "cancelled runs never count",
    slips: [slip("1", "off", { payment_status: "paid" })],
    is: { status: "unprocessed" },
  },
  {
    what: "another month's payslip",
    slips: [slip("1", "paid", { period_start: "2026-07-01", period_end: "2026-07-31" })],
    is: { status: "unprocessed" },
  },
  {
    what: "a run that left its last days open",
    slips: [slip("1", "paid", { period_end: "2026-06-15" })],
    is: { status: "unprocessed" },
  },
  {
    what: "the rest with the next month",
    slips: [
      slip("1", "paid", { period_end: "2026-06-15" }),
      slip("2", "paid", {
        ...{ period_start: "2026-07-01", period_end: "2026-07-31", payment_status: "paid" },
      }),
    ],
    is: { status: "paid", slipId: "1" },
  },
  {
    what: "the rest in another run",
    slips: [
      slip("1", "paid", { period_end: "2026-06-15" }),
      slip("2", "paid", { period_start: "2026-06-16" }),
    ],
    is: { status: "paid" },
  },
  {
    what: "topped up",
    slips: [slip("1", "ok")],
    payments: [payment(), payment({ amount: 200, is_adjustment: true })],
    is: { status: "paid", paidAmount: 1200, adjustmentCount: 2 },
  },
  {
    what: "an adjustment alone pays nothing",
    slips: [slip("1", "draft")],
    payments: [payment({ is_adjustment: true })],
    is: { status: "draft" },
  },
  {
    what: "a payment without payslip",
    slips: [],
    payments: [payment({ payroll_slip_id: null })],
    is: { status: "paid", paidVia: "bank", runTitle: "Payroll 2026-06" },
  },
])("$what", ({ slips, payments, is }) => {
  // The period lies within June, so a payslip counts without covering it exactly. Fields that a
  // case doesn't name stay unchecked.
  const status = payrollStatusForUser("ann", "2026-06-10", "2026-06-20", runs, slips, payments);
  expect(status).toMatchObject(is);
});

// An earlier adjustment doesn't make a payslip paid, so the first case is allowed. NaN is refused
// as an amount, and a reason of two blanks counts as none. Once paid, a payslip still takes an
// adjustment that has a reason.
test.each([
  { code: null, check: [slip("1", "ok"), [payment({ is_adjustment: true })]] },
  { code: "already_paid", check: [slip("1", "ok"), [payment()]] },
  { code: "already_paid", check: [slip("1", "ok", { payment_status: "paid" })] },
  { code: "invalid_adjustment_amount", check: [slip("1", "ok"), [], true, Number.NaN, ""] },
  { code: "missing_adjustment_reason", check: [slip("1", "ok"), [], true, 5, "  "] },
  { code: null, check: [slip("1", "ok", { payment_status: "paid" }), [], true, 5, "Overtime"] },
] as { code: string | null; check: Parameters<typeof checkPayrollPayment> }[])(
  "a payment is answered with $code",
  ({ code, check }) => {
    expect(checkPayrollPayment(...check)).toMatchObject({ code, allowed: code === null });
  },
);

// A bare code in details becomes a sentence of its own, but a message that already names the
// person is kept.
test.each([
  [{ message: "x", details: "already_paid" }, /already been paid/],
  [
    { message: "Ann has an overlapping regular period", details: "duplicate_period_payment" },
    /^Ann/,
  ],
  [{ message: "This is for Only a restaurant admin or manager" }, /^Only a manager or owner/],
  [{}, /^Payroll operation failed$/],
])("%j becomes a sentence", (error, sentence) => {
  expect(payrollErrorMessage(error)).toMatch(sentence);
});
