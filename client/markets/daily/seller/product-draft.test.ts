/*
 * Pins down how `rowOf` turns typed texts into a row to store: the rounding of prices, the drafts
 * it refuses, and when stock is left out.
 */
import { expect, test } from "vitest";
import type { Product } from "../goods";
import { draftOf, rowOf } from "./product-draft";

/**
 * Passes as it stands, so each case below can override one field and blame that field for the
 * outcome.
 */
const draft = { ...draftOf(), name: "Tomatoes", price: "40" };
const stored = { ...rowOf(draft), id: "1", seller_id: "2", created_at: "" } as Product;

// The last case guards the rounding: 1.005 * 100 is 100.49999999999999 in floating point, which
// would round to 100. Cutting it to 15 digits first gives 100.5, and so 101.
test.each([
  { price: "12.5", cents: 1250 },
  { price: "0", cents: 0 },
  { price: "19.99", cents: 1999 },
  { price: "1.005", cents: 101 },
])("$price rupees are $cents paise", ({ price, cents }) => {
  expect(rowOf({ ...draft, price })?.price_cents).toBe(cents);
});

test.each([{ price: "" }, { price: "-1" }, { price: "x" }, { name: "  " }])(
  "%o is refused",
  (bad) => {
    expect(rowOf({ ...draft, ...bad })).toBeNull();
  },
);

test.each([
  { typed: "", stock_qty: null },
  { typed: "0", stock_qty: 0 },
  { typed: "12.7", stock_qty: 12 },
])("a stock of '$typed' is $stock_qty", ({ typed, stock_qty }) => {
  expect(rowOf({ ...draft, stock: typed })).toMatchObject({ stock_qty });
});

// A missing key differs from null here: null stores an unlimited stock, while a missing key leaves
// the stored count untouched.
test("an edit leaves alone the stock that the seller didn't count", () => {
  const metered = { ...stored, stock_qty: 40 };
  expect(rowOf({ ...draftOf(metered), price: "45" }, metered)).not.toHaveProperty("stock_qty");
  expect(rowOf({ ...draftOf(metered), stock: "50" }, metered)).toMatchObject({ stock_qty: 50 });
  const endless = { ...stored, stock_qty: null };
  expect(rowOf(draftOf(endless), endless)).not.toHaveProperty("stock_qty");
});

test("a cleared minimum is one", () => {
  expect(rowOf({ ...draft, minOrder: "" })?.min_order_qty).toBe(1);
});
