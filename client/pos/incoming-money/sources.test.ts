/*
 * Runs typical payments through `classifyPaymentSource` and checks the category and label of each.
 * The cases cover the precedence of terminals over the payment method as well as hints from
 * provider, reference and verification.
 */
import { expect, test } from "vitest";
import { classifyPaymentSource } from "./sources";

// `from` holds the arguments in their order, and those left off are undefined. "Google Pay" gets
// the general label because, with its space, it doesn't contain "gpay".
test.each([
  { from: ["upi", "cashfree_softpos"], category: "softpos", label: "Cashfree SoftPOS (NFC/QR)" },
  { from: ["card", null, "EDC-1"], category: "softpos", label: "Counter EDC (Terminal)" },
  { from: ["upi", "PhonePe"], category: "upi", label: "UPI (PHONEPE)" },
  { from: ["upi", "Google Pay"], category: "upi", label: "Direct UPI QR (VPA)" },
  {
    from: ["card", null, null, "bank_webhook"],
    category: "card",
    label: "Card → Direct Bank Settlement",
  },
  {
    from: ["aggregator", null, "zomato-77"],
    category: "aggregator",
    label: "Zomato Prepaid Settlement",
  },
  { from: ["cash"], category: "cash", label: "POS Cash Counter" },
])("$from is $label", ({ from, ...source }) => {
  const [method, provider, reference, verification] = from;
  expect(classifyPaymentSource(method, provider, reference, verification)).toMatchObject(source);
});
