import type { Amount } from "./payslip";
import type { PayrollSlip } from "./records";

/** "2026-11" is November 2026; what is no month stays as it is. */
export function monthLabel(periodMonth: string): string {
  const [year, month] = periodMonth.split("-").map(Number);
  if (!year || !month) return periodMonth;
  const format = new Intl.DateTimeFormat("en", { month: "long", year: "numeric", timeZone: "UTC" });
  return format.format(Date.UTC(year, month - 1));
}

/** Positions name whole months of allowances; on the payslip of a part of one they shrink to what was paid. */
export function shareOut(allowances: readonly Amount[], paid: number) {
  const lines = allowances.map(({ name, amount }) => ({ name, amount: Number(amount) || 0 }));
  const full = lines.reduce((sum, { amount }) => sum + amount, 0);
  if (full === 0 || full === paid) return lines;
  let left = paid;
  return lines.map((line, place) => {
    const amount =
      place === lines.length - 1 ? left : Math.round(((line.amount * paid) / full) * 100) / 100;
    left = Math.round((left - amount) * 100) / 100;
    return { ...line, amount };
  });
}

/** A salary goes by days. Whoever is paid by the clock reads on how many he came. */
export const workedDays = (
  slip: Pick<PayrollSlip, "pay_type" | "punch_in_days" | "days_worked" | "days_compensated">,
) =>
  slip.pay_type === "hourly"
    ? slip.punch_in_days
    : (slip.days_worked ?? slip.days_compensated ?? 0);
