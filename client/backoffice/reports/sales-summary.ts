export type DailyRow = {
  business_date: string;
  orders: number;
  gross: number;
  net: number;
  tax: number;
  discounts: number;
  tips: number;
  /** For delivery: part of the gross, but neither of the net sales nor of the tax. */
  fees: number;
};
export type SalesSufficiency = ReturnType<typeof summariseSales>;

const NOTHING = {
  sufficient: false,
  totalOrders: 0,
  totalGross: 0,
  totalNet: 0,
  totalTax: 0,
  totalDiscounts: 0,
  totalTips: 0,
  avgTicket: 0,
  tradingDays: 0,
};

export function summariseSales(days: readonly DailyRow[]) {
  const sum = (column: Exclude<keyof DailyRow, "business_date">) =>
    days.reduce((total, day) => total + day[column], 0);
  const totalOrders = sum("orders");
  if (totalOrders <= 0) return NOTHING;
  const totalGross = sum("gross");
  return {
    sufficient: true,
    totalOrders,
    totalGross,
    totalNet: sum("net"),
    totalTax: sum("tax"),
    totalDiscounts: sum("discounts"),
    totalTips: sum("tips"),
    avgTicket: totalGross / totalOrders,
    tradingDays: days.filter(({ orders }) => orders > 0).length,
  };
}
