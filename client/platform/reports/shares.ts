import type { PlatformAnalytics, Volume } from "../money/queries";

/** In rupees, which the markets use. Each is rounded by itself, so that both together can come to 99 or 101. */
export function volumeShares({
  total_gmv = 0,
  restaurant_sales = 0,
  grocery_sales = 0,
}: Partial<PlatformAnalytics>) {
  const base = total_gmv || 1;
  return {
    restaurants: Math.round((restaurant_sales / base) * 100),
    wholesale: Math.round((grocery_sales / base) * 100),
  };
}

export const averageTickets = (volumes: readonly Volume[]) =>
  volumes.map(({ currency, sales, orders }) => ({
    currency,
    amount: orders ? Math.round(sales / orders) : 0,
  }));
