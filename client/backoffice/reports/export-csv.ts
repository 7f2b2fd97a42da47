import { csvRow } from "../../core/csv";
import { downloadFile } from "../../core/device/download-file";
import type { ReportChannel } from "./channels";
import type { ReportRange } from "./queries";
import type { DailyRow } from "./sales-summary";

const HEADER = [
  ...["Business date", "Channel filter", "Orders", "Gross revenue"],
  ...["Net sales", "Tax", "Discounts", "Tips"],
];

export function salesCsv(days: readonly DailyRow[], channel: ReportChannel) {
  const isDelivering = days.some(({ fees }) => fees);
  const rows = days.map(({ business_date, orders, gross, net, tax, discounts, tips, fees }) => [
    ...[business_date, channel, orders, gross, net, tax, discounts, tips],
    ...(isDelivering ? [fees] : []),
  ]);
  return [[...HEADER, ...(isDelivering ? ["Delivery fees"] : [])], ...rows].map(csvRow).join("\n");
}

export function exportSalesCsv(
  restaurantName: string,
  { from, to }: ReportRange,
  channel: ReportChannel,
  days: readonly DailyRow[],
) {
  const name = restaurantName.replace(/\W+/g, "_");
  downloadFile(`sales_${name}_${from}_${to}.csv`, salesCsv(days, channel), "text/csv");
}
