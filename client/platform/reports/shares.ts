import type { PlatformAnalytics } from "../money/queries";

/** Each share is rounded by itself, so that both together can come to 99 or 101. */
export function volumeShares({
  total_gmv = 0,
  restaurant_sales = 0,
  grocery_sales = 0,
  restaurant_order_count = 0,
}: PlatformAnalytics) {
  const base = total_gmv || 1;
  return {
    restaurants: Math.round((restaurant_sales / base) * 100),
    wholesale: Math.round((grocery_sales / base) * 100),
    averageTicket: restaurant_order_count
      ? Math.round(restaurant_sales / restaurant_order_count)
      : 0,
  };
}
