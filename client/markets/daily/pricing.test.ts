/*
 * Checks `priceGroceryCart` on carts with one line, looking at the default rates, the delivery
 * limit and the rounding to whole paise.
 */
import { expect, test } from "vitest";
import { type DeliveryMode, priceGroceryCart } from "./pricing";

const price = (
  goods: number,
  { fee = 15_000, freeAbove = 500_000, mode = "standard" as DeliveryMode, quantity = 1 } = {},
  method: Parameters<typeof priceGroceryCart>[1] = "upi",
  rates?: Parameters<typeof priceGroceryCart>[2],
) =>
  priceGroceryCart(
    {
      seller: { delivery_fee_cents: fee, free_delivery_above_cents: freeAbove },
      lines: [{ product: { price_cents: goods }, quantity }],
      mode,
    },
    method,
    rates,
  );

test("without a settings row the usual rates count", () => {
  // 5 % of 2000 is 100, but the platform's fee isn't part of the buyer's total. The card's 2 % is
  // taken from goods and delivery: 17000 gives 340.
  expect(price(2000)).toMatchObject({
    delivery: 15_000,
    paymentFee: 0,
    total: 17_000,
    platformFee: 100,
  });
  expect(price(2000, {}, "card")).toMatchObject({ paymentFee: 340, total: 17_340 });
  expect(price(2000, {}, "card", { card_processing_fee_pct: 0 }).paymentFee).toBe(0);
});

// The limit itself already delivers free. Express adds its 20000 either way, so 2000 of goods cost
// 15000 + 20000.
test.each([
  { goods: 499_999, mode: "standard", delivery: 15_000 },
  { goods: 500_000, mode: "standard", delivery: 0 },
  { goods: 500_000, mode: "express", delivery: 20_000 },
  { goods: 2000, mode: "express", delivery: 35_000 },
  // A seller who names no limit delivers for nothing, whatever fee he entered.
  { goods: 2000, freeAbove: 0, mode: "standard", delivery: 0 },
] as const)("delivery of $goods paise, $mode: $delivery", ({ goods, delivery, ...how }) => {
  expect(price(goods, how).delivery).toBe(delivery);
});

// The exact fees are 25.25, 25.5 and 38.5. For the last, 5500 * 700 = 3850000, and (7700000 +
// 100000) / 200000 = 39.
test.each([
  { goods: 1010, rate: 2.5, fee: 25 },
  { goods: 1020, rate: 2.5, fee: 26 },
  { goods: 5500, rate: 0.7, fee: 39 },
])("$rate % of $goods is $fee", ({ goods, rate, fee }) => {
  const free = { freeAbove: 0 };
  expect(price(goods, free, "card", { card_processing_fee_pct: rate }).paymentFee).toBe(fee);
});

// 4999 * 500 / 1000 is 2499.5, and the half goes up.
test("half a kilo costs half", () => {
  expect(price(4999, { quantity: 0.5, freeAbove: 0 }).subtotal).toBe(2500);
});
