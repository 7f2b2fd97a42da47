/*
 * Turns the days of a report into CSV text and hands it over as a download. `COLUMNS` sets
 * headings and order for both header and rows, and its `Record` type makes the compiler demand a
 * heading for each field of `DailyRow`.
 */
import { csvRow } from "../../core/csv";
import { downloadFile } from "../../core/device/download-file";
import type { ReportChannel } from "./channels";
import type { ReportRange } from "./queries";
import type { DailyRow } from "./sales-summary";

/** Whatever the report has of a day, in this order. */
const COLUMNS: Record<keyof DailyRow, string> = {
  business_date: "Business date",
  orders: "Orders",
  gross: "Gross revenue",
  net: "Net sales",
  tax: "Tax",
  discounts: "Discounts",
  tips: "Tips",
  fees: "Delivery fees",
};

export function salesCsv(days: readonly DailyRow[], channel: ReportChannel) {
  const isDelivering = days.some(({ fees }) => fees);
  // The date is taken out here because it goes first, with the channel after it. Fees stay when at
  // least one day has some.
  const figures = (Object.keys(COLUMNS) as (keyof DailyRow)[]).filter(
    (column) => column !== "business_date" && (column !== "fees" || isDelivering),
  );
  const header = [COLUMNS.business_date, "Channel filter", ...figures.map((one) => COLUMNS[one])];
  const rows = days.map((day) => [
    day.business_date,
    channel,
    ...figures.map((column) => day[column]),
  ]);
  return [header, ...rows].map(csvRow).join("\n");
}

export function exportSalesCsv(
  restaurantName: string,
  { from, to }: ReportRange,
  channel: ReportChannel,
  days: readonly DailyRow[],
) {
  // `\W` covers everything but ASCII letters, digits and the underscore, and a run becomes one
  // underscore: "Café Roma" gives "Caf_Roma".
  const name = restaurantName.replace(/\W+/g, "_");
  downloadFile(`sales_${name}_${from}_${to}.csv`, salesCsv(days, channel), "text/csv");
}
