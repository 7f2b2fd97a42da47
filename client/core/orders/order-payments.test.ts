/*
 * Pins down, with small hand-made orders, what the payment functions answer about money received,
 * money owed back, whether an order counts as paid, and its worth after cancellation. The cases
 * hand plain objects straight to the functions and share no state, so their order doesn't matter.
 * Amounts come as numbers and as strings, because both must be counted.
 */
import { expect, test } from "vitest";
import {
  cancelReasonText,
  dueBeyondPrepayment,
  isAwaitingStaffConfirmation,
  isCashOnDeliveryOrder,
  isOrderPaid,
  isPaidInFull,
  netPaidAmount,
  orderDisplayTotal,
  overpaidAmount,
  paidAmount,
} from "./order-payments";

test("money paid online counts once, and a removed dish is owed back", () => {
  const order = {
    channel: "direct_online",
    total: 300,
    meta: { original_paid_amount: 500, refunded_amount: 120 },
  };
  const payments = [{ amount: "500.00", status: "completed" }];
  // The same 500 stands in `meta` and among the payments: the larger counts, not the sum. Less 120
  // refunded, 380 is left, which is 80 above the total.
  expect(paidAmount(order, payments)).toBe(500);
  expect(netPaidAmount(order, payments)).toBe(380);
  expect(overpaidAmount(order, payments)).toBe(80);
  expect(overpaidAmount({ ...order, total: 380 }, payments)).toBe(0);
  expect(overpaidAmount({ ...order, total: 379.99 }, payments)).toBe(0.01);
  // Without the flag, `meta` alone would still give 500 - 120 - 300 = 80 to pay back.
  const unpaid = { ...order, meta: { ...order.meta, awaiting_online_payment: true } };
  expect([
    overpaidAmount(unpaid),
    isOrderPaid(unpaid),
    isAwaitingStaffConfirmation(unpaid),
  ]).toEqual([0, false, false]);
});

test.each([
  { order: { channel: "takeaway", total: 400 }, amounts: [399.99], isPaid: true },
  { order: { channel: "takeaway", total: 400 }, amounts: [399.98], isPaid: false },
  { order: { channel: "dine_in", total: 400 }, amounts: [], isPaid: false },
  { order: { channel: "swiggy", total: 400 }, amounts: [], isPaid: true },
  { order: { channel: "swiggy", meta: { payment_mode: " COD " } }, amounts: [], isPaid: false },
  { order: { channel: "dine_in", meta: { aggregator: "swiggy" } }, amounts: [], isPaid: true },
  { order: { channel: "swiggy", status: "cancelled" }, amounts: [], isPaid: false },
  { order: { channel: "direct_online", total: 90 }, amounts: [], isPaid: false },
])("$order with $amounts received is paid: $isPaid", ({ order, amounts, isPaid }) => {
  // Goes along in each case: if refunded money counted, this 1000 would cover the 400 that 399.98
  // must leave unpaid.
  const refunded = { amount: 1000, status: "refunded" };
  const payments = amounts.map((amount) => ({ amount, status: "completed" }));
  expect(isOrderPaid(order, [...payments, refunded])).toBe(isPaid);
});

test("an order that was paid online owes the dish that staff have added, until that is paid", () => {
  const meta = { payment_status: "paid_online", original_paid_amount: 500 };
  const order = { channel: "direct_online", status: "placed", total: 600, still_due: 100, meta };
  expect([isOrderPaid(order), isPaidInFull(order), dueBeyondPrepayment(order)]).toEqual([
    true,
    false,
    100,
  ]);
  expect(isPaidInFull({ ...order, still_due: 0 })).toBe(true);
});

test("a cancelled order still tells what it was worth and why it ended", () => {
  const lines = [{ line_total: 0, unit_price: 60, qty: 2 }, { line_total: "45.5" }];
  const worth = (meta: unknown) => orderDisplayTotal({ total: 0, meta }, lines);
  expect(worth({ cancelled_total: 250 })).toBe(250);
  // A `cancelled_total` of 0 is not nullish, so `??` stops there and the 250 is passed over. The
  // lines decide: 60 × 2, as a stored 0 doesn't count, plus 45.5.
  expect(worth({ cancelled_total: 0, original_paid_amount: 250 })).toBe(165.5);
  expect(cancelReasonText({ meta: { cancel_reason: "  " } })).toBe("Order cancelled");
  expect(isCashOnDeliveryOrder({ channel: "direct_online", meta: { payment_mode: "cod" } })).toBe(
    false,
  );
});
