/*
 * Finds the busiest hours of a range, once by paid orders and once by portions sent to be made.
 * Both functions rank the rows, keep the top few, add a window label and a share, and join them
 * into a sentence. Each reports `sufficient` as false when its total is zero, and its sentence
 * then says that data is lacking.
 */
import { counted } from "../../core/counted";
import { sharePercent } from "./wording";

export type HourlyRow = { hour: number; orders: number; gross: number };
export type KitchenHour = { hour: number; portions: number };
export type BusyHours = ReturnType<typeof hourlyPeaks>;
export type PrepTiming = ReturnType<typeof itemRushWindows>;

const twoDigits = (hour: number) => String(hour).padStart(2, "0");

/**
 * The modulo wraps the end of the last hour: 23 gives "23:00–00:00", not "24:00".
 */
export const hourRangeLabel = (hour: number) =>
  `${twoDigits(hour)}:00–${twoDigits((hour + 1) % 24)}:00`;

export function hourlyPeaks(rows: readonly HourlyRow[], howMany = 3) {
  // Fills the gaps so that each hour has an entry at its own index. If an hour comes twice the
  // first row wins, and hours outside 0 to 23 fall away, from the totals too.
  const hourly24 = Array.from(
    { length: 24 },
    (_, hour) => rows.find((row) => row.hour === hour) ?? { hour, orders: 0, gross: 0 },
  );
  const totalOrders = hourly24.reduce((total, { orders }) => total + orders, 0);
  // The filter returns a new array, so the sort leaves `hourly24` in clock order for the chart. A
  // `howMany` below 1 still yields one peak.
  const peakHours = hourly24
    .filter(({ orders }) => orders > 0)
    .sort((a, b) => b.orders - a.orders || b.gross - a.gross || a.hour - b.hour)
    .slice(0, Math.max(1, howMany))
    .map((row) => ({
      ...row,
      windowLabel: hourRangeLabel(row.hour),
      sharePct: sharePercent(row.orders, totalOrders),
    }));
  const peaks = peakHours.map(
    ({ windowLabel, orders, sharePct }) =>
      `${windowLabel} (${counted(orders, "order")}, ${sharePct}%)`,
  );
  return {
    sufficient: totalOrders > 0,
    totalOrders,
    hourly24,
    peakHours,
    summaryLabel: peaks.length
      ? `Observed peak hours: ${peaks.join(" · ")}`
      : "Insufficient data — no paid orders in selected range",
  };
}

/** When the kitchen and the bar got the most to do. */
export function itemRushWindows(rows: readonly KitchenHour[]) {
  // Sums the rows as they come, without filling hours or merging duplicates, so each hour should
  // occur once.
  const totalItems = rows.reduce((total, { portions }) => total + portions, 0);
  const rushWindows = rows
    .filter(({ portions }) => portions > 0)
    .sort((a, b) => b.portions - a.portions || a.hour - b.hour)
    .slice(0, 3)
    .map(({ hour, portions }) => ({
      hour,
      windowLabel: hourRangeLabel(hour),
      itemsQty: portions,
      sharePct: sharePercent(portions, totalItems),
    }));
  const windows = rushWindows.map(
    ({ windowLabel, itemsQty, sharePct }) =>
      `${windowLabel} (${counted(itemsQty, "portion")}, ${sharePct}%)`,
  );
  return {
    sufficient: totalItems > 0,
    totalItems,
    rushWindows,
    summary: windows.length
      ? `Observed item ticket peaks: ${windows.join(" · ")}`
      : "Insufficient data: no timestamped item lines in the selected range.",
  };
}
