import { statutoryDeductions } from "./country-rules";
import { wholeUnits } from "./whole-units";

const DAY = 86_400_000;
const HOUR = 3_600_000;
const PAY_WITHOUT_POSITION = 20_000;

export type ClockIn = {
  clock_in: string;
  clock_out: string | null;
  /** The restaurant's day on which it began. */
  day?: string;
  /** A salary has paid this day: what is left to pay of it is overtime. */
  is_salaried?: boolean;
};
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

/** What earlier runs paid of a period, and what else there is to know before it is paid. */
export type Overlap = {
  already_fully_paid: boolean;
  already_paid_days: number;
  prior_run_title: string | null;
  remaining_days: number;
  remaining_start: string | null;
  hint: string | null;
  /** Those sentences of the hint that are for whoever pays, not for whoever is paid. */
  notices: Record<string, string>;
  /** The days of the period on which somebody is employed, and those for which there is nothing to pay any more. */
  employed_periods: Period[];
  paid_periods: Period[];
  /** Days before the period that an earlier run was for and left out. */
  late_periods: Period[];
  /** Those that it left out on purpose: no run pays them by itself. */
  passed_periods: Period[];
};

type Payee = {
  userId: string;
  profile?: Partial<PayProfile> | null;
  position?: Partial<Position> | null;
  /** How their own pay is meant, when they have one. */
  payType?: string | null;
  periodStart: string;
  periodEnd: string;
  country: string;
  /** Those that are still to be paid. */
  timeEntries: readonly ClockIn[];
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
) {
  const hoursByDay = new Map<string, number>();
  const salariedDays = new Set<string>();
  for (const entry of entries) {
    const day = dayOf(entry);
    if (!entry.clock_out || day < start || day > end) continue;
    const hours = Math.max(0, Date.parse(entry.clock_out) - Date.parse(entry.clock_in)) / HOUR;
    hoursByDay.set(day, (hoursByDay.get(day) ?? 0) + hours);
    if (entry.is_salaried) salariedDays.add(day);
  }

  let regular = 0;
  let overtime = 0;
  for (const [day, hours] of hoursByDay) {
    const isLong = isOvertimeAllowed && hours > dailyWorkingHours;
    if (!salariedDays.has(day)) regular += isLong ? dailyWorkingHours : hours;
    overtime += isLong ? hours - dailyWorkingHours : 0;
  }
  return {
    workedDaysCount: hoursByDay.size - salariedDays.size,
    totalHours: twoDecimals(regular + overtime),
    regularHours: twoDecimals(regular),
    overtimeHours: twoDecimals(overtime),
  };
}

/** What a person earns in a period, and what is taken off it. */
export function computePayslip(payee: Payee) {
  const { userId, profile, position, periodStart, periodEnd, country } = payee;
  const days = daysToPay(payee);
  const dailyHours = Number(profile?.daily_working_hours ?? position?.daily_working_hours ?? 8);
  // Those that come with their day are the server's, which knows when somebody worked here before.
  const timeEntries = payee.timeEntries.filter((entry) => entry.day || isTerm(dayOf(entry), payee));
  const hoursBetween = (first: string, last: string) =>
    hoursFromTimeEntries(timeEntries, first, last, dailyHours, profile?.overtime_eligible ?? true);
  const worked = hoursBetween("", "9999");

  const months = monthsToPay(payee, days);
  const isPartialPeriod = days.compensated < days.inPeriod || days.paidBefore > 0;
  const { baseSalary, overtimePay } = payForWork(payee, worked, dailyHours, months.due);
  const fullAllowances = sumOf(position?.allowances) + sumOf(profile?.custom_allowances);
  const allowances =
    isPartialPeriod || months.due !== 1 ? wholeUnits(months.due * fullAllowances) : fullAllowances;
  const grossPay = wholeUnits(baseSalary + overtimePay + allowances);

  // The rest of a period owes no more than the rest: what was paid before had its deductions. Whoever came in the middle
  // of a month owes those of all of it.
  const partToDeduct =
    days.paidBefore > 0 && months.due > 0
      ? months.due
      : Math.min(months.inPeriod, Math.ceil(months.due)) || months.inPeriod;
  const statutory = statutoryDeductions(country, grossPay, baseSalary, profile, partToDeduct);
  const customDeductions = wholeUnits(
    partToDeduct * (sumOf(position?.custom_deductions) + sumOf(profile?.custom_deductions)),
  );
  const totalDeductions = twoDecimals(statutory.totalEmployeeDeductions + customDeductions);
  const passed = payee.isAdHoc ? [] : (payee.overlapInfo?.passed_periods ?? []);
  const late = [lateSalary(payee), lateWork(payee, hoursBetween), ...passed.map(leftOut)];
  const notices = Object.values(payee.overlapInfo?.notices ?? {});
  return {
    userId,
    positionTitle: position?.title ?? "Staff",
    periodStart,
    periodEnd,
    daysInPeriod: days.inPeriod,
    daysCompensated: days.compensated + days.late,
    /** Whoever is paid by the day reads the days that he came. */
    daysWorked:
      payTypeOf(payee) === "daily" ? worked.workedDaysCount : days.compensated + days.late,
    isPartialPeriod,
    priorCompensatedDays: days.paidBefore,
    overlapHint: [days.hint, ...late].filter(Boolean).join("\n") || null,
    leftOut: passed,
    /** Which days it pays, as the person who gets it reads it. */
    remarks: [...(days.hint?.split("\n") ?? []), ...late].flatMap((line) =>
      line && !notices.includes(line) ? line : [],
    ),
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

/** The days that this run pays. */
export function daysToPay(payee: Days) {
  const { periodStart, periodEnd, overlapInfo, isAdHoc } = payee;
  const inPeriod = Math.max(1, daysBetween(periodStart, periodEnd));
  if (isAdHoc || !overlapInfo) {
    const dates = datesOf([{ start: periodStart, end: periodEnd }]);
    const compensated = dates.filter((date) => isDue(date, payee)).length;
    return { inPeriod, compensated, late: 0, paidBefore: 0, hint: null };
  }
  return {
    inPeriod,
    compensated: Math.max(0, overlapInfo.remaining_days ?? inPeriod),
    late: datesOf(overlapInfo.late_periods).length,
    paidBefore: overlapInfo.already_paid_days || 0,
    hint: overlapInfo.hint || null,
  };
}

/**
 * How many months' pay a period has, and how many of them are due. Whoever is paid twice a month gets half of it each
 * time; a period longer than a month has one for each whole month from its first day, and the rest by its days.
 */
function monthsToPay(payee: Payee, days: ReturnType<typeof daysToPay>) {
  const { periodStart, periodEnd, overlapInfo, isAdHoc } = payee;
  const late = isAdHoc ? 0 : partOfMonths(datesOf(overlapInfo?.late_periods));
  if (periodEnd < monthsLater(periodStart, 1)) {
    const monthDays = Math.min(daysOfMonth(periodStart), daysOfMonth(periodEnd));
    const inPeriod = Math.min(1, days.inPeriod / monthDays);
    return {
      inPeriod: inPeriod + late,
      due: (days.compensated / days.inPeriod) * inPeriod + late,
    };
  }

  const sum = { inPeriod: late, due: late };
  for (let month = 0; monthsLater(periodStart, month) <= periodEnd; month++) {
    const next = monthsLater(periodStart, month + 1);
    const dates = datesOf([{ start: monthsLater(periodStart, month), end: dayBefore(next) }]);
    const within = dates.filter((date) => date <= periodEnd);
    const due = within.filter((date) => isDue(date, payee));
    sum.inPeriod += within.length === dates.length ? 1 : partOfMonths(within);
    sum.due += due.length === dates.length ? 1 : partOfMonths(due);
  }
  return sum;
}

/** An ad-hoc run pays all days on which somebody is employed, a regular one those that aren't paid. */
function isDue(date: string, payee: Days) {
  const { employed_periods, paid_periods = [] } = payee.overlapInfo ?? {};
  const isIn = (periods: readonly Period[]) =>
    periods.some(({ start, end }) => start <= date && date <= end);
  const isEmployed = employed_periods ? isIn(employed_periods) : isTerm(date, payee);
  return isEmployed && (payee.isAdHoc || !isIn(paid_periods));
}

const isTerm = (date: string, { profile }: Pick<Payee, "profile">) =>
  date >= (profile?.joining_date ?? "") && date <= (profile?.resignation_date ?? "9999");

/** Says which hours of earlier days are in a payslip. */
function lateWork(
  { timeEntries, periodStart, ...payee }: Payee,
  hoursBetween: (first: string, last: string) => Worked,
) {
  const days = timeEntries.map(dayOf).filter((day) => day < periodStart);
  const [first] = days.sort();
  const last = days.at(-1);
  if (!first || !last) return null;
  const { totalHours, overtimeHours } = hoursBetween(first, last);
  const hours = payTypeOf(payee) === "monthly" ? overtimeHours : totalHours;
  if (hours === 0) return null;
  return first === last
    ? `Also pays ${hours} hours of ${first}, which an earlier run left out.`
    : `Also pays ${hours} hours from ${first} to ${last}, which an earlier run left out.`;
}

/** The same for a salary, which goes by days. */
function lateSalary({ overlapInfo, isAdHoc, ...payee }: Payee) {
  const first = overlapInfo?.late_periods?.[0]?.start;
  const last = overlapInfo?.late_periods?.at(-1)?.end;
  if (isAdHoc || !first || payTypeOf(payee) !== "monthly") return null;
  return first === last
    ? `Also pays the salary of ${first}, which an earlier run left out.`
    : `Also pays the salary from ${first} to ${last}, which an earlier run left out.`;
}

/** Once, so that nobody loses them without a word. */
const leftOut = ({ start, end }: Period) =>
  start === end
    ? `Doesn't pay the salary of ${start}, which an earlier run left out. What is still owed for this day can be paid out of cycle.`
    : `Doesn't pay the salary from ${start} to ${end}, which an earlier run left out. What is still owed for these days can be paid out of cycle.`;

type Worked = ReturnType<typeof hoursFromTimeEntries>;

function payForWork(payee: Payee, worked: Worked, dailyHours: number, months: number) {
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
        baseSalary: wholeUnits(rate * months),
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

const dayOf = ({ clock_in, day }: ClockIn) => day ?? isoDate(Date.parse(clock_in));

const isoDate = (moment: number) => new Date(moment).toISOString().slice(0, 10);

/** Both ends included. */
const daysBetween = (first: string, last: string) =>
  Math.round((Date.parse(last) - Date.parse(first)) / DAY) + 1;

const datesOf = (periods: readonly Period[] = []) =>
  periods.flatMap(({ start, end }) =>
    Array.from({ length: Math.max(0, daysBetween(start, end)) }, (_, day) =>
      isoDate(Date.parse(start) + day * DAY),
    ),
  );
const dayBefore = (day: string) => isoDate(Date.parse(day) - DAY);

const daysOfMonth = (day: string) => {
  const [year = 0, month = 0] = day.split("-").map(Number);
  return new Date(Date.UTC(year, month, 0)).getUTCDate();
};

/** The same day of a later month, else the first one after it: a month from 30 January ends with February. */
const monthsLater = (date: string, months: number) => {
  const [year = 0, month = 0, day = 0] = date.split("-").map(Number);
  const isTooShort = new Date(Date.UTC(year, month + months, 0)).getUTCDate() < day;
  return isoDate(Date.UTC(year, month - 1 + months + (isTooShort ? 1 : 0), isTooShort ? 1 : day));
};

/** Of a month's pay, each day at its part of its own month. */
const partOfMonths = (dates: readonly string[]) =>
  dates.reduce((sum, date) => sum + 1 / daysOfMonth(date), 0);

const sumOf = (list?: readonly Amount[] | null) =>
  (list ?? []).reduce((sum, { amount }) => sum + (Number(amount) || 0), 0);

const twoDecimals = (value: number) => Math.round(Number((value * 100).toPrecision(12))) / 100;
