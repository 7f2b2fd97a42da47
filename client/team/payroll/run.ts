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
import type { PayrollProfile, SalaryPosition, StaffPay } from "./records";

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
export type RunPlan = {
  id: string;
  restaurantId: string;
  title: string;
  isAdHoc: boolean;
  start: string;
  end: string;
};

export type ClockInOf = ClockIn & { user_id: string };

/** With a day more at both ends: the restaurant's first day may begin long before UTC's, and its last end after it. */
export const clockInsQuery = (
  client: Pick<typeof supabase, "from">,
  restaurantId: string,
  start: string,
  end: string,
) =>
  client
    .from("time_entries")
    .select("user_id, clock_in, clock_out")
    .eq("restaurant_id", restaurantId)
    .gte("clock_in", `${addDaysToDateKey(start, -1)}T00:00:00Z`)
    .lte("clock_in", `${addDaysToDateKey(end, 1)}T23:59:59.999Z`)
    .order("clock_in")
    .order("id");

export async function createRun(
  plan: RunPlan,
  payees: readonly Payee[],
  facts: PayFacts,
  client: Pick<typeof supabase, "from" | "rpc"> = supabase,
  now = Date.now(),
) {
  const { restaurantId, start } = plan;
  const clockIns = await allRows<ClockInOf>(clockInsQuery(client, restaurantId, start, plan.end));
  const lastDays = new Map(
    payees.map(({ user_id }) => [user_id, lastDayToPay(plan, user_id, facts, clockIns, now)]),
  );
  const slips = [...new Set(lastDays.values())].map(async (end) => {
    const group = payees.filter(({ user_id }) => lastDays.get(user_id) === end);
    let { overlaps } = facts;
    if (end < start) overlaps = new Map();
    else if (end < plan.end) overlaps = await fetchOverlaps(restaurantId, start, end, client);
    return payslipsFor({ ...plan, end }, group, { ...facts, overlaps }, clockIns);
  });
  await client
    .rpc("create_payroll_run", {
      p_id: plan.id,
      p_restaurant_id: plan.restaurantId,
      p_title: plan.title,
      p_run_type: plan.isAdHoc ? "adhoc" : "regular",
      p_start: plan.start,
      p_end: plan.end,
      p_country: facts.country,
      p_slips: (await Promise.all(slips)).flat(),
    })
    .throwOnError();
  return { leftOpen: [...lastDays.values()].filter((last) => last < plan.end).length };
}

/**
 * Whoever is paid by the clock gets the days before today, and before a clock-in that still runs: hours that are yet
 * to come would count as paid. The days after that are left for another run.
 */
function lastDayToPay(
  { isAdHoc, end }: RunPlan,
  userId: string,
  { venue, profiles, positions, pay }: PayFacts,
  clockIns: readonly ClockInOf[],
  now: number,
) {
  const profile = profiles.get(userId);
  const position = positionToPayBy(positions, profile);
  const payType = payTypeOf({ profile, position, payType: pay.get(userId)?.pay_type });
  if (isAdHoc || payType === "monthly") return end;
  const running = clockIns.find(({ user_id, clock_out }) => user_id === userId && !clock_out);
  const moment = running ? Date.parse(running.clock_in) : now;
  const firstOpen = venueBusinessDate(venue.timezone, venue.business_day_start, moment);
  return end < firstOpen ? end : addDaysToDateKey(firstOpen, -1);
}

export function payslipsFor(
  plan: Pick<RunPlan, "isAdHoc" | "start" | "end">,
  payees: readonly Payee[],
  facts: PayFacts,
  clockIns: readonly ClockInOf[],
) {
  const { timezone, business_day_start } = facts.venue;
  const dayOf = (moment: string) => venueBusinessDate(timezone, business_day_start, moment);
  const entriesOf = new Map<string, ClockIn[]>(payees.map(({ user_id }) => [user_id, []]));
  for (const entry of clockIns) entriesOf.get(entry.user_id)?.push(entry);
  return payees.map((payee) => {
    const profile = facts.profiles.get(payee.user_id);
    const position = positionToPayBy(facts.positions, profile);
    const payslip = computePayslip({
      userId: payee.user_id,
      profile,
      position,
      payType: facts.pay.get(payee.user_id)?.pay_type,
      periodStart: plan.start,
      periodEnd: plan.end,
      country: facts.country,
      timeEntries: entriesOf.get(payee.user_id) ?? [],
      dayOf,
      overlapInfo: facts.overlaps.get(payee.user_id),
      isAdHoc: plan.isAdHoc,
    });
    return slipRow(payslip, payeeDetails(payee, profile, position, facts.country));
  });
}

const slipRow = (payslip: Payslip, slip_meta: ReturnType<typeof payeeDetails>) => ({
  user_id: payslip.userId,
  period_end: payslip.periodEnd,
  position_title: payslip.positionTitle,
  days_compensated: payslip.daysCompensated,
  days_worked: payslip.daysWorked,
  is_partial_period: payslip.isPartialPeriod,
  prior_compensated_days: payslip.priorCompensatedDays,
  overlap_hint: payslip.overlapHint,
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
