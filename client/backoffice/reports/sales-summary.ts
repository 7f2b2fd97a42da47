import type { Answer } from "../../core/backend/answer";

/** Its `fees` are for delivery: part of the gross, but neither of the net sales nor of the tax. */
export type DailyRow = Answer<"report_sales_daily">[number];
export type SalesSufficiency = ReturnType<typeof summariseSales>;

export function summariseSales(days: readonly DailyRow[]) {
  const sum = (column: Exclude<keyof DailyRow, "business_date">) =>
    days.reduce((total, day) => total + day[column], 0);
  const totalOrders = sum("orders");
  const totalGross = sum("gross");
  return {
    // Days without orders may still have given money back: their sums count.
    sufficient: totalOrders > 0,
    totalOrders,
    totalGross,
    totalNet: sum("net"),
    totalTax: sum("tax"),
    totalDiscounts: sum("discounts"),
    totalTips: sum("tips"),
    avgTicket: totalOrders > 0 ? totalGross / totalOrders : 0,
    tradingDays: days.filter(({ orders }) => orders > 0).length,
  };
}
