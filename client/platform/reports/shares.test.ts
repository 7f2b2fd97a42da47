import { expect, test } from "vitest";
import { volumeShares } from "./shares";

test.each([
  [{}, [0, 0, 0]],
  [{ total_gmv: 200, restaurant_sales: 125, grocery_sales: 75 }, [63, 38, 0]],
  [{ restaurant_sales: 1000, restaurant_order_count: 3, total_gmv: 1000 }, [100, 0, 333]],
])("%o: %o", (analytics, expected) => {
  const { restaurants, wholesale, averageTicket } = volumeShares(analytics);
  expect([restaurants, wholesale, averageTicket]).toEqual(expected);
});
