/*
 * Checks what `readBill` makes of an order and what `thermalPapers` then hands to a receipt
 * printer. The tests share one restaurant and one order and spread their own fields over them. The
 * `papers` helper runs both steps for a given layout, split and list of payments. Amounts are
 * small enough to follow by hand, with 105 as the usual total.
 */
import { expect, test } from "vitest";
import type { Restaurant } from "../../core/session/app-context";
import { type BillOrder, type CouponSplit, LAYOUTS, type Layout, readBill } from "./bill";
import { thermalPapers } from "./thermal-papers";

/**
 * The blank instructions and the unknown mode make `readReceiptSettings` fall back to its standard
 * text and to the first layout.
 */
const restaurant = {
  name: "House",
  currency: "INR",
  locale: "en-IN",
  settings: { receipt: { food_counter_instructions: " ", coupon_print_mode: "unknown" } },
} as unknown as Restaurant;
/**
 * 2 × 50 is 100 net, and 5 of tax makes 105. The void Tea below keeps a quantity of 2 but costs
 * nothing, so it belongs neither on the bill nor on a coupon.
 */
const line = { name: "Dosa", qty: 2, unit_price: 50, line_total: 105, status: "served" };
const order = {
  order_no: 7,
  status: "open",
  channel: "dine_in",
  total: 105,
  still_due: 105,
  subtotal: 100,
  tax_total: 5,
  delivery_fee: 0,
  closed_at: null,
  dining_tables: { label: "T4" },
  order_items: [line, { ...line, name: "Tea", line_total: 0, status: "void" }],
  payments: [],
} as unknown as BillOrder;
const tender = { excess: 0, returned: 0, tip_returned: 0, status: "completed" };
const cash = { ...tender, method: "cash", amount: 50, reference: null };
const upi = { ...tender, method: "upi", amount: 55, reference: "123" };

test.each([
  { payments: [], isPaid: false, stillDue: 105, paidBy: "NOT PAID YET" },
  { payments: [cash], isPaid: false, stillDue: 55, paidBy: "CASH" },
  { payments: [cash, upi], isPaid: true, stillDue: 0, paidBy: "CASH + UPI (123)" },
  // Paid twice: the second time is owed back, and no part of this bill.
  {
    payments: [cash, upi, { ...upi, excess: 55, reference: "124" }],
    isPaid: true,
    stillDue: 0,
    paidBy: "CASH + UPI (123)",
  },
  {
    payments: [{ ...upi, status: "failed" }],
    isPaid: false,
    stillDue: 105,
    paidBy: "NOT PAID YET",
  },
  // The guest has paid the partner.
  { payments: [], channel: "swiggy", isPaid: true, stillDue: 0, paidBy: "PAID" },
  // Points covered it: closed without a tender.
  { payments: [], status: "paid", isPaid: true, stillDue: 0, paidBy: "PAID" },
])(
  "a bill says paid only when it is: $paidBy, $stillDue due",
  ({ isPaid, stillDue, paidBy, ...more }) => {
    // `still_due` comes from the row, because `readBill` passes it on and doesn't derive it from
    // the payments. The partner's order stays "open" and counts as paid through its total above 0
    // with nothing due.
    const known = { ...order, still_due: stillDue, ...more } as BillOrder;
    const bill = readBill(known, restaurant, { change: 0 });
    // The count stays at 2 in each case; with the void Tea it would be 4.
    expect(bill).toMatchObject({ isPaid, stillDue, paidBy, itemsToServe: 2 });
  },
);

const papers = (
  layout: string,
  split: CouponSplit = "single_coupon",
  payments: unknown[] = [],
  opensDrawer = true,
) => {
  // Only the payments change here: `still_due` stays at 105, so these bills count as unpaid even
  // with cash and UPI on them.
  const bill = readBill({ ...order, payments } as BillOrder, restaurant, { change: 0 });
  const choice = { layout: LAYOUTS.find(({ id }) => id === layout) as Layout, split, opensDrawer };
  return thermalPapers(bill, choice);
};

test("the printer gets no void lines and opens the drawer once, for cash only", () => {
  const [paper] = papers("bill_only", "single_coupon", [upi]);
  expect(paper).toMatchObject({ openCashDrawer: false, items: [{ name: "Dosa", qty: 2 }] });
  expect(paper.items).toHaveLength(1);
  expect(papers("bill_only", "single_coupon", [cash, upi])[0].openCashDrawer).toBe(true);
  // The same cash payment as before, so only `opensDrawer` can keep the drawer shut.
  const [copy] = papers("bill_only", "single_coupon", [cash, upi], false);
  expect(copy.openCashDrawer).toBe(false);
});

test("tax has its rate, and where there are several a row for each below the sum", () => {
  const taxes = [
    { rate: 7, net: 50, tax: 3.5 },
    { rate: 19, net: 10, tax: 1.9 },
  ];
  const rows = (some: object[]) => {
    const bill = readBill({ ...order, taxes: some } as BillOrder, restaurant, { change: 0 });
    const choice = { layout: LAYOUTS[0], split: "single_coupon" as const };
    return thermalPapers(bill, choice)[0].totals?.map(({ label }) => label.trim());
  };
  expect(rows(taxes)).toEqual(["Subtotal", "Tax", "7% on ₹50.00", "19% on ₹10.00", "TOTAL"]);
  // With one rate left, the rate moves into the tax label and no rows follow.
  expect(rows(taxes.slice(1))).toEqual(["Subtotal", "Tax 19%", "TOTAL"]);
});

test("a copy that is printed later adds up, and carries the day of its bill", () => {
  // These sums are a cent apart: 228.58 + 11.43 + 40 is 280.01. The paper derives its subtotal
  // from the total, 280 − 11.43 − 40 = 228.57, so its rows add up.
  const sums = { subtotal: 228.58, tax_total: 11.43, delivery_fee: 40, total: 280 };
  const place = { ...restaurant, timezone: "Asia/Kolkata" };
  // At home it was the next day already.
  const sold = { ...order, ...sums, status: "paid", closed_at: "2025-03-08T20:15:00Z" };
  const seller = { legal_name: "House Lda", address: "Rua Augusta 1" };
  const bill = readBill(sold as BillOrder, { ...place, ...seller }, { change: 0 });
  const [paper] = thermalPapers(bill, { layout: LAYOUTS[0], split: "single_coupon" });
  // 20:15 UTC is 01:45 on the next day in Kolkata, five and a half hours ahead.
  expect(paper.metaLines).toContain("Date    : 09 Mar 2025 01:45 am");
  expect(paper.footerLines?.slice(0, 2)).toEqual(["House Lda", "Rua Augusta 1"]);
  expect(paper.totals?.map(({ label, value }) => `${label} ${value}`)).toEqual([
    "Subtotal ₹228.57",
    "Tax ₹11.43",
    "Delivery ₹40.00",
    "TOTAL ₹280.00",
  ]);
});

test("a receipt printer prints the food coupons that it is asked for", () => {
  // Only Dosa is left to serve, so even `per_item` gives one coupon, without a number in its
  // title.
  const [bill, ...coupons] = papers("bill_and_food_coupon", "per_item", [cash, upi]);
  expect(bill.items).toMatchObject([{ name: "Dosa" }]);
  expect(coupons).toMatchObject([
    { title: "FOOD COUPON", orderBadge: "TOKEN #7", items: [{ name: "[ ] Dosa", qty: 2 }] },
  ]);
  // One paper that the counter ticks off, and the drawer opens once.
  expect(coupons[0]?.openCashDrawer).toBeUndefined();
  // `toMatchObject` also compares the length of arrays, so this proves that a single paper comes
  // out.
  expect(papers("bill_as_food_coupon")).toMatchObject([
    { orderBadge: "TOKEN #7", items: [{ name: "[ ] Dosa" }], totals: expect.any(Array) },
  ]);

  order.order_items.push({ ...line, name: "Idli", note: "no chutney" } as never);
  const each = papers("bill_and_food_coupon", "per_item").slice(1);
  // The order is shared, so the extra dish is taken off again before the assertions; a failing one
  // then can't leave it behind for other tests.
  order.order_items.pop();
  expect(each.map(({ title }) => title)).toEqual(["COUPON 1/2", "COUPON 2/2"]);
  expect(each[1]?.items).toEqual([{ qty: 2, name: "[ ] Idli", notes: ["no chutney"] }]);
});
