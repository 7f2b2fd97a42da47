/*
 * Compares each active day's gross with the mean of the period and reports those far from it. Two
 * early exits, for too few days and for a mean not above zero, return the same shape as a full
 * result, so callers can read the fields without checking first.
 */
import { counted } from "../../core/counted";
import type { DailyRow } from "./sales-summary";

export type DailyVariance = ReturnType<typeof dailyVariance>;

/** Days that stand out from the mean of the period. */
export function dailyVariance(days: readonly DailyRow[]) {
  // Closed days would drag the mean down. A day on which money only went back, with no orders and
  // a gross below zero, is left out as well.
  const active = days.filter(({ orders, gross }) => orders > 0 || gross > 0);
  if (active.length < 3) {
    return insufficient(
      "Insufficient data: at least 3 active business days with paid orders are required to calculate daily variance.",
    );
  }
  const mean = (column: "gross" | "orders") =>
    active.reduce((total, day) => total + day[column], 0) / active.length;
  const avgGross = mean("gross");
  const avgOrders = mean("orders");
  // The percentage divides by this mean: zero would give no number, and a negative one would turn
  // the signs round.
  if (avgGross <= 0)
    return insufficient("Insufficient revenue baseline in selected range.", avgOrders);

  // Both limits are strict and lopsided: with a mean of 100, a day of 136 or of 54 is listed, and
  // one of 130 or of 60 is not.
  const deviations = active
    .filter(({ gross }) => gross > 1.35 * avgGross || gross < 0.55 * avgGross)
    .map(({ business_date, gross, orders }) => {
      const isAbove = gross >= avgGross;
      return {
        date: business_date,
        gross,
        orders,
        direction: isAbove ? ("above_average" as const) : ("below_average" as const),
        percentVsMean: Math.round(((gross - avgGross) / avgGross) * 100),
        label: isAbove ? "Above period average" : "Below period average",
        note: "Statistical deviation vs period daily average. External causes are not recorded in POS data.",
      };
    });
  const reason = deviations.length
    ? `${counted(deviations.length, "day")} differed from the period daily average by more than +35% or −45%.`
    : "All active business days fell within −45% to +35% of the period daily average.";
  return { sufficient: true, avgGross, avgOrders, deviations, reason };
}

const insufficient = (reason: string, avgOrders = 0) => ({
  sufficient: false,
  avgGross: 0,
  avgOrders,
  deviations: [],
  reason,
});
