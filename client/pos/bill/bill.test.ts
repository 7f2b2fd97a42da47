import { expect, test } from "vitest";
import type { Restaurant } from "../../core/session/app-context";
import { type BillOrder, readBill, thermalBill } from "./bill";

const restaurant = {
  name: "House",
  currency: "INR",
  locale: "en-IN",
  settings: { receipt: { food_counter_instructions: " ", coupon_print_mode: "unknown" } },
} as unknown as Restaurant;
const line = { name: "Dosa", qty: 2, unit_price: 50, line_total: 105, status: "served" };
const order = {
  order_no: 7,
  status: "open",
  channel: "dine_in",
  total: 105,
  subtotal: 100,
  tax_total: 5,
  closed_at: null,
  dining_tables: { label: "T4" },
  order_items: [line, { ...line, name: "Tea", status: "void" }],
  payments: [],
} as unknown as BillOrder;
const cash = { method: "cash", amount: 50, reference: null, status: "completed" };
const upi = { method: "upi", amount: 55, reference: "123", status: "completed" };

test.each([
  { payments: [], isPaid: false, stillDue: 105, paidBy: "NOT PAID YET" },
  { payments: [cash], isPaid: false, stillDue: 55, paidBy: "CASH" },
  { payments: [cash, upi], isPaid: true, stillDue: 0, paidBy: "CASH + UPI (123)" },
  {
    payments: [{ ...upi, status: "failed" }],
    isPaid: false,
    stillDue: 105,
    paidBy: "NOT PAID YET",
  },
  // Points covered it: closed without a tender.
  { payments: [], status: "paid", isPaid: true, stillDue: 0, paidBy: "PAID" },
])(
  "a bill says paid only when it is: $paidBy, $stillDue due",
  ({ isPaid, stillDue, paidBy, ...more }) => {
    const bill = readBill({ ...order, ...more } as BillOrder, restaurant, { change: 0 });
    expect(bill).toMatchObject({ isPaid, stillDue, paidBy, itemsToServe: 2 });
  },
);

test("the printer gets no void lines and opens the drawer for cash only", () => {
  const paper = (payments: unknown[]) => {
    const paid = { ...order, payments } as BillOrder;
    return thermalBill(readBill(paid, restaurant, { change: 0 }), "en-IN");
  };
  expect(paper([upi])).toMatchObject({ openCashDrawer: false, items: [{ name: "Dosa", qty: 2 }] });
  expect(paper([upi]).items).toHaveLength(1);
  expect(paper([cash, upi]).openCashDrawer).toBe(true);
});
