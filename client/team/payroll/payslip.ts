import { statutoryDeductions } from "./country-rules";
import { wholeUnits } from "./whole-units";

const DAY = 86_400_000;
const HOUR = 3_600_000;
const PAY_WITHOUT_POSITION = 20_000;

export type ClockIn = { clock_in: string; clock_out: string | null };
/** An entry of a list that payroll adds up, such as an allowance. */
export type Amount = { name?: string; amount?: number | string | null };
type Period = { start: string; end: string };

export type Position = {
  title: string;
  pay_type: string | null;
  base_pay: number | null;
  daily_working_hours: number | null;
  working_days_per_week: number | null;
  allowances: Amount[] | null;
  custom_deductions: Amount[] | null;
};

export type PayProfile = {
  joining_date: string | null;
  resignation_date: string | null;
  daily_working_hours: number | null;
  working_days_per_week: number | null;
  overtime_eligible: boolean | null;
  overtime_multiplier: number | null;
  custom_base_pay: number | null;
  custom_allowances: Amount[] | null;
  custom_deductions: Amount[] | null;
  nationality: string | null;
};

/** What earlier runs paid of a period; nothing when they paid none of it. */
export type Overlap = {
  already_fully_paid: boolean;
  already_paid_days: number;
  prior_run_title: string | null;
  remaining_days: number;
  remaining_start: string | null;
  hint: string | null;
  paid_periods: Period[];
};

type DayOf = (moment: string) => string;

type Payee = {
  userId: string;
  profile?: Partial<PayProfile> | null;
  position?: Partial<Position> | null;
  /** How their own pay is meant, when they have one. */
  payType?: string | null;
  periodStart: string;
  periodEnd: string;
  country: string;
  timeEntries: readonly ClockIn[];
  /** The restaurant's day of a clock-in. */
  dayOf?: DayOf;
  overlapInfo?: Partial<Overlap> | null;
  isAdHoc?: boolean;
};

/** Worked hours by whole days, both ends included; a night belongs to the day on which it began. */
export function hoursFromTimeEntries(
  entries: readonly ClockIn[],
  start: string,
  end: string,
  dailyWorkingHours = 8,
  isOvertimeAllowed = true,
  dayOf: DayOf = utcDay,
) {
  const hoursByDay = new Map<string, number>();
  for (const { clock_in, clock_out } of entries) {
    const day = dayOf(clock_in);
    if (!clock_out || day < start || day > end) continue;
    const hours = Math.max(0, Date.parse(clock_out) - Date.parse(clock_in)) / HOUR;
    hoursByDay.set(day, (hoursByDay.get(day) ?? 0) + hours);
  }

  let regular = 0;
  let overtime = 0;
  for (const hours of hoursByDay.values()) {
    const isLong = isOvertimeAllowed && hours > dailyWorkingHours;
    regular += isLong ? dailyWorkingHours : hours;
    overtime += isLong ? hours - dailyWorkingHours : 0;
  }
  return {
    workedDaysCount: hoursByDay.size,
    totalHours: twoDecimals(regular + overtime),
    regularHours: twoDecimals(regular),
    overtimeHours: twoDecimals(overtime),
  };
}

/** What a person earns in a period, and what is taken off it. */
export function computePayslip(payee: Payee) {
  const { userId, profile, position, periodStart, periodEnd, country, isAdHoc = false } = payee;
  const days = daysToPay(payee);
  const dailyHours = Number(profile?.daily_working_hours ?? position?.daily_working_hours ?? 8);
  const worked = hoursFromTimeEntries(
    // Hours of days that an earlier run paid were paid with them.
    payee.timeEntries.filter((entry) => isAdHoc || !isPaid(entry, payee)),
    days.from,
    days.to,
    dailyHours,
    profile?.overtime_eligible ?? true,
    payee.dayOf,
  );

  // Of a month's pay: whoever is paid twice a month gets half of it each time.
  const monthDays = Math.min(daysOfMonth(periodStart), daysOfMonth(periodEnd));
  const partOfMonth = Math.min(1, days.inPeriod / monthDays);
  const share = (days.compensated / days.inPeriod) * partOfMonth;
  const isPartialPeriod = days.compensated < days.inPeriod || days.paidBefore > 0;
  const { baseSalary, overtimePay } = payForWork(payee, worked, dailyHours, share);
  const fullAllowances = sumOf(position?.allowances) + sumOf(profile?.custom_allowances);
  const allowances =
    isPartialPeriod || share < 1 ? wholeUnits(share * fullAllowances) : fullAllowances;
  const grossPay = wholeUnits(baseSalary + overtimePay + allowances);

  // The rest of a period owes no more than the rest: what was paid before had its deductions.
  const partToDeduct = days.paidBefore > 0 && share > 0 ? share : partOfMonth;
  const statutory = statutoryDeductions(country, grossPay, baseSalary, profile, partToDeduct);
  const customDeductions = wholeUnits(
    partToDeduct * (sumOf(position?.custom_deductions) + sumOf(profile?.custom_deductions)),
  );
  const totalDeductions = twoDecimals(statutory.totalEmployeeDeductions + customDeductions);
  return {
    userId,
    positionTitle: position?.title ?? "Staff",
    periodStart,
    periodEnd,
    daysInPeriod: days.inPeriod,
    daysCompensated: days.compensated,
    /** Whoever is paid by the day reads the days that he came. */
    daysWorked: payTypeOf(payee) === "daily" ? worked.workedDaysCount : days.compensated,
    isPartialPeriod,
    priorCompensatedDays: days.paidBefore,
    overlapHint: days.hint,
    punchInDays: worked.workedDaysCount,
    hoursWorked: worked.totalHours,
    regularHours: worked.regularHours,
    overtimeHours: worked.overtimeHours,
    baseSalary,
    allowances,
    overtimePay,
    grossPay,
    statutoryDeductions: statutory.employeeDeductions,
    customDeductions,
    totalDeductions,
    employerContributions: statutory.employerContributions,
    totalEmployerCost: twoDecimals(grossPay + statutory.totalEmployerContributions),
    netPay: Math.max(0, twoDecimals(grossPay - totalDeductions)),
  };
}
export type Payslip = ReturnType<typeof computePayslip>;

type Days = Pick<Payee, "profile" | "periodStart" | "periodEnd" | "overlapInfo" | "isAdHoc">;

/** The days that this run pays, and the window in which worked hours count. */
export function daysToPay({ profile, periodStart, periodEnd, overlapInfo, isAdHoc }: Days) {
  const inPeriod = Math.max(1, daysBetween(periodStart, periodEnd));
  const joined = profile?.joining_date;
  const left = profile?.resignation_date;
  const from = joined && joined > periodStart ? joined : periodStart;
  const to = left && left < periodEnd ? left : periodEnd;
  if (isAdHoc || !overlapInfo) {
    const compensated = Math.max(0, daysBetween(from, to));
    return { inPeriod, compensated, from, to, paidBefore: 0, hint: null };
  }
  const remainingStart = overlapInfo.remaining_start;
  return {
    inPeriod,
    compensated: Math.max(0, overlapInfo.remaining_days ?? inPeriod),
    from: remainingStart && remainingStart > from ? remainingStart : from,
    to,
    paidBefore: overlapInfo.already_paid_days || 0,
    hint: overlapInfo.hint || null,
  };
}

type Worked = ReturnType<typeof hoursFromTimeEntries>;

function payForWork(payee: Payee, worked: Worked, dailyHours: number, share: number) {
  const { profile, position } = payee;
  const rate = Number(profile?.custom_base_pay ?? position?.base_pay ?? PAY_WITHOUT_POSITION);
  const overtimeRate = Number(profile?.overtime_multiplier ?? 1.5) * worked.overtimeHours;
  switch (payTypeOf(payee)) {
    case "hourly":
      return {
        baseSalary: wholeUnits(worked.regularHours * rate),
        overtimePay: wholeUnits(overtimeRate * rate),
      };
    case "daily":
      return {
        baseSalary: wholeUnits(worked.workedDaysCount * rate),
        overtimePay: wholeUnits((overtimeRate * rate) / dailyHours),
      };
    default: {
      const weekDays = Number(
        profile?.working_days_per_week ?? position?.working_days_per_week ?? 6,
      );
      const hourValue = rate / Math.max(40, weekDays * 4.33 * dailyHours);
      return {
        baseSalary: wholeUnits(rate * Math.min(1, Math.max(0, share))),
        overtimePay: wholeUnits(overtimeRate * hourValue),
      };
    }
  }
}

/** A person's own 200 may be meant by the hour although their position is paid by the month. */
export function payTypeOf({
  profile,
  position,
  payType,
}: Pick<Payee, "profile" | "position" | "payType">) {
  const byPosition = position?.pay_type || "monthly";
  if (profile?.custom_base_pay == null || !payType) return byPosition;
  // Staff are entered by the month or by the hour alone: a wage by the day comes from the position.
  return payType === "monthly" && byPosition === "daily" ? "daily" : payType;
}

/** The position that a person is paid by: their own, else the first one for those who have no pay of their own. */
export function positionToPayBy<P extends { id: string }>(
  positions: readonly P[],
  profile?: { position_id: string | null; custom_base_pay: number | null } | null,
): P | undefined {
  const own = positions.find(({ id }) => id === profile?.position_id);
  return own ?? (profile?.custom_base_pay == null ? positions[0] : undefined);
}

type PayeeFacts<P> = {
  positions: readonly P[];
  profile?: { position_id: string | null; custom_base_pay: number | null } | null;
};

/** What somebody gets for whom nobody has entered a position or a pay; nothing for everybody else. */
export function guessedPay<
  P extends { id: string; title: string; base_pay: number | null; pay_type: string | null },
>({ positions, profile }: PayeeFacts<P>) {
  const hasPosition = positions.some(({ id }) => id === profile?.position_id);
  if (hasPosition || profile?.custom_base_pay != null) return undefined;
  const position = positionToPayBy(positions, profile);
  return {
    title: position?.title ?? "Staff",
    amount: position?.base_pay ?? PAY_WITHOUT_POSITION,
    per: { hourly: "an hour", daily: "a day" }[position?.pay_type ?? ""] ?? "a month",
  };
}

const isPaid = ({ clock_in }: ClockIn, { overlapInfo, dayOf = utcDay }: Payee) =>
  overlapInfo?.paid_periods?.some(({ start, end }) => {
    const day = dayOf(clock_in);
    return day >= start && day <= end;
  }) ?? false;

const utcDay = (moment: string) => new Date(moment).toISOString().slice(0, 10);

/** Both ends included. */
const daysBetween = (first: string, last: string) =>
  Math.round((Date.parse(last) - Date.parse(first)) / DAY) + 1;

const daysOfMonth = (day: string) => {
  const [year = 0, month = 0] = day.split("-").map(Number);
  return new Date(Date.UTC(year, month, 0)).getUTCDate();
};

const sumOf = (list?: readonly Amount[] | null) =>
  (list ?? []).reduce((sum, { amount }) => sum + (Number(amount) || 0), 0);

const twoDecimals = (value: number) => Math.round(Number((value * 100).toPrecision(12))) / 100;
