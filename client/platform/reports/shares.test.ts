/*
 * Checks the rounding of shares and averages, and that missing or zero totals give 0 instead of a
 * division by zero.
 */
import { expect, test } from "vitest";
import { averageTickets, volumeShares } from "./shares";

// In the second case 62.5 and 37.5 both round up, so 63 and 38 together make 101.
test.each([
  [{}, [0, 0]],
  [{ total_gmv: 200, restaurant_sales: 125, grocery_sales: 75 }, [63, 38]],
  [{ total_gmv: 1000, restaurant_sales: 1000 }, [100, 0]],
])("%o: %o", (analytics, expected) => {
  const { restaurants, wholesale } = volumeShares(analytics);
  expect([restaurants, wholesale]).toEqual(expected);
});

// 1000 / 3 rounds to 333; the euro entry without orders stays in the list with 0.
test("an average belongs to one currency, and needs orders", () => {
  const volumes = [
    { currency: "INR", sales: 1000, orders: 3, gmv: 1000 },
    { currency: "EUR", sales: 0, orders: 0, gmv: 0 },
  ];
  expect(averageTickets(volumes).map(({ amount }) => amount)).toEqual([333, 0]);
});
