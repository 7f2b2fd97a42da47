/**
 * Works out the first day, last day and title of a pay period as year-first text dates, both ends
 * included. periodOf derives them from a preset and a day; openingPeriod starts from the full
 * month and lets given dates replace its ends. Nothing is stored or fetched.
 */
export type PayPeriod = { start: string; end: string; title: string };

export const PERIOD_PRESETS = [
  { kind: "full_month", label: "Full Month" },
  { kind: "first_half", label: "1st – 15th" },
  { kind: "second_half", label: "16th – End" },
  { kind: "last_month", label: "Last Month" },
] as const;
type Preset = (typeof PERIOD_PRESETS)[number]["kind"];

/** The usual pay periods around a day of the device's calendar. */
export function periodOf(kind: Preset, today: Date): PayPeriod {
  const monthsBack = kind === "last_month" ? 1 : 0;
  // The local year and month are put into UTC so that toISOString cannot shift the date. Starting
  // from day 1 keeps a 31st from spilling over, and month -1 in January rolls back to December.
  const first = new Date(Date.UTC(today.getFullYear(), today.getMonth() - monthsBack, 1));
  const month = first.toISOString().slice(0, 7);
  // Day 0 of the following month is the last day of this one: 29 for February 2028.
  const lastDay = new Date(
    Date.UTC(first.getUTCFullYear(), first.getUTCMonth() + 1, 0),
  ).getUTCDate();
  switch (kind) {
    case "first_half":
      return {
        start: `${month}-01`,
        end: `${month}-15`,
        title: `Payroll ${month} (1st Half: 1–15)`,
      };
    case "second_half":
      return {
        start: `${month}-16`,
        end: `${month}-${lastDay}`,
        title: `Payroll ${month} (2nd Half: 16–${lastDay})`,
      };
    default:
      return { start: `${month}-01`, end: `${month}-${lastDay}`, title: `Payroll ${month}` };
  }
}

export function openingPeriod(today: Date, start: string | null, end: string | null): PayPeriod {
  const month = periodOf("full_month", today);
  const title = start && end ? `Payroll ${start} to ${end}` : month.title;
  return { start: start ?? month.start, end: end ?? month.end, title };
}
