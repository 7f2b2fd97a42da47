/*
 * Holds the tax arithmetic of the screens against that of the database. A few fixed examples check
 * withTax by itself; then order lines for many prices, rates and quantities are inserted, the
 * amounts the database worked out are read back, and withTax must give the same for each line. One
 * test backend serves the whole run, and each combination of currency and price rule gets a
 * restaurant of its own.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../../backend/testing";
import { sampleRestaurant } from "../../database/sample-restaurant";
import { withTax } from "./taxes";

/**
 * Opened once before the tests and closed after them, as they all share it.
 */
let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

// With tax included, 250 at 5% holds 250 × 5 / 105 = 11.904…, rounded to 11.9, and the total stays
// 250. With tax on top it is 250 × 5 / 100 = 12.5, and the total grows to 262.5.
test.each([
  { price: 250, rate: 5, price_includes_tax: true, tax: 11.9, total: 250 },
  { price: 250, rate: 5, price_includes_tax: false, tax: 12.5, total: 262.5 },
  { price: 250, rate: 0, price_includes_tax: false, tax: 0, total: 250 },
])("$rate% of $price, included: $price_includes_tax", ({ price, rate, tax, total, ...rules }) => {
  expect(withTax(price, rate, rules)).toMatchObject({ tax, total });
});

/**
 * Zero and rates with up to three decimals are among them, since the fractions are what brings
 * amounts close to a rounding edge.
 */
const RATES = [0, 5, 7, 8.25, 8.875, 9.975, 18, 19, 28];
/**
 * From a single hundredth, where the tax may round to nothing, up to six digits before the point.
 */
const PRICES = [0.01, 0.07, 0.1, 1.05, 20, 52.5, 99.99, 100, 104.95, 250, 333, 2499.5, 123_456.78];
/**
 * Rounding a line of 12 is not the same as rounding one piece and multiplying, so quantities above
 * one show which of the two is done.
 */
const QUANTITIES = [1, 3, 12];

test.each([
  { currency: "INR", price_includes_tax: true },
  { currency: "INR", price_includes_tax: false },
  { currency: "JPY", price_includes_tax: true },
  { currency: "JPY", price_includes_tax: false },
])("screens and database agree on every price and rate: %j", async (rules) => {
  const { currency, price_includes_tax } = rules;
  const isWhole = currency === "JPY";
  const place = await sampleRestaurant(back, `${currency} ${price_includes_tax}`);
  // Has to come before the lines are inserted, because their amounts are read back from that very
  // insert and must follow these rules.
  await back.sql("update restaurants set currency = $2, price_includes_tax = $3 where id = $1", [
    place.id,
    currency,
    price_includes_tax,
  ]);
  const order = await place.insert("orders", { channel: "takeaway" });
  // In yen the whole numbers around which other rates than Japan's come to nearly a half.
  const prices = isWhole ? [1, 7, 53, 100, 105, 161, 333, 2499] : PRICES;
  const dishes: string[] = [];
  for (const rate of RATES) {
    // Each rate is a record to which the dishes are tied, so the database finds the rate through
    // the dish and isn't handed it with the line.
    const tax_rate_id = await place.insert("tax_rates", { name: `${rate} %`, rate });
    for (const price of prices) {
      dishes.push(await place.dish(`${price} at ${rate} %`, price, { tax_rate_id }));
    }
  }
  // The two unnest calls pair each dish with each quantity in a single insert. The price compared
  // is that of the whole line, unit price times quantity, and the names in the returning part
  // match the fields that withTax gives.
  const lines = await back.sql<Record<"price" | "rate" | "net" | "tax" | "total", string>>(
    `insert into order_items (order_id, restaurant_id, menu_item_id, qty)
    select $1, $2, dish, qty from unnest($3::uuid[]) dish, unnest($4::integer[]) qty
    returning unit_price * qty as price, tax_rate as rate, line_net as net, line_tax as tax, line_total as total`,
    [order, place.id, dishes, QUANTITIES],
  );
  // Guards against a comparison of too few lines: 9 × 13 × 3 = 351 in rupees and 9 × 8 × 3 = 216
  // in yen.
  expect(lines).toHaveLength(RATES.length * prices.length * QUANTITIES.length);
  // The amounts arrive as strings and are turned into numbers, or they would never equal the
  // results of withTax.
  const inDatabase = lines.map((line) =>
    Object.fromEntries(Object.entries(line).map(([name, amount]) => [name, Number(amount)])),
  );
  // Price and rate are taken from the database's line, so that both sides start from the same
  // input; they are repeated in the result to show which line differs.
  const onScreens = inDatabase.map(({ price = 0, rate = 0 }) => ({
    ...{ price, rate },
    ...withTax(price, rate, rules),
  }));
  // Exact equality without a tolerance: a difference of a single hundredth fails.
  expect(onScreens).toEqual(inDatabase);
});
