/*
 * Turns clock-ins and pay facts into payslips and stores them as a new run or in place of old
 * payslips. Both ways go through payslipsOfToday, which decides for each person up to which day
 * can be paid, groups people by that day and has payslipsFor compute each group. Overlaps must
 * match the days paid, so a group that ends early gets its own. Days are year-first text, which is
 * what lets them be compared and sorted as strings.
 */
import { allRows } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import { addDaysToDateKey, venueBusinessDate } from "../../core/venue-time";
import type { PayrollCountry } from "./country-rules";
import {
  type ClockIn,
  computePayslip,
  type Overlap,
  type Payslip,
  payTypeOf,
  positionToPayBy,
} from "./payslip";
import { fetchOverlaps } from "./queries";
import type { PayeeDetails, PayrollProfile, SalaryPosition, StaffPay } from "./records";

export type Payee = { user_id: string; full_name: string | null; phone: string | null };
/** Everything that wages depend on beside the clock. */
export type PayFacts = {
  venue: { timezone: string; business_day_start: string };
  country: PayrollCountry;
  positions: readonly SalaryPosition[];
  profiles: ReadonlyMap<string, PayrollProfile>;
  pay: ReadonlyMap<string, StaffPay>;
  overlaps: ReadonlyMap<string, Overlap>;
};
/**
 * Differs from the PayPeriod of periods.ts: it carries the restaurant and the kind of run, and no
 * title.
 */
export type PayPeriod = { restaurantId: string; isAdHoc: boolean; start: string; end: string };
export type RunPlan = PayPeriod & { id: string; title: string };

export type ClockInOf = ClockIn & { id: string; user_id: string; day: string };

/** What a run has to pay for, with what earlier ones left out. */
export const fetchClockIns = (
  { restaurantId, start, end, isAdHoc }: PayPeriod,
  client: Pick<typeof supabase, "rpc"> = supabase,
) =>
  allRows<ClockInOf>(
    client.rpc("payroll_clock_ins", {
      ...{ p_restaurant_id: restaurantId, p_start: start, p_end: end },
      ...{ p_run_type: isAdHoc ? "adhoc" : "regular", p_knows_terms: true },
    }),
  );

export async function createRun(
  plan: RunPlan,
  payees: readonly Payee[],
  facts: PayFacts,
  client: Pick<typeof supabase, "rpc"> = supabase,
  now = Date.now(),
) {
  // Everything is computed before the one call that stores the run, so a failed read leaves no run
  // behind.
  const { slips, leftOpen } = await payslipsOfToday(plan, payees, facts, client, now);
  await client
    .rpc("create_payroll_run", {
      p_id: plan.id,
      p_restaurant_id: plan.restaurantId,
      p_title: plan.title,
      p_run_type: plan.isAdHoc ? "adhoc" : "regular",
      p_start: plan.start,
      p_end: plan.end,
      p_country: facts.country,
      p_slips: slips,
    })
    .throwOnError();
  // Reached only when the run was stored, as throwOnError rejects otherwise. It counts the people
  // whose payslip stops before the end of the plan.
  return { leftOpen };
}

/** Puts new payslips in the place of those that these people have in a run. */
export async function renewPayslips(
  runId: string,
  period: PayPeriod,
  payees: readonly Payee[],
  facts: PayFacts,
  client: Pick<typeof supabase, "rpc"> = supabase,
  now = Date.now(),
) {
  const { slips } = await payslipsOfToday(period, payees, facts, client, now);
  await client.rpc("renew_payslips", { p_run_id: runId, p_slips: slips }).throwOnError();
}

/** What a period comes to by now. */
async function payslipsOfToday(
  plan: PayPeriod,
  payees: readonly Payee[],
  facts: PayFacts,
  client: Pick<typeof supabase, "rpc">,
  now: number,
) {
  const { restaurantId, start } = plan;
  const clockIns = await fetchClockIns(plan, client);
  const { timezone, business_day_start } = facts.venue;
  // Today depends on the venue's time zone and start of day, not on the device's calendar.
  const today = venueBusinessDate(timezone, business_day_start, now);
  const payable: ClockInOf[] = [];
  const groups = new Map<string, Payee[]>();
  for (const payee of payees) {
    const own = clockIns.filter(({ user_id }) => user_id === payee.user_id);
    const openDays = own.filter(({ clock_out }) => !clock_out).map(({ day }) => day);
    // The earliest of today and the days with a running clock-in. Today is always in the list, so
    // the default only satisfies the types.
    const [firstOpen = today] = [...openDays, today].sort();
    // A regular run takes only clock-ins before that day, for salaried people too; an ad hoc run
    // takes whatever was fetched. With today 2026-06-10 and a clock-in open since 2026-06-08,
    // entries up to 2026-06-07 count.
    payable.push(...own.filter(({ day }) => plan.isAdHoc || day < firstOpen));
    const last = lastDayToPay(plan, payee.user_id, facts, firstOpen);
    // People with the same last day share one group, so their overlaps are fetched once and not
    // per person.
    groups.set(last, [...(groups.get(last) ?? []), payee]);
  }
  const slips = [...groups].map(async ([end, group]) => {
    let { overlaps } = facts;
    // The overlaps in facts were made for the whole period. For a shorter one they would count
    // days that this payslip does not cover, so they are read anew.
    if (end < plan.end) {
      // The end may lie before the start: a run starting today, 2026-06-01, ends on 2026-05-31 for
      // the hourly paid. Sorting takes the later of the two, so the range asked for is never
      // reversed.
      const [, lastDay = end] = [start, end].sort();
      const known = await fetchOverlaps(restaurantId, start, lastDay, client);
      // Trims what was left out earlier to the same last day: with an end of 2026-06-07, a late
      // period from 2026-06-05 to 2026-06-10 stops at 2026-06-07.
      overlaps = new Map([...known].map(([id, overlap]) => [id, untilDay(overlap, start, end)]));
    }
    return payslipsFor({ ...plan, end }, group, { ...facts, overlaps }, payable);
  });
  const early = [...groups].filter(([last]) => last < plan.end);
  return {
    slips: (await Promise.all(slips)).flat(),
    leftOpen: early.reduce((sum, [, group]) => sum + group.length, 0),
  };
}

/**
 * Whoever is paid by the clock gets the days before today, and before a clock-in that still runs: hours that are yet
 * to come would count as paid. The days after that come with the next run, and so does the overtime of a salary.
 */
function lastDayToPay(
  { isAdHoc, end }: PayPeriod,
  userId: string,
  { profiles, positions, pay }: PayFacts,
  firstOpen: string,
) {
  const profile = profiles.get(userId);
  const position = positionToPayBy(positions, profile);
  const payType = payTypeOf({ profile, position, payType: pay.get(userId)?.pay_type });
  if (isAdHoc || payType === "monthly") return end;
  // A period that is already over keeps its end. Otherwise the last day is the one before
  // firstOpen: 2026-06-09 when today is 2026-06-10 and nothing is running.
  return end < firstOpen ? end : addDaysToDateKey(firstOpen, -1);
}

/** Before its first day nothing of a period is to be paid yet, but what was left out earlier is. */
const untilDay = (overlap: Overlap, start: string, end: string): Overlap => ({
  ...overlap,
  ...(end < start && { already_paid_days: 0, remaining_days: 0, remaining_start: null }),
  late_periods: overlap.late_periods
    .filter((late) => late.start <= end)
    .map((late) => ({ start: late.start, end: late.end < end ? late.end : end })),
});

export function payslipsFor(
  plan: Pick<RunPlan, "isAdHoc" | "start" | "end">,
  payees: readonly Payee[],
  facts: PayFacts,
  clockIns: readonly ClockInOf[],
) {
  // Starting from the payees gives each an empty list and drops clock-ins of people who are not
  // being paid. The payslips come out in the order of the payees.
  const entriesOf = new Map<string, ClockInOf[]>(payees.map(({ user_id }) => [user_id, []]));
  for (const entry of clockIns) entriesOf.get(entry.user_id)?.push(entry);
  return payees.map((payee) => {
    const profile = facts.profiles.get(payee.user_id);
    const position = positionToPayBy(facts.positions, profile);
    const timeEntries = entriesOf.get(payee.user_id) ?? [];
    const person = { profile, position, payType: facts.pay.get(payee.user_id)?.pay_type };
    const payslip = computePayslip({
      ...person,
      userId: payee.user_id,
      periodStart: plan.start,
      periodEnd: plan.end,
      country: facts.country,
      timeEntries,
      overlapInfo: facts.overlaps.get(payee.user_id),
      isAdHoc: plan.isAdHoc,
    });
    // paid_entries names the clock-ins handed to the computation, so the stored payslip can be
    // tied to them. An ad hoc run claims none and sends null.
    return {
      ...slipRow(payslip, {
        ...payeeDetails(payee, profile, position, facts.country),
        remarks: payslip.remarks,
      }),
      pay_type: payTypeOf(person),
      paid_entries: plan.isAdHoc ? null : timeEntries.map(({ id }) => id),
    };
  });
}

/**
 * Renames the payslip's fields to the column names. left_out becomes a Postgres multirange literal
 * with both ends included, such as {[2026-06-01,2026-06-03]}, or {} when nothing was left out.
 */
const slipRow = (payslip: Payslip, slip_meta: PayeeDetails) => ({
  user_id: payslip.userId,
  period_end: payslip.periodEnd,
  position_title: payslip.positionTitle,
  days_compensated: payslip.daysCompensated,
  days_worked: payslip.daysWorked,
  is_partial_period: payslip.isPartialPeriod,
  prior_compensated_days: payslip.priorCompensatedDays,
  overlap_hint: payslip.overlapHint,
  left_out: `{${payslip.leftOut.map(({ start, end }) => `[${start},${end}]`)}}`,
  punch_in_days: payslip.punchInDays,
  hours_worked: payslip.hoursWorked,
  regular_hours: payslip.regularHours,
  overtime_hours: payslip.overtimeHours,
  base_salary: payslip.baseSalary,
  allowances: payslip.allowances,
  overtime_pay: payslip.overtimePay,
  gross_pay: payslip.grossPay,
  statutory_deductions: payslip.statutoryDeductions,
  custom_deductions: payslip.customDeductions,
  total_deductions: payslip.totalDeductions,
  employer_contributions: payslip.employerContributions,
  total_employer_cost: payslip.totalEmployerCost,
  net_pay: payslip.netPay,
  slip_meta,
});

/**
 * The person's own method comes first; without one the country decides, "wps" for AE and a bank
 * transfer elsewhere.
 */
export const payoutChannel = (
  profile: Pick<PayrollProfile, "payment_method"> | undefined,
  country: PayrollCountry,
) => profile?.payment_method || (country === "AE" ? "wps" : "bank_transfer");

/** As a chip shows it: "BANK TRANSFER". */
export const payoutName = (method: string) => method.replaceAll("_", " ").toUpperCase();

/** Stays with the payslip, so that old ones tell where the money went then. */
const payeeDetails = (
  payee: Payee,
  profile: PayrollProfile | undefined,
  position: SalaryPosition | undefined,
  country: PayrollCountry,
) => ({
  employee_name: payee.full_name || "Staff",
  phone: payee.phone,
  email: profile?.email ?? null,
  payment_method: payoutChannel(profile, country),
  bank_name: profile?.bank_name ?? null,
  bank_account: profile?.bank_account_no ?? null,
  routing_or_ifsc: profile?.bank_ifsc_or_routing ?? null,
  iban: profile?.bank_iban ?? null,
  upi_id: profile?.upi_id ?? null,
  national_id: profile?.national_id_number ?? null,
  tax_id: profile?.tax_id_number ?? null,
  social_security: profile?.social_security_number ?? null,
  joining_date: profile?.joining_date ?? null,
  resignation_date: profile?.resignation_date ?? null,
  allowances_breakdown: [...(position?.allowances ?? []), ...(profile?.custom_allowances ?? [])],
  custom_deductions_breakdown: [
    ...(position?.custom_deductions ?? []),
    ...(profile?.custom_deductions ?? []),
  ],
});
