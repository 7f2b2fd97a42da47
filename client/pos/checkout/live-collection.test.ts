/*
 * Checks when a server reply counts as received money and when the remaining balance closes the
 * bill.
 */
import { expect, test } from "vitest";
import { readConfirmation, resultOf } from "./live-collection";

/**
 * The total is the amount plus the tip, 100 + 5; the bank amount falls back to this 105 when the
 * reply names none.
 */
const session = {
  transaction_id: "1",
  transaction_ref: "UPI-AB12-7",
  provider: "direct_vpa",
  upi_vpa: "house@bank",
  upi_merchant_name: "House",
  upi_uri: "upi://pay",
  amount: 100,
  tip: 5,
  total_charged: 105,
};

test("money counts as received only with a reference to find it by", () => {
  expect(readConfirmation({ status: "confirmed" }, session)).toBeNull();
  // A reference alone is not enough while the status is still pending.
  expect(readConfirmation({ status: "pending", utr_number: "123456789012" }, session)).toBeNull();
  const reply = { status: "confirmed", transaction_ref: "UPI-AB12-7" } as const;
  expect(
    readConfirmation({ ...reply, verification_source: "manager_manual_crosscheck" }, session),
  ).toMatchObject({
    utr_number: "UPI-AB12-7",
    bank_verified_amount: 105,
    verification_mode: "manager_crosscheck",
    remaining_balance: 0,
  });
});

test("half a cent left over closes the bill, a cent does not", () => {
  // The limit is 0.005 inclusive, and the balance is passed on unrounded.
  expect(resultOf({ remaining_balance: 0.004 })).toEqual({
    closed: true,
    change: 0,
    balance: 0.004,
  });
  expect(resultOf({ remaining_balance: 0.01 }).closed).toBe(false);
});
