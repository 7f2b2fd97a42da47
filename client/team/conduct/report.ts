/*
 * Turns breakages and disciplinary actions into the figures of the conduct report: a start date, a
 * monthly trend, a ranking of members, counts by category and a CSV text. The functions take rows
 * that are already loaded and don't change them. Dates are handled as ISO text or in UTC
 * throughout, so the time zone of the device can't move an incident into another month.
 */
import { sheetText } from "../../core/csv";
import { addDaysToDateKey } from "../../core/venue-time";
import type { StaffMember } from "../staff/queries";
import { type Breakage, breakageCategory } from "./breakages";
import {
  DISCIPLINARY_ACTION_TYPES,
  type DisciplinaryAction,
  INFRACTION_CATEGORIES,
  isOpenAction,
  isSevereAction,
} from "./disciplinary";

export const REPORT_PERIODS = [
  { value: "30d", label: "30 Days" },
  { value: "3m", label: "3 Months" },
  { value: "6m", label: "6 Months" },
  { value: "year", label: "This Year" },
  { value: "custom", label: "Custom" },
] as const;
/**
 * Derived from the list above, so a new period there also widens this type. "custom" has no
 * computed start, and `periodStart` therefore excludes it.
 */
export type ReportPeriod = (typeof REPORT_PERIODS)[number]["value"];

/** Both ends are included. A day that the earlier month lacks runs over into the next one. */
export function periodStart(period: Exclude<ReportPeriod, "custom">, today: string): string {
  if (period === "30d") return addDaysToDateKey(today, -30);
  if (period === "year") return `${today.slice(0, 4)}-01-01`;
  const start = new Date(`${today}T00:00:00Z`);
  // A negative month rolls back into the year before: from 2026-02-10, six months back is month
  // index 1 - 6 = -5, which gives 2025-08-10.
  start.setUTCMonth(start.getUTCMonth() - (period === "3m" ? 3 : 6));
  return start.toISOString().slice(0, 10);
}

/**
 * Ten years. A longer range keeps its earliest 120 months and drops the later ones.
 */
const MAX_MONTHS = 120;

export function monthlyTrend(
  from: string,
  to: string,
  breakages: readonly Breakage[],
  actions: readonly DisciplinaryAction[],
  locale = "en-US",
) {
  // The months below are midnight UTC, so formatting them in a zone behind UTC would name the
  // month before. The `||` catches an empty locale, which the default parameter lets through and
  // `Intl` rejects.
  const format = new Intl.DateTimeFormat(locale || "en-US", {
    month: "short",
    year: "2-digit",
    timeZone: "UTC",
  });
  const months: {
    key: string;
    monthLabel: string;
    breakagesCount: number;
    chargedAmount: number;
    disciplinaryCount: number;
  }[] = [];
  // Starting on the first keeps the monthly step exact; from 31 January, adding a month would land
  // in March and skip February.
  const month = new Date(`${from.slice(0, 7)}-01T00:00:00Z`);
  // A year typed halfway, such as 0002, would ask for thousands of bars.
  while (months.length < MAX_MONTHS && month.toISOString().slice(0, 7) <= to.slice(0, 7)) {
    const key = month.toISOString().slice(0, 7);
    // `incident_date` is ISO text, so its month is a prefix: "2026-04-02" starts with "2026-04".
    const broken = breakages.filter(({ incident_date }) => incident_date.startsWith(key));
    months.push({
      key,
      monthLabel: format.format(month),
      breakagesCount: broken.length,
      chargedAmount: broken.reduce((sum, { amount_charged }) => sum + amount_charged, 0),
      disciplinaryCount: actions.filter(({ incident_date }) => incident_date.startsWith(key))
        .length,
    });
    // Changes the date in place, so the key and label for this month must be taken before it.
    month.setUTCMonth(month.getUTCMonth() + 1);
  }
  return months;
}

/** One row for each member, the most troublesome first. */
export function conductMatrix(
  members: readonly StaffMember[],
  breakages: readonly Breakage[],
  actions: readonly DisciplinaryAction[],
) {
  // Rows are built from the members, so incidents of anybody not in the list are left out, and a
  // member without incidents gets zeros. `map` makes a new array, which keeps the sort from
  // reordering the caller's list; equal weights stay in member order.
  return members
    .map((member) => {
      const broken = breakages.filter(({ user_id }) => user_id === member.user_id);
      const own = actions.filter(({ user_id }) => user_id === member.user_id);
      const charged = (rows: readonly Breakage[]) =>
        rows.reduce((sum, { amount_charged }) => sum + amount_charged, 0);
      return {
        member,
        breakageCount: broken.length,
        chargedAmount: charged(broken),
        pendingDeduction: charged(
          broken.filter(({ payment_status }) => payment_status === "pending_payroll_deduction"),
        ),
        disciplinaryCount: own.length,
        activeWarnings: own.filter(isOpenAction).length,
        criticalCount: own.filter(isSevereAction).length,
      };
    })
    .sort((a, b) => weight(b) - weight(a));
}
/**
 * Each action weighs as much as 100 charged, whatever its severity or status. Two actions (200)
 * rank above a charge of 150, which ranks above one action (100). Waived charges count too, as
 * `chargedAmount` includes them.
 */
const weight = (row: { chargedAmount: number; disciplinaryCount: number }) =>
  row.chargedAmount + 100 * row.disciplinaryCount;

/** How often each category occurs, in the order of its first row. */
export function countByCategory<Row>(rows: readonly Row[], categoryOf: (row: Row) => string) {
  // A Map keeps the order in which keys were first added, and that is the order of the result.
  const groups = new Map<string, Row[]>();
  for (const row of rows) {
    const key = categoryOf(row);
    groups.set(key, [...(groups.get(key) ?? []), row]);
  }
  return [...groups].map(([key, members]) => ({ key, rows: members }));
}

/**
 * A whole of zero gives 0 instead of NaN or Infinity. Shares are rounded one by one, so three
 * equal parts show 33 each and add up to 99.
 */
export const percent = (part: number, whole: number) =>
  whole > 0 ? Math.round((part / whole) * 100) : 0;

/**
 * Quotes inside the text are doubled as CSV requires: The "Corner" becomes The ""Corner"". Null
 * and undefined become an empty quoted cell.
 */
const quoted = (text: string | null | undefined) => `"${sheetText(text).replaceAll('"', '""')}"`;

export function exportConductCsv(
  restaurantName: string,
  currency: string,
  breakages: readonly Breakage[],
  actions: readonly DisciplinaryAction[],
): string {
  // Two tables with different columns share the file, parted by an empty line. The two amounts
  // stay unquoted with two decimals, so 12.5 is written as 12.50; the other cells taken from rows
  // are quoted.
  return [
    quoted(`STAFF BREAKAGES & LOSSES REPORT - ${restaurantName} (Currency: ${currency})`),
    "Incident Date,Employee Name,Item / Damage,Category,Total Cost,Amount Charged,Status,Notes",
    ...breakages.map((breakage) =>
      [
        quoted(breakage.incident_date),
        quoted(breakage.staff?.full_name || "Staff"),
        quoted(breakage.item_name),
        quoted(breakageCategory(breakage.category).label),
        (breakage.total_cost ?? 0).toFixed(2),
        (breakage.amount_charged ?? 0).toFixed(2),
        quoted(breakage.payment_status),
        quoted(breakage.notes),
      ].join(","),
    ),
    "",
    quoted(`STAFF DISCIPLINARY & DEVELOPMENT ACTIONS - ${restaurantName}`),
    "Incident Date,Employee Name,Action Type,Severity,Title,Infraction Category,Improvement Plan / Suggestions,Review Date,Status,Documents Attached",
    ...actions.map((action) =>
      [
        action.incident_date,
        action.staff?.full_name || "Staff",
        DISCIPLINARY_ACTION_TYPES[action.action_type] ?? action.action_type,
        action.severity.toUpperCase(),
        action.title,
        INFRACTION_CATEGORIES[action.infraction_category] ?? action.infraction_category,
        action.improvement_plan,
        action.review_date || "N/A",
        action.status,
        `${action.documents.length} document(s)`,
      ]
        .map(quoted)
        .join(","),
    ),
  ].join("\r\n");
}
