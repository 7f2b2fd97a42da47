/**
 * Works out one status for a person and a period from payroll runs, payslips and payments.
 * Payslips come first: those that touch the period are ranked by the numbers below, and the
 * highest wins. Payments alone are looked at when no payslip counts. Dates are compared as text,
 * which is right as long as they are all written as YYYY-MM-DD. Nothing is fetched or changed
 * here; the caller passes in the rows.
 */
export const PAYROLL_STATUS_RANK = { paid: 4, approved: 3, draft: 2, unprocessed: 1 } as const;
export type PayrollStatus = keyof typeof PAYROLL_STATUS_RANK;

export type StatusRun = {
  id: string;
  status: string;
  title: string | null;
  period_month: string;
  period_start: string;
  period_end: string;
  run_type: string | null;
  paid_at: string | null;
};
export type StatusSlip = {
  id: string;
  user_id: string;
  payroll_run_id: string;
  period_start: string | null;
  period_end: string | null;
  payment_status: string;
  net_pay: number;
  paid_via: string | null;
  paid_at: string | null;
  custom_adjustments: unknown;
};
export type StatusPayment = {
  user_id: string;
  payroll_run_id: string | null;
  payroll_slip_id: string | null;
  amount: number;
  is_adjustment: boolean;
  payment_method: string | null;
  period_from: string;
  period_to: string;
  created_at: string;
};

export type PersonStatus = {
  status: PayrollStatus;
  runId: string | null;
  runTitle: string | null;
  runType: string | null;
  slipId: string | null;
  periodStart: string | null;
  periodEnd: string | null;
  netPay: number | null;
  paidAmount: number;
  paidVia: string | null;
  paidAt: string | null;
  adjustmentCount: number;
};

const UNPROCESSED: PersonStatus = {
  status: "unprocessed",
  runId: null,
  runTitle: null,
  runType: null,
  slipId: null,
  periodStart: null,
  periodEnd: null,
  netPay: null,
  paidAmount: 0,
  paidVia: null,
  paidAt: null,
  adjustmentCount: 0,
};

/** How far a person's pay for a period has come: the furthest of all payslips that touch it. */
export function payrollStatusForUser(
  userId: string,
  periodFrom: string,
  periodTo: string,
  runs: readonly StatusRun[],
  slips: readonly StatusSlip[],
  payments: readonly StatusPayment[] = [],
): PersonStatus {
  // Payslips of a cancelled run find no run here and are skipped below, even if they are marked as
  // paid.
  const liveRuns = new Map(
    runs.filter(({ status }) => status !== "cancelled").map((run) => [run.id, run]),
  );
  let best = UNPROCESSED;
  let lastDay = "";
  let isOpenAfter = "";
  let isRestPaid = false;
  for (const slip of slips) {
    const run = liveRuns.get(slip.payroll_run_id);
    if (slip.user_id !== userId || !run) continue;
    // A payslip may cover fewer days than its run; null means that it has the run's own dates.
    const from = slip.period_start ?? run.period_start;
    const to = slip.period_end ?? run.period_end;
    // One of a later period is here because it pays what was left of this one.
    if (from > periodTo) isRestPaid ||= slip.payment_status === "paid";
    if (from > periodTo || to < periodFrom) continue;
    if (to > lastDay) lastDay = to;
    // Notes how far the run goes beyond this payslip: one that ends on 15 June in a run until the
    // 30th gives 2026-06-30.
    if (to < run.period_end && run.period_end > isOpenAfter) isOpenAfter = run.period_end;
    const found = statusOfSlip(slip, run, payments);
    // Strictly greater, so of two payslips with the same rank the first in the list stays.
    if (PAYROLL_STATUS_RANK[found.status] > PAYROLL_STATUS_RANK[best.status]) {
      best = { ...found, periodStart: from, periodEnd: to };
    }
  }
  // A run leaves days open that weren't over when it was made: they come with the next one.
  const owedUntil = isOpenAfter < periodTo ? isOpenAfter : periodTo;
  // Asked for 10 to 20 June, a paid payslip until the 15th in a run until the 30th is owed until
  // the 20th: 15 is before 20, so the person counts as unprocessed. Days after the period asked
  // for don't matter.
  if (best.status === "paid" && lastDay < owedUntil && !isRestPaid) return UNPROCESSED;
  return best.status === "unprocessed"
    ? statusOfPayments(
        payments.filter(
          (payment) =>
            payment.user_id === userId &&
            payment.period_from <= periodTo &&
            payment.period_to >= periodFrom,
        ),
        liveRuns,
      )
    : best;
}

function statusOfSlip(slip: StatusSlip, run: StatusRun, payments: readonly StatusPayment[]) {
  const own = payments.filter(({ payroll_slip_id }) => payroll_slip_id === slip.id);
  // An adjustment alone pays nothing; it takes a regular payment, or the mark on the payslip or
  // the run.
  const isPaid =
    slip.payment_status === "paid" ||
    run.status === "paid" ||
    own.some(({ is_adjustment }) => !is_adjustment);
  const netPay = Number(slip.net_pay);
  const status = isPaid ? "paid" : run.status === "approved" ? "approved" : "draft";
  const lines = Array.isArray(slip.custom_adjustments) ? slip.custom_adjustments.length : 0;
  // A paid payslip without payments of its own, as in a run marked paid, reports its net pay as
  // the paid amount.
  return {
    status,
    runId: run.id,
    runTitle: run.title || `Payroll ${run.period_month}`,
    runType: run.run_type || "regular",
    slipId: slip.id,
    netPay,
    paidAmount: isPaid ? sumOf(own) || netPay : 0,
    paidVia: slip.paid_via ?? own[0]?.payment_method ?? null,
    paidAt: slip.paid_at ?? run.paid_at ?? own[0]?.created_at ?? null,
    adjustmentCount: lines + own.filter(({ is_adjustment }) => is_adjustment).length,
  } satisfies Partial<PersonStatus>;
}

/** Payments from before there were payslips. */
function statusOfPayments(
  payments: readonly StatusPayment[],
  runs: ReadonlyMap<string, StatusRun>,
): PersonStatus {
  // The first payment gives the dates, run and method for the whole group, so the order of the
  // rows matters.
  const [first] = payments;
  if (!first) return UNPROCESSED;
  const run = runs.get(first.payroll_run_id ?? "");
  const amount = sumOf(payments);
  return {
    status: "paid",
    runId: first.payroll_run_id,
    runTitle: run?.title || `Payroll ${first.period_from.slice(0, 7)}`,
    runType: run?.run_type || "regular",
    slipId: first.payroll_slip_id,
    periodStart: first.period_from,
    periodEnd: first.period_to,
    netPay: amount,
    paidAmount: amount,
    paidVia: first.payment_method || "bank",
    paidAt: first.created_at,
    adjustmentCount: payments.filter(({ is_adjustment }) => is_adjustment).length,
  };
}

/**
 * Adds up in hundredths and rounds once at the end, so 0.1 and 0.2 make 0.3. Without payments the
 * sum is 0.
 */
const sumOf = (payments: readonly StatusPayment[]) =>
  Math.round(payments.reduce((sum, { amount }) => sum + Number(amount) * 100, 0)) / 100;
