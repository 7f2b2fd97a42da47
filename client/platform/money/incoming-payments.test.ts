/*
 * Runs canReject over a table of partial payments, each the shared base with a few fields
 * overridden.
 */
import { expect, test } from "vitest";
import { canReject, type IncomingPaymentRow } from "./incoming-payments";

/**
 * Confirmed but unchecked, so rejectable by itself; a row expecting false owes it to its own
 * override.
 */
const typed = { source: "manual_request", status: "confirmed", is_checked: false };

// The rejected row sets may_come_late, so canConfirm accepts it and only canReject's status test
// refuses it.
test.each([
  { payment: { ...typed, payment_type: "auction_settlement" }, is: true },
  { payment: { ...typed, payment_type: "seller_invoice" }, is: true },
  { payment: { ...typed, payment_type: "grocery_cart" }, is: true },
  { payment: { ...typed, status: "rejected", may_come_late: true }, is: false },
  { payment: { ...typed, payment_type: "grocery_cart", status: "pending" }, is: true },
  { payment: { ...typed, payment_type: "auction_settlement", is_checked: true }, is: false },
  // A winner who gave no number.
  {
    payment: { ...typed, payment_type: "auction_settlement", source: "market_transaction" },
    is: true,
  },
])("an operator can say that no money came for $payment: $is", ({ payment, is }) => {
  expect(canReject(payment as IncomingPaymentRow)).toBe(is);
});
